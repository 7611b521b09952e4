import { dayOf } from '../time/days';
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

/** The stored customer holds. Only what it lacks is taken from the record that names it, or follows from its name. */
export function completeCustomer(
  stored: Partial<InterestedCustomer>,
  named: NamedCustomer,
): Partial<InterestedCustomer> {
  const object_name = stored.object_name || named.customer_name || named.object_name;
  return {
    ...stored,
    object_name,
    mobile: stored.mobile || named.customer_mobile || named.mobile,
    address: stored.address || named.customer_address || named.address,
    // That of a contract is about the contract.
    remark: stored.remark || (named.customer_id ? undefined : named.remark),
    plan_back_time: dayOf(stored.plan_back_time),
    short_name: stored.short_name || object_name,
    certificate_type: stored.certificate_type || (object_name && certificateTypeFor(object_name)),
  };
}
