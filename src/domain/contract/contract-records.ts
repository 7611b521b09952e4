import { dayOf } from '../time/days';
import { saleContractDetailFields, saleContractFields, saleContractGroupFields } from './record-fields';

/** What the server is to do with a record. Records from the server have none until they are sent back. */
export type OpCode = 'CREATE' | 'UPDATE' | 'DELETE';

/** One record of a contract, under the names of the server's columns, most of which are only carried along. */
export interface ContractRow {
  opCode?: OpCode;
  group_id?: string;
  [column: string]: unknown;
}

/** A contract as it travels: flat tables, whose records name their vehicle group by `group_id`. */
export interface SaleContractDocument {
  vehicle_sale_contracts: ContractRow[];
  vehicle_sale_contract_detail_groups: ContractRow[];
  vehicle_sale_contract_detail: ContractRow[];
  vehicle_sale_contract_item_groups: ContractRow[];
  vehicle_sale_contract_insurance_groups: ContractRow[];
  vehicle_sale_contract_charge_groups: ContractRow[];
  vehicle_sale_contract_present_groups: ContractRow[];
  vehicle_invoices_groups: ContractRow[];
  vehicle_sale_loan_budget: ContractRow[];
  vehicle_sale_loan_budget_charge?: ContractRow[];
}

/** "add": a new contract, "alter": a stored one being changed, "check": one that is only looked at. */
export type ContractMode = 'add' | 'alter' | 'check';

/** A removed record stays in its list until a save has taken it away. */
export function isLive(row: ContractRow): boolean {
  return row.opCode !== 'DELETE';
}

/** A column's name where records have theirs written in one word. */
export function columnName(name: string, isUnderline: boolean): string {
  return isUnderline ? name : name.replace(/_(.)/g, (_, letter: string) => letter.toUpperCase());
}

/** Codes and ids come as a number here and as a text there. */
export function ofGroup(rows: readonly ContractRow[] | undefined, group: ContractRow): ContractRow[] {
  return (rows ?? []).filter(({ group_id }) => String(group_id) === String(group.group_id));
}

/** How the server's tables have a value that is none. */
function emptyToNull(value: unknown): unknown {
  return !value || (Array.isArray(value) && !value.length) ? null : value;
}

function take(columns: readonly string[], source: ContractRow): ContractRow {
  return Object.fromEntries(columns.map((column) => [column, emptyToNull(source[column])]));
}

export function saleContractRecord(source: ContractRow, mode: ContractMode): ContractRow {
  return {
    ...take(saleContractFields, source),
    opCode: mode === 'add' ? 'CREATE' : 'UPDATE',
    contract_no: source['contract_no'] || 'NewId',
    document_no: source['document_no'] || 'NewId',
    appointed_time: source['appointed_time'],
    status: source['status'] || 10,
    status_meaning: source['status_meaning'] || '制单中',
  };
}

export function saleContractGroupRecord(source: ContractRow): ContractRow {
  return {
    ...take([...saleContractGroupFields, 'transport_routes'], source),
    opCode: source.opCode ?? 'UPDATE',
    is_contain_insurance_cost: source['is_contain_insurance_cost'] || false,
  };
}

/** One vehicle to deliver. */
export function saleContractDetailRecord(source: ContractRow): ContractRow {
  return {
    ...take(saleContractDetailFields, source),
    opCode: source.opCode ?? 'UPDATE',
    contract_no: source['contract_no'] || 'NewId',
    delay_deliver_reason: source['delay_deliver_reason'],
    deliver_address: source['deliver_address'] || '二级展场',
    approve_status: source['approve_status'] || 0,
    is_contain_insurance_cost: source['is_contain_insurance_cost'] || false,
  };
}

/** Days travel with a time. */
export function withTime(value: unknown): unknown {
  const day = dayOf(value as string);
  return day ? `${day} 00:00:00.000` : value;
}
