/*
 * Derives the state of one stock-taking line from `item`: whether it is counted, whether it is
 * selected, and which stamp it bears. A tap anywhere on the host hands the line to the parent,
 * which owns the selection.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { ShownLine } from '@app/domain/stock-taking/counting';
import { isCounted, surplusOf } from '@app/domain/stock-taking/part-check-stock';
import { DateFormatPipe } from '../text/pipes';

/** One part in a stock-taking, with its quantity in the books and the counted one. */
@Component({
  selector: 'part-check-stock-detail-item',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [DateFormatPipe],
  templateUrl: './part-check-stock-detail-item.html',
  styleUrl: './part-check-stock-detail-item.scss',
  host: { '(click)': 'tap()' },
})
export class PartCheckStockDetailItemComponent {
  readonly item = input.required<ShownLine>();
  /** Whether the user can choose the line to count it. */
  readonly enableSelected = input(false);
  readonly id = input<string>();
  readonly itemClick = output<ShownLine>();

  /**
   * Inside the arrow function, `isCounted` is the imported function and not this field.
   */
  protected readonly isCounted = computed(() => isCounted(this.item()));
  /**
   * A line marked as selected doesn't look so while selecting is turned off.
   */
  protected readonly isSelected = computed(() => this.enableSelected() && !!this.item().selected);
  /**
   * A line not yet counted gets no stamp, whatever its surplus. After that the sign decides: 3
   * gives "盘盈", -2 gives "盘亏" and 0 gives "相符".
   */
  protected readonly stamp = computed(() => {
    const surplus = surplusOf(this.item());
    if (!this.isCounted()) return undefined;
    if (!surplus) return { name: 'flat', text: '相符' };
    return surplus > 0 ? { name: 'profit', text: '盘盈' } : { name: 'loss', text: '盘亏' };
  });

  protected tap(): void {
    if (this.enableSelected()) this.itemClick.emit(this.item());
  }
}
