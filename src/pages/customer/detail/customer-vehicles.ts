/*
 * Shows the vehicles a customer runs, opens one for viewing and deletes one through the customer's
 * record. Everything is read from `customerData`, which belongs to the parent, and nothing here
 * alters it.
 */
import { Component, inject, input } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { LongList } from '@app/components/page/long-list';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Work } from '@app/core/ui/work';
import {
  changeOf,
  type CustomerAggregate,
  type RetainedVehicle,
} from '@app/domain/customer/customer-aggregate';
import { answerOf } from '@app/domain/select/yes-or-no';

/** The vehicles that the customer runs. */
@Component({
  selector: 'customer-vehicles',
  imports: [EmptyListView, IonItem, IonItemOption, IonItemOptions, IonItemSliding, LongList],
  templateUrl: './customer-vehicles.html',
  styleUrl: './customer-vehicles.scss',
})
export class CustomerVehicles {
  private readonly pages = inject(PageOpener);
  private readonly records = inject(CustomerRecords);
  private readonly work = new Work();

  readonly customerData = input.required<CustomerAggregate>();

  protected boughtHere({ is_our_purchase }: RetainedVehicle): string {
    // An answer that `answerOf` doesn't recognise is shown as not filled in, rather than as a no.
    return answerOf(is_our_purchase)?.label ?? '未填写';
  }

  protected toCustomerKeepVehicleDetail(vehicle: RetainedVehicle): Promise<void> {
    const [customer] = this.customerData().interested_customers;
    return this.pages.push('CustomerKeepVehicleDetailPage', { customer, vehicle, type: 'check' });
  }

  protected async removeVehicle(vehicle: RetainedVehicle): Promise<void> {
    // Both this method and the one above need at least one customer in the aggregate, whose id the
    // change is made for.
    const [{ object_id }] = this.customerData().interested_customers;
    // Only the one vehicle is sent, marked by its `opCode`. The spread copies it, so the object in
    // `customerData` doesn't get the mark and looks the same if the request fails.
    const change = changeOf(object_id, {
      customer_retain_vehicle_overview: [{ ...vehicle, opCode: 'DELETE' }],
    });
    // The vehicle isn't taken out of `customerData` afterwards. It stays there until the parent
    // passes a new aggregate.
    await this.work.run(() => this.records.save(change), '正在删除...');
  }
}
