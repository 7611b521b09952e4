/*
 * Tests the contract list and its totals through their endpoints, on freshly seeded companies.
 * Most queries are checked against each other: parts of a list must add up to the whole.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company } from './company';
import type { Row } from './tables';

const { ContractList, ContractTotal } = ApiEndpoints.Contract;

let company: Company;
beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
});

/**
 * Asks for a page large enough to hold all seeded contracts, so that lengths can be compared. An
 * answer without data counts as an empty list.
 */
async function find(params: Record<string, string>, userNo = '2001'): Promise<Row[]> {
  return (await ask<Row[]>(company, ContractList, { pageSize: '999', ...params }, userNo)).data ?? [];
}

const numbers = (rows: Row[]) => rows.map(({ contractNo }) => contractNo);

test('salespeople get their own contracts only, whoever they ask for', async () => {
  const own = await find({}, '1001');
  expect(own.length).toBeGreaterThan(5);
  expect(own.every(({ user_id }) => user_id === 'u1001')).toBe(true);
  // The condition comes on top of the limit to own contracts, so another user's id leaves nothing.
  expect(await find({ jsonData: '{"user_id":"u2001"}' }, '1001')).toEqual([]);
  expect(numbers(await find({ jsonData: '{"user_id":"u2001"}' }))).toContain('HT19008');
});

test('payments and vehicles narrow a query down, each in its own way', async () => {
  const asked = { keyword: 'HT1900', orderBy: 'planFinishTime ASC' };
  const jsonData = (condition: object) => ({ ...asked, jsonData: JSON.stringify(condition) });
  const all = await find(asked);
  const [unpaid, partly, paid] = await Promise.all(
    ['receiveMoney', 'remainMoney__gt', 'remainMoney__lte'].map((key) => find(jsonData({ [key]: 0 }))),
  );
  expect(numbers(unpaid)).toEqual(['HT19009', 'HT19006', 'HT19002', 'HT19003', 'HT19000']);
  // Each contract is either unpaid, paid in part or paid in full, so the three lists together are
  // as long as the whole.
  expect(unpaid.length + partly.length + paid.length).toBe(all.length);

  const matched = await find({ ...asked, chooseVin: 'true' });
  const unmatched = await find({ ...asked, chooseVin: 'false' });
  // The product is only positive if neither list is empty; otherwise the sum below would prove
  // little.
  expect(matched.length * unmatched.length).toBeGreaterThan(0);
  expect(matched.length + unmatched.length).toBe(all.length);
  expect(await find({ ...asked, chooseVin: 'null' })).toEqual(all);

  // Totals cover all contracts found, so even a page past the end changes nothing.
  const { data } = await ask<Row>(company, ContractTotal, { ...asked, pageNo: '9' }, '2001');
  expect(data).toMatchObject({
    contract_quantity: all.reduce((total, row) => total + Number(row['contractQuantity']), 0),
  });
});
