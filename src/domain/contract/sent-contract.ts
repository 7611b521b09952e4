import type { ContractFormValues } from './contract-by-group';
import { isBudgetOpen } from './contract-parties';
import {
  isLive,
  removed,
  withTime,
  type ContractRow,
  type DeliveryRow,
  type SaleContractDocument,
  type VehicleGroup,
} from './contract-row';
import { loanTypeOf } from './loan-budget';
import { saleContractDetailRecord, saleContractGroupRecord, saleContractRecord } from './new-rows';

/** Columns that each vehicle to deliver copies from its group. */
const sharedColumns = [
  'largess_amount',
  'discount_amount',
  'deposit',
  'container_size',
  'vehicle_size',
  'vehicle_weight',
  'curb_weight',
  'registration_tonnage',
  'registration_address',
  'card_type',
  'use_property',
  'people_number',
  'oil_notice',
  'ep_notice',
  'tractive_tonnage',
  'container_inside_size',
] as const;

/** Copied from the group as well, but only until a vehicle of the stock is assigned, which brings its own values. */
const modelColumns = ['vno_id', 'vehicle_name', 'vehicle_strain', 'short_name_vno'] as const;

const changed = <Row extends ContractRow>(row: Row): Row => ({ ...row, opCode: row.opCode ?? 'UPDATE' });
const isStored = ({ opCode }: ContractRow) => opCode !== 'CREATE';

/**
 * The contract as a save sends it. `values` stays unchanged, so that nothing has to be undone if the save is refused.
 */
export function buildContractData(values: ContractFormValues, mode: 'add' | 'alter'): SaleContractDocument {
  const isNew = mode === 'add';
  const { contractInfo: info, vehicleGroupList: groups } = values;
  const header = isNew
    ? {
        ...saleContractRecord(info, mode),
        ...(info.quotation_id ? { quotation_id: info.quotation_id } : {}),
      }
    : { ...info, opCode: 'UPDATE' as const };
  const budgets = values.budgetList
    .map((entry, index) => ({ ...entry, group: groups[index] }))
    .filter(({ budget }) => budget.group_id);

  return {
    vehicle_sale_contracts: [
      {
        ...header,
        sign_time: withTime(info.sign_time) || '',
        plan_finish_time: withTime(info.plan_finish_time),
        appointed_time: withTime(info.appointed_time),
      },
    ],
    vehicle_sale_contract_detail_groups: groups
      .map(withoutIdleCommission)
      .map(isNew ? saleContractGroupRecord : changed),
    vehicle_sale_contract_detail: groups.flatMap((group, index) =>
      values.vehicleDetailList[index]
        .map((row) => describeDelivery(row, group))
        .map(isNew ? saleContractDetailRecord : changed),
    ),
    vehicle_sale_contract_item_groups: values.chargeListGroup.flatMap(({ item }) => item.map(changed)),
    vehicle_sale_contract_insurance_groups: values.chargeListGroup.flatMap(({ insurance }) =>
      insurance.map((row) => ({
        ...changed(row),
        insurance_begin_date: withTime(row.insurance_begin_date),
      })),
    ),
    vehicle_sale_contract_charge_groups: values.chargeListGroup.flatMap(({ charge }) => charge.map(changed)),
    vehicle_sale_contract_present_groups: [],
    vehicle_invoices_groups: [],
    vehicle_sale_loan_budget: budgets.map(({ budget, group }) => ({
      ...changed(budget),
      // The customer and the model may have been chosen after the loan was added.
      ...(budget.opCode === 'CREATE' && { customer_id: info.customer_id }),
      ...(isBudgetOpen(budget) && { vno_id: group.vno_id, loan_type: loanTypeOf(budget, info) }),
      self_id: group.vno_id,
    })),
    vehicle_sale_loan_budget_charge: budgets.flatMap(({ budget, budgetChargeList: rows }) =>
      isLive(budget) ? rows.map(changed) : rows.filter(isStored).map(removed),
    ),
  };
}

/** A group without a commission must not name anybody who receives it. */
function withoutIdleCommission(group: VehicleGroup): VehicleGroup {
  if (Number(group.vehicle_profit)) return group;
  return { ...group, customer_name_profit: null, customer_id_profit: null, customer_no_profit: null };
}

function describeDelivery(row: DeliveryRow, group: VehicleGroup): DeliveryRow {
  return {
    ...row,
    ...Object.fromEntries(sharedColumns.map((column) => [column, group[column] || ''])),
    ...(!row.vehicle_id && Object.fromEntries(modelColumns.map((column) => [column, group[column]]))),
    vehicle_vno: group.vehicle_vno,
    // Only a vehicle that has been found has a planned day of delivery.
    plan_deliver_time: row.vehicle_vin ? withTime(row.plan_deliver_time) : null,
    real_deliver_time: withTime(row.real_deliver_time),
  };
}
