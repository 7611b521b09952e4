import { roundTo, toNumber } from '../number/amounts';
import type { ContractFormValues, GroupCharges } from './contract-by-group';
import { asDistributor, isBudgetOpen, isDirectSale } from './contract-parties';
import { isLive, type ContractRow, type VehicleGroup } from './contract-row';
import { loanFigures } from './loan-figures';

const cents = (amount: number) => roundTo(2, amount);

/** Rounded to 6 digits only: sums are multiplied by a quantity first, and rounded to cents after that. */
export function sumOf<Row extends ContractRow>(rows: readonly Row[], column: keyof Row): number {
  return roundTo(
    6,
    rows.filter(isLive).reduce((total, row) => total + toNumber(row[column]), 0),
  );
}

/** What each vehicle of a group costs on top of its price. */
function extrasOf({ item, insurance, charge, present }: GroupCharges) {
  return {
    conversion_income: sumOf(item, 'income'),
    insurance_income: sumOf(insurance, 'category_income'),
    charge_income: sumOf(charge, 'income'),
    present_income: sumOf(present, 'income'),
  };
}

/**
 * Calculates all figures of the groups and of the contract. Some companies enter a deposit with each vehicle: then the
 * contract's deposit is their sum. In others it is typed.
 */
export function recalculate(values: ContractFormValues, hasVehicleDeposit: boolean): ContractFormValues {
  const groups = values.vehicleGroupList.map((group, index): VehicleGroup => {
    const extras = extrasOf(values.chargeListGroup[index]);
    const price =
      toNumber(group.vehicle_price) +
      extras.conversion_income +
      extras.insurance_income +
      extras.charge_income;
    return { ...group, ...extras, vehicle_price_total: cents(price * toNumber(group.vehicle_quantity)) };
  });

  const live = groups.filter(isLive);
  const total = (amountOf: (group: VehicleGroup) => number) =>
    cents(live.reduce((sum, group) => sum + amountOf(group) * toNumber(group.vehicle_quantity), 0));
  const column = (name: keyof VehicleGroup) => (group: VehicleGroup) => toNumber(group[name]);
  const vehicles =
    live.reduce((sum, group) => sum + toNumber(group.vehicle_price_total), 0) +
    total((group) => column('vehicle_profit')(group) - column('discount_amount')(group));

  return {
    ...values,
    vehicleGroupList: groups,
    budgetList: values.budgetList.map(({ budget, budgetChargeList }, index) => {
      if (!isBudgetOpen(budget)) return { budget, budgetChargeList };
      const priced = { ...budget, vehicle_price_total: groups[index].vehicle_price_total };
      return { budget: { ...priced, ...loanFigures(priced, budgetChargeList) }, budgetChargeList };
    }),
    contractInfo: {
      ...values.contractInfo,
      vehicle_amt: cents(vehicles),
      insurance_amt: total(column('insurance_income')),
      conversion_amt: total(column('conversion_income')),
      expense_amt: total(column('charge_income')),
      commission_amt: total(column('vehicle_profit')),
      contract_money: cents(vehicles + toNumber(values.contractInfo.present_amt)),
      ...(hasVehicleDeposit && { deposit: total(column('deposit')) }),
      ...(isDirectSale(values.contractInfo) && asDistributor({})),
    },
  };
}
