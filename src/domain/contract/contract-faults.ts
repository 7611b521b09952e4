import { toNumber } from '../number/amounts';
import { dayOf } from '../time/days';
import { shortVin } from '../vehicle/vehicle-no';
import type { ContractFormValues } from './contract-by-group';
import { ContractFieldGroups, fieldsOf } from './contract-layouts';
import { isBudgetOpen, isDirectSale } from './contract-parties';
import { isLive, type DeliveryRow, type VehicleGroup } from './contract-row';
import { editingOf, isOpen, type Editing } from './editability';
import { ContractFieldDefs, type FieldDef } from './field-definitions';

/** A 0 in a required field counts as empty: no price, quantity or rate is 0. */
const isFilled = (value: unknown) => !!value && Number(value) !== 0;

/** The message about the first required field that is empty. `isAsked` can leave fields out. */
export function findMissing<Row extends object>(
  fields: readonly FieldDef<keyof Row & string>[],
  record: Row,
  isAsked: (field: FieldDef) => boolean = () => true,
): string | undefined {
  const missing = fields.find(
    (field) => field.require && !isFilled(record[field.fieldName]) && isAsked(field),
  );
  return missing && `${missing.label}未填写`;
}

/**
 * Only fields that the user can change are checked. One that a picker fills in (`isDisabled`) is checked too: he can
 * open the picker.
 */
const asks = (editing: Editing) => (field: FieldDef) => isOpen(editing, { ...field, isDisabled: false });

/** Why a contract can't be saved, and the group or the vehicle that is at fault. */
export interface ContractFault {
  message: string;
  /** The first group is 1. */
  groupNo?: number;
  vehicle?: DeliveryRow;
}

const say = (message: string | undefined | false): ContractFault | undefined =>
  message ? { message } : undefined;

/** The first fault. Removed rows aren't checked, and neither are fields that the user can't change. */
export function findContractFault(values: ContractFormValues, editing: Editing): ContractFault | undefined {
  const { contractInfo: info, vehicleGroupList, vehicleDetailList, budgetList } = values;
  const isAsked = asks(editing);
  const { commissionMerchantName, customerProvince, appointedTime, planDeliverTime } = ContractFieldDefs;
  const groups = vehicleGroupList
    .map((group, index): CheckedGroup => ({
      group,
      no: index + 1,
      rows: vehicleDetailList[index].filter(isLive),
      editing: editingOf(group, editing),
    }))
    .filter(({ group }) => isLive(group));
  return (
    say(
      findMissing(
        fieldsOf([...ContractFieldGroups.contract, ...ContractFieldGroups.salesMessage]),
        info,
        isAsked,
      ),
    ) ??
    say(!groups.length && '请填写车型信息') ??
    say(
      isAsked(commissionMerchantName) &&
        !isDirectSale(info) &&
        !info.commission_merchant_name &&
        '请填写分销商',
    ) ??
    findVehicleFault(groups) ??
    say(isAsked(customerProvince) && !info.customer_city && !info.customer_area && '请填完整的省市区信息') ??
    say(
      [appointedTime, planDeliverTime].some(isAsked) &&
        dayOf(info.appointed_time) > dayOf(info.plan_finish_time) &&
        '约定回款日期不能大约计划交付日期',
    ) ??
    findGroupFault(groups) ??
    first(groups, ({ no, editing }) => {
      const { budget } = budgetList[no - 1];
      const isChecked = !!budget.sale_loan_budget_id && isBudgetOpen(budget) && isLive(budget);
      const message = isChecked && findMissing(fieldsOf(ContractFieldGroups.budget), budget, asks(editing));
      return message ? { message, groupNo: no } : undefined;
    })
  );
}

interface CheckedGroup {
  group: VehicleGroup;
  no: number;
  rows: DeliveryRow[];
  editing: Editing;
}

function first<Item>(
  items: readonly Item[],
  check: (item: Item, index: number) => ContractFault | undefined,
): ContractFault | undefined {
  for (const [index, item] of items.entries()) {
    const fault = check(item, index);
    if (fault) return fault;
  }
  return undefined;
}

function findCommissionFault({ group, no, editing }: CheckedGroup): ContractFault | undefined {
  const isMissing = toNumber(group.vehicle_profit) > 0 && !group.customer_name_profit;
  return isMissing && isOpen(editing) ? { message: `分组${no}佣金客户未填写`, groupNo: no } : undefined;
}

/** Checks group after group. VINs are checked also where no field is open, since vehicles can be assigned there too. */
function findVehicleFault(groups: readonly CheckedGroup[]): ContractFault | undefined {
  const vins = new Set<string>();
  return first(groups, (checked) => {
    const groupFault = findCommissionFault(checked);
    if (groupFault) return groupFault;
    const isTyped = isOpen(checked.editing);
    return first(checked.rows, (row, index) => {
      const vin = String(row.vehicle_vin ?? '');
      const isTwice = !!vin && vins.has(shortVin(vin));
      if (vin) vins.add(shortVin(vin));
      const message =
        (isTyped && findDeliveryFault(row, vin, checked.no, index + 1)) ||
        (isTwice && `分组${checked.no}的交付跟踪,有VIN重复`);
      return message ? { message, groupNo: checked.no, vehicle: row } : undefined;
    });
  });
}

function findDeliveryFault(row: DeliveryRow, vin: string, no: number, rowNo: number): string | undefined {
  if (!vin && !row.order_no) return `分组${no}的交付跟踪的第${rowNo}订单号和VIN必须填写其中一项`;
  if (vin && ![8, 17].includes(vin.length)) return 'VIN码必须8位或17位数字';
  return findDelayFault(row);
}

function findDelayFault(row: DeliveryRow): string | undefined {
  const [planned, real] = [row.plan_deliver_time, row.real_deliver_time].map(dayOf);
  const reason = row.delay_deliver_reason;
  if (planned && real >= planned && reason === '其他' && !row.vehicle_comment)
    return '延期原因为其他时必须填写备注';
  if (planned && real > planned && !reason) return '实际交付日期大于计划交付日期必须填写延期交付原因';
  return row.isModify && !reason ? '修改计划交付时必须填写延期交付原因' : undefined;
}

/** Checks the first required field in all groups, then the second one, and so on. */
function findGroupFault(groups: readonly CheckedGroup[]): ContractFault | undefined {
  return first(fieldsOf(ContractFieldGroups.vehicleGroup), (field) =>
    first(groups, ({ group, no, editing }) => {
      const missing = findMissing([field], group, asks(editing));
      return missing ? { message: `分组${no}   ${missing}`, groupNo: no } : undefined;
    }),
  );
}
