import { Component, computed, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { ListContent } from '@app/components/page/list-content';
import { LongList } from '@app/components/page/long-list';
import { openFilter } from '@app/components/page/open-filter';
import { PageHeader } from '@app/components/page/page-header';
import { AskedList } from '@app/core/lists/asked-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Deliveries } from '@app/core/report/deliveries';
import { groupDigits } from '@app/domain/number/amounts';
import type { DeliveryFilter, DeliveryLogRow, DeliveryLogTotal } from '@app/domain/report/delivery-log';
import { ReportDeliveryFilterComponent } from './report-delivery-filter';

/** The vehicles that have been handed over, the latest first, with their number and total price. */
@Component({
  selector: 'page-report-delivery',
  imports: [IonButton, IonFooter, ListContent, LongList, PageHeader],
  templateUrl: './report-delivery.html',
  styleUrl: './report-delivery.scss',
})
export class ReportDeliveryPage implements OnInit {
  private readonly deliveries = inject(Deliveries);
  private readonly pages = inject(PageOpener);

  protected readonly log = new AskedList<DeliveryLogRow, { filter: DeliveryFilter }, DeliveryLogTotal>({
    question: { filter: {} },
    load: ({ filter }, pageNo) => this.deliveries.log(filter, pageNo),
    totals: ({ filter }) => this.deliveries.totals(filter),
    // The VIN alone isn't enough: a vehicle that came back is sold again, with another contract.
    idOf: (row) => row.vehicle_vin && JSON.stringify(row),
  });
  protected readonly isFiltered = computed(() =>
    Object.values(this.log.question().filter).some((value) => value),
  );
  /** Undefined until the totals that belong to these rows have come. */
  protected readonly totals = computed(() => {
    const totals = this.log.totals();
    return {
      total: totals && groupDigits(totals.total, 2, 0),
      quantity: totals && String(totals.quantity ?? 0),
    };
  });

  ngOnInit(): void {
    void this.log.renew();
  }

  protected async showFilter(): Promise<void> {
    const filter = await openFilter(this.pages, ReportDeliveryFilterComponent, this.log.question().filter);
    if (filter) void this.log.change({ filter });
  }

  /** The days from the signature to the delivery. */
  protected daysOf({ deliver_time_diff }: DeliveryLogRow): string {
    return deliver_time_diff == null ? '' : `${deliver_time_diff}天`;
  }

  protected goDetail(delivery: DeliveryLogRow): Promise<void> {
    return this.pages.push('ReportDeliveryDetailPage', { delivery });
  }
}
