import { pickerOpener } from '../picker/picker-opener';

/** Whoever looks after customers. */
export const pickMaintainer = pickerOpener(
  async () => (await import('./select-maintainer-name')).SelectMaintainerNameComponent,
);

/** A person and a number of the phone's address book. */
export const pickFromAddressBook = pickerOpener(async () => (await import('./contacts')).ContactsComponent);
