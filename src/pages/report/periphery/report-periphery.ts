import { Component, inject } from '@angular/core';
import { RankingReport, type RankTap } from '@app/components/report/ranking-report';
import { PageOpener } from '@app/core/navigation/page-opener';
import { peripheryRanking } from '@app/domain/report/rankings';

/** How many of the vehicles were sold together with a loan, an insurance or an affiliation. */
@Component({
  selector: 'page-report-periphery',
  imports: [RankingReport],
  template: `<ranking-report [ranking]="ranking" (opened)="open($event)" />`,
})
export class ReportPeripheryPage {
  private readonly pages = inject(PageOpener);
  protected readonly ranking = peripheryRanking;

  protected open({ row, title }: RankTap): Promise<void> {
    return this.pages.push('ReportPeripheryDetailPage', { data: row, keyMap: this.ranking.figures, title });
  }
}
