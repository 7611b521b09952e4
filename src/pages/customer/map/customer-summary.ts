/*
 * Shows a tapped customer's name, three counts and two ways to reach them: a phone link and
 * navigation. A missing phone, or a row with neither of its two addresses, puts a short text in
 * place of the button. The parent supplies row and city and learns through `opened` that the name
 * was tapped.
 */
import { Component, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Directions } from '@app/core/map/directions';
import { Work } from '@app/core/ui/work';
import type { CustomerMapRow } from '@app/domain/customer/customer-map';

/** The customer whose marker was tapped: the record, the phone and the way there. */
@Component({
  selector: 'customer-summary',
  imports: [IonButton],
  template: `
    @let row = customer();
    <button type="button" (click)="opened.emit()">{{ row.object_name }}</button>
    <div class="ways">
      @if (row.mobile) {
        <ion-button [href]="'tel:' + row.mobile">拨打电话</ion-button>
      } @else {
        <span>暂无电话</span>
      }
      @if (row.address || row.location_address) {
        <ion-button fill="outline" (click)="openBaiduMap()">开始导航</ion-button>
      } @else {
        <span>未填写地址</span>
      }
    </div>
    <div class="counts">
      <span>当前意向：{{ row.pending_visitor_count || 0 }}</span>
      <span>年成交：{{ row.success_visitor_count || 0 }}</span>
      <span>年战败：{{ row.fail_visitor_count || 0 }}</span>
    </div>
  `,
  styleUrl: './customer-summary.scss',
})
export class CustomerSummary {
  private readonly directions = inject(Directions);
  private readonly work = new Work();

  readonly customer = input.required<CustomerMapRow>();
  readonly city = input.required<string>();
  readonly opened = output();

  protected openBaiduMap(): Promise<void> {
    // The city comes after the spread, so it wins over a `city` that the row itself might carry.
    return this.directions.openBaiduMap(this.work, { ...this.customer(), city: this.city() });
  }
}
