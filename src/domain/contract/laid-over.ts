import { changesBetween, layOver } from '../form/changes';
import { splitNames } from '../files/stored-names';
import { shortVin } from '../vehicle/vehicle-no';
import { withVehicle } from './chosen-vehicles';
import {
  addGroup,
  groupAt,
  placeOfGroup,
  removeGroup,
  withGroup,
  type ContractFormValues,
  type ContractGroup,
  type GroupBudget,
} from './contract-by-group';
import { isBudgetOpen } from './contract-parties';
import { isLive, type ContractRow } from './contract-row';
import { fewerRows } from './delivery-rows';

const find = (id: string, rows: readonly ContractRow[], row: ContractRow) =>
  rows.find((other) => String(other[id]) === String(row[id]));

const removed = (row: ContractRow): ContractRow => ({ ...row, opCode: 'DELETE' });
const created = (row: ContractRow): ContractRow => ({ ...row, opCode: 'CREATE' });

/**
 * What one has made of some records, over what is stored by now. A record that is gone there is gone, unless it has been
 * added or put back here.
 */
export function layRowsOver(
  id: string,
  stored: readonly ContractRow[],
  before: readonly ContractRow[],
  after: readonly ContractRow[],
  remove = removed,
): ContractRow[] {
  const isNew = (row: ContractRow) =>
    row.opCode === 'CREATE' || (isLive(row) && !isLive(find(id, before, row) ?? {}));
  const added = after.filter((row) => isNew(row) && !find(id, stored, row)).map(created);
  const kept = stored.map((row) => {
    const [former, own] = [find(id, before, row), find(id, after, row)];
    // What was new when it was sent has been stored since.
    if (own) return layOver(row, former ?? { opCode: own.opCode }, own);
    return former ? remove(row) : row;
  });
  return [...kept, ...added];
}

const vinOf = (row?: ContractRow) => shortVin(row?.['vehicle_vin']);

/**
 * The same for the vehicles to deliver. One that a colleague has found stays in its place; one that was found here for a
 * place that is taken or gone by now gets a free one.
 */
function layDeliveriesOver(
  stored: readonly ContractRow[],
  before: readonly ContractRow[],
  after: readonly ContractRow[],
): ContractRow[] {
  const id = 'contract_detail_id';
  const hasChanged = (rows: readonly ContractRow[], row: ContractRow) =>
    vinOf(find(id, rows, row)) !== vinOf(find(id, before, row));
  const isFound = (row: ContractRow) => !!vinOf(find(id, stored, row)) && hasChanged(stored, row);
  const isTaken = (row: ContractRow) => isFound(row) && (!isLive(row) || hasChanged(after, row));

  const quantity = layRowsOver(id, stored, before, after).filter(isLive).length;
  // Both have taken rows away, and at least one vehicle is sold.
  if (!quantity) return [...stored];
  const own = after.map((row) => (isTaken(row) ? find(id, stored, row)! : row));
  const rows = layRowsOver(id, stored, before, own, (row) =>
    isFound(row) ? row : removed({ ...row, vehicle_vin: '' }),
  );
  for (const row of after.filter((row) => isLive(row) && vinOf(row) && hasChanged(after, row))) {
    const place = rows.findIndex((other) => isLive(other) && !vinOf(other));
    if (place < 0 || rows.some((other) => vinOf(other) === vinOf(row))) continue;
    rows[place] = withVehicle(rows[place], changesBetween(find(id, before, row) ?? {}, row));
  }
  return fewerRows(rows, rows.filter(isLive).length - quantity);
}

/** Whether one sells another model while the other has found vehicles for the one before, or sells a third. */
function areAtOdds(stored: ContractGroup, before: ContractGroup, after: ContractGroup): boolean {
  const isOther = (one: ContractGroup, other: ContractGroup) =>
    String(one.group['vehicle_vno'] ?? '') !== String(other.group['vehicle_vno'] ?? '');
  const known = ['', ...before.details.map(vinOf)];
  const hasDecided = (one: ContractGroup) =>
    isOther(one, before) || one.details.some((row) => isLive(row) && !known.includes(vinOf(row)));
  return isOther(stored, after) && hasDecided(stored) && hasDecided(after);
}

function layGroupOver(stored: ContractGroup, before: ContractGroup, after: ContractGroup): ContractGroup {
  const rows = (id: string, of: (group: ContractGroup) => ContractRow[]) =>
    layRowsOver(id, of(stored), of(before), of(after));
  const own = areAtOdds(stored, before, after) ? before : after;
  const details = layDeliveriesOver(stored.details, before.details, own.details);
  return {
    group: {
      ...layOver(stored.group, before.group, own.group),
      // Both may have added vehicles.
      vehicle_quantity: details.filter(isLive).length || stored.group['vehicle_quantity'],
    },
    details,
    charges: {
      ...stored.charges,
      item: rows('item_group_id', ({ charges }) => charges.item),
      insurance: rows('insurance_group_id', ({ charges }) => charges.insurance),
      charge: rows('charge_group_id', ({ charges }) => charges.charge),
    },
    budget: layBudgetOver(stored.budget, before.budget, after.budget),
  };
}

const isLent = ({ budget }: GroupBudget) => !!budget.group_id && isLive(budget);

/** Once it is decided on, a loan is changed on its own page only. */
function layBudgetOver(stored: GroupBudget, before: GroupBudget, after: GroupBudget): GroupBudget {
  if (!isLent(stored)) {
    if (isLent(before) || !isLent(after)) return stored;
    return {
      budget: created({ ...after.budget, document_no: 'NewID' }),
      budgetChargeList: after.budgetChargeList.filter(isLive).map(created),
    };
  }
  if (!isBudgetOpen(stored.budget)) return stored;
  if (isLent(before) && !isLent(after)) return { ...stored, budget: removed(stored.budget) };
  const { opCode, document_no, sale_loan_budget_id } = after.budget;
  const former = isLent(before) ? before.budget : { opCode, document_no, sale_loan_budget_id };
  return {
    budget: layOver(stored.budget, former, after.budget),
    budgetChargeList: layRowsOver(
      'self_id',
      stored.budgetChargeList,
      before.budgetChargeList,
      after.budgetChargeList,
    ),
  };
}

/** Files that a colleague has added come to those that are here. */
function layFilesOver(stored: ContractRow, before: ContractRow, after: ContractRow): string {
  const [theirs, former, own] = [stored, before, after].map((info) =>
    splitNames(info['file_urls'] as string | null),
  );
  const added = theirs.filter((name) => !former.includes(name) && !own.includes(name));
  return [...own, ...added].join(';');
}

/** The same for a whole contract. */
export function layContractOver(
  stored: ContractFormValues,
  before: ContractFormValues,
  after: ContractFormValues,
): ContractFormValues {
  const find = (values: ContractFormValues, { group_id }: ContractRow): ContractGroup | undefined => {
    const index = placeOfGroup(values, group_id);
    return index < 0 ? undefined : groupAt(values, index);
  };
  let contract: ContractFormValues = {
    ...stored,
    contractInfo: {
      ...layOver(stored.contractInfo, before.contractInfo, after.contractInfo),
      file_urls: layFilesOver(stored.contractInfo, before.contractInfo, after.contractInfo),
      // Open until the contract is agreed on.
      ...(Number(stored.contractInfo['status']) === 50 && {
        appointed_time: stored.contractInfo['appointed_time'],
      }),
    },
  };
  stored.vehicleGroupList.forEach((group, index) => {
    const [own, former] = [find(after, group), find(before, group)];
    if (own && former)
      contract = withGroup(contract, index, layGroupOver(groupAt(stored, index), former, own));
    else if (former) contract = removeGroup(contract, index);
  });
  for (const group of after.vehicleGroupList.filter((group) => !find(stored, group))) {
    const [own, former] = [find(after, group)!, find(before, group)];
    // What a save without an answer has taken away, and the user keeps after all.
    const deleted = isLive(group) && former && !isLive(former.group) ? former : undefined;
    if (group.opCode !== 'CREATE' && !deleted) continue;
    contract = addGroup(contract, group);
    const place = contract.vehicleGroupList.length - 1;
    const { budget } = groupAt(contract, place);
    const parts = deleted ? layGroupOver(groupAt(contract, place), { ...deleted, budget }, own) : own;
    contract = withGroup(contract, place, { ...parts, group: created(group) });
  }
  return contract;
}
