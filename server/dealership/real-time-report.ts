/*
 * Counts leads, orders, deliveries and lost leads for the real-time report and its trend. Both
 * answers read the question from the request once and then pass it with one period after another
 * to `count`, which sums the matching records. Periods are pairs of day texts, which `selectSales`
 * compares as text. No figure is stored, so each request counts again.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { sum } from './amounts';
import type { Company } from './company';
import type { Call, Endpoint } from './endpoint';
import { makeFilter, readCondition } from './queries';
import { selectSales, type SalesKind, type SalesQuestion } from './sales-records';
import { daysFromNow } from './times';

/** The first and the last day, including both. */
type Period = readonly [first: string, last: string];

const columns = ['department_id', 'vehicle_strain_type'];

/**
 * The position in `columns` decides the meaning: the first value becomes the department, the
 * second the vehicle line. A missing value becomes an empty text, which `selectSales` treats as no
 * restriction.
 */
function readQuestion({ params }: Call): SalesQuestion {
  const condition = readCondition(params.get('jsonData'));
  // `makeFilter` is only called because it refuses unknown conditions.
  makeFilter(condition, columns);
  const [department_id, line] = columns.map((column) => String(condition[column] ?? ''));
  return { department_id, line };
}

/**
 * Adds up quantities instead of counting records, so a lead for three vehicles counts as 3.
 */
function count(company: Company, question: SalesQuestion, kind: SalesKind, [first, last]: Period): number {
  return sum(selectSales(company, kind, { ...question, first, last }), 'quantity');
}

const dayFromNow = (days: number) => daysFromNow(days).slice(0, 10);
/** Weeks begin on Monday. */
const daysSinceMonday = () => (new Date().getDay() + 6) % 7;

function weekAgo(weeksAgo: number): Period {
  // On a Wednesday two days have passed since Monday, so last week runs from day -9 to day -3.
  const monday = -daysSinceMonday() - 7 * weeksAgo;
  return [dayFromNow(monday), dayFromNow(monday + 6)];
}

function monthAgo(months: number): Period {
  const now = new Date();
  // The 15th exists in every month, whereas going back from a 31st could spill over into the next
  // month. In January, one month back gives month -1, which `Date` turns into December of the year
  // before.
  const month = new Date(now.getFullYear(), now.getMonth() - months, 15);
  const text = `${month.getFullYear()}-${String(month.getMonth() + 1).padStart(2, '0')}`;
  // Day 31 serves for short months too, because it is only an upper bound for comparing texts and
  // is never parsed.
  return [`${text}-01`, `${text}-31`];
}

function answerReport(call: Call) {
  const { company } = call;
  const question = readQuestion(call);
  const today = dayFromNow(0);
  const countAll = (period: Period) => ({
    intent: count(company, question, 'leads', period),
    order: count(company, question, 'orders', period),
    delivery: count(company, question, 'deliveries', period),
    defeat: count(company, question, 'lost', period),
  });
  // Without a target the rate is 0 instead of a division by zero; 3 sold of 12 gives 0.25, not
  // rounded.
  const compare = (period: Period) => {
    const sold = count(company, question, 'deliveries', period);
    const target = count(company, question, 'targets', period);
    return { sold, target, rate: target && sold / target };
  };
  const [month, year] = [
    compare(monthAgo(0)),
    compare([`${today.slice(0, 4)}-01-01`, `${today.slice(0, 4)}-12-31`]),
  ];
  return {
    day: countAll([today, today]),
    week: countAll(weekAgo(0)),
    month: countAll(monthAgo(0)),
    summary: {
      monthTargetQuantity: month.target,
      monthSaleQuantity: month.sold,
      monthCompletionRate: month.rate,
      yearTargetQuantity: year.target,
      yearSaleQuantity: year.sold,
      yearCompletionRate: year.rate,
    },
  };
}

function answerTrend(call: Call) {
  const { company } = call;
  const question = readQuestion(call);
  const rows = (data_type: number, length: number, periodOf: (ago: number) => Period, label = 10) =>
    Array.from({ length }, (_, index) => {
      // The oldest period comes first: with a length of 14, index 0 lies 13 periods back and index
      // 13 is the current one.
      const period = periodOf(length - 1 - index);
      return {
        data_type,
        create_time: period[0].slice(0, label),
        purpose_quantity: count(company, question, 'leads', period),
        order_quantity: count(company, question, 'orders', period),
        delivery_quantity: count(company, question, 'deliveries', period),
        defeat_quantity: count(company, question, 'lost', period),
      };
    });
  const day = (ago: number): Period => [dayFromNow(-ago), dayFromNow(-ago)];
  // The data types are 1 for days, 2 for weeks and 3 for months. Months are labelled with seven
  // characters, such as "2026-01", the others with their first day.
  return [...rows(1, 14, day), ...rows(2, 12, weekAgo), ...rows(3, 12, monthAgo, 7)];
}

export const realTimeReportEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Office.Report.RealTime.Report, answer: answerReport },
  { path: ApiEndpoints.Office.Report.RealTime.Trend, answer: answerTrend },
];
