import { Component, computed, input, output } from '@angular/core';
import type { RegionChartItem } from '@app/domain/map/region-counts';

/** The counties of a city without outlines, as the chart would colour them: the largest count first. */
@Component({
  selector: 'region-list',
  template: `
    @for (item of sorted(); track item.displayName) {
      <button
        type="button"
        [disabled]="!item.value[2]"
        [style.--share.%]="(100 * item.value[2]) / max()"
        (click)="picked.emit(item)"
      >
        {{ item.displayName }}<b>{{ item.value[2] }}</b>
      </button>
    }
  `,
  styleUrl: './region-list.scss',
})
export class RegionList {
  readonly items = input.required<readonly RegionChartItem[]>();
  /** The upper end of the scale. */
  readonly max = input.required<number>();
  readonly picked = output<RegionChartItem>();

  protected readonly sorted = computed(() => [...this.items()].sort((a, b) => b.value[2] - a.value[2]));
}
