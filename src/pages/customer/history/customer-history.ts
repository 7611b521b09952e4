/*
 * Lists customers that the opener passes in and opens the detail page for the one tapped. It
 * requests nothing itself, and shows the rows in the order in which they come.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { CustomerItemComponent } from '@app/components/customer/customer-item';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';

/** The customers that were opened last. The page that opens this one hands them over. */
@Component({
  selector: 'page-customer-history',
  imports: [PageHeader, CustomerItemComponent, EmptyListView, IonContent],
  template: `
    <page-header title="最近查看" />
    <ion-content>
      @for (customer of list(); track customer.object_id) {
        <customer-item [customer]="customer" (click)="goDetail(customer)" />
      } @empty {
        <empty-list-view text="暂无最近查看的客户" />
      }
    </ion-content>
  `,
})
export class CustomerHistoryPage {
  private readonly pages = inject(PageOpener);
  /**
   * Without a list the page shows the text for an empty one. Rows are tracked by `object_id`, so
   * each customer should occur once.
   */
  readonly list = input<readonly CustomerListRow[]>([]);

  protected goDetail(customer: CustomerListRow): Promise<void> {
    // The row is enough to open the page: it serves as a preview there, and its `object_id` is
    // used to load the rest.
    return this.pages.push('CustomerDetailPage', { customer });
  }
}
