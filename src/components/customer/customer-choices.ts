import type { WritableSignal } from '@angular/core';
import type { PageOpener } from '@app/core/navigation/page-opener';
import type { InterestedCustomer } from '@app/domain/customer/customer-aggregate';
import { withContact, withIntroducer } from '@app/domain/customer/customer-document';
import { pickFromAddressBook, pickMaintainer } from '../staff/pick';
import { pickIntroducer } from './pick';

/**
 * Opens the picker for a field that all customer forms have: name (from the address book), introducer or maintainer.
 */
export async function chooseForCustomer(
  pages: PageOpener,
  customer: WritableSignal<Partial<InterestedCustomer>>,
  key: string,
): Promise<void> {
  if (key === 'object_name') {
    const contact = await pickFromAddressBook(pages);
    if (contact) customer.update((customer) => withContact(customer, contact));
  } else if (key === 'introducer_name') {
    const introducer = await pickIntroducer(pages);
    if (introducer === undefined) return;
    customer.update((customer) => withIntroducer(customer, introducer || undefined));
  } else if (key === 'maintenance_name') {
    const choice = await pickMaintainer(pages);
    if (!choice || !('user_id' in choice)) return;
    customer.update((customer) => ({ ...customer, maintenance_name: choice.user_name }));
  }
}
