/*
 * Checks how the table of a parts report rounds and totals its figures, and how a chosen unit
 * turns into the parameters of a request.
 */
import { stationOptions } from '../company/station-options';
import { partReportQuery, partReports, partReportTable } from './part-reports';

test('figures are rounded one by one, and add up unrounded', () => {
  // The third row lacks both figures, so its cells stay empty and it adds nothing to the totals.
  const rows = [
    { balance_time: '2026-12-01', total_income: 1234.4, enter_count: 1.4 },
    { balance_time: '2026-12-02', total_income: -3000.5, enter_count: 1.4 },
    { balance_time: '2026-12-03', total_income: null },
  ];
  const table = partReportTable(partReports.trend);
  expect(rows.map((row) => table.map((column) => column.cell(row)))).toEqual([
    ['2026-12-01', '1,234', '1'],
    ['2026-12-02', '-3,001', '1'],
    ['2026-12-03', '', ''],
  ]);
  // Adding the rounded cells would give 1234 - 3001 = -1767 and 1 + 1 = 2. The raw sums are
  // -1766.1 and 2.8.
  const totals = table.map(({ total }) => (typeof total === 'function' ? total(rows) : total));
  expect(totals).toEqual(['总计', '-1766', '3']);
});

test.each([
  [[], '', ''],
  [['1', ''], '1', ''],
  [['1', '105'], '1', '售后 服务部'],
  [['', '104'], '', '集团采购部'],
])('the units %j are asked for as "%s" and "%s"', (unit, stationIds, unitName) => {
  const other = { unit_type: '1', parent_id: null, station_id: null };
  // Department 104 has no default station and is found with an empty station id, while 105 is
  // looked up under station 1.
  const departments = [
    { ...other, unit_id: '104', unit_name: '集团采购部', default_station: null },
    { ...other, unit_id: '105', unit_name: '售后 服务部', default_station: '1' },
  ];
  const units = stationOptions([{ stationId: '1', stationName: '总部展厅' }], departments, ['1']);
  // Without a `choice`, the first option of the report is sent, here "check".
  const question = { unit, beginTime: '2026-12-01', endTime: '2026-12-23' };
  expect(partReportQuery(partReports.fix, question, units)).toEqual({
    stationIds,
    unitName,
    beginTime: '2026-12-01',
    endTime: '2026-12-23 23:59:59',
    dateType: 'check',
  });
});
