import { Component, computed, input, output } from '@angular/core';
import type { CountedRegions, RegionChartItem } from '@app/domain/map/region-counts';

/**
 * Stands in for the chart where a city has no outlines: its counties in the chart's colours, the largest count first.
 */
@Component({
  selector: 'region-list',
  template: `
    @for (item of sorted(); track item.displayName) {
      <button
        type="button"
        [disabled]="!item.value[2]"
        [style.--share.%]="(100 * item.value[2]) / regions().max"
        (click)="picked.emit(item)"
      >
        {{ item.displayName }}<b>{{ item.value[2] }}</b>
      </button>
    }
  `,
  styleUrl: './region-list.scss',
})
export class RegionList {
  readonly regions = input.required<CountedRegions>();
  readonly picked = output<RegionChartItem>();

  protected readonly sorted = computed(() =>
    [...this.regions().items].sort((a, b) => b.value[2] - a.value[2]),
  );
}
