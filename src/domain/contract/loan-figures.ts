import { roundTo, toNumber } from '../number/amounts';
import { isLive, type LoanChargeRow, type LoanRow } from './contract-row';

/** The status of a charge that was agreed on and then ended. */
const terminated = 30;

export function isCounted(charge: LoanChargeRow): boolean {
  return isLive(charge) && Number(charge.status) !== terminated;
}

/** The sums of a loan. Charges can be covered by the loan in part; the rest is paid with the down payment. */
export function loanFigures(budget: LoanRow, charges: readonly LoanChargeRow[]) {
  const sum = (column: keyof LoanChargeRow) =>
    charges.filter(isCounted).reduce((total, charge) => total + toNumber(charge[column]), 0);
  const vehicleFirstPay = toNumber(budget.vehicle_price_total) - toNumber(budget.loan_amount);
  const lentCharges = sum('loan_amount');
  const chargeFirstPay = sum('income') - lentCharges;
  const cents = (amount: number) => roundTo(2, amount);
  return {
    vehicle_first_pay: cents(vehicleFirstPay),
    charge_first_pay: cents(chargeFirstPay),
    first_pay_tot: cents(vehicleFirstPay + chargeFirstPay),
    charge_loan_amount: cents(lentCharges),
    loan_amount_all: cents(toNumber(budget.loan_amount) + lentCharges),
  };
}

/** The request for the monthly payment; nothing while a value that it depends on is missing. */
export function monthPayRequest(budget: LoanRow): Record<string, unknown> | undefined {
  const rate = budget.interest_rate;
  const hasRate = rate !== undefined && rate !== null && toNumber(rate) >= 0;
  if (!hasRate || toNumber(budget.period_number) <= 0 || toNumber(budget.loan_amount) <= 0) return undefined;
  const columns = [
    'loan_amount',
    'agent_amount',
    'charge_loan_amount',
    'rate_type',
    'period_number',
    'interest_rate',
  ] as const;
  return Object.fromEntries(columns.map((column) => [column, budget[column] || 0]));
}
