/*
 * Binds the shared ranking view to the customer ranking and opens the detail page for a tapped
 * row.
 */
import { Component, inject } from '@angular/core';
import { RankingReport, type RankTap } from '@app/components/report/ranking-report';
import { PageOpener } from '@app/core/navigation/page-opener';
import { customerRanking } from '@app/domain/report/rankings';

/** Which customers bring the most business. */
@Component({
  selector: 'page-report-customer',
  imports: [RankingReport],
  template: `<ranking-report [ranking]="ranking" (opened)="open($event)" />`,
})
export class ReportCustomerPage {
  private readonly pages = inject(PageOpener);
  protected readonly ranking = customerRanking;

  protected open({ row }: RankTap): Promise<void> {
    // The figures travel with the row, because the detail page leaves again if either is missing.
    return this.pages.push('ReportCustomerDetailPage', { data: row, keyMap: this.ranking.figures });
  }
}
