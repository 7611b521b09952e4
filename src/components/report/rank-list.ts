import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { byValue, displayName, sharesOf, type RankRow } from '@app/domain/report/ranks';
import { LongList } from '../page/long-list';
import { ShareBar } from './share-bar';

/**
 * Rows from the largest value to the smallest, each with its rank and a bar. Rows with equal values keep their order.
 */
@Component({
  selector: 'rank-list',
  imports: [LongList, ShareBar],
  template: `
    <button *longList="let rank of ranks(); for: valueKey()" type="button" (click)="itemClick.emit(rank.row)">
      <span class="rank">{{ rank.place }}</span>
      <span class="name">{{ rank.name }}</span>
      <span class="value">{{ rank.value }}</span>
      <share-bar [share]="rank.share" [level]="rank.level" />
    </button>
  `,
  styleUrl: './rank-list.scss',
})
export class RankListComponent {
  readonly list = input<readonly RankRow[]>([]);
  /** The column that holds a row's name. Of several columns, the first one that isn't empty is used. */
  readonly nameKey = input.required<string | readonly string[]>();
  readonly valueKey = input.required<string>();
  readonly valueRender = input<(value: RankRow[string]) => string>();
  readonly itemClick = output<RankRow>();

  private readonly sorted = linkedSignal<{ list: readonly RankRow[]; key: string }, readonly RankRow[]>({
    source: () => ({ list: this.list(), key: this.valueKey() }),
    computation: ({ list, key }, before) =>
      byValue(before && before.source.list === list ? before.value : list, key),
  });
  protected readonly ranks = computed(() => {
    const [rows, key] = [this.sorted(), this.valueKey()];
    const render = this.valueRender() ?? ((value) => String(value || 0));
    const shares = sharesOf(rows, key);
    return rows.map((row, index) => ({
      row,
      place: index + 1,
      level: Math.min(index + 1, 4),
      name: displayName(row, this.nameKey()),
      value: render(row[key]),
      share: shares[index],
    }));
  });
}
