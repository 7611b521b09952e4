import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

export interface PhoneContact {
  name: string;
  /** As the user wrote them. */
  numbers: string[];
}

/** The people whom the user knows by this phone. A browser has none: offer nothing there. */
@Injectable({ providedIn: 'root' })
export class AddressBook {
  readonly isAvailable = inject(PhonePlatform).isNative;

  async getContacts(): Promise<PhoneContact[]> {
    const { Contacts } = await import('@capacitor-community/contacts');
    const { contacts } = await Contacts.getContacts({ projection: { name: true, phones: true } });
    // Android hands them over in no order; their ids grow as they are added.
    contacts.sort((a, b) => Number(a.contactId) - Number(b.contactId) || 0);
    return contacts.map(({ name, phones }) => ({
      name: name?.display ?? '',
      numbers: (phones ?? []).flatMap(({ number }) => number ?? []),
    }));
  }
}
