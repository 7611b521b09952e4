import { pickerOpener } from '../picker/picker-opener';

/** A part in stock, as a present of a contract. */
export const pickPresent = pickerOpener(async () => (await import('./present-list')).PresentListComponent);
