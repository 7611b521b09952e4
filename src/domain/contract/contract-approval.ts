/*
 * Prepares a contract for approval and reduces it to short lists of titled figures. The server's
 * reply first goes through buildForApproval, whose result both figure functions take: one sums up
 * the whole contract, the other a single vehicle of the group at an index. They rely on the lists
 * of the contract running parallel to its groups, and they change nothing in it.
 */
import { roundTo, toNumber } from '../number/amounts';
import { isSameValue } from '../select/options';
import { dayOf } from '../time/days';
import { countDown } from './contract-actions';
import {
  buildContract,
  noBudget,
  noCharges,
  type ContractFormValues,
  type ContractReply,
} from './contract-by-group';
import { BuyTypes } from './contract-options';
import { ofGroup } from './contract-row';

export interface KeyFigure {
  title: string;
  value: string | number;
  unit?: string;
}

/** A contract for its approvers: its loans come from the loan budgets' own documents, and its gifts are included. */
export function buildForApproval(reply: ContractReply): ContractFormValues {
  // buildContract leaves the gifts empty and reads the loans from other tables, so both are
  // replaced below. Its charge lists follow the order of the groups, which is why an index finds
  // the right group.
  const contract = buildContract(reply);
  const groups = contract.vehicleGroupList;
  return {
    ...contract,
    chargeListGroup: contract.chargeListGroup.map((charges, index) => ({
      ...charges,
      present: ofGroup(reply.vehicle_sale_contract_present_groups, groups[index]),
    })),
    budgetList: groups.map((group) => ({
      budget: ofGroup(reply.vw_vehicle_loan_budget_details_group, group)[0] ?? {},
      budgetChargeList: ofGroup(reply.vw_vehicle_loan_budget_charge_group, group),
    })),
  };
}

/**
 * Rounds once, after adding up, so that 0.1 and 0.2 give 0.3. Unlike sumOf, it also counts rows
 * that are marked as removed.
 */
const total = <Row>(rows: readonly Row[], column: keyof Row) =>
  roundTo(
    2,
    rows.reduce((sum, row) => sum + toNumber(row[column]), 0),
  );

export function contractFigures({
  contractInfo: info,
  vehicleGroupList,
  vehicleDetailList,
}: ContractFormValues): KeyFigure[] {
  // Becomes negative when more was received than the contract is worth.
  const rest = toNumber(info.contract_money) - toNumber(info.receive_money);
  // A type that isn't in the list gives an empty text further down, while a missing or zero one
  // gives '暂无'.
  const buyType = BuyTypes.find(({ value }) => isSameValue(value, info.buy_type));
  return [
    {
      title: '订购数量',
      unit: '台',
      value: vehicleGroupList.length ? total(vehicleGroupList, 'vehicle_quantity') : '',
    },
    {
      title: '可用资源',
      unit: '台',
      value: vehicleDetailList.flat().filter((vehicle) => vehicle.vehicle_vin).length,
    },
    { title: '距离交车', value: countDown(dayOf(info.plan_finish_time)) || '未填写' },
    { title: '付款方式', value: toNumber(info.buy_type) ? (buyType?.name ?? '') : '暂无' },
    { title: '剩余应收', value: roundTo(2, rest) },
    { title: '合同金额', value: toNumber(info.contract_money) },
  ];
}

/** What one vehicle of a group costs its buyer. */
export function groupFigures(contract: ContractFormValues, index: number): KeyFigure[] {
  // An index past the end falls back to empty records, and every figure becomes 0. It must not be
  // negative, since `at` would then count from the last group.
  const group = contract.vehicleGroupList.at(index) ?? {};
  const charges = contract.chargeListGroup.at(index) ?? noCharges;
  const { budget, budgetChargeList } = contract.budgetList.at(index) ?? noBudget;
  const [monthPay, periods] = [toNumber(budget.month_pay), toNumber(budget.period_number)];
  // Both factors are needed: without a monthly payment, a loan of 90 would show an interest of
  // -90.
  const interest = monthPay && periods ? monthPay * periods - toNumber(budget.loan_amount) : 0;
  // Added to one monthly payment for '总花费': with 10 a month and a first payment of 5, that is 15.
  const first = toNumber(budget.vehicle_first_pay) + toNumber(budget.charge_first_pay);
  // The status may be a number or a string, hence the conversion. Rows without a status are kept.
  const agreed = budgetChargeList.filter(({ status }) => Number(status) !== 30);
  return [
    { title: '车价', value: toNumber(group.vehicle_price) },
    { title: '保险', value: total(charges.insurance, 'category_income') },
    { title: '改装', value: total(charges.item, 'income') },
    { title: '费用', value: total(charges.charge, 'income') },
    { title: '消贷费用', value: total(agreed, 'loan_amount') },
    { title: '利息', value: roundTo(2, interest) },
    { title: '总花费', value: roundTo(2, monthPay + first) },
    { title: '月供', value: monthPay },
  ];
}
