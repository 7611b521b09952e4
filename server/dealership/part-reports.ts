/*
 * Answers four reports on repairs and part movements. Each one first narrows its table to the
 * period, stations and department in the request, then groups the remaining rows and reduces every
 * group to one line of totals. Nothing is stored, so each request computes its figures anew from
 * the tables.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { coveredStations } from './accounts';
import { amount, cents, sum } from './amounts';
import type { Call } from './company';
import { Refusal, type Endpoint } from './endpoint';
import { groupBy, type Row } from './tables';
import { readTime } from './times';

/** The records of a period, of the stations and the department asked for, with their station's name. */
function within({ company, params, headers, user }: Call, rows: readonly Row[], timeColumn: string): Row[] {
  const covered = coveredStations({ headers, user }, params.get('stationIds'));
  const [first, last] = ['beginTime', 'endTime'].map((name) => readTime(params.get(name) ?? ''));
  if (!first || !last) throw new Refusal('日期格式错误');
  const names = new Map(company.stations.map(({ stationId, stationName }) => [stationId, stationName]));
  const unitName = params.get('unitName');
  // Departments are matched by name, and several may share one, so all their ids count. A name
  // that no department has leaves the report empty, while a missing name lets every department
  // through.
  const units = company.departments
    .filter((unit) => unit.unit_name === unitName)
    .map((unit) => unit.unit_id as Row[string]);
  return rows
    .filter((row) => {
      // Times are compared as text, with both ends of the period included. A row without a time
      // becomes an empty text, which lies before any start, so an unsettled repair drops out of
      // reports by settlement.
      const time = String(row[timeColumn] ?? '');
      return (
        covered.includes(String(row['station_id'])) &&
        (!unitName || units.includes(row['department_id'])) &&
        time >= first &&
        time <= last
      );
    })
    .map((row) => ({ ...row, station_name: names.get(String(row['station_id'])) }));
}

/** One row for each station and value of a column, in the order of both. */
function byStation(rows: readonly Row[], column: string, describe: (own: readonly Row[]) => Row): Row[] {
  // The space keeps the parts of the key apart: station 1 with value 12 gives '1 12' and station
  // 11 with value 2 gives '11 2', where both would otherwise be '112'.
  const keyed = rows.map((row) => ({ ...row, key: `${row['station_id']} ${row[column]}` }));
  return [...groupBy(keyed, 'key')]
    .sort(([a], [b]) => (String(a) < String(b) ? -1 : 1))
    .map(([, own]) => ({ station_name: own[0]['station_name'], ...describe(own) }));
}

/**
 * Adds the products first and converts the total once, so that rounding can't pile up row by row.
 * A price of 10 for 3 pieces and one of 5 for 2 make 40.
 */
const worth = (rows: readonly Row[], column: 'price' | 'cost') =>
  cents(rows.reduce((total, row) => total + amount(row[column]) * amount(row['quantity']), 0));

/**
 * Movements are stored with 0 for parts taken out and 1 for parts put in.
 */
function movements(call: Call, outType: 0 | 1): Row[] {
  const rows = call.company.tables.part_movements.filter((row) => row['out_type'] === outType);
  return within(call, rows, 'create_time');
}

const repairTimes: Record<string, string> = { check: 'settled_time', in: 'arrived_time' };

const { Part } = ApiEndpoints.Office.Report;
const { Parts } = PopedomCodes.Report;

export const partReportEndpoints: Endpoint[] = [
  {
    path: Part.ProductionValueTrade,
    popedom: Parts.Trend,
    answer: (call) => {
      // Seven characters of a stored time keep year and month, ten keep the day too. Any unit
      // other than 'month' therefore counts by day. The shortened text is both the group's key and
      // its sort order.
      const length = call.params.get('dateUnit') === 'month' ? 7 : 10;
      const repairs = within(call, call.company.tables.repairs, 'settled_time').map((repair) => ({
        ...repair,
        balance_time: String(repair['settled_time']).slice(0, length),
      }));
      return [...groupBy(repairs, 'balance_time')]
        .sort(([a], [b]) => (String(a) < String(b) ? -1 : 1))
        .map(([balance_time, own]) => ({
          balance_time,
          total_income: cents(sum(own, 'income')),
          enter_count: own.length,
        }));
    },
  },
  {
    path: Part.StockOutReport,
    popedom: Parts.StockOut,
    answer: (call) =>
      byStation(movements(call, 0), 'pio_type', (own) => {
        // The profit is taken from the two converted figures, so it agrees with what the row
        // shows. It is converted again because subtracting decimals can leave a binary remainder,
        // as 0.3 - 0.1 does.
        const [income, cost] = [worth(own, 'price'), worth(own, 'cost')];
        return { pos_type_meaning: own[0]['pio_type'], income, cost, profit: cents(income - cost) };
      }),
  },
  {
    path: Part.StockInReport,
    popedom: Parts.StockIn,
    // Here `frequency` counts movements and `description` counts different part numbers: movements
    // of parts A, A and B give 3 and 2.
    answer: (call) =>
      byStation(movements(call, 1), 'pio_type', (own) => ({
        pis_type_meaning: own[0]['pio_type'],
        income: worth(own, 'price'),
        frequency: own.length,
        description: new Set(own.map((movement) => movement['part_no'])).size,
      })),
  },
  {
    path: Part.FixedReport,
    popedom: Parts.Fix,
    answer: (call) => {
      // The date type picks the column that the period applies to, so the same repair can fall
      // into different periods when counted by arrival or by settlement.
      const column = repairTimes[call.params.get('dateType') ?? ''];
      if (!column) throw new Refusal('未知的统计方式');
      return byStation(within(call, call.company.tables.repairs, column), 'receiver', (own) => ({
        receiver: own[0]['receiver'],
        total_income: cents(sum(own, 'income')),
        enter_count: own.length,
      }));
    },
  },
];
