import type { PageOpener } from '@app/core/navigation/page-opener';
import { known, type Answer } from '@app/domain/server/answer';
import { fitsSheet, type Option } from '@app/domain/select/options';
import { fitsWheels } from '@app/domain/select/select-columns';
import { pickerOpener } from './picker-opener';

const look = { cssClass: 'picker-sheet' };
const tallLook = { cssClass: 'picker-sheet tall' };

const pickFromWheels = pickerOpener(async () => (await import('./columns-sheet')).ColumnsSheet, look);
const pickFromLists = pickerOpener(async () => (await import('./columns-list')).ColumnsList);
const pickFromFew = pickerOpener(async () => (await import('./option-sheet')).OptionSheet, look);
const pickFromSome = pickerOpener(async () => (await import('./option-sheet')).OptionSheet, tallLook);

/**
 * Lets the user make linked choices: by wheels, where their names can be told apart there, else from lists. What is still
 * on its way is awaited in the sheet with the wheels, which gives null when it doesn't fit.
 */
export const pickColumns: typeof pickFromLists = async (pages, parameters) => {
  const fits = fitsWheels(parameters?.columns?.value() ?? []);
  const values = fits ? await pickFromWheels(pages, parameters) : null;
  return values === null ? pickFromLists(pages, parameters) : values;
};

/** Lets the user choose one of several options; many can be searched, and late ones are awaited as in `pickColumns`. */
export async function pickOption(
  pages: PageOpener,
  options: Answer<readonly Option[]>,
  value: Option['value'] | undefined,
  /** Over many options. */
  heading?: string,
): Promise<Option | undefined> {
  const early = options.value() ?? [];
  if (fitsSheet(early)) {
    const pick = early.length <= 4 ? pickFromFew : pickFromSome;
    const option = await pick(pages, { options, value });
    if (option !== null) return option;
  }
  const offered = options.value() ?? [];
  const columns = known([
    { options: offered.map(({ label }, index) => ({ text: label, value: `${index}` })) },
  ]);
  const chosen = await pickFromLists(pages, { columns, ...(heading && { heading }) });
  return chosen && offered[Number(chosen[0])];
}

/** Lets the user choose a day, a month or a year. */
export const pickDate = pickerOpener(async () => (await import('./date-sheet')).DateSheet, look);

/** One of many texts; "取消" gives null. */
export const pickText = pickerOpener(
  async () => (await import('./auto-complete-modal')).AutoCompleteModalComponent,
);
