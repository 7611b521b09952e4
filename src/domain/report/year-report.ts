import { groupDigits } from '../number/amounts';
import type { TableColumn } from '../table/table-column';
import { cutPercent } from './percentages';
import { SellDetailLayout } from './sales-list';

/** One figure of a year, with those of its months as `tot_quantity_1` to `tot_quantity_12`. */
export interface SaleYearRow {
  project_name?: string;
  tot_quantity_year?: number;
  [month: `tot_quantity_${number}`]: number | undefined;
}

const months = Array.from({ length: 12 }, (_, index) => index + 1);
export const yearFigures = [
  'tot_quantity_year' as const,
  ...months.map((month): `tot_quantity_${number}` => `tot_quantity_${month}`),
];

/** The counts of a year. The server knows the list behind each one by its number. */
export enum SaleYearReportKind {
  新增客户 = 1,
  意向台数,
  订车台数,
  交车台数,
  保有客户,
  目标销量,
  消贷台数,
  保险台数,
}

/** A line of the report: the title of a section, a count with the list behind it, or a rate. */
export interface YearProject {
  label: string;
  isSection?: boolean;
  /** The server's name for it, where that differs from the label. */
  name?: string;
  kind?: SaleYearReportKind;
  layout?: SellDetailLayout;
}

function count(label: keyof typeof SaleYearReportKind, layout: SellDetailLayout, name?: string): YearProject {
  return { label, name, kind: SaleYearReportKind[label], layout };
}

export const yearProjects: readonly YearProject[] = [
  { label: '销售过程', isSection: true },
  count('保有客户', SellDetailLayout.Customers),
  count('新增客户', SellDetailLayout.Customers),
  count('意向台数', SellDetailLayout.Leads),
  count('订车台数', SellDetailLayout.Orders, '定车台数'),
  { label: '成交率' },
  count('交车台数', SellDetailLayout.Deliveries),
  { label: '交付率' },
  { label: '目标达成', isSection: true },
  count('目标销量', SellDetailLayout.Deliveries),
  { label: '目标完成率' },
  { label: '渗透率', isSection: true },
  count('消贷台数', SellDetailLayout.Deliveries),
  { label: '消贷渗透率' },
  count('保险台数', SellDetailLayout.Deliveries),
  { label: '保险渗透率' },
];

export interface YearColumn extends TableColumn<YearProject> {
  month?: number;
}

/** The columns of the table. A project that the reply leaves out shows 0. */
export function yearColumns(rows: readonly SaleYearRow[]): YearColumn[] {
  const known = new Map(rows.map((row) => [row.project_name, row]));
  const opens = (project?: YearProject) => !!project?.kind;
  const figure = (title: string, column: 'tot_quantity_year' | `tot_quantity_${number}`, month?: number) => ({
    title,
    month,
    opens,
    width: 18,
    cell: ({ label, name = label, kind, isSection }: YearProject) => {
      if (isSection) return '';
      const value = known.get(name)?.[column] ?? 0;
      // The year's rates come in percent, those of a month as shares of 1.
      return kind ? groupDigits(value, 3, 0) : cutPercent(month ? 100 * value : value);
    },
  });
  return [
    { title: '项目', cell: ({ label }) => label, isText: true, opens },
    figure('年累计', 'tot_quantity_year'),
    ...months.map((month) => figure(`${month}月`, `tot_quantity_${month}`, month)),
  ];
}
