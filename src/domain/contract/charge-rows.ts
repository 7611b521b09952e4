import { isGiven } from '../server/records';
import { randomUuid } from '../text/random-id';
import type { ChargeKindKey } from './contract-layouts';
import {
  isLive,
  type AnyCharge,
  type CatalogueEntry,
  type ChargeRows,
  type VehicleGroup,
} from './contract-row';

export type AddedKind = Extract<ChargeKindKey, 'item' | 'insurance' | 'charge' | 'budgetChargeList'>;

/** The columns that a new row of each kind takes from its entry in the catalogue. */
const columnsOf: { [Kind in AddedKind]: (entry: CatalogueEntry) => ChargeRows[Kind] } = {
  item: (entry) => ({
    item_name: entry.charge_name,
    item_id: entry.charge_id,
    item_cost: entry.default_cost,
  }),
  insurance: (entry) => ({
    category_name: entry.charge_name,
    item_id: entry.charge_id,
    category_income: entry.default_money,
    insurance_pf: entry.default_cost || undefined,
    is_free: false,
  }),
  charge: (entry) => ({ paid_by_bill: false, charge_pf: entry.default_cost || undefined }),
  budgetChargeList: (entry) => ({ cost: entry.default_cost, self_id: randomUuid(), status: 10 }),
};

/**
 * Adds entries of the catalogue, each charge once. A row that was removed but not saved since still counts as there:
 * the server would get the same charge twice.
 */
export function addCharges(
  rows: readonly AnyCharge[],
  kind: AddedKind,
  entries: readonly CatalogueEntry[],
  group: VehicleGroup,
): AnyCharge[] {
  const all = [...rows];
  for (const entry of entries) {
    if (all.some((row) => row.charge_name === entry.charge_name)) continue;
    all.push({
      remark: '',
      income: entry.default_money || undefined,
      ...entry,
      ...columnsOf[kind](entry),
      opCode: 'CREATE',
      group_id: group.group_id,
      contract_no: group.contract_no,
      [`${kind}_group_id`]: randomUuid(),
    });
  }
  return all;
}

/** The column that holds a charge's id. */
const idColumns: { [Kind in AddedKind]: keyof ChargeRows[Kind] } = {
  item: 'item_group_id',
  insurance: 'insurance_group_id',
  charge: 'charge_group_id',
  budgetChargeList: 'self_id',
};

export const idOfCharge = (kind: AddedKind, row: AnyCharge) => row[idColumns[kind]];

/** Finds the row by its id: the one that was tapped on the screen may be older than the last change. */
export function changeCharge(
  rows: readonly AnyCharge[],
  kind: AddedKind,
  row: AnyCharge,
  change: AnyCharge,
): AnyCharge[] {
  const id = idColumns[kind];
  return rows.map((other) => (other[id] === row[id] ? { ...other, ...change } : other));
}

/**
 * Drops a row that was never saved, and marks a saved one. Gives nothing for a charge that can't be removed, since it
 * has been reimbursed.
 */
export function removeCharge(
  rows: readonly AnyCharge[],
  kind: AddedKind,
  row: AnyCharge,
): AnyCharge[] | undefined {
  const id = idColumns[kind];
  if (row.opCode === 'CREATE') return rows.filter((other) => other[id] !== row[id]);
  return isGiven(row.is_reimbursed) ? undefined : changeCharge(rows, kind, row, { opCode: 'DELETE' });
}

export function liveRows(rows: readonly AnyCharge[]): AnyCharge[] {
  return rows.filter(isLive);
}
