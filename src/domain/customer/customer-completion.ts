import type { InterestedCustomer } from './customer-aggregate';
import { certificateTypeFor } from './customer-document';

/** A customer, or a contract or lead that names one. */
export interface NamedCustomer extends Partial<InterestedCustomer> {
  customer_id?: string | null;
  customer_name?: string | null;
  customer_mobile?: string | null;
  customer_address?: string | null;
  /** What leads call their customer's id. */
  visitor_id?: string | null;
}

export function customerIdOf({ customer_id, visitor_id, object_id }: NamedCustomer): string | undefined {
  return customer_id || visitor_id || object_id || undefined;
}

/** Values for the empty columns of the stored customer, from the record that names him or derived from his name. */
export function gapsOf(
  stored: Partial<InterestedCustomer>,
  named: NamedCustomer,
): Partial<InterestedCustomer> {
  const object_name = stored.object_name || named.customer_name || named.object_name;
  const known: Partial<InterestedCustomer> = {
    object_name,
    mobile: named.customer_mobile || named.mobile,
    address: named.customer_address || named.address,
    // The remark of a contract is about the contract, not about the customer.
    remark: named.customer_id ? undefined : named.remark,
    short_name: object_name,
    certificate_type: object_name && certificateTypeFor(object_name),
  };
  const isMissing = ([column, value]: [string, unknown]) =>
    value && !stored[column as keyof InterestedCustomer];
  return Object.fromEntries(Object.entries(known).filter(isMissing));
}
