import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { pickCustomer } from '@app/components/customer/pick';
import { FormPanel } from '@app/components/form/form-panel';
import { PageHeader } from '@app/components/page/page-header';
import { FollowUps } from '@app/core/follow-up/follow-ups';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import type { CustomerVisitPlan } from '@app/domain/follow-up/customer-plan';
import { missingFields, requiredMessage, type FormField } from '@app/domain/form/form-field';
import { planFields } from '../plan-fields';

/** Plans the next visit of a customer. Only `CustomerCallbackDetailPage` opens it, which users never see. */
@Component({
  selector: 'page-customer-callback-add',
  imports: [FormPanel, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="客户跟进">
      <ion-button slot="end" strong (click)="save()">保存</ion-button>
    </page-header>
    <ion-content color="light">
      <form-panel
        class="card"
        [fields]="fields"
        [record]="shown()"
        (changed)="edited.change($event)"
        (picked)="selectCustomer()"
      />
    </ion-content>
  `,
  styles: 'form-panel { --label-width: 7.5em; }',
  providers: [Work],
})
export class CustomerCallbackAddPage implements OnInit {
  private readonly pages = inject(PageOpener);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  private readonly leave = injectLeave();

  readonly customer = input<Partial<CustomerListRow>>();
  /** A plan to start from. */
  readonly back = input<CustomerVisitPlan>();

  /** The customer whom the form shows, and for whom the visit is planned. */
  private readonly chosen = linkedSignal(() => this.customer());
  protected readonly edited = new EditedRecord((): CustomerVisitPlan => this.back() ?? {});
  protected readonly plan = this.edited.value;
  protected readonly shown = computed((): CustomerVisitPlan => {
    const customer = this.chosen();
    if (!customer?.object_id) return this.plan();
    return { ...this.plan(), customerId: customer.object_id, visitorName: customer.object_name };
  });

  private readonly newPlan = inject(FollowUps).newCustomerPlan();

  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  private readonly planned = planFields(this.baseData);
  protected readonly fields: FormField<CustomerVisitPlan>[] = [
    {
      kind: 'picker',
      key: 'visitorName',
      keys: ['customerId'],
      label: '客户名称',
      otherNames: ['客户'],
      placeholder: '点击选择客户',
      isRequired: true,
    },
    this.planned.day,
    { ...this.planned.way, isRequired: true },
    this.planned.purpose,
  ];

  constructor() {
    guardChanges(() => this.edited.isChanged() || this.chosen() !== this.customer());
  }

  ngOnInit(): void {
    void this.baseData.refresh();
  }

  protected async selectCustomer(): Promise<void> {
    const customer = await pickCustomer(this.pages);
    if (customer) this.chosen.set(customer);
  }

  protected async save(): Promise<void> {
    const missing = missingFields(this.fields, this.shown());
    if (missing.length) return this.toasts.refuse(requiredMessage(missing), 2000);
    const saved = await this.work.run(
      (sending) => this.newPlan.save(this.shown(), sending),
      '正在保存...',
      this.newPlan.whenGivenUp,
    );
    if (!saved) return;
    this.toasts.show('保存成功', 2000);
    await this.leave({ fallback: 'CustomerCallbackDetailPage', parameters: { back: saved.result } });
  }
}
