import type { PageOpener } from '@app/core/navigation/page-opener';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { pickCustomer } from './pick';

/** Lets the user choose one of his own customers, or create one, and then calls `open` with this customer. */
export async function forCustomer(
  pages: PageOpener,
  open: (customer: Partial<CustomerListRow>) => unknown,
): Promise<void> {
  const callback = () => void pages.pushOnRoot('CustomerEditPage', { callback: open });
  const customer = await pickCustomer(pages, { isCustomer: true, callback });
  if (customer) await open(customer);
}
