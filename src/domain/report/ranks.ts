import { roundTo, toNumber } from '../number/amounts';

/** One row of a report, such as a seller or a company. */
export type RankRow = Readonly<Record<string, string | number | null | undefined>>;

/** The text of the first column that isn't empty. */
export function displayName(row: RankRow, columns: string | readonly string[]): string {
  const name = [columns].flat().find((column) => row[column]);
  return name ? String(row[name]) : '[未命名]';
}

/** The largest first; equal ones stay as they were. */
export function byValue(rows: readonly RankRow[], column: string): RankRow[] {
  return [...rows].sort((a, b) => toNumber(b[column]) - toNumber(a[column]));
}

/** Each value as a share of the largest one. If none is above 1, the values are shares already and stay as they are. */
export function sharesOf(rows: readonly RankRow[], column: string): number[] {
  const values = rows.map((row) => toNumber(row[column]));
  const scale = values.reduce((largest, value) => Math.max(largest, value), 1);
  return values.map((value) => Math.max(0, value / scale));
}

export function sumOf(rows: readonly RankRow[], column: string): number {
  return rows.reduce((sum, row) => sum + toNumber(row[column]), 0);
}

/** Gives a text such as "35.00%", or "0" for a value that is no number. */
export function sharePercent(share: RankRow[string]): string {
  const percent = 100 * Number(share || 0);
  return Number.isFinite(percent) ? `${roundTo(2, percent).toFixed(2)}%` : '0';
}

/** "57%" and "12.345%": with all the decimals that a share was given with. */
export function exactPercent(share: RankRow[string]): string {
  return `${roundTo(8, 100 * toNumber(share))}%`;
}

export interface TrendRow extends RankRow {
  /** The month as it is shown. */
  meaning_time?: string;
  sales_volume_month?: number;
}

/** The colour of a month, from 1 for the best months to 4. Ranks have the same colours. */
export function levelOf(share: number): number {
  return 4 - Math.min(3, Math.floor(share * 4));
}
