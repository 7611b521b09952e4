import {
  ofGroup,
  removed,
  type ChargeRow,
  type ContractInfo,
  type DeliveryRow,
  type EarningsLine,
  type GroupOverview,
  type InsuranceRow,
  type InvoiceRow,
  type ItemRow,
  type LoanChargeRow,
  type LoanRow,
  type PresentRow,
  type SaleContractDocument,
  type VehicleGroup,
} from './contract-row';

export interface VehicleModelRecord {
  selfId?: string;
  detailConfig?: string | null;
}

/** What a vehicle group costs besides its vehicles, by kind. */
export interface GroupCharges {
  item: ItemRow[];
  insurance: InsuranceRow[];
  charge: ChargeRow[];
  present: PresentRow[];
  invoices: InvoiceRow[];
}

export interface GroupBudget {
  /** An empty record, without `group_id`, where the group has no loan. */
  budget: LoanRow;
  budgetChargeList: LoanChargeRow[];
}

/**
 * A contract as the pages work with it. All lists have one entry for each vehicle group, in the groups' order; only the
 * functions below change how many there are, or a group would get another one's charges.
 */
export interface ContractFormValues {
  contractInfo: ContractInfo;
  vehicleGroupList: VehicleGroup[];
  /** The vehicles to deliver. */
  vehicleDetailList: DeliveryRow[][];
  chargeListGroup: GroupCharges[];
  budgetList: GroupBudget[];
  /** Income and costs, line by line. */
  vehicleSaleItemDetails: EarningsLine[][];
  /** The server's totals of each group; a new group has none. */
  overviewInfo: GroupOverview[];
  /** The configuration of each group's model; empty until the server has answered. */
  vehicleModelList: VehicleModelRecord[];
  conversionDetail?: ItemRow[][];
}

/** Everything that belongs to one vehicle group. */
export interface ContractGroup {
  group: VehicleGroup;
  details: DeliveryRow[];
  charges: GroupCharges;
  budget: GroupBudget;
}

/** The server's reply: the contract's tables, and figures that the server has calculated. */
export interface ContractReply extends SaleContractDocument {
  group_overview_info?: GroupOverview[];
  vw_vehicle_sale_item_details?: EarningsLine[];
  vw_vehicle_loan_budget_details_group?: LoanRow[];
  vw_vehicle_loan_budget_charge_group?: LoanChargeRow[];
}

export const emptyContract: ContractFormValues = {
  contractInfo: {},
  vehicleGroupList: [],
  vehicleDetailList: [],
  chargeListGroup: [],
  budgetList: [],
  vehicleSaleItemDetails: [],
  overviewInfo: [],
  vehicleModelList: [],
};

export const noCharges: GroupCharges = { item: [], insurance: [], charge: [], present: [], invoices: [] };
export const noBudget: GroupBudget = { budget: {}, budgetChargeList: [] };

export function buildContract(reply: ContractReply): ContractFormValues {
  const groups = reply.vehicle_sale_contract_detail_groups ?? [];
  return {
    contractInfo: reply.vehicle_sale_contracts[0],
    vehicleGroupList: groups,
    vehicleDetailList: groups.map((group) => ofGroup(reply.vehicle_sale_contract_detail, group)),
    chargeListGroup: groups.map((group) => ({
      ...noCharges,
      item: ofGroup(reply.vehicle_sale_contract_item_groups, group),
      insurance: ofGroup(reply.vehicle_sale_contract_insurance_groups, group),
      charge: ofGroup(reply.vehicle_sale_contract_charge_groups, group),
      invoices: ofGroup(reply.vehicle_invoices_groups, group),
    })),
    budgetList: groups.map((group) => ({
      budget: ofGroup(reply.vehicle_sale_loan_budget, group).at(-1) ?? {},
      budgetChargeList: ofGroup(reply.vehicle_sale_loan_budget_charge, group),
    })),
    vehicleSaleItemDetails: groups.map((group) => ofGroup(reply.vw_vehicle_sale_item_details, group)),
    overviewInfo: reply.group_overview_info ?? [],
    vehicleModelList: [],
  };
}

export function groupAt(values: ContractFormValues, index: number): ContractGroup {
  return {
    group: values.vehicleGroupList[index],
    details: values.vehicleDetailList[index],
    charges: values.chargeListGroup[index],
    budget: values.budgetList[index],
  };
}

/** The group's index, or -1 if it isn't there any more. */
export function placeOfGroup(values: ContractFormValues, groupId: unknown): number {
  return values.vehicleGroupList.findIndex((group) => String(group.group_id) === String(groupId));
}

/** The contract with changes in one of its groups. */
export function withGroup(
  values: ContractFormValues,
  index: number,
  change: Partial<ContractGroup>,
): ContractFormValues {
  const { group, details, charges, budget } = { ...groupAt(values, index), ...change };
  const put = <Part>(parts: readonly Part[], part: Part) =>
    parts.map((own, place) => (place === index ? part : own));
  return {
    ...values,
    vehicleGroupList: put(values.vehicleGroupList, group),
    vehicleDetailList: put(values.vehicleDetailList, details),
    chargeListGroup: put(values.chargeListGroup, charges),
    budgetList: put(values.budgetList, budget),
  };
}

export function addGroup(values: ContractFormValues, group: VehicleGroup): ContractFormValues {
  return {
    ...values,
    vehicleGroupList: [...values.vehicleGroupList, group],
    vehicleDetailList: [...values.vehicleDetailList, []],
    chargeListGroup: [...values.chargeListGroup, noCharges],
    budgetList: [...values.budgetList, noBudget],
    vehicleSaleItemDetails: [...values.vehicleSaleItemDetails, []],
    vehicleModelList: [...values.vehicleModelList, {}],
  };
}

/** Drops a group that was never saved. A saved one is marked, with all its rows, so that the next save deletes it. */
export function removeGroup(values: ContractFormValues, index: number): ContractFormValues {
  const { group, details, charges } = groupAt(values, index);
  if (group.opCode !== 'CREATE')
    return withGroup(values, index, {
      group: removed(group),
      details: details.map(removed),
      charges: {
        ...charges,
        item: charges.item.map(removed),
        insurance: charges.insurance.map(removed),
        charge: charges.charge.map(removed),
      },
    });
  const others = <Part>(parts: readonly Part[]) => parts.filter((_, place) => place !== index);
  return {
    ...values,
    vehicleGroupList: others(values.vehicleGroupList),
    vehicleDetailList: others(values.vehicleDetailList),
    chargeListGroup: others(values.chargeListGroup),
    budgetList: others(values.budgetList),
    vehicleSaleItemDetails: others(values.vehicleSaleItemDetails),
    vehicleModelList: others(values.vehicleModelList),
  };
}
