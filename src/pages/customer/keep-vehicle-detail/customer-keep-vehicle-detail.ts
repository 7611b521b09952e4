import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FormPanel } from '@app/components/form/form-panel';
import { PageHeader } from '@app/components/page/page-header';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { changeOf, type CustomerChange, type RetainedVehicle } from '@app/domain/customer/customer-aggregate';
import { purchaseYear, vehicleToEdit, yesOrNo } from '@app/domain/customer/retained-vehicle';
import { missingFields, type FormField } from '@app/domain/form/form-field';
import { randomId } from '@app/domain/text/random-id';

const fields: FormField<Partial<RetainedVehicle>>[] = [
  { kind: 'text', key: 'vehicle_name', label: '车辆名称', isRequired: true },
  { kind: 'number', key: 'vehicle_count', label: '数量', isRequired: true },
  { kind: 'number', key: 'vehicle_age', label: '车龄', isRequired: true },
  { kind: 'select', key: 'is_our_purchase', label: '是否本店购买', isRequired: true, options: yesOrNo },
  { kind: 'select', key: 'is_zel_vehicle', label: '是否Zeltrin车辆', isRequired: true, options: yesOrNo },
];

/** A vehicle that a customer runs: to look at, to change, or a new one. */
@Component({
  selector: 'page-customer-keep-vehicle-detail',
  imports: [FormPanel, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="保有车辆">
      <ion-button slot="start" (click)="leave()">关闭</ion-button>
      <ion-button slot="end" strong (click)="save()">{{ isReadonly() ? '修改' : '保存' }}</ion-button>
    </page-header>
    <ion-content color="light">
      <form-panel class="card" [fields]="fields" [(record)]="record" [isReadonly]="isReadonly()" />
    </ion-content>
  `,
  styles: 'form-panel { --label-width: min(9em, 50%); }',
  providers: [Work],
})
export class CustomerKeepVehicleDetailPage implements OnInit {
  private readonly records = inject(CustomerRecords);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  protected readonly leave = injectLeave();

  readonly customer = input<{ object_id: string }>();
  readonly vehicle = input<Partial<RetainedVehicle>>({});
  readonly type = input<'add' | 'check' | 'alter'>('add');
  readonly callback = input<() => unknown>();

  protected readonly fields = fields;
  protected readonly record = linkedSignal(() => vehicleToEdit(this.vehicle()));
  private readonly mode = linkedSignal(() => this.type());
  protected readonly isReadonly = computed(() => this.mode() === 'check');
  /** Of a new vehicle. Sent once more after a time-out, it is still the same one. */
  private readonly newId = randomId();

  ngOnInit(): void {
    if (!this.customer()) void this.leave({ fallback: 'CustomerListPage' });
  }

  protected async save(): Promise<void> {
    if (this.isReadonly()) return this.mode.set('alter');
    const missing = missingFields(fields, this.record());
    if (missing.length) return this.toasts.refuse(missing.map((label) => `${label}, `).join(''));
    const saved = await this.work.run(() => this.records.save(this.buildJsonData()), '正在保存...');
    if (!saved) return;
    this.toasts.show('保存成功', 2000);
    this.callback()?.();
    await this.leave();
  }

  private buildJsonData(): CustomerChange {
    const vehicle = this.record();
    const customer_id = this.customer()!.object_id;
    return changeOf(customer_id, {
      customer_retain_vehicle_overview: [
        {
          opCode: this.mode() === 'add' ? 'CREATE' : 'UPDATE',
          self_id: vehicle.self_id ?? this.newId,
          is_our_purchase: vehicle.is_our_purchase,
          vehicle_name: vehicle.vehicle_name,
          is_zel_vehicle: vehicle.is_zel_vehicle,
          vehicle_count: vehicle.vehicle_count,
          vehicle_age: vehicle.vehicle_age,
          vehicle_purchase_year: purchaseYear(vehicle.vehicle_age),
          customer_id,
        },
      ],
    });
  }
}
