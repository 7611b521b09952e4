/*
 * Checks the office reports from the outside, by asking their endpoints as a certain user. Two
 * tests read figures, change the company's data directly and read again, so they depend on the
 * difference and not on the seeded amounts. The third expects refusals.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company } from './company';
import { partEntries, takeOut } from './part-store';
import type { Row } from './tables';
import { daysFromNow } from './times';

const { Sales, Part } = ApiEndpoints.Office.Report;
const today = daysFromNow(0).slice(0, 10);

let company: Company;
beforeEach(() => {
  // The tests change rows of the tables, so each one starts with a newly seeded company.
  [company] = seedCompanies(['http://north', 'http://south']);
});

const read = async <Data = Row[]>(path: string, params: Record<string, string> = {}) =>
  (await ask<Data>(company, path, params, '2001')).data!;

test('a delivery raises every report of deliveries by the same vehicle', async () => {
  // The vehicle must still be undelivered, or setting its time would add nothing to the reports.
  const detail = company.tables.vehicle_sale_contract_detail.find(
    (row) => row['contract_no'] === 'HT19004' && !row['real_deliver_time'],
  )!;
  const { seller_id, customer_name } = company.tables.vehicle_sale_contracts.find(
    (row) => row['contract_no'] === detail['contract_no'],
  )!;
  // Reads six figures that all count this delivery. A group without sales has no row in its
  // report, so a missing figure counts as 0 and a first delivery still raises it by one.
  const figures = async () => {
    const ranking = { reportCountType: 'export', reportType: 'seller' };
    const own = (await read(Sales.SalesAndGoal, ranking)).find((row) => row['seller_id'] === seller_id);
    const trend = { ...ranking, targetId: String(seller_id), lastMonths: '60' };
    // The trend begins with the latest month, so the first row is the current one.
    const [month] = await read(Sales.SalesTrend, trend);
    const period = { startDate: today };
    const share = { ...period, mode: '直销', reportType: 'company' };
    const buyer = (await read(Sales.CustomerValue, period)).find(
      (row) => row['customer_name'] === customer_name,
    );
    return [
      own?.['sales_volume_day'],
      month['sales_volume_month'],
      (await read(Sales.BusinessPermeate, share))[0]?.['vehicle_sale_count'],
      buyer?.['vehicle_count'],
      (await read<Row>(Sales.DeliveryLogSummary))['quantity'],
      (await read<Row>(Sales.DeliveryLogSummary, { customerName: String(customer_name) }))['quantity'],
    ].map((figure) => Number(figure ?? 0));
  };
  const before = await figures();
  detail['real_deliver_time'] = daysFromNow(0);
  expect(await figures()).toEqual(before.map((figure) => figure + 1));
});

test.each([
  ['without its right', Sales.SalesAndGoal, { reportCountType: 'order', reportType: 'vno' }, '1001'],
  ["of another's station", Sales.DeliveryLog, { stationId: '12' }, '9001'],
  ['of a station beyond the login', Part.StockInReport, { stationIds: '7' }, '2001'],
])('nobody reads a report %s', async (_, path, params, userNo) => {
  // This calls `ask` itself because the refusal, with its `ret` and message, is what matters here,
  // while `read` passes on only the data.
  expect(await ask(company, path, params, userNo)).toMatchObject({ ret: 1, msg: expect.any(String) });
});

test('a part that is sold counts today, for its station and its kind of movement', async () => {
  // With more than two in stock, selling two does not use up the entry.
  const entry = partEntries(company).find((part) => Number(part['quantity']) > 2)!;
  const query = { stationIds: String(entry['station_id']), beginTime: today, endTime: `${today} 23:59:59` };
  const profit = async (unitName: string) =>
    (await read(Part.StockOutReport, { ...query, unitName })).find(
      (row) => row['pos_type_meaning'] === '零售出库',
    )?.['profit'] ?? 0;
  // The sale below names no department, so the profit of this one must stay as it was.
  const [before, ofDepartment] = [await profit(''), await profit('销售一部')];
  takeOut(company, String(entry['stock_id']), 2);
  const earned = 2 * (Number(entry['price_retail_use']) - Number(entry['cost']));
  // Prices have fractions, so the sum is compared to two decimals.
  expect(await profit('')).toBeCloseTo(Number(before) + earned, 2);
  expect(await profit('销售一部')).toBe(ofDepartment);
});
