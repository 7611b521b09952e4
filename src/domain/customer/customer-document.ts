import { missingFields, type FormField, type MemberNames } from '../form/form-field';
import type { Change, InterestedCustomer } from './customer-aggregate';

/** Companies have longer names than people. */
export function certificateTypeFor(name: string): string {
  return name.length > 4 ? '统一社会信用代码' : '身份证';
}

/**
 * Gives the customer another name. Contact, short name and type of certificate change with it while they are empty or
 * still as the earlier name made them; any other value stays.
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

/** The typed part of an address, without the located address that was stored behind it. */
export function typedAddress({ address, location_address }: Partial<InterestedCustomer>): string {
  const located = location_address ? ` ${location_address}` : '';
  return located && address?.endsWith(located) ? address.slice(0, -located.length) : (address ?? '');
}

/** The columns that every form sends when it saves a customer. Undefined ones are left out of the request. */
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

/** Forms can only have fields for these columns, since a save sends no others. */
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

/** Sets the introducer, or removes him if none is given. */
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

/** Takes over a person from the phone's address book. The earlier number goes even if that person has none. */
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

/** The required fields that are still empty. A county is only required where the city has counties. */
export function missingOfCustomer<Customer extends Partial<InterestedCustomer>>(
  fields: readonly FormField<Customer>[],
  customer: Customer,
  names: MemberNames<Customer>,
  hasCounties: boolean,
): string[] {
  return missingFields(fields, hasCounties ? customer : { ...customer, area: customer.area || '-' }, names);
}
