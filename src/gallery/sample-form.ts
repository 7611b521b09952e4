/*
 * Edits one sample record through a panel built from field descriptions. Changes from the panel go
 * into edited, and the new value flows back down to the panel; the introducer is the exception,
 * chosen in a separate dialog and written by pickIntroducer. Saving checks the required fields,
 * sends a request, and leaves only after that has succeeded.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { peopleOutline } from 'ionicons/icons';
import { pickIntroducer } from '@app/components/customer/pick';
import { FormPanel } from '@app/components/form/form-panel';
import { PageHeader } from '@app/components/page/page-header';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { missingFields, type FormField } from '@app/domain/form/form-field';
import { derive } from '@app/domain/server/answer';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';

interface Sample {
  name?: string;
  phone?: string;
  price?: string;
  source?: string;
  /**
   * Both types occur: the record starts with the text '10', while the matching option holds the
   * number 10.
   */
  mode?: string | number;
  province?: string;
  city?: string;
  area?: string;
  profession?: string;
  unit?: string;
  /**
   * Null is allowed besides undefined because this date can be cleared.
   */
  plan?: string | null;
  month?: string;
  introducer?: string | null;
  isInsured?: boolean;
  remark?: string;
}

/** A form with a field of every kind. It asks before it is left with changes, by its own button as by the phone's key. */
@Component({
  selector: 'app-sample-form',
  imports: [FormPanel, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="未保存的表单">
      <ion-button slot="end" (click)="isReadonly.set(!isReadonly())">{{
        isReadonly() ? '修改' : '查看'
      }}</ion-button>
      <ion-button slot="end" strong (click)="save()">保存</ion-button>
    </page-header>
    <ion-content color="light">
      <form-panel
        class="card"
        [fields]="fields()"
        [record]="edited.value()"
        [isReadonly]="isReadonly()"
        (changed)="edited.change($event)"
        (left)="heard.set('离开' + $event.label)"
        (picked)="pickIntroducer()"
        (acted)="heard.set($event.action!.label)"
      />
      <output class="card">{{ heard() }}</output>
    </ion-content>
  `,
  styles: 'output { padding: 12px 16px; }',
  providers: [Work],
})
export class SampleForm {
  private readonly api = inject(Api);
  private readonly pages = inject(PageOpener);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly leave = injectLeave();
  /**
   * Comes from the component's own providers, so each open form has a separate Work.
   */
  private readonly work = inject(Work);

  /**
   * Built by a function, so that every call yields a new starting object. The name, phone and
   * region are absent from it, although their fields are required.
   */
  protected readonly edited = new EditedRecord<Sample>(() => ({ mode: '10', source: '抖音直播间' }));
  protected readonly isReadonly = signal(false);
  protected readonly heard = signal('');

  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  /**
   * The same list drives the panel and the check in save, so marking a field as required here
   * affects both. The customer sources come from the base data, with an empty list if the reply
   * has none; each label is also its value, which is why the record can start with '抖音直播间'.
   */
  protected readonly fields = computed((): FormField<Sample>[] => [
    {
      kind: 'text',
      key: 'name',
      label: '客户名称',
      isRequired: true,
      action: { icon: peopleOutline, label: '通讯录' },
    },
    { kind: 'phone', key: 'phone', label: '联系电话', isRequired: true },
    { kind: 'number', key: 'price', label: '单车售价' },
    {
      kind: 'select',
      key: 'source',
      label: '客户来源',
      options: derive(this.baseData, ({ customerSource = [] }) =>
        customerSource.map((label) => ({ label, value: label })),
      ),
    },
    {
      kind: 'select',
      key: 'mode',
      label: '购车方式',
      options: [
        { label: '现款', value: 5 },
        { label: '按揭消贷', value: 10 },
        { label: '融资消贷', value: 20 },
      ],
    },
    {
      kind: 'region',
      key: 'province',
      keys: ['province', 'city', 'area'],
      label: '省市区',
      isRequired: true,
    },
    { kind: 'tree', key: 'profession', typeNo: 'profession', label: '行业' },
    { kind: 'department', key: 'unit', label: '建档部门' },
    { kind: 'date', key: 'plan', label: '计划跟进', min: '2026-01-01', max: '2030-12-31', isClearable: true },
    { kind: 'date', key: 'month', label: '统计月份', unit: 'month' },
    { kind: 'picker', key: 'introducer', label: '介绍人' },
    { kind: 'switch', key: 'isInsured', label: '是否含保费' },
    { kind: 'area', key: 'remark', label: '备注' },
  ]);

  constructor() {
    // Passes isChanged itself and not its current result, so the guard can find out about edits
    // made later.
    guardChanges(this.edited.isChanged);
  }

  protected async pickIntroducer(): Promise<void> {
    const introducer = await pickIntroducer(this.pages);
    // Undefined means that the dialog brought no choice, so the record stays as it is. Any other
    // falsy result goes on and clears the introducer.
    if (introducer === undefined) return;
    // Builds a new record instead of altering the old one, because a signal compares objects by
    // identity and would not report a change inside the same object. Only the introducer's name is
    // kept.
    this.edited.value.update((record) => ({
      ...record,
      introducer: introducer ? introducer.object_name : null,
    }));
  }

  protected async save(): Promise<void> {
    const missing = missingFields(this.fields(), this.edited.value());
    // Stops before any request is sent, and joins the missing entries with commas into one
    // message.
    if (missing.length) return this.toasts.refuse(`${missing.join(',')} 是必填项`, 2000);
    // A falsy outcome ends the method here: no success message appears, and the form stays open
    // with its edits.
    if (!(await this.work.run(() => this.api.post(ApiEndpoints.Crm.Init), '保存中...'))) return;
    this.toasts.show('保存成功');
    await this.leave();
  }
}
