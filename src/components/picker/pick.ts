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
 * Lets the user make linked choices: on wheels if they fit there, otherwise from lists. While the choices are still
 * loading, the sheet for the wheels opens. It gives null if they turn out not to fit.
 */
export const pickColumns: typeof pickFromLists = async (pages, parameters) => {
  const fits = fitsWheels(parameters?.columns?.value() ?? []);
  const values = fits ? await pickFromWheels(pages, parameters) : null;
  return values === null ? pickFromLists(pages, parameters) : values;
};

/**
 * Lets the user choose one of several options. Many options are shown in a list that can be searched. Options that are
 * still loading are handled as in `pickColumns`.
 */
export async function pickOption(
  pages: PageOpener,
  options: Answer<readonly Option[]>,
  value: Option['value'] | undefined,
  /** The title of the list with many options. */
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

/** Lets the user choose one of many texts. "取消" gives null. */
export const pickText = pickerOpener(
  async () => (await import('./auto-complete-modal')).AutoCompleteModalComponent,
);
