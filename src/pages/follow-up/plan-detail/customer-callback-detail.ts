import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { FollowUpView } from '@app/components/follow-up/follow-up-view';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { FollowUps } from '@app/core/follow-up/follow-ups';
import { whenChanged } from '@app/core/lists/changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { Work } from '@app/core/ui/work';
import type { CustomerVisitPlan } from '@app/domain/follow-up/customer-plan';
import { visitFacts } from '@app/domain/follow-up/follow-up-facts';

/**
 * One planned visit: what is planned, or how it went, and what comes next. No page leads to the three pages of visit
 * plans: users plan and report in `CustomerDynamicFollowEditPage`.
 */
@Component({
  selector: 'page-customer-callback-detail',
  imports: [FollowUpView],
  template: `
    <follow-up-view
      [followUp]="shown()"
      [facts]="facts()"
      [showContinue]="showContinue()"
      (opened)="goCustomerDetail()"
      (started)="goReport()"
      (continued)="addSibling()"
    />
  `,
})
export class CustomerCallbackDetailPage implements OnInit {
  private readonly pages = inject(PageOpener);
  private readonly followUps = inject(FollowUps);
  private readonly records = inject(CustomerRecords);
  private readonly work = new Work();
  private readonly leave = injectLeave();

  readonly back = input<CustomerVisitPlan>();

  protected readonly shown = linkedSignal((): CustomerVisitPlan => this.back() ?? {});
  protected readonly facts = computed(() => visitFacts(this.shown()));
  private readonly siblings = new Latest(() => this.followUps.ofCustomer(this.shown().customerId!));
  /** Another visit can be planned only when none is still open. */
  protected readonly showContinue = computed(() => {
    const plans = this.siblings.value() ?? [];
    return plans.length > 0 && plans.every(({ realBackTime }) => realBackTime);
  });

  constructor() {
    whenChanged('customers', () => this.refresh());
  }

  ngOnInit(): void {
    if (this.back()) this.refresh();
    else void this.leave({ fallback: 'CustomerListPage' });
  }

  private refresh(): void {
    if (this.shown().customerId) void this.siblings.refresh();
  }

  protected goReport(): Promise<void> {
    const onSave = (saved: CustomerVisitPlan) => this.shown.set(saved);
    return this.pages.push('CustomerCallbackReportPage', { back: this.shown(), onSave });
  }

  protected async addSibling(): Promise<void> {
    const answer = await this.work.ask(() => this.records.overview(this.shown().customerId!));
    if (!answer) return;
    await this.pages.push('CustomerCallbackAddPage', { customer: answer.result });
  }

  protected goCustomerDetail(): void {
    const { customerId } = this.shown();
    if (!customerId) return;
    const customer = { object_id: customerId };
    void this.pages.push('CustomerDetailPage', { customer });
  }
}
