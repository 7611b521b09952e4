/*
 * Lists the facts of one delivery that the opening page passes in as a whole row, so nothing is
 * loaded here. A computed list turns the row into pairs of label and text, and the template draws
 * one line per pair. Without a row the card stays empty and the page leaves as soon as it has been
 * entered.
 */
import { Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { ValueRow } from '@app/components/text/value-row';
import { injectLeave } from '@app/core/navigation/page-opener';
import { readAmount } from '@app/domain/number/amounts';
import type { DeliveryLogRow } from '@app/domain/report/delivery-log';
import { dayOf } from '@app/domain/time/days';

/** A delivered vehicle, as it stood in the delivery log. */
@Component({
  selector: 'page-report-delivery-detail',
  imports: [IonContent, PageHeader, ValueRow],
  template: `
    <page-header title="交付详情" />
    <ion-content color="light">
      <section class="card">
        @for (fact of facts(); track $index) {
          <value-row [label]="fact[0]">{{ fact[1] }}</value-row>
        }
      </section>
    </ion-content>
  `,
})
export class ReportDeliveryDetailPage {
  private readonly leave = injectLeave();

  readonly delivery = input<DeliveryLogRow>();

  protected readonly facts = computed(() => {
    const delivery = this.delivery();
    // The inputs are optional, so the first drawing must also work without a delivery, before
    // ionViewDidEnter gets to leave.
    if (!delivery) return [];
    return [
      ['站点', delivery.station_name],
      ['车型', delivery.vehicle_vno],
      ['VIN', delivery.vehicle_vin],
      ['业务办理', delivery.business_status],
      ['站点', delivery.station_name],
      ['销售单号', delivery.contract_no],
      ['合同号', delivery.contract_code],
      ['合同签订日期', dayOf(delivery.sign_time)],
      ['车款金额', readAmount(delivery.vehicle_price_total)],
      ['合同可用金额', readAmount(delivery.can_use_money)],
    ] as const;
  });

  ionViewDidEnter(): void {
    if (!this.delivery()) void this.leave({ fallback: 'ReportDeliveryPage' });
  }
}
