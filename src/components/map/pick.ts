import { pickerOpener } from '../picker/picker-opener';

/** A place on the map. Gives [] if the user removes the place. */
export const pickLocation = pickerOpener(
  async () => (await import('./location-selector')).LocationSelectorComponent,
);
