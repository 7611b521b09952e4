/*
 * Defines the columns of a table with one row per seller and a line of totals. Each column turns a
 * row into a cell's text, and the totals of figures are computed from the rows' numbers, not from
 * the cells' texts.
 */
import { groupDigits } from '../number/amounts';
import type { TableColumn } from '../table/table-column';
import { reachedPercent, roundedPercent } from './percentages';

/** One seller's month. What is missing counts as 0. */
export interface SellReportRow {
  seller?: string;
  customer_quantity?: number;
  purpose_quantity?: number;
  order_quantity?: number;
  delivery_quantity?: number;
  defeat_quantity?: number;
  target_quantity?: number;
  /** 1 stands for the whole target. */
  month_completion_rate?: number;
}

type Figure = Exclude<keyof SellReportRow, 'seller'>;

/**
 * The type rejects an unknown name here but doesn't notice a figure that is left out.
 */
export const monthFigures: readonly Figure[] = [
  'customer_quantity',
  'purpose_quantity',
  'order_quantity',
  'delivery_quantity',
  'defeat_quantity',
  'target_quantity',
  'month_completion_rate',
];

/** The counts of a month. The server knows the list behind each one by its number. */
export enum SellReportKind {
  /**
   * The later members count on from 1, up to 潜在 as 5, so a new one in between would change the
   * numbers sent to the server.
   */
  意向 = 1,
  订车,
  交车,
  战败,
  潜在,
}

export interface MonthColumn extends TableColumn<SellReportRow> {
  kind?: SellReportKind;
}

const sumOf = (rows: readonly SellReportRow[], figure: Figure) =>
  rows.reduce((sum, row) => sum + (row[figure] ?? 0), 0);
/**
 * Shows up to three decimals but forces none: 1234.5 gives "1,234.5", and a missing count gives
 * "0".
 */
const write = (count = 0) => groupDigits(count, 3, 0);

function countColumn(kind: SellReportKind, figure: Figure): MonthColumn {
  // The title is the enum member's own name, found by its number, so renaming a member changes the
  // heading.
  return {
    kind,
    title: SellReportKind[kind],
    cell: (row) => write(row[figure]),
    total: (rows) => write(sumOf(rows, figure)),
    opens: () => true,
  };
}

/**
 * Divides the sums instead of averaging the rates: sellers with 1 of 1 and 0 of 9 reach 1 of 10
 * together, not half.
 */
const completion = (rows: readonly SellReportRow[]) =>
  reachedPercent(sumOf(rows, 'delivery_quantity'), sumOf(rows, 'target_quantity'));

export const monthColumns: readonly MonthColumn[] = [
  { title: '', cell: ({ seller }) => seller ?? '', total: '合计', isText: true, width: 23 },
  countColumn(SellReportKind.潜在, 'customer_quantity'),
  countColumn(SellReportKind.意向, 'purpose_quantity'),
  countColumn(SellReportKind.订车, 'order_quantity'),
  countColumn(SellReportKind.交车, 'delivery_quantity'),
  countColumn(SellReportKind.战败, 'defeat_quantity'),
  {
    title: '目标',
    cell: ({ target_quantity }) => write(target_quantity),
    total: (rows) => String(sumOf(rows, 'target_quantity')),
  },
  {
    title: '完成率',
    cell: ({ month_completion_rate }) => roundedPercent(month_completion_rate),
    total: completion,
  },
  {
    title: '',
    cell: ({ month_completion_rate }) => roundedPercent(month_completion_rate),
    total: (rows) => completion(rows).replaceAll(',', ''),
    isBar: true,
    width: 38,
  },
];
