import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { CallButton } from './call-button';
import { CustomerMarks } from './customer-marks';
import { CustomerTags } from './customer-tags';

const shownResults = ['战败', '潜在', '成交', '疑似战败'];

/** A customer in three lines. Its call button dials and opens the form for the follow-up. */
@Component({
  selector: 'customer-card',
  imports: [CallButton, CustomerMarks, CustomerTags, NgTemplateOutlet],
  template: `
    <ng-template #lines>
      <span class="name">
        {{ customer().object_name }}
        <customer-marks [level]="level()" [marks]="marks()" />
      </span>
      <span class="maintainer">维系人：{{ customer().maintainer_name }}</span>
      <customer-tags [customer]="customer()" />
    </ng-template>

    @if (isHeader()) {
      <div class="facts"><ng-container [ngTemplateOutlet]="lines" /></div>
    } @else {
      <button type="button" class="facts" (click)="onVoted.emit(customer())">
        <ng-container [ngTemplateOutlet]="lines" />
      </button>
    }
    <call-button
      [mobile]="customer().mobile"
      [name]="customer().object_name"
      (click)="goCustomerDynamicFollowEdit()"
    />
  `,
  styleUrl: './customer-row.scss',
})
export class CustomerCardComponent {
  private readonly pages = inject(PageOpener);

  readonly customer = input<Partial<CustomerListRow>>({});
  /** Set on the customer's own page, where a tap would have nothing to open. */
  readonly isHeader = input(false);
  /** A tap beside the call button. */
  readonly onVoted = output<Partial<CustomerListRow>>();

  private readonly isExpired = computed(() => this.customer().intent_level === '失效');
  protected readonly level = computed(() => {
    const level = this.customer().intent_level;
    return level === '成交' || this.isExpired() ? undefined : level;
  });
  protected readonly marks = computed(() => {
    const result = this.customer().visit_result_meaning ?? '';
    return [...(shownResults.includes(result) ? [result] : []), ...(this.isExpired() ? ['失效'] : [])];
  });

  protected goCustomerDynamicFollowEdit(): Promise<void> {
    return this.pages.push('CustomerDynamicFollowEditPage', { customer: this.customer() });
  }
}
