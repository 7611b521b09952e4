import { dayOf } from '../time/days';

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

/** Days travel with a time. */
export function withTime(value: unknown): unknown {
  const day = dayOf(value as string);
  return day ? `${day} 00:00:00.000` : value;
}
