import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { amount } from './amounts';
import { statuses } from './approval-store';
import type { Company } from './company';
import type { Call, Endpoint } from './endpoint';
import type { Row } from './tables';
import { now } from './times';

/** What is still to be paid of one business document. */
interface Debt {
  business: Row[string];
  objectName: Row[string];
  amount: number;
  date: Row[string];
  due: Row[string];
}

/** An approved contract is owed until all its money has arrived. Other debts have a table of their own. */
function receivables({ tables }: Company): Debt[] {
  const contracts = tables.vehicle_sale_contracts
    .filter(({ status }) => [statuses.agreed, 60].includes(Number(status)))
    .map((contract) => ({
      business: '车辆业务',
      objectName: contract['customer_name'],
      amount: amount(contract['contract_money']) - amount(contract['arrived_money']),
      date: contract['sign_time'],
      due: contract['appointed_time'] ?? contract['plan_finish_time'],
    }));
  const others = tables.other_receivables.map((row) => ({
    business: row['business_name'],
    objectName: row['object_name'],
    amount: amount(row['left_real']),
    date: row['document_time'],
    due: row['due_time'],
  }));
  return [...contracts, ...others];
}

/** A business document is owed until it is paid, even if its payment has been requested. */
function payables({ tables }: Company): Debt[] {
  const names = new Map(
    [...tables.interested_customers, ...tables.related_objects].map((row) => [
      row['object_id'],
      row['object_name'],
    ]),
  );
  return tables.finance_document_entries.map((entry) => ({
    business: entry['business_name'],
    objectName: names.get(entry['object_id']),
    amount: amount(entry['left_real']),
    date: entry['document_time'],
    due: entry['due_time'],
  }));
}

type Kind = '应收' | '应付';

/** One row for each business line, and in a trend for each of its months. Amounts are in 万元. */
function answerDebts(kind: Kind, byMonth: boolean) {
  return ({ company, params }: Call): Row[] => {
    const wanted = params.get('objectName');
    const today = now().slice(0, 10);
    const thisYear = Number(today.slice(0, 4));
    const years = [thisYear - 1, thisYear];
    const rows = new Map<string, { normal: number; overdue: number; row: Row }>();
    for (const debt of (kind === '应收' ? receivables : payables)(company)) {
      const month = String(debt.date ?? '').slice(0, 7);
      const isMeant = !wanted || debt.objectName === wanted;
      if (!isMeant || debt.amount <= 0 || (byMonth && !years.includes(Number(month.slice(0, 4))))) continue;
      const row: Row = { 业务名称: debt.business, ...(byMonth && { 月份: month }) };
      const key = JSON.stringify(row);
      const sums = rows.get(key) ?? { normal: 0, overdue: 0, row };
      const isOverdue = !!debt.due && String(debt.due).slice(0, 10) < today;
      sums[isOverdue ? 'overdue' : 'normal'] += Math.round(debt.amount * 100);
      rows.set(key, sums);
    }
    return [...rows.values()].map(({ normal, overdue, row }) => ({
      ...row,
      [`正常${kind}`]: normal / 1e6,
      // The database gives this amount as a text.
      [`逾期${kind}`]: (overdue / 1e6).toFixed(6),
      ...(!byMonth && { [`${kind}总额`]: (normal + overdue) / 1e6 }),
    }));
  };
}

const { AccountsPayable, AccountsReceivable, PayableTrend, ReceivableTrend } =
  ApiEndpoints.Finance.ReceivableQuery;
const popedom = PopedomCodes.Finance.ReceivableQuery;

export const debtEndpoints: Endpoint[] = [
  { path: AccountsReceivable, popedom, answer: answerDebts('应收', false) },
  { path: AccountsPayable, popedom, answer: answerDebts('应付', false) },
  { path: ReceivableTrend, popedom, answer: answerDebts('应收', true) },
  { path: PayableTrend, popedom, answer: answerDebts('应付', true) },
];
