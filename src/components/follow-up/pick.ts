import { pickerOpener } from '../picker/picker-opener';

/** The colleagues who are to check a follow-up. */
export const pickCheckers = pickerOpener(
  async () => (await import('./select-inspector')).SelectInspectorComponent,
);
