/*
 * Checks the stock endpoints against each other instead of against fixed figures, so the tests
 * hold for whatever stock the seed creates. Totals must match the rows listed for the same
 * criteria, and the movements of a part must explain its quantity.
 */
import { expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Row } from './tables';

const { Part } = ApiEndpoints.StockBrowse;
const [company] = seedCompanies(['', '']);

test.each([
  {},
  { stationIds: ['1'], partName: '' },
  { stationIds: ['1'], warehouseId: '2', partName: '滤' },
  { stationIds: null, warehouseId: null, partName: 'pj-1000' },
  { partName: "' or 1=1" },
])('the totals of %j are those of its rows', async (criteria) => {
  const searchCriteria = JSON.stringify(criteria);
  // The page has to hold every match, because the summary covers all matching parts and not just
  // one page.
  const { data: rows } = await ask<Row[]>(company, Part.Query, { searchCriteria, pageSize: '999' });
  const { data: totals } = await ask(company, Part.Summary, { searchCriteria });
  const sum = (value: (row: Row) => number) => rows!.reduce((total, row) => total + value(row), 0);
  // Quantities must agree exactly, whereas the cost may differ by less than 0.005, since the
  // summary rounds it and the sum here doesn't.
  expect(totals).toEqual({
    totalCount: sum((row) => Number(row['quantity'])),
    totalCost: expect.closeTo(
      sum((row) => Number(row['quantity']) * Number(row['cost'])),
      2,
    ),
  });
});

test('the movements of a part add up to its stock', async () => {
  const entry = company.tables.part_stocks.find((part) => part['quantity'])!;
  const movements = async (outType?: number) => {
    // JSON leaves out an undefined `outType`, so a call without it asks for both directions.
    const historySearchCriteria = JSON.stringify({ stockId: entry['stock_id'], outType });
    const { data } = await ask<Row[]>(company, Part.History, { historySearchCriteria });
    return data!.map((movement) => Number(movement['quantity']));
  };
  const sum = (quantities: number[]) => quantities.reduce((total, quantity) => total + quantity, 0);
  const [all, bought, sold] = [await movements(), await movements(1), await movements(0)];
  expect(all).toHaveLength(bought.length + sold.length);
  expect(sum(bought) - sum(sold)).toBe(entry['quantity']);
});
