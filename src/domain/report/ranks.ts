import { roundTo, toNumber } from '../number/amounts';

/** Whatever a report counts, with its columns by their names. */
export type RankRow = Readonly<Record<string, string | number | null | undefined>>;

/** The text of the first column that says something. */
export function displayName(row: RankRow, columns: string | readonly string[]): string {
  const name = [columns].flat().find((column) => row[column]);
  return name ? String(row[name]) : '[未命名]';
}

/** The largest first; equal ones stay as they were. */
export function byValue(rows: readonly RankRow[], column: string): RankRow[] {
  return [...rows].sort((a, b) => toNumber(b[column]) - toNumber(a[column]));
}

/** What each value takes of the largest one. Shares of 1 stay what they are. */
export function sharesOf(rows: readonly RankRow[], column: string): number[] {
  const values = rows.map((row) => toNumber(row[column]));
  const scale = values.reduce((largest, value) => Math.max(largest, value), 1);
  return values.map((value) => Math.max(0, value / scale));
}

export function sumOf(rows: readonly RankRow[], column: string): number {
  return rows.reduce((sum, row) => sum + toNumber(row[column]), 0);
}

/** "35.00%"; for what is no number, "0". */
export function sharePercent(share: RankRow[string]): string {
  const percent = 100 * Number(share || 0);
  return Number.isFinite(percent) ? `${roundTo(2, percent).toFixed(2)}%` : '0';
}

/** "57%" and "12.345%": with all the decimals that a share was given with. */
export function exactPercent(share: RankRow[string]): string {
  return `${roundTo(8, 100 * toNumber(share))}%`;
}

export interface TrendRow extends RankRow {
  /** The month, as it reads. */
  meaning_time?: string;
  sales_volume_month?: number;
}

/** 1 to 4: the best months bear the colour of the first rank. */
export function levelOf(share: number): number {
  return 4 - Math.min(3, Math.floor(share * 4));
}
