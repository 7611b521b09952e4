import type { PageOpener } from '@app/core/navigation/page-opener';
import { known, type Answer } from '@app/domain/server/answer';
import type { Option } from '@app/domain/select/options';
import { fitsWheels } from '@app/domain/select/select-columns';
import { pickerOpener } from './picker-opener';

const look = { cssClass: 'picker-sheet' };
const tallLook = { cssClass: 'picker-sheet tall' };

const pickFromWheels = pickerOpener(async () => (await import('./columns-sheet')).ColumnsSheet, look);
const pickFromLists = pickerOpener(async () => (await import('./columns-list')).ColumnsList);
const pickFromFew = pickerOpener(async () => (await import('./option-sheet')).OptionSheet, look);
const pickFromSome = pickerOpener(async () => (await import('./option-sheet')).OptionSheet, tallLook);

/** Lets the user make linked choices: by wheels, where their names can be told apart there, else from lists. */
export const pickColumns: typeof pickFromWheels = async (pages, parameters) =>
  fitsWheels(parameters?.columns?.value() ?? [])
    ? pickFromWheels(pages, parameters)
    : pickFromLists(pages, parameters);

/** Lets the user choose one of several options; many can be searched. */
export async function pickOption(
  pages: PageOpener,
  options: Answer<readonly Option[]>,
  value: Option['value'] | undefined,
): Promise<Option | undefined> {
  const offered = options.value() ?? [];
  if (offered.length <= 4) return pickFromFew(pages, { options, value });
  if (offered.length <= 30) return pickFromSome(pages, { options, value });
  const columns = known([
    { options: offered.map(({ label }, index) => ({ text: label, value: `${index}` })) },
  ]);
  const chosen = await pickFromLists(pages, { columns });
  return chosen && offered[Number(chosen[0])];
}

/** Lets the user choose a day, a month or a year. */
export const pickDate = pickerOpener(async () => (await import('./date-sheet')).DateSheet, look);

/** One of many texts; "取消" gives null. */
export const pickText = pickerOpener(
  async () => (await import('./auto-complete-modal')).AutoCompleteModalComponent,
);
