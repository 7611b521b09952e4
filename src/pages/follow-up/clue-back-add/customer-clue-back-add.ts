/*
 * Collects a plan for the next follow-up of a lead and saves it. The lead comes from the opener,
 * or from a chain of pickers: offered leads first, or a customer and then that customer's leads.
 * `load` puts the number into `chosenNo` and fetches the record through `chosen`, whose value
 * takes precedence over the `visitor` input. `save` joins the lead with the plan in `edited`, and
 * leaves for the lead's page after success.
 */
import { Component, computed, inject, input, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { pickCustomer } from '@app/components/customer/pick';
import { FormPanel } from '@app/components/form/form-panel';
import { pickLead } from '@app/components/lead/pick';
import { PageHeader } from '@app/components/page/page-header';
import { FollowUps } from '@app/core/follow-up/follow-ups';
import { Leads } from '@app/core/lead/leads';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import type { IntentionClue } from '@app/domain/customer/customer-aggregate';
import { missingFields, requiredMessage, type FormField } from '@app/domain/form/form-field';
import type { LeadRecord } from '@app/domain/lead/lead-record';
import type { NewPlan } from '@app/domain/follow-up/planned-follow-ups';
import { planFields } from '../plan-fields';

/**
 * Serves as the hint in the lead fields and also as the message when a plan is saved without a
 * lead.
 */
const placeholder = '点击选择线索';
const leadFields: FormField<LeadRecord>[] = [
  { kind: 'picker', key: 'visitorName', label: '客户名称', placeholder },
  { kind: 'picker', key: 'visitorMobile', label: '联系电话', placeholder },
  { kind: 'picker', key: 'intentLevel', label: '意向级别', placeholder },
  { kind: 'picker', key: 'visitorLevel', label: '成交概率', placeholder },
];

/** Plans the next follow-up of a lead. The opener names the lead in `visitorNo`, or else the user chooses one. */
@Component({
  selector: 'page-customer-clue-back-add',
  imports: [FormPanel, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="新增跟进计划">
      <ion-button slot="end" strong (click)="save()">保存</ion-button>
    </page-header>
    <ion-content color="light">
      <form-panel
        class="card"
        [fields]="leadFields"
        [record]="shown()"
        [isReadonly]="!!visitorNo()"
        (picked)="selectVisitor()"
      />
      <form-panel class="card" [fields]="planFields" [record]="back()" (changed)="edited.change($event)" />
    </ion-content>
  `,
  styles: 'form-panel { --label-width: 7.5em; }',
  providers: [Work],
})
export class CustomerClueBackAddPage implements OnInit {
  private readonly leads = inject(Leads);
  private readonly pages = inject(PageOpener);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  private readonly leave = injectLeave();

  readonly visitorNo = input('');
  readonly visitor = input<LeadRecord>({});
  readonly visitors = input<readonly IntentionClue[]>();

  protected readonly leadFields = leadFields;
  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  private readonly plan = planFields(this.baseData);
  protected readonly planFields: FormField<NewPlan>[] = [
    this.plan.day,
    this.plan.purpose,
    this.plan.way,
    { kind: 'area', key: 'remark', label: '备注', placeholder: '' },
  ];
  /**
   * Holds the plan fields alone. Choosing a lead doesn't touch it, so that by itself doesn't count
   * as a change for `guardChanges`.
   */
  protected readonly edited = new EditedRecord<NewPlan>(() => ({}));
  protected readonly back = this.edited.value;

  /**
   * Created once for the page, so a second attempt to save goes through the same object as the
   * first.
   */
  private readonly newPlan = inject(FollowUps).newLeadPlan();

  /** The lead that `chosen` loads. */
  private chosenNo = '';
  private readonly chosen = new Latest(() => this.leads.get(this.chosenNo));
  /**
   * The opener's record bridges the time until a loaded one arrives. It is an empty object by
   * default, so the fields can be read in any case.
   */
  private readonly lead = computed(() => this.chosen.value() ?? this.visitor());
  /**
   * An empty field gets the placeholder text as its value when the opener named the lead, and an
   * empty string when the user chooses. With `visitorNo` 'L1' and no `visitorMobile`, the phone
   * field holds that text.
   */
  protected readonly shown = computed((): LeadRecord => {
    const lead = this.lead();
    return Object.fromEntries(
      leadFields.map(({ key }) => [key, lead[key] || (this.visitorNo() && placeholder)]),
    );
  });
  /**
   * The leads to choose from. They are kept after a choice, so another tap offers the same leads
   * again instead of starting with the customers.
   */
  private offered: readonly IntentionClue[] = [];

  constructor() {
    guardChanges(this.edited.isChanged);
  }

  ngOnInit(): void {
    void this.baseData.refresh();
    if (this.visitorNo()) {
      // A record that already has its number is used as it is; otherwise the lead is fetched by
      // the number that was given.
      if (!this.visitor().visitorNo) this.load(this.visitorNo());
      return;
    }
    this.offered = this.visitors() ?? [];
    // With no lead named, the picker opens at once, without waiting for a tap.
    void this.selectVisitor();
  }

  /**
   * The number must be set before the refresh, because the loader of `chosen` reads it from there.
   * The earlier lead is forgotten first, so that it isn't shown or saved in place of the new one.
   */
  private load(visitorNo: string): void {
    this.chosenNo = visitorNo;
    this.chosen.forget();
    void this.chosen.refresh();
  }

  protected async selectVisitor(): Promise<void> {
    // An empty offer leads to the customer picker, which comes back here once it has found leads.
    if (!this.offered.length) return this.selectCustomer();
    const clue = await pickLead(this.pages, { visitors: this.offered });
    if (clue?.visitor_no) this.load(clue.visitor_no);
  }

  private async selectCustomer(): Promise<void> {
    // The filter keeps to customers with more than 0 leads, as others would have nothing to offer.
    const customer = await pickCustomer(this.pages, { filter: { visitor_count__gt: '0' } });
    if (!customer?.object_id) return;
    const answer = await this.work.ask(() => this.leads.ofCustomer(customer.object_id!));
    if (!answer) return;
    this.offered = answer.result;
    // This test prevents a circle: with an empty answer, `selectVisitor` would open the customer
    // picker again straight away.
    if (this.offered.length) await this.selectVisitor();
  }

  protected async save(): Promise<void> {
    // Number and record may both come from `chosen`, so a lead that is still loading has to arrive
    // first.
    if (!(await this.work.settled(this.chosen))) return;
    const lead = this.lead();
    // The opener's number goes first. In the other case the loaded record must supply it, so a
    // picked lead counts only after it has been fetched.
    const visitorNo = this.visitorNo() || this.chosen.value()?.visitorNo;
    if (!visitorNo) return this.toasts.refuse(placeholder, 2000);
    // Checked after the lead, so a user who lacks both is told about the lead first.
    const missing = missingFields(this.planFields, this.back());
    if (missing.length) return this.toasts.refuse(requiredMessage(missing), 2000);
    const plan = { ...this.back(), visitorNo, customerId: lead.visitorId, lead };
    const saved = await this.work.run(
      (sending) => this.newPlan.save(plan, sending),
      '正在保存...',
      this.newPlan.whenGivenUp,
    );
    // Without success the page stays open and keeps what was entered.
    if (!saved) return;
    this.toasts.show('保存成功', 2000);
    await this.leave({ fallback: 'CustomerClueDetailPage', parameters: { visitorNo } });
  }
}
