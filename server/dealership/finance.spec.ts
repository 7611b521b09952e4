/*
 * Checks the account queries against each other and the receivables against fixed numbers. Both
 * tests ask as user 2001 and start from newly seeded data, so the second may replace whole tables.
 * The first needs no known amounts, since it adds up what each account lists and compares that
 * with the server's own totals.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company } from './company';
import { daysFromNow } from './times';
import type { Row } from './tables';

const { MoneyQuery, ReceivableQuery } = ApiEndpoints.Finance;
const manager = '2001';

let company: Company;
beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
});

test('the entries of all accounts add up to the totals, and each begins with the balance of the one before', async () => {
  const days = { beginTime: daysFromNow(-100).slice(0, 10), endTime: daysFromNow(0, '23:59:59') };
  const query = async <Data>(path: string, criteria: object, pageNo = 1) => {
    const searchCriteria = JSON.stringify(criteria);
    return (await ask<Data>(company, path, { searchCriteria, pageNo: String(pageNo) }, manager)).data!;
  };
  const totals = await query<Row>(MoneyQuery.CapitalAccount, days);
  let [credit, count] = [0, 0];
  for (const { accountId } of await query<Row[]>(MoneyQuery.AccountAll, { keyword: '' })) {
    const own = { ...days, accountId, keyword: '', dateType: 'check' };
    const entries: Row[] = [];
    // Reads on until a page is empty, so that the sums cover the whole list.
    for (let page = 1, rows: Row[]; (rows = await query(MoneyQuery.InDetail, own, page)).length; page++)
      entries.push(...rows);
    // Entries come latest first, so `entries[index]` happened after `entry`. Taking its movement
    // back must give the older balance: 130 after a credit of 50 means 80 before it.
    entries.slice(1).forEach((entry, index) => {
      const { creditAmount, debitAmount, accountBalance } = entries[index];
      const before = Number(accountBalance) - Number(creditAmount) + Number(debitAmount);
      expect(entry['accountBalance']).toBeCloseTo(before, 2);
    });
    credit += Number((await query<Row>(MoneyQuery.DetailAll, own))['totalCreditAmount']);
    count += entries.length;
  }
  expect(credit).toBeCloseTo(Number(totals['totalCreditAmount']), 2);
  // Holds only while each entry has an amount on just one side, since an entry with both is
  // counted twice.
  expect(count).toBe(Number(totals['totalCreditCount']) + Number(totals['totalDebitCount']));
});

test('what one customer owes is part of what all owe, overdue from the day after it was due', async () => {
  const [customer, other] = company.tables.interested_customers.map((row) => String(row['object_name']));
  company.tables.vehicle_sale_contracts = [];
  company.tables.other_receivables = [
    { object_name: customer, left_real: 100.01, due_time: daysFromNow(0) },
    { object_name: customer, left_real: '200', due_time: daysFromNow(-1) },
    { object_name: other, left_real: 400, due_time: null },
  ].map((row) => ({ ...row, business_name: '配件业务', document_time: daysFromNow(0) }));
  const owed = async (params: Record<string, string>) => {
    const { data } = await ask<Row[]>(company, ReceivableQuery.AccountsReceivable, params, manager);
    return data!.map((row) => [row['正常应收'], Number(row['逾期应收']), row['应收总额']]);
  };
  // The reply counts in units of 10,000: 100.01 due today gives 0.010001, and 200 due yesterday
  // gives 0.02.
  expect(await owed({ objectName: customer })).toEqual([[0.010001, 0.02, 0.030001]]);
  // The 400 without a due time is not overdue: 100.01 + 400 gives 0.050001.
  expect(await owed({})).toEqual([[0.050001, 0.02, 0.070001]]);
});
