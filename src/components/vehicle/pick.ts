import { pickerOpener } from '../picker/picker-opener';

export const pickColour = pickerOpener(async () => (await import('./reclassify')).ReclassifyComponent);

/** The name of a vehicle, by its series. */
export const pickVehicleName = pickerOpener(
  async () => (await import('./category-selection')).CategorySelectionComponent,
);
