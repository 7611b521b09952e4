/*
 * Binds the shared ranking view to the sales ranking and opens the detail page for a tapped row.
 */
import { Component, inject } from '@angular/core';
import { RankingReport, type RankTap } from '@app/components/report/ranking-report';
import { PageOpener } from '@app/core/navigation/page-opener';
import { salesRanking, trendFilter } from '@app/domain/report/rankings';

/** Who sells the most: a company, a seller, a model … */
@Component({
  selector: 'page-report-sales',
  imports: [RankingReport],
  template: `<ranking-report [ranking]="ranking" (opened)="open($event)" />`,
})
export class ReportSalesPage {
  private readonly pages = inject(PageOpener);
  protected readonly ranking = salesRanking;

  protected open({ row, title, question }: RankTap): Promise<void> {
    // The detail page needs all four values. The trend filter is built here, because only this
    // page has the question behind the row.
    return this.pages.push('ReportSalesDetailPage', {
      type: question.reportType,
      data: row,
      title,
      filter: trendFilter(row, question),
    });
  }
}
