import { pickerOpener } from '../picker/picker-opener';

/** A colleague who looks after customers. */
export const pickMaintainer = pickerOpener(
  async () => (await import('./select-maintainer-name')).SelectMaintainerNameComponent,
);

/** A person from the phone's address book, with one number. */
export const pickFromAddressBook = pickerOpener(async () => (await import('./contacts')).ContactsComponent);
