/*
 * Shows one year's sales as a table with projects down the side and months across, and opens the
 * detail behind a tapped cell. The filter and the table share one asked list: a changed filter
 * goes into it, and its answer comes back as columns, while the rows are a fixed list. A tap is
 * joined with the answered question to make the parameters of the detail page.
 */
import { Component, computed, inject, type OnInit } from '@angular/core';
import { ListContent } from '@app/components/page/list-content';
import { PageHeader } from '@app/components/page/page-header';
import { SalesFilter } from '@app/components/report/sales-filter';
import { DataTable } from '@app/components/table/data-table';
import { AskedList } from '@app/core/lists/asked-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import { SalesReports } from '@app/core/report/sales-reports';
import type { SalesQuestion } from '@app/domain/report/sales-question';
import {
  yearColumns,
  yearProjects,
  type SaleYearRow,
  type YearColumn,
  type YearProject,
} from '@app/domain/report/year-report';
import type { TableTap } from '@app/domain/table/table-column';
import { today } from '@app/domain/time/days';

/** A year of sales, month by month. */
@Component({
  selector: 'page-report-sell-year',
  imports: [DataTable, ListContent, PageHeader, SalesFilter],
  template: `
    <page-header title="销售年报">
      <sales-filter unit="year" [question]="report.question()" (changed)="report.change($event)" />
    </page-header>
    <list-content [loader]="report" [isPaged]="false">
      @if (report.list().length) {
        <data-table
          [isPage]="true"
          [fixedColumns]="2"
          [columns]="columns()"
          [rows]="projects"
          [kindOf]="kindOf"
          (tapped)="open($event)"
        />
      }
    </list-content>
  `,
})
export class ReportSellYearPage implements OnInit {
  private readonly reports = inject(SalesReports);
  private readonly pages = inject(PageOpener);

  protected readonly projects = yearProjects;
  /**
   * A date such as 2024-05-17 is cut to 2024, so the page opens with the current year. The keyword
   * is taken out before asking, because the year report gets only the other fields.
   */
  protected readonly report = new AskedList<SaleYearRow, SalesQuestion>({
    question: { period: today().slice(0, 4) },
    load: ({ keyword: _, ...question }) => this.reports.year(question),
  });
  /**
   * The answer ends up in the columns, not in the rows, so these are computed again whenever the
   * list changes.
   */
  protected readonly columns = computed(() => yearColumns(this.report.list()));
  protected readonly kindOf = ({ isSection }: YearProject) => (isSection ? 'section' : undefined);

  ngOnInit(): void {
    void this.report.renew();
  }

  protected async open({ column: { month }, row }: TableTap<YearProject, YearColumn>): Promise<void> {
    // The detail has to belong to the figures in the table, so it takes the answered question, not
    // the one shown in the filter.
    const question = this.report.answered();
    // A row without a kind has no detail to ask for, and without an answered question there is no
    // period.
    if (!row?.kind || !question) return;
    const { period: time, station_id, department_id, seller } = question;
    await this.pages.push('ReportSellDetailPage', {
      time,
      saleReportType: row.kind,
      type: 'report-sell-year',
      title: row.label,
      typeIndex: row.layout,
      station_id,
      department_id,
      seller,
      month,
    });
  }
}
