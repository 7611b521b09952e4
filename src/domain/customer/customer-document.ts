import { missingFields, type FormField, type MemberNames } from '../form/form-field';
import type { Change, InterestedCustomer } from './customer-aggregate';

/** Companies have longer names than people. */
export function certificateTypeFor(name: string): string {
  return name.length > 4 ? '统一社会信用代码' : '身份证';
}

/**
 * Another name. Contact, short name and type of certificate follow it while they hold nothing else than the earlier name
 * gave them: what was typed or stored for itself stays.
 */
export function rename<Customer extends Partial<InterestedCustomer>>(
  customer: Customer,
  name: string,
  before = customer.object_name ?? '',
): Customer {
  const follow = (value: string | null | undefined, own: string, next: string) =>
    !value || value === own ? next : value;
  return {
    ...customer,
    object_name: name,
    linkman: follow(customer.linkman, before, name),
    short_name: follow(customer.short_name, before, name),
    certificate_type: follow(customer.certificate_type, certificateTypeFor(before), certificateTypeFor(name)),
  };
}

/** The customer's own part of an address that was stored with the located one behind it. */
export function typedAddress({ address, location_address }: Partial<InterestedCustomer>): string {
  const located = location_address ? ` ${location_address}` : '';
  return located && address?.endsWith(located) ? address.slice(0, -located.length) : (address ?? '');
}

/** What every save of a customer sends, whichever form it comes from. Members without a value don't travel. */
const savedColumns = [
  'object_id',
  'object_name',
  'short_name',
  'linkman',
  'mobile',
  'province',
  'city',
  'area',
  'address',
  'customer_source',
  'customer_kind',
  'object_property',
  'profession',
  'introducer_id',
  'introducer_no',
  'introducer_name',
  'maintenance_name',
  'customer_group_id',
  'customer_group_name',
  'is_leader',
  'plan_back_time',
  'birthday',
  'remark',
] as const satisfies (keyof InterestedCustomer)[];

const completedColumns = (customer: Partial<InterestedCustomer>) => ({
  longitude: customer.longitude || 0,
  latitude: customer.latitude || 0,
  location_address: customer.location_address || '',
  certificate_no: customer.certificate_no || '',
  certificate_type: customer.certificate_type || '',
  object_kind: customer.object_kind || 1,
  customer_type: customer.customer_type || 30,
});

/** What a form may have fields for: of anything else, a save would lose what was typed. */
export type SentCustomer = Partial<
  Pick<InterestedCustomer, (typeof savedColumns)[number] | keyof ReturnType<typeof completedColumns>>
>;

export function customerDocument(
  customer: Partial<InterestedCustomer>,
  opCode: 'CREATE' | 'UPDATE',
): Change<InterestedCustomer> {
  return {
    ...Object.fromEntries(savedColumns.map((column) => [column, customer[column]])),
    ...completedColumns(customer),
    opCode,
  };
}

/** Another customer as introducer, or none any more. */
export function withIntroducer<Customer extends Partial<InterestedCustomer>>(
  customer: Customer,
  introducer?: Partial<InterestedCustomer>,
): Customer {
  return {
    ...customer,
    introducer_id: introducer?.object_id,
    introducer_no: introducer?.object_no,
    introducer_name: introducer?.object_name,
  };
}

/** A person of the phone's address book takes the place of what was there, also without a number. */
export function withContact<Customer extends Partial<InterestedCustomer>>(
  customer: Customer,
  { displayName, phoneNumber }: { displayName: string; phoneNumber?: string },
): Customer {
  return {
    ...customer,
    object_name: displayName,
    linkman: displayName,
    short_name: displayName,
    mobile: phoneNumber ?? '',
  };
}

/** What a customer's form asks for. Not every city has counties. */
export function missingOfCustomer<Customer extends Partial<InterestedCustomer>>(
  fields: readonly FormField<Customer>[],
  customer: Customer,
  names: MemberNames<Customer>,
  hasCounties: boolean,
): string[] {
  return missingFields(fields, hasCounties ? customer : { ...customer, area: customer.area || '-' }, names);
}
