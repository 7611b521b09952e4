import { pickerOpener } from './picker-opener';

const look = { cssClass: 'picker-sheet' };

/** Lets the user turn linked wheels. */
export const pickColumns = pickerOpener(async () => (await import('./columns-sheet')).ColumnsSheet, look);

/** Lets the user choose a day, or only a month; given and returned as "YYYY-MM-DD". */
export const pickDate = pickerOpener(async () => (await import('./date-sheet')).DateSheet, look);

/** One of many texts; "取消" gives null. */
export const pickText = pickerOpener(
  async () => (await import('./auto-complete-modal')).AutoCompleteModalComponent,
);
