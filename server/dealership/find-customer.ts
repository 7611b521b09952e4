/*
 * Looks up a customer by the exact `object_id` and refuses the request if there is none.
 */
import type { Company } from './company';
import { goneText, Refusal } from './endpoint';
import type { Row } from './tables';

export function findCustomer({ tables }: Company, id: unknown): Row {
  const customer = tables.interested_customers.find((row) => row['object_id'] === id);
  if (!customer) throw new Refusal(goneText);
  return customer;
}
