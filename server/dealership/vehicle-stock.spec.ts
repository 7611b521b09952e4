/*
 * These tests ask the stock endpoints of the first seeded company for a list and for its totals
 * with the same criteria. The first compares both answers for vehicles in stock, by state and age.
 * The second asks for vehicles still to come, where a stock status among the criteria must not
 * empty the list.
 */
import { expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Row } from './tables';

const { Query, QueryOnWay, Summary, SummaryOnWay } = ApiEndpoints.StockBrowse.Vehicle;
const [north] = seedCompanies(['', '']);

const find = async (path: string, criteria: object, more: Record<string, string> = {}) =>
  (await ask<Row[]>(north, path, { searchCriteria: JSON.stringify(criteria), pageSize: '999', ...more }))
    .data!;

test('vehicles are found by any of several states, the oldest first', async () => {
  // The separator `','` stands between the two states, without outer quotes, because the server
  // splits the text at exactly these three characters.
  const criteria = { vehicleStatus: "未订购','已订购", storageAgeType: 'storageAgeStock', orderBy: 'desc' };
  const rows = await find(Query, criteria);
  expect(new Set(rows.map(({ realStatus }) => realStatus))).toEqual(new Set(['未订购', '已订购']));
  // Vehicles without a time of arrival have the age null. They are left out, as the comparison
  // below needs numbers.
  const ages = rows.flatMap(({ stock_age }) => (stock_age === null ? [] : Number(stock_age)));
  expect(ages).toEqual([...ages].sort((a, b) => b - a));
  const totals = (await ask<Row>(north, Summary, { searchCriteria: JSON.stringify(criteria) })).data!;
  expect(totals['totalCount']).toBe(rows.length);
  // The two counts add up to the whole because the criteria admit no third state.
  expect(Number(totals['orderCount']) + Number(totals['vendibleCount'])).toBe(rows.length);
});

test.each(['onWay', 'order'])('the type %s ignores the status of the stock', async (onWayType) => {
  const criteria = { vehicleStatus: '未订购', vehicleKind: [1], vehicleStrain: '城际' };
  const rows = await find(QueryOnWay, criteria, { onWayType });
  expect(rows.length).toBeGreaterThan(0);
  expect(rows.every((row) => row['vehicle_strain'] === '城际')).toBe(true);
  const parameters = { searchCriteria: JSON.stringify(criteria), onWayType };
  const totals = (await ask<Row>(north, SummaryOnWay, parameters)).data!;
  expect(Number(totals['vehicle_price'])).toBeGreaterThan(0);
});
