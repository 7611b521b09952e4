import { changesBetween, layOver } from '../form/changes';
import { mergeNames } from '../files/stored-names';
import { shortVin } from '../vehicle/vehicle-no';
import { withVehicle, withVin } from './chosen-vehicles';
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
import {
  isLive,
  removed,
  type Cell,
  type ContractInfo,
  type ContractRow,
  type DeliveryRow,
  type VehicleGroup,
} from './contract-row';
import { withQuantity } from './delivery-rows';

/**
 * A three-way merge, for a contract that is changed in two places at once: `base` is the contract as it was read here,
 * `theirs` as it is stored by now, and `mine` as it was left here. Both changes stand. Where both have changed the same
 * field, `mine` counts.
 */
export function mergeContracts(
  theirs: ContractFormValues,
  base: ContractFormValues,
  mine: ContractFormValues,
): ContractFormValues {
  let merged = {
    ...theirs,
    contractInfo: mergeInfo(theirs.contractInfo, base.contractInfo, mine.contractInfo),
  };
  theirs.vehicleGroupList.forEach((group, index) => {
    const [former, own] = [findGroup(base, group), findGroup(mine, group)];
    if (former && own) merged = withGroup(merged, index, mergeGroups(groupAt(theirs, index), former, own));
    else if (former) merged = removeGroup(merged, index);
  });
  for (const group of mine.vehicleGroupList) {
    const former = findGroup(base, group);
    const isDeleted = !isLive(group) || (former && isLive(former.group));
    if (isDeleted || findGroup(theirs, group)) continue;
    merged = addGroup(merged, group);
    const place = merged.vehicleGroupList.length - 1;
    const empty = groupAt(merged, place);
    const parts = mergeGroups(empty, empty, findGroup(mine, group)!);
    merged = withGroup(merged, place, { ...parts, group: created(group) });
  }
  return merged;
}

function findGroup(values: ContractFormValues, { group_id }: VehicleGroup): ContractGroup | undefined {
  const index = placeOfGroup(values, group_id);
  return index < 0 ? undefined : groupAt(values, index);
}

function mergeInfo(theirs: ContractInfo, base: ContractInfo, mine: ContractInfo): ContractInfo {
  return {
    ...layOver(theirs, base, mine),
    file_urls: mergeNames(theirs.file_urls, base.file_urls, mine.file_urls),
    // This day can't be changed any more once the contract is agreed on.
    ...(Number(theirs.status) === 50 && { appointed_time: theirs.appointed_time }),
  };
}

function mergeGroups(theirs: ContractGroup, base: ContractGroup, mine: ContractGroup): ContractGroup {
  const own = areModelsAtOdds(theirs, base, mine) ? base : mine;
  const details = mergeDeliveries(theirs.details, base.details, own.details);
  const [stored, before, after] = [theirs.charges, base.charges, mine.charges];
  return {
    group: {
      ...layOver(theirs.group, base.group, own.group),
      vehicle_quantity: details.filter(isLive).length || theirs.group.vehicle_quantity,
    },
    details,
    charges: {
      ...theirs.charges,
      item: mergeRows('item_group_id', stored.item, before.item, after.item),
      insurance: mergeRows('insurance_group_id', stored.insurance, before.insurance, after.insurance),
      charge: mergeRows('charge_group_id', stored.charge, before.charge, after.charge),
    },
    budget: mergeBudgets(theirs.budget, base.budget, mine.budget),
  };
}

/**
 * Whether the two places sell different models, and neither can give way: each has chosen another model than before, or has
 * found vehicles of its own model.
 */
function areModelsAtOdds(theirs: ContractGroup, base: ContractGroup, mine: ContractGroup): boolean {
  const isOther = (one: ContractGroup, other: ContractGroup) =>
    String(one.group.vehicle_vno ?? '') !== String(other.group.vehicle_vno ?? '');
  const known = ['', ...base.details.map(vinOf)];
  const hasDecided = (one: ContractGroup) =>
    isOther(one, base) || one.details.some((row) => isLive(row) && !known.includes(vinOf(row)));
  return isOther(theirs, mine) && hasDecided(theirs) && hasDecided(mine);
}

const find = <Row>(id: keyof Row, rows: readonly Row[], row: Row) =>
  rows.find((other) => String(other[id]) === String(row[id]));
const vinOf = (row?: DeliveryRow) => shortVin(row?.vehicle_vin);

const created = <Row extends ContractRow>(row: Row): Row => ({ ...row, opCode: 'CREATE' });

/** Rows of costs are known by these columns. Vehicles to deliver have neither. */
interface MergedRow extends ContractRow {
  charge_name?: Cell;
  charge_group_id?: Cell;
}

/** Merges the rows of one table, whose id column is `id`. A charge that was added in both places is there once. */
export function mergeRows<Row extends MergedRow>(
  id: keyof Row,
  theirs: readonly Row[],
  base: readonly Row[],
  mine: readonly Row[],
  remove: (row: Row) => Row = removed,
): Row[] {
  const isSameCharge = (one: Row, other: Row) => !!one.charge_name && one.charge_name === other.charge_name;
  const own = uniteAdded(id, theirs, base, mine, isSameCharge);
  const kept = theirs.map((row) => {
    const [former, here] = [find(id, base, row), find(id, own, row)];
    if (here) return { ...row, ...changesBetween<ContractRow>(former ?? { opCode: here.opCode }, here) };
    return former ? remove(row) : row;
  });
  const known = [...theirs, ...base.filter(isLive)];
  return [...kept, ...own.filter((row) => isLive(row) && !find(id, known, row)).map(created)];
}

/** Gives `mine`. Where both places have added the same row, it takes the stored one's id, so that the two are merged. */
function uniteAdded<Row extends MergedRow>(
  id: keyof Row,
  theirs: readonly Row[],
  base: readonly Row[],
  mine: readonly Row[],
  isSame: (one: Row, other: Row) => boolean,
): Row[] {
  const added = theirs.filter((row) => !find(id, base, row) && !find(id, mine, row));
  return mine.map((row) => {
    const isAdded = !find(id, base, row) && !find(id, theirs, row);
    const place = isAdded ? added.findIndex((other) => isSame(other, row)) : -1;
    if (place < 0) return row;
    const [{ [id]: storedId, charge_group_id }] = added.splice(place, 1);
    return { ...row, charge_group_id, [id]: storedId };
  });
}

/**
 * The vehicles to deliver: one row for each that is sold. The quantity is the one that was chosen here, or else the stored
 * one. A vehicle that was found elsewhere keeps its row; one that was found here moves to a free row if its own is taken or
 * gone.
 */
function mergeDeliveries(
  theirs: readonly DeliveryRow[],
  base: readonly DeliveryRow[],
  mine: readonly DeliveryRow[],
): DeliveryRow[] {
  const id = 'contract_detail_id';
  const count = (rows: readonly DeliveryRow[]) => rows.filter(isLive).length;
  const quantity = count(count(mine) === count(base) ? theirs : mine);
  // Both places may have found the same vehicle, but for different rows: then the stored row keeps it.
  const known = ['', ...base.map(vinOf)];
  const found = theirs.filter((row) => !known.includes(vinOf(row)));
  const own = uniteAdded(id, theirs, base, mine, () => true).map((row) =>
    found.some((other) => vinOf(other) === vinOf(row) && other[id] !== row[id]) ? withVin(row, '') : row,
  );

  const hasOtherVin = (rows: readonly DeliveryRow[], row: DeliveryRow) =>
    vinOf(find(id, rows, row)) !== vinOf(find(id, base, row));
  const isFound = (row: DeliveryRow) => !!vinOf(find(id, theirs, row)) && hasOtherVin(theirs, row);
  const isTaken = (row: DeliveryRow) => isFound(row) && (!isLive(row) || hasOtherVin(own, row));
  const merged = mergeRows(
    id,
    theirs,
    base,
    own.map((row) => (isTaken(row) ? find(id, theirs, row)! : row)),
    (row) => (isFound(row) ? row : removed({ ...row, vehicle_vin: '' })),
  );
  const gone = own.filter((row) => isLive(row) && !find(id, merged, row));
  const rows = withQuantity(merged, quantity, () => created(withVin(gone.shift()!, '')));
  for (const row of own.filter((row) => isLive(row) && vinOf(row) && hasOtherVin(own, row))) {
    const place = rows.findIndex((other) => isLive(other) && !vinOf(other));
    if (place < 0 || rows.some((other) => vinOf(other) === vinOf(row))) continue;
    rows[place] = withVehicle(rows[place], changesBetween(find(id, base, row) ?? {}, row));
  }
  return rows;
}

const isLent = ({ budget }: GroupBudget) => !!budget.group_id && isLive(budget);

/** Once a loan is decided on, it can only be changed on its own page, and stays as it is stored. */
function mergeBudgets(theirs: GroupBudget, base: GroupBudget, mine: GroupBudget): GroupBudget {
  if (!isLent(theirs)) {
    if (isLent(base) || !isLent(mine)) return theirs;
    return {
      budget: created({ ...mine.budget, document_no: 'NewID' }),
      budgetChargeList: mine.budgetChargeList.filter(isLive).map(created),
    };
  }
  if (!isBudgetOpen(theirs.budget)) return theirs;
  if (isLent(base) && !isLent(mine)) return { ...theirs, budget: removed(theirs.budget) };
  const { opCode, document_no, sale_loan_budget_id } = mine.budget;
  const former = isLent(base) ? base.budget : { opCode, document_no, sale_loan_budget_id };
  return {
    budget: layOver(theirs.budget, former, mine.budget),
    budgetChargeList: mergeRows(
      'self_id',
      theirs.budgetChargeList,
      base.budgetChargeList,
      mine.budgetChargeList,
    ),
  };
}
