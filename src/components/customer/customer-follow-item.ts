import { Component, computed, inject, input, output } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { prospectsOf, purchaseText, type VisitSummaryRow } from '@app/domain/customer/visit-summary';
import { dayOf } from '@app/domain/time/days';
import { CallButton } from './call-button';
import { CustomerMarks } from './customer-marks';
import { CustomerTags } from './customer-tags';

/** A customer who has to be followed up, with the facts that matter in this kind of list. */
@Component({
  selector: 'customer-follow-item',
  imports: [CallButton, CustomerMarks, CustomerTags],
  templateUrl: './customer-follow-item.html',
  styleUrl: './customer-row.scss',
})
export class CustomerFollowItemComponent {
  private readonly pages = inject(PageOpener);
  protected readonly dayOf = dayOf;
  protected readonly purchaseText = purchaseText;

  readonly customer = input.required<VisitSummaryRow>();
  readonly customerType = input.required<string | number>();
  /** The call button was tapped; it dials by itself. */
  readonly onTel = output<VisitSummaryRow>();

  protected readonly type = computed(() => Number(this.customerType()));
  /** Types 7 and 8 are customers to be checked, who have rows of their own. */
  protected readonly isKnown = computed(() => this.type() >= 1 && this.type() <= 6);

  protected readonly prospects = computed(() => prospectsOf(this.customer()));

  protected toCustomer(): Promise<void> {
    return this.pages.push('CustomerDetailPage', { customer: this.customer() });
  }
}
