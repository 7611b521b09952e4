/*
 * Shows the totals card below the funds tabs and opens the account list when the tabs report that
 * the summary is no longer wanted.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { FundsTabs } from '@app/components/finance/funds-tabs';
import { FundsTotalsCard } from '@app/components/finance/funds-totals';
import { PageHeader } from '@app/components/page/page-header';
import { PageOpener } from '@app/core/navigation/page-opener';

/** The totals of all accounts together, at first for today. */
@Component({
  selector: 'page-summay',
  imports: [FundsTabs, FundsTotalsCard, IonContent, PageHeader],
  template: `
    <page-header title="资金查询">
      <funds-tabs [isSummary]="true" (isSummaryChange)="tabs($event)" />
    </page-header>
    <ion-content color="light"><funds-totals /></ion-content>
  `,
})
export class SummayPage {
  private readonly pages = inject(PageOpener);

  /**
   * A report of `true` needs no action, since this page is the summary. The choice isn't stored:
   * the template keeps `isSummary` fixed at true.
   */
  protected tabs(isSummary: boolean): void {
    if (!isSummary) void this.pages.push('AccountListPage');
  }
}
