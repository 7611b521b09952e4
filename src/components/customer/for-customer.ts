import type { PageOpener } from '@app/core/navigation/page-opener';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { pickCustomer } from './pick';

/** For what belongs to a customer: the user chooses one of the own ones, or creates one, first. */
export async function forCustomer(
  pages: PageOpener,
  open: (customer: Partial<CustomerListRow>) => unknown,
): Promise<void> {
  const callback = () => void pages.pushOnRoot('CustomerEditPage', { callback: open });
  const customer = await pickCustomer(pages, { isCustomer: true, callback });
  if (customer) await open(customer);
}
