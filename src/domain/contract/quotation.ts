import { randomUuid } from '../text/random-id';
import { groupAt, withGroup, type ContractFormValues, type GroupCharges } from './contract-by-group';
import type { AnyCharge, Cell, ContractRow, VehicleGroup } from './contract-row';

/** The columns that the application reads. All others are copied, too. */
interface QuotationInfo {
  quotationId?: Cell;
  customerName?: Cell;
  vehicleVno?: Cell;
  vehicleQuantity?: Cell;
  vehiclePrice?: Cell;
  vehicleColor?: Cell;
}

/**
 * An offer that a customer has accepted. Its columns are written `vehicleQuantity`, those of a contract
 * `vehicle_quantity`.
 */
export interface Quotation {
  quotationInfo: QuotationInfo;
  chargeListGroup?: Partial<Record<keyof GroupCharges, readonly object[]>>;
}

/** These belong to the quotation's own document, and aren't copied into the contract. */
const ownColumns = ['contract_no', 'document_no', 'status', 'status_meaning', 'modify_time'];
const kinds = ['item', 'insurance', 'charge', 'present'] as const;

export function toLine(name: string): string {
  return name.replace(/[A-Z]/g, (letter) => `_${letter}`).toLowerCase();
}

function toContractRow(row: object): ContractRow {
  return Object.fromEntries(Object.entries(row).map(([name, value]) => [toLine(name), value]));
}

/** Fills a new contract from a quotation, whose vehicles become the first group. */
export function withQuotation(
  values: ContractFormValues,
  { quotationInfo, chargeListGroup = {} }: Quotation,
): ContractFormValues {
  const info = toContractRow(quotationInfo);
  const header = Object.entries(info).filter(([column]) => !ownColumns.includes(column));
  const { group, charges } = groupAt(values, 0);
  const { vehicle_quantity, vehicle_price, vehicle_color }: VehicleGroup = info;
  const offered = (kind: (typeof kinds)[number]) =>
    (chargeListGroup[kind] ?? []).map((row): AnyCharge => ({
      ...toContractRow(row),
      opCode: 'CREATE',
      group_id: group.group_id,
      contract_no: group.contract_no,
      [`${kind}_group_id`]: randomUuid(),
    }));
  const taken = Object.fromEntries(kinds.map((kind) => [kind, [...charges[kind], ...offered(kind)]]));
  return {
    ...withGroup(values, 0, {
      group: { ...group, vehicle_quantity, vehicle_price, vehicle_color },
      charges: { ...charges, ...taken },
    }),
    contractInfo: { ...values.contractInfo, ...Object.fromEntries(header) },
  };
}
