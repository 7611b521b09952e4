/*
 * Shows one vehicle of a customer in a form that is read-only, changes a stored vehicle or adds a
 * new one, depending on `mode`. The vehicle handed in fills the form through `edited`; in check
 * mode `stored` loads the customer's record and hands the server's values to the form. A tap on 修改
 * switches to alter mode once such a load has brought a vehicle. Saving checks the required
 * fields, sends the change through `CustomerRecords`, calls the opener's `callback` and then
 * leaves the page.
 */
import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FormPanel } from '@app/components/form/form-panel';
import { PageHeader } from '@app/components/page/page-header';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';
import { notSent, Work } from '@app/core/ui/work';
import { storedRow, type RetainedVehicle } from '@app/domain/customer/customer-aggregate';
import { changeOfVehicle, vehicleToEdit } from '@app/domain/customer/retained-vehicle';
import { missingFields, type FormField } from '@app/domain/form/form-field';
import { yesOrNo } from '@app/domain/select/yes-or-no';
import { findRow } from '@app/domain/server/records';
import { randomId } from '@app/domain/text/random-id';

/**
 * The template draws the form from this list and `save` looks for gaps with the same list, so a
 * field added here is covered by both.
 */
const fields: FormField<Partial<RetainedVehicle>>[] = [
  { kind: 'text', key: 'vehicle_name', label: '车辆名称', isRequired: true },
  { kind: 'number', key: 'vehicle_count', label: '数量', isRequired: true },
  { kind: 'number', key: 'vehicle_age', label: '车龄', isRequired: true },
  { kind: 'select', key: 'is_our_purchase', label: '是否本店购买', isRequired: true, options: yesOrNo },
  { kind: 'select', key: 'is_zel_vehicle', label: '是否Zeltrin车辆', isRequired: true, options: yesOrNo },
];

/** Shows or changes a vehicle that a customer runs, or adds a new one. */
@Component({
  selector: 'page-customer-keep-vehicle-detail',
  imports: [FormPanel, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="保有车辆">
      <ion-button slot="start" (click)="close()">关闭</ion-button>
      @if (isReadonly()) {
        <ion-button slot="end" strong (click)="alter()">修改</ion-button>
      } @else {
        <ion-button slot="end" strong data-needs-numbers (click)="save()">保存</ion-button>
      }
    </page-header>
    <ion-content color="light">
      <form-panel
        class="card"
        [fields]="fields"
        [record]="edited.value()"
        [isReadonly]="isReadonly()"
        (changed)="edited.change($event)"
      />
    </ion-content>
  `,
  styles: 'form-panel { --label-width: min(9em, 50%); }',
  providers: [Work],
})
export class CustomerKeepVehicleDetailPage implements OnInit {
  private readonly records = inject(CustomerRecords);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  private readonly leave = injectLeave();

  readonly customer = input<{ object_id: string }>();
  readonly vehicle = input<Partial<RetainedVehicle>>({});
  readonly type = input<'add' | 'check' | 'alter'>('add');
  readonly callback = input<() => unknown>();

  protected readonly fields = fields;
  protected readonly edited = new EditedRecord(() => vehicleToEdit(this.vehicle()));
  /**
   * `mode` is declared further down, which works as long as the arrow function is called after the
   * fields have been set up.
   */
  protected readonly close = guardChanges(this.edited.isChanged, { isStored: () => this.mode() === 'alter' });
  /**
   * Starts as the `type` input and is overridden by `alter`; a new `type` from outside would
   * replace that again.
   */
  private readonly mode = linkedSignal(() => this.type());
  protected readonly isReadonly = computed(() => this.mode() === 'check');
  /** The vehicle as the server holds it now. */
  private readonly stored = new Latest(async () => {
    // Relies on a customer being there: without one, `ngOnInit` leaves the page instead of
    // preparing this load.
    const aggregate = await this.records.get(this.customer()!.object_id);
    const vehicles = aggregate?.customer_retain_vehicle_overview ?? [];
    const vehicle = storedRow(vehicles, 'self_id', this.vehicle().self_id);
    // The vehicle handed in by the opener may be older than the server's, so the form gets the
    // loaded one before the user can edit it.
    this.edited.renew(vehicleToEdit(vehicle));
    return vehicle;
  });
  /** The id of a new vehicle. It stays the same when a save is repeated, so that the vehicle isn't created twice. */
  private readonly newId = randomId();

  ngOnInit(): void {
    if (!this.customer()) void this.leave({ fallback: 'CustomerListPage' });
    else if (this.isReadonly()) this.stored.prepare();
  }

  protected async save(): Promise<void> {
    const missing = missingFields(fields, this.edited.value());
    // Each label is followed by a comma and a space, the last one too: without count and age the
    // message is "数量, 车龄, ".
    if (missing.length) return this.toasts.refuse(missing.map((label) => `${label}, `).join(''));
    // A save that doesn't succeed ends here, so the page stays open with what the user has typed.
    if (!(await this.work.run((sending) => this.send(sending), '正在保存...', notSent))) return;
    this.toasts.show('保存成功', 2000);
    this.callback()?.();
    await this.leave();
  }

  protected async alter(): Promise<void> {
    // When the load fails or brings no vehicle, the page stays read-only.
    if ((await this.work.ask(this.stored.load))?.result) this.mode.set('alter');
  }

  private send(sending: () => void): Promise<unknown> {
    const customerId = this.customer()!.object_id;
    return this.edited.save(
      (over) =>
        this.records.change(customerId, ({ customer_retain_vehicle_overview: vehicles }) => {
          // The default applies when the vehicle has no `self_id`, as when one is added; an
          // existing vehicle keeps its own.
          const { self_id = this.newId } = this.vehicle();
          // A new vehicle is normally not in the list yet. If an earlier attempt did reach the
          // server, its row is found here by the same id and is changed instead.
          const stored = (this.mode() === 'add' ? findRow : storedRow)(vehicles, 'self_id', self_id);
          // `self_id` comes after the spread, so that it wins over whatever the form's values hold
          // under that key.
          return changeOfVehicle(customerId, { ...over(stored && vehicleToEdit(stored)), self_id }, stored);
        }),
      sending,
    );
  }
}
