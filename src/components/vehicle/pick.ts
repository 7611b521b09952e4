import type { ParametersOf } from '@app/core/navigation/page-inputs';
import type { PageOpener } from '@app/core/navigation/page-opener';
import type { VehicleModelRow } from '@app/domain/vehicle/vehicle-choices';
import { pickerOpener } from '../picker/picker-opener';
import type { VehicleSelectorComponent } from './vehicle-selector';

export const pickColour = pickerOpener(async () => (await import('./reclassify')).ReclassifyComponent);

/** The name of a vehicle, chosen by its series. */
export const pickVehicleName = pickerOpener(
  async () => (await import('./category-selection')).CategorySelectionComponent,
);

/** A model that can be sold. */
export async function pickVehicleModel(
  pages: PageOpener,
  parameters: ParametersOf<typeof VehicleSelectorComponent>,
): Promise<VehicleModelRow | undefined> {
  return (await openVehicleSelector(pages, { ...parameters, multi: false })) as VehicleModelRow | undefined;
}

/** The codes of several models. */
export async function pickVehicleModels(
  pages: PageOpener,
  selected: readonly string[],
): Promise<string[] | undefined> {
  return (await openVehicleSelector(pages, { selected, multi: true })) as string[] | undefined;
}

/** Vehicles in stock with the same conversions. */
export const pickStockVehicles = pickerOpener(async () => (await import('./select-car')).SelectCarComponent);

const openVehicleSelector = pickerOpener(
  async () => (await import('./vehicle-selector')).VehicleSelectorComponent,
);
