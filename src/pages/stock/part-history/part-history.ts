/*
 * Shows the rows that PartStocks keeps as viewed, or an empty view when there are none, and opens
 * a part's detail page on a tap.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { PageHeader } from '@app/components/page/page-header';
import { PartItemComponent } from '@app/components/stock/part-item';
import { PageOpener } from '@app/core/navigation/page-opener';
import { PartStocks } from '@app/core/stock/part-stocks';

/** The parts that were opened last from the list. */
@Component({
  selector: 'page-part-history',
  imports: [EmptyListView, IonContent, PageHeader, PartItemComponent],
  template: `
    <page-header title="最近查看" />
    <ion-content>
      @for (part of list(); track part.stock_id) {
        <part-item [part]="part" (click)="pages.push('PartDetailPage', { part })" />
      } @empty {
        <empty-list-view />
      }
    </ion-content>
  `,
})
export class PartHistoryPage {
  protected readonly pages = inject(PageOpener);
  /**
   * These are the rows of the store that PartListPage adds to. Opening a part from here only
   * pushes its page and doesn't add it again.
   */
  protected readonly list = inject(PartStocks).viewed.rows;
}
