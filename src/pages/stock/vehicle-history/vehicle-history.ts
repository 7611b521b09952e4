/*
 * Lists the entries that the vehicle list page stores whenever it opens a vehicle, and opens the
 * same detail page from them. Each entry keeps the row together with the age basis and mode of
 * that moment, so nothing is asked for anew.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { PageHeader } from '@app/components/page/page-header';
import { VehicleItemComponent } from '@app/components/stock/vehicle-item';
import { PageOpener } from '@app/core/navigation/page-opener';
import { VehicleStocks } from '@app/core/stock/vehicle-stocks';

/** The vehicles that were opened last from the list, as it showed them then. */
@Component({
  selector: 'page-vehicle-history',
  imports: [EmptyListView, IonContent, PageHeader, VehicleItemComponent],
  template: `
    <page-header title="最近查看" />
    <ion-content>
      @for (entry of list(); track entry) {
        <vehicle-item
          [vehicle]="entry.vehicle"
          [storageAgeType]="entry.storageAgeType"
          [type]="entry.type"
          (click)="pages.push('VehicleDetailPage', entry)"
        />
      } @empty {
        <empty-list-view />
      }
    </ion-content>
  `,
})
export class VehicleHistoryPage {
  /**
   * Used from the template, where a whole entry serves as the detail page's parameters. Its keys
   * must therefore match that page's inputs.
   */
  protected readonly pages = inject(PageOpener);
  protected readonly list = inject(VehicleStocks).viewed.rows;
}
