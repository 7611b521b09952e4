import type { ContractFormValues } from './contract-by-group';
import { ofGroup, type EarningsLine, type GroupOverview } from './contract-row';

/** What a vehicle group earns, as calculated by the server. */
export interface GroupEarnings {
  /** Empty if the server has no figures for the group. */
  earningsInfo: GroupOverview;
  /** Income and costs, line by line. */
  details: readonly EarningsLine[];
}

/** One for each vehicle group of a contract, in their order. */
export function earningsOfGroups(contract: ContractFormValues): GroupEarnings[] {
  return contract.vehicleGroupList.map((group, index) => {
    const [overview] = ofGroup(contract.overviewInfo, group);
    return {
      earningsInfo: overview ? { ...overview, ...ownFigures(contract, index) } : {},
      details: contract.vehicleSaleItemDetails[index],
    };
  });
}

function ownFigures(contract: ContractFormValues, index: number): GroupOverview {
  const group = contract.vehicleGroupList[index];
  return {
    vehicle_vno: group.vehicle_vno || '',
    vehicle_quantity: group.vehicle_quantity || 0,
    deposit: group.deposit || 0,
    can_use_qty: group.can_use_qty,
    vinLength: contract.vehicleDetailList[index].filter((vehicle) => vehicle.vehicle_vin).length,
  };
}
