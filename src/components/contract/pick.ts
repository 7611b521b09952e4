import { pickerOpener } from '../picker/picker-opener';

/** Entries of a catalogue of charges. */
export const pickCharges = pickerOpener(async () => (await import('./cost-list')).CostListComponent);

export const pickInsurer = pickerOpener(
  async () => (await import('./insurance-list')).InsuranceListComponent,
);

export const searchContracts = pickerOpener(
  async () => (await import('./contract-conditions')).ContractConditionsComponent,
);
