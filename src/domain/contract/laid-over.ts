import { layOver } from '../form/changes';
import {
  addGroup,
  groupAt,
  withGroup,
  type ContractFormValues,
  type ContractGroup,
} from './contract-by-group';
import { isLive, type ContractRow } from './contract-row';

/**
 * What one has made of some records, over what somebody else has stored meanwhile. A record that is gone there is gone,
 * unless it has been added here.
 */
export function layRowsOver(
  id: string,
  stored: readonly ContractRow[],
  before: readonly ContractRow[],
  after: readonly ContractRow[],
): ContractRow[] {
  const find = (rows: readonly ContractRow[], row: ContractRow) =>
    rows.find((other) => String(other[id]) === String(row[id]));
  const added = after.filter((row) => row.opCode === 'CREATE' && !find(stored, row));
  const kept = stored.map((row) => {
    const own = find(after, row);
    return own ? layOver(row, find(before, row) ?? {}, own) : row;
  });
  return [...kept, ...added];
}

function layGroupOver(stored: ContractGroup, before: ContractGroup, after: ContractGroup): ContractGroup {
  const rows = (id: string, of: (group: ContractGroup) => ContractRow[]) =>
    layRowsOver(id, of(stored), of(before), of(after));
  const details = rows('contract_detail_id', (group) => group.details);
  return {
    group: {
      ...layOver(stored.group, before.group, after.group),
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
    budget: {
      budget: layOver(stored.budget.budget, before.budget.budget, after.budget.budget),
      budgetChargeList: rows('self_id', ({ budget }) => budget.budgetChargeList),
    },
  };
}

/** The same for a whole contract. */
export function layContractOver(
  stored: ContractFormValues,
  before: ContractFormValues,
  after: ContractFormValues,
): ContractFormValues {
  const find = (values: ContractFormValues, { group_id }: ContractRow): ContractGroup | undefined => {
    const index = values.vehicleGroupList.findIndex((group) => String(group.group_id) === String(group_id));
    return index < 0 ? undefined : groupAt(values, index);
  };
  let contract: ContractFormValues = {
    ...stored,
    contractInfo: layOver(stored.contractInfo, before.contractInfo, after.contractInfo),
  };
  stored.vehicleGroupList.forEach((group, index) => {
    const [own, former] = [find(after, group), find(before, group)];
    if (own && former)
      contract = withGroup(contract, index, layGroupOver(groupAt(stored, index), former, own));
  });
  for (const group of after.vehicleGroupList) {
    if (group.opCode !== 'CREATE' || find(stored, group)) continue;
    contract = addGroup(contract, group);
    contract = withGroup(contract, contract.vehicleGroupList.length - 1, find(after, group)!);
  }
  return contract;
}
