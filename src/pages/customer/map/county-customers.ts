/*
 * A panel over the map that lists the customers handed in and reports what the user does with
 * them. It changes nothing itself: the parent reacts to the outputs and has to remove the panel
 * after `closed`.
 */
import { Component, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { LongList } from '@app/components/page/long-list';
import { BackKey } from '@app/core/navigation/back-key';
import type { CustomerMapRow } from '@app/domain/customer/customer-map';

/** All customers of a county, including those without a place on its map. */
@Component({
  selector: 'county-customers',
  imports: [EmptyListView, IonButton, LongList],
  template: `
    <button type="button" class="mask" aria-label="收起" (click)="closed.emit()"></button>
    <div class="panel">
      <div class="row" *longList="let customer of customers()">
        <button type="button" (click)="picked.emit(customer)">
          <b>{{ customer.object_name }}</b>
          <span>{{ customer.location_address || '暂无定位信息' }}</span>
        </button>
        <ion-button fill="clear" (click)="opened.emit(customer)">详情</ion-button>
      </div>
      @if (!customers().length) {
        <empty-list-view />
      }
    </div>
  `,
  styleUrl: './county-customers.scss',
})
export class CountyCustomers {
  readonly customers = input.required<readonly CustomerMapRow[]>();
  /**
   * Emitted by a tap on the name or address, whereas `opened` comes from the 详情 button beside it.
   */
  readonly picked = output<CustomerMapRow>();
  readonly opened = output<CustomerMapRow>();
  readonly closed = output();

  constructor() {
    // The panel wants the back key for as long as it exists, so the key does the same as a tap on
    // the mask.
    inject(BackKey).guard(
      () => true,
      () => this.closed.emit(),
    );
  }
}
