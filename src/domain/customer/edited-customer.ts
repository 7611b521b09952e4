import { dayOf } from '../time/days';
import type { CustomerAggregate, CustomerChange, InterestedCustomer } from './customer-aggregate';
import { certificateTypeFor, customerDocument, rename, typedAddress } from './customer-document';
import { planFollowUps, type Plan } from '../follow-up/planned-follow-ups';
import { isSameValue } from '../select/options';

/** A customer as the customer form holds him. */
export interface EditedCustomer extends InterestedCustomer {
  /** Standing and industry in one text, for the row that shows both. */
  customerTag: string;
}

export function newCustomer(object_id: string): EditedCustomer {
  return { object_id, certificate_type: certificateTypeFor(''), plan_back_time: '', customerTag: '' };
}

export function toEdited(customer: InterestedCustomer): EditedCustomer {
  return {
    ...customer,
    address: typedAddress(customer),
    plan_back_time: dayOf(customer.plan_back_time),
    customerTag: `${customer.object_property ?? ''} ${customer.profession ?? ''}`,
  };
}

/** Takes over the choices of the tag picker, which gives each one as a list. */
export function withTag(
  customer: EditedCustomer,
  { profession, objectProperty }: Record<'profession' | 'objectProperty', readonly string[]>,
): EditedCustomer {
  return {
    ...customer,
    profession: profession[0] ?? null,
    object_property: objectProperty[0] ?? null,
    customerTag: [profession, objectProperty].map((chosen) => (chosen.length ? `${chosen} ` : '')).join(''),
  };
}

/** The required columns, by the names that messages use. */
export const requiredOfCustomer = {
  object_name: '客户名称',
  mobile: '联系电话',
  customer_source: '客户来源',
  customer_kind: '客户类别',
  object_property: '客户标签内客户地位',
  profession: '客户标签内客户行业',
  province: '省',
  city: '市',
  area: '区',
};

/**
 * What the form sends: the customer, and if a day is planned, the follow-ups for it. `stored` is undefined for a new
 * customer; `begun` is the customer as the form was opened with him.
 */
export function changeOfCustomer(
  customer: EditedCustomer,
  plan: Pick<Plan, 'backId' | 'checkers'>,
  stored?: CustomerAggregate,
  begun?: InterestedCustomer,
): CustomerChange {
  const { object_id: customerId, plan_back_time: day } = customer;
  const before = stored?.interested_customers[0];
  const isNew = day !== dayOf(before?.plan_back_time);
  const named = before && begun ? withOwnContact(customer, before, begun) : customer;
  const document = customerDocument(named, stored ? 'UPDATE' : 'CREATE');
  return {
    interested_customers: [{ ...document, address: joinedAddress(customer, before) }],
    ...(day && { presell_visitors_back: planFollowUps({ customerId, day, isNew, ...plan }, stored) }),
  };
}

/**
 * A new name also changes contact, short name and type of certificate, but not where a colleague has entered another
 * value meanwhile.
 */
function withOwnContact(
  customer: EditedCustomer,
  stored: InterestedCustomer,
  begun: InterestedCustomer,
): EditedCustomer {
  const name = customer.object_name ?? '';
  if (name === stored.object_name) return customer;
  const [byName, byStored] = [rename(begun, name), rename(stored, name)];
  const followers = (['linkman', 'short_name', 'certificate_type'] as const)
    .filter((column) => customer[column] === byName[column])
    .map((column) => [column, byStored[column]]);
  return { ...customer, ...Object.fromEntries(followers) };
}

/** Forms store addresses in different ways, so an address that the user left alone stays as it is stored. */
function joinedAddress(
  { address, location_address }: EditedCustomer,
  before?: InterestedCustomer,
): string | null | undefined {
  const isSame = before && address === typedAddress(before);
  if (isSame && isSameValue(location_address, before.location_address)) return before.address;
  return address && location_address ? `${address} ${location_address}` : address;
}
