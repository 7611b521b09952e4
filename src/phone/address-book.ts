import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

export interface PhoneContact {
  name: string;
  /** As the user wrote them. */
  numbers: string[];
}

/** The phone's address book. A browser has none, so pages don't offer it there. */
@Injectable({ providedIn: 'root' })
export class AddressBook {
  readonly isAvailable = inject(PhonePlatform).isNative;

  async getContacts(): Promise<PhoneContact[]> {
    const { Contacts } = await import('@capacitor-community/contacts');
    const { contacts } = await Contacts.getContacts({ projection: { name: true, phones: true } });
    // Android gives the contacts in no order. By id, they stand in the order in which they were added.
    contacts.sort((a, b) => Number(a.contactId) - Number(b.contactId) || 0);
    return contacts.map(({ name, phones }) => ({
      name: name?.display ?? '',
      numbers: (phones ?? []).flatMap(({ number }) => number ?? []),
    }));
  }
}
