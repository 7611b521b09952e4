import type { PageOpener } from '@app/core/navigation/page-opener';
import type { PickerColumn } from '@app/domain/select/select-columns';

const look = { cssClass: 'picker-sheet' };

/** Lets the user turn linked wheels. No value when they were left with "取消". */
export async function pickColumns(
  pages: PageOpener,
  columns: readonly PickerColumn[],
  values: readonly string[],
): Promise<string[] | undefined> {
  const { ColumnsSheet } = await import('./columns-sheet');
  return pages.modal<string[]>(ColumnsSheet, { columns, values }, look).closed;
}

/** Lets the user choose a day, or only a month; given and returned as "YYYY-MM-DD". */
export async function pickDate(
  pages: PageOpener,
  value: string,
  hasDays = true,
): Promise<string | undefined> {
  const { DateSheet } = await import('./date-sheet');
  return pages.modal<string>(DateSheet, { value, hasDays }, look).closed;
}
