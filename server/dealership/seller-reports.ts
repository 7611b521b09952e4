/*
 * Builds a sales report by seller for a month, one by figure for a year, and the lists of records
 * behind them. The number of a list leads through `monthFigures` or `yearFigures` to a kind of
 * record. Reports and lists both get their records from `select`, which applies the period and the
 * caller's condition, and this shared path lets a list agree with its figure. No state is kept
 * between calls.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { sum } from './amounts';
import type { Company } from './company';
import { Refusal, type Call, type Endpoint } from './endpoint';
import { makeFilter, readCondition } from './queries';
import { daysOf, isOfOtherLine, selectSales, type SalesKind } from './sales-records';
import type { Row } from './tables';
import { now } from './times';
import { countFree } from './contract-document';

/** What one figure of a report counts. */
interface Figure {
  kind: SalesKind;
  /** Counts only records for which this is true. */
  only?: 'has_loan' | 'is_insured';
  /** Counts everything that exists at the end of the period, however old it is. */
  isStock?: boolean;
}

const monthFigures: Record<string, Figure> = {
  1: { kind: 'leads' },
  2: { kind: 'orders' },
  3: { kind: 'deliveries' },
  4: { kind: 'lost' },
  5: { kind: 'customers' },
};
/**
 * `yearReport` takes these by position, and `Object.values` gives number-like keys in ascending
 * order. Removing or renumbering a key would shift the figures after it.
 */
const yearFigures: Record<string, Figure> = {
  1: { kind: 'customers' },
  2: { kind: 'leads' },
  3: { kind: 'orders' },
  4: { kind: 'deliveries' },
  5: { kind: 'customers', isStock: true },
  // The list behind a target shows the deliveries that count for it.
  6: { kind: 'deliveries' },
  7: { kind: 'deliveries', only: 'has_loan' },
  8: { kind: 'deliveries', only: 'is_insured' },
};

const unitColumns = ['station_id', 'department_id', 'seller'];
const listColumns = [...unitColumns, 'intent_level', 'vehicle_strain', 'reason'];

/**
 * A list row is rebuilt from these columns, so other columns of a record are not sent.
 */
const shownColumns = [
  'customer_name',
  'seller',
  'intent_level',
  'vehicle_vno',
  'vehicle_strain',
  'purpose_quantity',
  'vehicle_quantity',
  'deposit',
  'deliver_days',
  'resources_quantity',
  'create_time',
  'sign_time',
  'plan_deliver_time',
  'real_deliver_time',
  'finish_date',
  'reason',
];

type Test = (row: Row) => boolean;

function select(company: Company, { kind, only, isStock }: Figure, period: string, isMeant: Test): Row[] {
  // Without `first`, a stock figure also gets the records of earlier years, up to the last day of
  // the period.
  const { first, last } = daysOf(period);
  return selectSales(company, kind, { first: isStock ? undefined : first, last }).filter(
    (row) => isMeant(row) && (!only || row[only]),
  );
}

/** Gives "202412" as "2024-12", and "2024" as it is. */
function periodOf({ params }: Call): string {
  // `yearMonth` is preferred if both are sent. A month outside 01 to 12, as in "202413", does not
  // match and leaves `year` undefined.
  const [, year, month] =
    /^(\d{4})(0[1-9]|1[0-2])?$/.exec(params.get('yearMonth') ?? params.get('year') ?? '') ?? [];
  if (!year) throw new Refusal('请选择报表的时间');
  return month ? `${year}-${month}` : year;
}

const asMonth = (month: number) => String(month).padStart(2, '0');

/** A row for each seller who has records or a target in the month. Records without a seller come last. */
function monthReport(call: Call): Row[] {
  const isMeant = makeFilter(readCondition(call.params.get('jsonData')), unitColumns);
  const period = periodOf(call);
  const sellers = new Map<string, Row>();
  const add = (column: string, kind: SalesKind) => {
    for (const row of select(call.company, { kind }, period, isMeant)) {
      const seller = String(row['seller'] ?? '');
      // Quantities are added up per seller: orders of 1 and 2 give an `order_quantity` of 3. A
      // seller gets no column for a kind of which he has no records.
      const figures = sellers.get(seller) ?? { seller };
      sellers.set(seller, { ...figures, [column]: Number(figures[column] ?? 0) + Number(row['quantity']) });
    }
  };
  add('delivery_quantity', 'deliveries');
  add('order_quantity', 'orders');
  add('purpose_quantity', 'leads');
  add('defeat_quantity', 'lost');
  add('customer_quantity', 'customers');
  add('target_quantity', 'targets');
  // The sort key is 0 for a named seller and 1 for the empty one. The sort is stable, so named
  // sellers stay in the order in which they were first met, those with deliveries first.
  return [...sellers.values()]
    .sort((a, b) => Number(!a['seller']) - Number(!b['seller']))
    .map((row) => ({
      ...row,
      month_completion_rate: share(
        Number(row['delivery_quantity'] ?? 0),
        Number(row['target_quantity'] ?? 0),
      ),
    }));
}

/**
 * A whole of 0 gives 0, so that no rate becomes infinite or NaN.
 */
const share = (part: number, whole: number) => (whole ? part / whole : 0);

function yearReport({ company, params, ...call }: Call): Row[] {
  const isMeant = makeFilter(readCondition(params.get('jsonData')), unitColumns);
  const year = periodOf({ company, params, ...call });
  // The whole year first, then its months.
  const periods = [year, ...Array.from({ length: 12 }, (_, index) => `${year}-${asMonth(index + 1)}`)];
  const count = (figure: Figure) => {
    // Records are selected once for the whole year and then divided among the periods.
    const rows = select(company, figure, year, isMeant);
    // A stock is cumulative: a customer of February counts in February and in the months after it.
    // Other records count where their time starts with the period, so one of 2024-03-05 counts in
    // "2024" and in "2024-03".
    const counts = (period: string) => (row: Row) =>
      figure.isStock
        ? String(row['counted_at']).slice(0, 10) <= daysOf(period).last!
        : String(row['counted_at']).startsWith(period);
    // A month that has not begun gets 0; a stock would otherwise repeat its present number there.
    // Comparing texts works because "2024-06" sorts before "2024-06-15" and "2024-07" after it.
    return periods.map((period) => (period > now() ? 0 : sum(rows.filter(counts(period)), 'quantity')));
  };
  // The rate of the year is a percentage, those of the months are fractions: 3 of 4 gives 75 at
  // index 0 and 0.75 at the others.
  const rate = (parts: number[], wholes: number[]) =>
    parts.map((part, index) => share(part, wholes[index]) * (index ? 1 : 100));
  // Targets are divided among the periods like the records, but months to come keep theirs.
  const targets = select(company, { kind: 'targets' }, year, isMeant);
  const target = periods.map((period) =>
    sum(
      targets.filter((row) => String(row['counted_at']).startsWith(period)),
      'quantity',
    ),
  );
  // The gap skips figure 6, which counts the same deliveries as figure 4.
  const [added, leads, orders, deliveries, held, , lent, insured] = Object.values(yearFigures).map(count);
  const projects: Record<string, number[]> = {
    保有客户: held,
    新增客户: added,
    意向台数: leads,
    定车台数: orders,
    成交率: rate(orders, leads),
    交车台数: deliveries,
    交付率: rate(deliveries, orders),
    目标销量: target,
    目标完成率: rate(deliveries, target),
    消贷台数: lent,
    消贷渗透率: rate(lent, deliveries),
    保险台数: insured,
    保险渗透率: rate(insured, deliveries),
  };
  // The first number belongs to the year, and the others become `tot_quantity_1` to
  // `tot_quantity_12`.
  return Object.entries(projects).map(([project_name, [ofYear, ...ofMonths]]) => ({
    project_name,
    tot_quantity_year: ofYear,
    ...Object.fromEntries(ofMonths.map((value, index) => [`tot_quantity_${index + 1}`, value])),
  }));
}

/** The records behind a figure of either report. */
function listSales(call: Call, figures: Record<string, Figure>): Row[] {
  const { company, params } = call;
  const number = params.get('saleReportType') ?? '';
  // `Object.hasOwn` keeps a type such as "toString" from finding something that objects inherit.
  const figure = Object.hasOwn(figures, number) && figures[number];
  const month = Number(params.get('month') || 0);
  // A month that is not a number becomes NaN, fails the comparisons and is refused too. A missing
  // month is 0 and means the whole period.
  if (!figure || !(month >= 0 && month <= 12)) throw new Refusal('未知的报表类型');
  const period = month ? `${periodOf(call)}-${asMonth(month)}` : periodOf(call);
  const condition = readCondition(params.get('jsonData'));
  // This value means a group of vehicle lines, so it is taken out of the condition and left to
  // `isOfOtherLine` instead of being compared with the column.
  const isOther = condition['vehicle_strain'] === '其他';
  const isMeant = makeFilter(isOther ? { ...condition, vehicle_strain: null } : condition, listColumns);
  const rows = select(company, figure, period, (row) => isMeant(row) && (!isOther || isOfOtherLine(row)))
    .sort((a, b) => String(b['counted_at']).localeCompare(String(a['counted_at'])))
    .map((row) => (figure.kind === 'orders' ? { ...row, ...deliveryOf(row, company) } : row));
  return rows.map((row) => Object.fromEntries(shownColumns.map((column) => [column, row[column]])));
}

const day = 86_400_000;

/** When an order is to be delivered, and how many vehicles are free for it. */
function deliveryOf({ plan_finish_time, vno_id }: Row, company: Company): Row {
  // Both days are read as midnight UTC, so they differ by whole days: a plan for 2024-12-10 gives
  // 3 on 2024-12-07, and a day that has passed gives a negative number. A missing plan cannot be
  // read as a date and gives null.
  const until = new Date(String(plan_finish_time).slice(0, 10)).getTime();
  return {
    plan_deliver_time: plan_finish_time,
    deliver_days: Number.isNaN(until)
      ? null
      : Math.ceil((until - new Date(now().slice(0, 10)).getTime()) / day),
    resources_quantity: countFree(company, vno_id),
  };
}

const { Report } = ApiEndpoints.Office;

export const sellerReportEndpoints: Endpoint[] = [
  {
    path: Report.InitData.SaleReportInitData,
    answer: ({ company }) => ({
      stations: company.stations.map(({ stationId, stationName }) => ({
        station_id: stationId,
        station_name: stationName,
      })),
    }),
  },
  { path: Report.Sell.SellReport, answer: monthReport },
  { path: Report.Sell.SellReportDetail, answer: (call) => listSales(call, monthFigures) },
  { path: Report.SaleYear.SellReport, answer: yearReport },
  { path: Report.SaleYear.SellReportDetail, answer: (call) => listSales(call, yearFigures) },
];
