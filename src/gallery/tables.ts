import { Component, signal } from '@angular/core';
import { PageHeader } from '@app/components/page/page-header';
import { ListContent } from '@app/components/page/list-content';
import { DataTable } from '@app/components/table/data-table';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { groupDigits } from '@app/domain/number/amounts';
import type { RowKind, TableColumn, TableTap } from '@app/domain/table/table-column';

interface Sale {
  name: string;
  orders: number;
  target: number;
  kind?: RowKind;
}

const models = ['YH-4250560 远航牵引车（国六，液力缓速器）', 'YH-3310 自卸车', 'YH-1180'];
/**
 * The orders look scattered but are the same on every run: index 1 gives 7919 % 1300 = 119, index
 * 2 gives 15838 % 1300 = 238.
 */
const rowsOf = (count: number): Sale[] =>
  Array.from({ length: count }, (_, index) => ({
    name: `${index + 1} ${models[index % models.length]}`,
    orders: (index * 7919) % 1300,
    target: 1000,
  }));

const sumOf = (rows: readonly Sale[], key: 'orders' | 'target') =>
  rows.reduce((sum, row) => sum + row[key], 0);
/**
 * Rounds to a whole percent: 119 of 1000 is 11.9 and becomes `12%`. A target of 0 gives no usable
 * number, so the cells check `kind` first.
 */
const share = (orders: number, target: number) => `${Math.round((100 * orders) / target)}%`;
const figure = (value: number) => groupDigits(value, 0);

/** Tables that fill a page, with thousands of rows, with sections, and with cells that can be tapped. */
@Component({
  selector: 'app-tables',
  imports: [DataTable, ListContent, PageHeader, TabBarComponent],
  template: `
    <page-header title="表格">
      <tab-bar [tabs]="tabs" [(currentKey)]="tab" />
      <output aria-label="最近点击">{{ told() }}</output>
    </page-header>
    <list-content>
      @for (shown of [tab()]; track shown) {
        <data-table
          [columns]="columns"
          [rows]="shown === 'long' ? many : parts"
          [kindOf]="kindOf"
          [isPage]="true"
          [isOneLine]="shown === 'long'"
          [fixedColumns]="shown === 'long' ? 1 : 2"
          [isTotalLast]="shown !== 'long'"
          (tapped)="tell($event)"
        />
      }
    </list-content>
  `,
  styles: 'output { display: block; padding: 8px 16px; font-size: 0.875rem; }',
})
export class Tables {
  protected readonly tabs = [
    { key: 'long', title: '三千行' },
    { key: 'sections', title: '分组' },
  ];
  protected readonly tab = signal<TabKey>('long');
  protected readonly told = signal('尚未点击');

  protected readonly many = rowsOf(3000);
  /**
   * The sections have 4, 5 and 6 rows under their headings, 18 rows in all. The headings carry
   * zeros, so that the totals can add up all rows without skipping them.
   */
  protected readonly parts: Sale[] = ['销售过程', '目标达成', '渗透率'].flatMap((name, index) => [
    { name, orders: 0, target: 0, kind: 'section' },
    ...rowsOf(4 + index),
  ]);
  protected readonly kindOf = ({ kind }: Sale) => kind;
  protected readonly columns: TableColumn<Sale>[] = [
    { title: '车型', cell: ({ name }) => name, total: '合计', isText: true, width: 28 },
    ...['订车', '一月', '二月', '三月'].map((title): TableColumn<Sale> => ({
      title,
      cell: ({ orders, kind }) => (kind ? '' : figure(orders)),
      total: (rows) => figure(sumOf(rows, 'orders')),
      opens: () => title === '订车',
      width: 18,
    })),
    {
      title: '完成率',
      cell: ({ orders, target, kind }) => (kind ? '' : share(orders, target)),
      // The share of the sums, not the mean of the rows' shares.
      total: (rows) => share(sumOf(rows, 'orders'), sumOf(rows, 'target')),
    },
    {
      title: '',
      cell: ({ orders, target, kind }) => (kind ? '' : share(orders, target)),
      total: (rows) => share(sumOf(rows, 'orders'), sumOf(rows, 'target')),
      isBar: true,
      width: 40,
    },
  ];

  /**
   * A tap that comes without a row is reported as `全部`.
   */
  protected tell({ column, row }: TableTap<Sale>): void {
    this.told.set(`${column.title}：${row?.name ?? '全部'}`);
  }
}
