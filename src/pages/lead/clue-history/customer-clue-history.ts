/*
 * Shows the leads it is given, in the order given, and opens the detail page of the one tapped. It
 * requests nothing itself.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { CustomerClueItemComponent } from '@app/components/lead/customer-clue-item';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { PageHeader } from '@app/components/page/page-header';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { IntentionClue } from '@app/domain/customer/customer-aggregate';

/** The leads that were opened last. The page that opens this one hands them over. */
@Component({
  selector: 'page-customer-clue-history',
  imports: [CustomerClueItemComponent, EmptyListView, IonContent, PageHeader],
  template: `
    <page-header title="最近查看" />
    <ion-content>
      @for (clue of list(); track clue.visitor_no) {
        <customer-clue-item [clue]="clue" (click)="goDetail(clue)" />
      } @empty {
        <empty-list-view text="暂无最近查看的线索" />
      }
    </ion-content>
  `,
})
export class CustomerClueHistoryPage {
  private readonly pages = inject(PageOpener);
  /**
   * Empty by default, so the page shows its empty text when it is opened without a list.
   */
  readonly list = input<readonly IntentionClue[]>([]);

  /**
   * Only the number is passed on, so the detail page loads the lead afresh. Unlike the lead list,
   * this method doesn't add the lead to the viewed ones.
   */
  protected goDetail({ visitor_no }: IntentionClue): Promise<void> {
    return this.pages.push('CustomerClueDetailPage', { visitorNo: visitor_no });
  }
}
