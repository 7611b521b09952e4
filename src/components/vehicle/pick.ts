import { pickerOpener } from '../picker/picker-opener';

export const pickColour = pickerOpener(async () => (await import('./reclassify')).ReclassifyComponent);
