import { toNumber } from '../number/amounts';
import { dayOf } from '../time/days';
import type { ContractFormValues } from './contract-by-group';
import { ContractFieldGroups } from './contract-layouts';
import { isDirectSale } from './contract-parties';
import { isLive, type ContractRow } from './contract-row';
import { ContractFieldDefs, type ContractFieldKey } from './field-definitions';

/** Zero is no price, no quantity and no rate. */
const isFilled = (value: unknown) => !!value && Number(value) !== 0;

export function findMissing(keys: readonly ContractFieldKey[], record: ContractRow): string | undefined {
  const field = keys
    .map((key) => ContractFieldDefs[key])
    .find(({ require, fieldName }) => require && !isFilled(record[fieldName]));
  return field && `${field.label}未填写`;
}

/**
 * Why a contract can't be saved: the first reason, as the user reads it. What has been removed counts for nothing, and
 * whoever only supplies vehicles answers for nothing else.
 */
export function findContractFault(values: ContractFormValues, isSupplier = false): string | undefined {
  const { contractInfo: info, vehicleGroupList, vehicleDetailList, budgetList } = values;
  const groups = vehicleGroupList
    .map((group, index) => ({ group, no: index + 1, rows: vehicleDetailList[index].filter(isLive) }))
    .filter(({ group }) => isLive(group));
  if (isSupplier) return findDeliveryFault(groups);
  return (
    findMissing([...ContractFieldGroups.contract, ...ContractFieldGroups.salesMessage], info) ??
    (groups.length ? undefined : '请填写车型信息') ??
    (!isDirectSale(info) && !info['commission_merchant_name'] ? '请填写分销商' : undefined) ??
    findDeliveryFault(groups, findCommissionFault) ??
    (info['customer_city'] || info['customer_area'] ? undefined : '请填完整的省市区信息') ??
    (dayOf(info['appointed_time'] as string) > dayOf(info['plan_finish_time'] as string)
      ? '约定回款日期不能大约计划交付日期'
      : undefined) ??
    findGroupFault(groups) ??
    first(budgetList, ({ budget }, index) =>
      budget['sale_loan_budget_id'] && isLive(budget) && isLive(vehicleGroupList[index])
        ? findMissing(ContractFieldGroups.budget, budget)
        : undefined,
    )
  );
}

interface CheckedGroup {
  group: ContractRow;
  no: number;
  rows: ContractRow[];
}

function first<Item>(
  items: readonly Item[],
  check: (item: Item, index: number) => string | undefined,
): string | undefined {
  for (const [index, item] of items.entries()) {
    const fault = check(item, index);
    if (fault) return fault;
  }
  return undefined;
}

function findCommissionFault({ group, no }: CheckedGroup): string | undefined {
  const isMissing = toNumber(group['vehicle_profit']) > 0 && !group['customer_name_profit'];
  return isMissing ? `分组${no}佣金客户未填写` : undefined;
}

/** Group by group, each of them checked as a whole first. */
function findDeliveryFault(
  groups: readonly CheckedGroup[],
  checkGroup: (group: CheckedGroup) => string | undefined = () => undefined,
): string | undefined {
  const vins = new Set<unknown>();
  return first(groups, (checked) => {
    const { no, rows } = checked;
    const groupFault = checkGroup(checked);
    if (groupFault) return groupFault;
    return first(rows, (row) => {
      const vin = String(row['vehicle_vin'] ?? '');
      if (!vin && !row['order_no'])
        return `分组${no}的交付跟踪的第${rows.indexOf(row) + 1}订单号和VIN必须填写其中一项`;
      if (vin && ![8, 17].includes(vin.length)) return 'VIN码必须8位或17位数字';
      const fault = findDelayFault(row);
      if (fault) return fault;
      if (vin && vins.has(vin)) return `分组${no}的交付跟踪,有VIN重复`;
      vins.add(vin);
      return undefined;
    });
  });
}

function findDelayFault(row: ContractRow): string | undefined {
  const [planned, real] = [row['plan_deliver_time'], row['real_deliver_time']].map((time) =>
    dayOf(time as string),
  );
  const reason = row['delay_deliver_reason'];
  if (planned && real >= planned && reason === '其他' && !row['vehicle_comment'])
    return '延期原因为其他时必须填写备注';
  if (planned && real > planned && !reason) return '实际交付日期大于计划交付日期必须填写延期交付原因';
  return row['isModify'] && !reason ? '修改计划交付时必须填写延期交付原因' : undefined;
}

/** Field after field, each in all groups. */
function findGroupFault(groups: readonly CheckedGroup[]): string | undefined {
  return first(ContractFieldGroups.vehicleGroup, (key) =>
    first(groups, ({ group, no }) => {
      const missing = findMissing([key], group);
      return missing && `分组${no}   ${missing}`;
    }),
  );
}
