import { pickerOpener } from '../picker/picker-opener';

/** Entries of a catalogue of charges. */
export const pickCharges = pickerOpener(async () => (await import('./cost-list')).CostListComponent);

export const pickInsurer = pickerOpener(
  async () => (await import('./insurance-list')).InsuranceListComponent,
);

/** A loan budget, opened from its contract or by an approver. Gives true if the opener has to reload. */
export const openLoanBudget = pickerOpener(
  async () => (await import('./budget-detail')).BudgetDetailComponent,
);

export const searchContracts = pickerOpener(
  async () => (await import('./contract-conditions')).ContractConditionsComponent,
);

export const pickWaypoints = pickerOpener(async () => (await import('./select-lines')).SelectLinesComponent);

export const pickRoute = pickerOpener(
  async () => (await import('./routes-selector')).RoutesSelectorComponent,
);
