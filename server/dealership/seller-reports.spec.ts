/*
 * Checks on seeded data of the current year that the sales reports agree with each other. The
 * first test compares figures of the yearly report with the lists behind them, under different
 * conditions. The second adds up the monthly report by seller and compares the sums with the
 * real-time report.
 */
import { expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import { now } from './times';

const { RealTime, Sell, SaleYear } = ApiEndpoints.Office.Report;
type Figures = Record<string, number> & { project_name?: string };

const [north] = seedCompanies(['http://north', 'http://south']);
const [year, month] = now().split('-');
/**
 * A row that lacks the column counts as 0, since a seller gets only the columns for which he has
 * records.
 */
const add = (rows: readonly Figures[] = [], column: string) =>
  rows.reduce((sum, row) => sum + (row[column] ?? 0), 0);

test.each(['{}', '{"station_id":"1"}', '{"department_id":"102"}'])(
  'every figure of a year is the sum of its list, with %s',
  async (jsonData) => {
    const { data: projects = [] } = await ask<Figures[]>(north, SaleYear.SellReport, { jsonData, year });
    // Each key is the `saleReportType` of a list. With a column, the sum of the list must match
    // the figure; without one, its number of rows must.
    for (const [kind, [name, column]] of Object.entries({
      1: ['新增客户', ''],
      2: ['意向台数', 'purpose_quantity'],
      3: ['定车台数', 'vehicle_quantity'],
      4: ['交车台数', 'vehicle_quantity'],
      5: ['保有客户', ''],
      7: ['消贷台数', 'vehicle_quantity'],
      8: ['保险台数', 'vehicle_quantity'],
    })) {
      const project = projects.find(({ project_name }) => project_name === name)!;
      // An empty month asks for the whole year. The second pair asks for the current month without
      // a leading zero, as in `tot_quantity_3`.
      for (const [own, asked] of [
        [project['tot_quantity_year'], ''],
        [project[`tot_quantity_${Number(month)}`], String(Number(month))],
      ]) {
        const parameters = { jsonData, year, month: String(asked), saleReportType: kind };
        const { data: rows = [] } = await ask<Figures[]>(north, SaleYear.SellReportDetail, parameters);
        // Name and month are compared too, so that a failure tells which figure differs.
        expect([name, asked, column ? add(rows, column) : rows.length]).toEqual([name, asked, own]);
        expect(rows.filter((row) => !row['customer_name'])).toEqual([]);
      }
    }
  },
);

test('the figures of a month are the same by seller and in real time', async () => {
  const parameters = { jsonData: '{}', yearMonth: `${year}${month}` };
  const { data: sellers } = await ask<Figures[]>(north, Sell.SellReport, parameters);
  const { data } = await ask<{ month: Figures; summary: Figures }>(north, RealTime.Report, {
    jsonData: '{}',
  });
  expect([data!.month, data!.summary['monthTargetQuantity']]).toEqual([
    {
      intent: add(sellers, 'purpose_quantity'),
      order: add(sellers, 'order_quantity'),
      delivery: add(sellers, 'delivery_quantity'),
      defeat: add(sellers, 'defeat_quantity'),
    },
    add(sellers, 'target_quantity'),
  ]);
});
