import { roundTo, toNumber } from '../number/amounts';
import { isLive, type ContractRow } from './contract-row';

/** A charge that was agreed on and then dropped. */
const terminated = 30;

export function isCounted(charge: ContractRow): boolean {
  return isLive(charge) && Number(charge['status']) !== terminated;
}

/** What a loan for one vehicle group comes to. Part of its charges may be lent too; the rest is paid at first. */
export function loanFigures(budget: ContractRow, charges: readonly ContractRow[]) {
  const sum = (column: string) =>
    charges.filter(isCounted).reduce((total, charge) => total + toNumber(charge[column]), 0);
  const vehicleFirstPay = toNumber(budget['vehicle_price_total']) - toNumber(budget['loan_amount']);
  const lentCharges = sum('loan_amount');
  const chargeFirstPay = sum('income') - lentCharges;
  const cents = (amount: number) => roundTo(2, amount);
  return {
    vehicle_first_pay: cents(vehicleFirstPay),
    charge_first_pay: cents(chargeFirstPay),
    first_pay_tot: cents(vehicleFirstPay + chargeFirstPay),
    charge_loan_amount: cents(lentCharges),
    loan_amount_all: cents(toNumber(budget['loan_amount']) + lentCharges),
  };
}

/** What the monthly payment depends on, as the server is asked for it; nothing while it can't be worked out yet. */
export function monthPayRequest(budget: ContractRow): Record<string, unknown> | undefined {
  const rate = budget['interest_rate'];
  const hasRate = rate !== undefined && rate !== null && toNumber(rate) >= 0;
  if (!hasRate || toNumber(budget['period_number']) <= 0 || toNumber(budget['loan_amount']) <= 0)
    return undefined;
  const columns = [
    'loan_amount',
    'agent_amount',
    'charge_loan_amount',
    'rate_type',
    'period_number',
    'interest_rate',
  ];
  return Object.fromEntries(columns.map((column) => [column, budget[column] || 0]));
}
