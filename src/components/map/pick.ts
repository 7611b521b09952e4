import { pickerOpener } from '../picker/picker-opener';

/** A place on the map; [] takes the place away. */
export const pickLocation = pickerOpener(
  async () => (await import('./location-selector')).LocationSelectorComponent,
);
