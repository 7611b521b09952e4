import { dayOf } from '../time/days';

/** What the server is to do with a record. Records that come from the server have no such code. */
export type OpCode = 'CREATE' | 'UPDATE' | 'DELETE';

/** One record of a contract, with the server's column names. Most columns are only sent back as they came. */
export interface ContractRow {
  opCode?: OpCode;
  group_id?: string;
  [column: string]: unknown;
}

/** A contract as it is sent and received: flat tables, whose rows name their vehicle group in `group_id`. */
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

/** Removed rows stay in their list until a save has deleted them on the server. */
export function isLive(row: ContractRow): boolean {
  return row.opCode !== 'DELETE';
}

/** A column's name as the record writes it: "customer_name" or "customerName". */
export function columnName(name: string, isUnderline: boolean): string {
  return isUnderline ? name : name.replace(/_(.)/g, (_, letter: string) => letter.toUpperCase());
}

/** Ids are compared as texts, since servers send them both as numbers and as texts. */
export function ofGroup(rows: readonly ContractRow[] | undefined, group: ContractRow): ContractRow[] {
  return (rows ?? []).filter(({ group_id }) => String(group_id) === String(group.group_id));
}

/** Servers want a time behind each date. */
export function withTime(value: unknown): unknown {
  const day = dayOf(value as string);
  return day ? `${day} 00:00:00.000` : value;
}
