/*
 * Shows a stock-taking document as a button with its number, status, place and quantities. The
 * status number is looked up in two tables, one for the text and one for the style class, and a
 * status unknown to a table gives an empty text there. The button has no handler of its own, so a
 * tap bubbles up to the list.
 */
import { Component, computed, input } from '@angular/core';
import { ApprovalStatusLabels } from '@app/domain/approval/approval-status';
import type { PartCheckStock } from '@app/domain/stock-taking/part-check-stock';
import { DateFormatPipe } from '../text/pipes';

/** The other statuses have no colour of their own. */
const statusClasses: Readonly<Record<number, string>> = {
  10: 'DOCUMENTING',
  20: 'SUBMITTED',
  30: 'APPROVE_WAITING',
  50: 'AGREED',
  70: 'REVOKED',
};

/** A stock-taking document in a list, which decides what a tap does. */
@Component({
  selector: 'part-check-stock-item',
  imports: [DateFormatPipe],
  template: `
    @let document = item();
    <button type="button">
      <b>{{ document.documentNo }}</b>
      <span class="status" [class]="statusClass()">{{ statusText() }}</span>
      <span>{{ document.stationName }} &nbsp;&nbsp;{{ document.creator }}</span>
      <span>计划数：{{ document.planCheckQuantity }}</span>
      <span>盘点时间：{{ document.createTime | dateFormat: 'YYYY-MM-DD' }}</span>
      <span>盘点数：{{ document.checkQuantity }}</span>
      <span class="remark">备注：{{ document.remark }}</span>
    </button>
  `,
  styleUrl: './part-check-stock-item.scss',
})
export class PartCheckStockItemComponent {
  readonly item = input.required<PartCheckStock>();

  /**
   * NaN stands in for a missing status: it can index both tables but matches no entry, so no
   * special case is needed.
   */
  private readonly status = computed(() => this.item().status ?? NaN);
  protected readonly statusText = computed(() => ApprovalStatusLabels[this.status()] ?? '');
  /**
   * Status 20 gives "SUBMITTED", while 40 isn't in the table and gives no extra class.
   */
  protected readonly statusClass = computed(() => statusClasses[this.status()] ?? '');
}
