/*
 * Shows a month's figures for each seller and opens the records behind a tapped cell. The filter
 * writes its question into the asked list, which loads the month report, and the answered rows go
 * straight into the table under fixed columns. A tap combines three things: the column gives the
 * kind, the row gives the seller, and the answered question gives the period, station and
 * department.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { ListContent } from '@app/components/page/list-content';
import { PageHeader } from '@app/components/page/page-header';
import { SalesFilter } from '@app/components/report/sales-filter';
import { DataTable } from '@app/components/table/data-table';
import { AskedList } from '@app/core/lists/asked-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import { SalesReports } from '@app/core/report/sales-reports';
import {
  monthColumns,
  SellReportKind,
  type MonthColumn,
  type SellReportRow,
} from '@app/domain/report/month-report';
import type { SalesQuestion } from '@app/domain/report/sales-question';
import type { TableTap } from '@app/domain/table/table-column';
import { today } from '@app/domain/time/days';

/** What each seller has achieved in a month, and how far the target is met. */
@Component({
  selector: 'page-report-sell',
  imports: [DataTable, ListContent, PageHeader, SalesFilter],
  template: `
    <page-header title="销售战报">
      <sales-filter unit="month" [question]="report.question()" (changed)="report.change($event)" />
    </page-header>
    <list-content [loader]="report" [isPaged]="false">
      @if (report.list().length) {
        <data-table [isPage]="true" [columns]="columns" [rows]="report.list()" (tapped)="open($event)" />
      }
    </list-content>
  `,
})
export class ReportSellPage implements OnInit {
  private readonly reports = inject(SalesReports);
  private readonly pages = inject(PageOpener);

  protected readonly columns = monthColumns;
  /**
   * A date such as 2024-05-17 is cut to 2024-05, the current month. The keyword is dropped on the
   * way to the report, so it has no effect on the figures.
   */
  protected readonly report = new AskedList<SellReportRow, SalesQuestion>({
    question: { period: today().slice(0, 7) },
    load: ({ keyword: _, ...question }) => this.reports.month(question),
  });

  ngOnInit(): void {
    void this.report.renew();
  }

  protected async open({ column: { kind }, row }: TableTap<SellReportRow, MonthColumn>): Promise<void> {
    // Read from the answer, so that the detail covers the same period and department as the
    // figures that were tapped.
    const question = this.report.answered();
    // Columns without a kind, which have no records behind them, ignore the tap.
    if (!kind || !question) return;
    // The kind serves as report type and layout index, and also looks up the title. An empty
    // seller, or the `false` that the comparison gives for 潜在, becomes `undefined`.
    await this.pages.push('ReportSellDetailPage', {
      time: question.period,
      saleReportType: kind,
      type: 'report-sell',
      title: SellReportKind[kind],
      typeIndex: kind,
      station_id: question.station_id,
      department_id: question.department_id,
      // Potential customers have no seller, so all of them are listed.
      seller: (kind !== SellReportKind.潜在 && row?.seller) || undefined,
    });
  }
}
