import { pickerOpener } from '../picker/picker-opener';

/** One of several leads, usually those of one customer. */
export const pickLead = pickerOpener(async () => (await import('./clue-selector')).ClueSelectorComponent);
