import { pickerOpener } from '../picker/picker-opener';

/** One of several leads, as a rule one customer's. */
export const pickLead = pickerOpener(async () => (await import('./clue-selector')).ClueSelectorComponent);
