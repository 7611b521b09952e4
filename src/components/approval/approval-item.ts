/*
 * Renders one approval document as a button whose text, status style and amount are computed
 * signals over the `approval` input, so a new value updates them together. Loan budgets show the
 * borrower's name in the place where other documents show their amount.
 */
import { Component, computed, input } from '@angular/core';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { ApprovalStatusLabels, statusStyle } from '@app/domain/approval/approval-status';
import { loanBudgetModule } from '@app/domain/approval/document-kinds';
import { readAmount, toNumber } from '@app/domain/number/amounts';

/** A document in two lines, for lists. The list decides what a tap does. */
@Component({
  selector: 'approval-item',
  template: `
    <button type="button">
      <span class="kind">{{ approval().moduleName }}</span>
      <span class="number">{{ approval().documentNo }}</span>
      <span class="person">{{ approval().userName }}</span>
      <span class="day">{{ approval().submitTime?.slice(0, 10) }}</span>
      @if (showStatus()) {
        <span class="status" [class]="style()">{{ status() }}</span>
      }
      @if (isLoanBudget()) {
        <span class="borrower">{{ approval().loanObjectName }}</span>
      } @else {
        <span class="amount">{{ amount() }}</span>
      }
    </button>
  `,
  styleUrl: './approval-item.scss',
})
export class ApprovalItemComponent {
  readonly approval = input.required<ApprovalIndex>();
  readonly showStatus = input(true);

  protected readonly style = computed(() => statusStyle(this.approval().status));
  /**
   * The codes 5 and 50 get their own words here, and other codes fall back to the shared labels.
   * The status is converted first, so "50" and 50 both show 已通过.
   */
  protected readonly status = computed(() => {
    const code = Number(this.approval().status);
    return { 5: '已拒绝', 50: '已通过' }[code] ?? ApprovalStatusLabels[code];
  });

  protected readonly isLoanBudget = computed(() => Number(this.approval().moduleId) === loanBudgetModule);
  /**
   * A total that converts to zero gives way to `documentAmount`: with a total of 0 and a document
   * amount of 120, 120 is formatted.
   */
  protected readonly amount = computed(() => {
    const { amountTotal, documentAmount } = this.approval();
    return readAmount(toNumber(amountTotal) || documentAmount);
  });
}
