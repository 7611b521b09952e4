/*
 * Draws a table with fixed headings and blank cells under a bar with a month and a station filter.
 * The stations are the only thing loaded; their answer is turned into the options of the select
 * button. The buttons are passed to the bar without a handler, so a choice changes nothing in this
 * class.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ListFilterBarComponent, type ListFilterButton } from '@app/components/page/list-filter-bar';
import { PageHeader } from '@app/components/page/page-header';
import { DataTable } from '@app/components/table/data-table';
import { SalesReports } from '@app/core/report/sales-reports';
import { Latest } from '@app/core/server/latest';
import { derive } from '@app/domain/server/answer';
import type { TableColumn } from '@app/domain/table/table-column';

/**
 * Each pair is a heading and a width, so the first becomes a column titled 客户 with width 27. The
 * pairs mix text and numbers, which is why both parts are converted to satisfy the column type.
 */
const columns: TableColumn<object>[] = [
  ['客户', 27],
  ['销售员', 32],
  ['品系', 21],
  ['车型', 48],
  ['台数', 13],
  ['距交车天数', 21],
  ['订车日期', 21],
  ['交车日期', 21],
  ['定金', 16],
  ['可用资源', 16],
].map(([title, width]) => ({ title: String(title), width: Number(width), isText: true, cell: () => '' }));

/** An empty table for a month's orders. No page opens it: `ReportSellDetailPage` lists the orders. */
@Component({
  selector: 'page-report-sell-year-detail',
  imports: [DataTable, IonContent, ListFilterBarComponent, PageHeader],
  template: `
    <page-header title="明细"><list-filter-bar [buttons]="filterButtons" /></page-header>
    <ion-content><data-table [isPage]="true" [fixedColumns]="0" [columns]="columns" /></ion-content>
  `,
})
export class ReportSellYearDetailPage {
  private readonly reports = inject(SalesReports);
  private readonly stations = new Latest(() => this.reports.stations());

  protected readonly columns = columns;
  /**
   * The entry for all stations comes first and is the default. A station without a name keeps its
   * value but gets an empty label.
   */
  private readonly choices = derive(this.stations, (stations) => [
    { label: '全部站点', value: '', default: true },
    ...stations.map(({ station_id, station_name }) => ({ label: station_name ?? '', value: station_id })),
  ]);
  protected readonly filterButtons: ListFilterButton[] = [
    { type: 'date', displayFormat: 'YYYY-MM' },
    { type: 'select', title: '全部站点', join: ' ', choices: this.choices },
  ];

  constructor() {
    // Loading depends on no input, so it needn't wait for ngOnInit.
    void this.stations.refresh();
  }
}
