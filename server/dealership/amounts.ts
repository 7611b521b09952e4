import type { Row } from './tables';

/** A value that isn't a number counts as 0. */
export const amount = (value: unknown): number => Number(value) || 0;

/** Rounded to the cent. */
export const cents = (value: number): number => Math.round(value * 100) / 100;

export function sum(rows: readonly Row[], column: string): number {
  return rows.reduce((total, row) => total + amount(row[column]), 0);
}
