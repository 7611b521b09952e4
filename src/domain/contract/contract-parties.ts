import { certificateTypeFor } from '../customer/customer-document';
import type { ContractFormValues } from './contract-by-group';
import type { Cell, ContractInfo, LoanRow, VehicleGroup } from './contract-row';
import { painted } from './delivery-rows';

/** A customer or company that can be part of a contract, as any of the pickers gives it. */
export interface Party {
  object_id?: unknown;
  object_no?: unknown;
  object_name?: unknown;
  [column: string]: unknown;
}

/**
 * Reads `object_id` also from records that write it `objectId`. A missing value reads as empty, so that it replaces the
 * former party's.
 */
function read(party: Party, column: string): Cell {
  const twin = column.replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase());
  return (party[column] || party[twin] || '') as Cell;
}

const sharedColumns = {
  customer_id: 'object_id',
  customer_no: 'object_no',
  customer_name: 'object_name',
  customer_phone: 'customer_phone',
  customer_mobile: 'mobile',
  customer_certificate_type: 'certificate_type',
  customer_certificate_no: 'certificate_no',
  customer_profession: 'profession',
  customer_province: 'province',
  customer_city: 'city',
  customer_area: 'area',
  customer_address: 'address',
  customer_kind: 'customer_kind',
  object_property: 'object_property',
} satisfies Partial<Record<keyof ContractInfo, string>>;

export const asSigner = (party: Party): ContractInfo =>
  Object.fromEntries(Object.entries(sharedColumns).map(([own, other]) => [own, read(party, other)]));

export const asSupplier = (party: Party): VehicleGroup => ({
  belong_to_supplier_id: read(party, 'object_id'),
  belong_to_supplier_no: read(party, 'object_no'),
  belong_to_supplier_name: read(party, 'object_name'),
});
export const asOwner = (party: Party): VehicleGroup => ({
  vehicle_owner_id: read(party, 'object_id'),
  vehicle_owner_name: read(party, 'object_name'),
});
export const asBorrower = (party: Party): LoanRow => ({
  loan_object_id: read(party, 'object_id'),
  loan_object_no: read(party, 'object_no'),
  loan_object_name: read(party, 'object_name'),
});
export const asAffiliate = (party: Party): LoanRow => ({
  affiliated_company_id: read(party, 'object_id'),
  affiliated_company_no: read(party, 'object_no'),
  affiliated_company_name: read(party, 'object_name'),
});
export const asDistributor = (party: Party): ContractInfo => ({
  commission_merchant_id: read(party, 'object_id'),
  commission_merchant_no: read(party, 'object_no'),
  commission_merchant_name: read(party, 'object_name'),
});

export function asCommissionCustomer(party: Party): VehicleGroup {
  return {
    customer_id_profit: read(party, 'object_id'),
    customer_no_profit: read(party, 'object_no'),
    customer_name_profit: read(party, 'object_name'),
  };
}

/** Sold without a distributor. */
export const isDirectSale = (info: ContractInfo) => Number(info.sale_mode) === 30;

/**
 * Whether the loan can be changed in the contract. From 30 on approvers deal with it, and it can be changed on its own
 * page only.
 */
export function isBudgetOpen(budget: LoanRow): boolean {
  return !!budget.group_id && !(Number(budget.status) >= 30);
}

/** Enters the customer who signs. He also becomes the owner of vehicles that have none, and the borrower. */
export function withSigner(
  values: ContractFormValues,
  party: Party,
  linkman = read(party, 'object_name'),
): ContractFormValues {
  return {
    ...values,
    contractInfo: { ...values.contractInfo, ...asSigner(party), linkman },
    vehicleGroupList: values.vehicleGroupList.map((group) => ({
      ...group,
      ...(group.belong_to_supplier_name ? {} : asSupplier(party)),
      ...(group.vehicle_owner_name ? {} : asOwner(party)),
    })),
    budgetList: values.budgetList.map((entry) =>
      isBudgetOpen(entry.budget)
        ? { ...entry, budget: { ...entry.budget, ...asBorrower(party), ...asAffiliate(party) } }
        : entry,
    ),
  };
}

/** A new contract for a known customer. */
export function withCustomer(values: ContractFormValues, customer: Party): ContractFormValues {
  const signed = withSigner(values, customer, read(customer, 'linkman') || undefined);
  const buyType = read(customer, 'buy_type');
  return {
    ...signed,
    contractInfo: {
      ...signed.contractInfo,
      ...(buyType ? { buy_type: buyType } : {}),
      introducer: read(customer, 'introducer_name') || read(customer, 'introducer'),
      introducer_id: read(customer, 'introducer_id'),
      introducer_no: read(customer, 'introducer_no'),
      customer_source: read(customer, 'customer_source'),
      short_name: read(customer, 'short_name'),
      certificate_type: certificateTypeFor(String(read(customer, 'object_name') ?? '')),
    },
  };
}

const wishedColumns: (keyof VehicleGroup)[] = [
  'vehicle_name',
  'vehicle_strain',
  'vehicle_color',
  'vehicle_vno',
  'vehicle_price',
];

/** Enters what a lead wants to buy. If a vehicle has been found for the group already, its model and price stay. */
export function withLead(
  values: ContractFormValues,
  index: number,
  lead: Party,
  hasVehicle: boolean,
): ContractFormValues {
  const name = read(lead, 'visitor_name') || read(lead, 'object_name') || values.contractInfo.customer_name;
  const buyType = read(lead, 'buy_type');
  const link: ContractInfo = {
    visitor_id: read(lead, 'visitor_id'),
    visitor_no: read(lead, 'visitor_no'),
    visitor_name: name,
    ...(buyType ? { buy_type: buyType } : {}),
  };
  const wish: VehicleGroup = {
    ...Object.fromEntries(wishedColumns.map((column) => [column, read(lead, column)])),
    self_id: read(lead, 'vno_id'),
    vno_id: read(lead, 'vno_id'),
    vehicle_quantity: read(lead, 'purpose_quantity'),
    // These belong to the former model.
    short_name_vno: '',
    vehicle_cost: '',
    product_model: '',
  };
  return {
    ...values,
    contractInfo: { ...values.contractInfo, ...link },
    vehicleGroupList: values.vehicleGroupList.map((group, place) =>
      place === index ? { ...group, ...(hasVehicle ? {} : wish), ...link } : group,
    ),
    vehicleDetailList: values.vehicleDetailList.map((rows, place) =>
      place === index && !hasVehicle ? painted(rows, read(lead, 'vehicle_color')) : rows,
    ),
  };
}

const noLead: ContractInfo = { visitor_id: '', visitor_no: '', visitor_name: '' };

export const withoutLead = (values: ContractFormValues): ContractFormValues => ({
  ...values,
  contractInfo: { ...values.contractInfo, ...noLead },
  vehicleGroupList: values.vehicleGroupList.map((group) => ({ ...group, ...noLead })),
});
