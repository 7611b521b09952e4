/*
 * Works out the sales reports of the office: rankings, monthly trends, shares of loans and
 * insurances, customer figures and the delivery log. `findSales` fetches the orders or deliveries
 * of the stations that the user may see; each report then groups or filters these rows in memory
 * and changes no table. Names of groupings and kinds are looked up in fixed tables, and an unknown
 * one is refused.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { contractInitData } from '../seed/contract-lists';
import { coveredStations } from './accounts';
import { cents, sum } from './amounts';
import type { Call } from './company';
import { Refusal, type Endpoint } from './endpoint';
import { maintainersOf } from './maintainers';
import { answerPage } from './queries';
import { daysOf, selectSales, type SalesQuestion } from './sales-records';
import { groupBy, type Row } from './tables';
import { daysFromNow, now, readTime } from './times';

/** For each type of report, the column by which sales are grouped, followed by the columns that are shown with it. */
const rankings: Record<string, readonly string[]> = {
  company: ['station_id', 'station_name'],
  seller: ['seller_id', 'seller'],
  department: ['department_name'],
  locus: ['delivery_locus'],
  mode: ['sale_mode_meaning', 'sale_mode_display'],
  strain: ['vehicle_strain'],
  vno: ['vehicle_vno', 'short_name'],
};

/**
 * As in `rankings`, the first column is the key. The department entry must follow the spread to
 * replace the one from there, since this report shows the department under another name.
 */
const penetrations: Record<string, readonly string[]> = {
  ...rankings,
  department: ['sale_department_name'],
  customer_name: ['customer_name'],
  customer_profession: ['customer_profession'],
  customer_area: ['customer_area'],
};

/**
 * Codes become texts here and in the lookup, so that 30 and "30" find the same meaning.
 */
const modes = new Map(contractInitData.sale_mode.map(({ code, meaning }) => [String(code), meaning]));

/** Sales of the stations that the user may see, under the column names of these reports. */
function findSales(call: Call, kind: 'orders' | 'deliveries', question: SalesQuestion = {}): Row[] {
  const station_id = coveredStations(call, call.params.get('stationId'));
  return selectSales(call.company, kind, { ...question, station_id }).map((sale) => ({
    ...sale,
    short_name: sale['short_name_vno'],
    sale_department_name: sale['department_name'],
    sale_mode_meaning: modes.get(String(sale['sale_mode'])),
    sale_mode_display: modes.get(String(sale['sale_mode'])),
  }));
}

/**
 * Only own names count, so "constructor" is refused like any unknown name instead of returning
 * something inherited.
 */
function readOption<Option>(options: Record<string, Option>, name: string | null): Option {
  if (!name || !Object.hasOwn(options, name)) throw new Refusal('未知的统计方式');
  return options[name];
}

/**
 * Orders count by the time of signing, deliveries by the actual time of delivery.
 */
const countTypes = { order: 'orders', export: 'deliveries' } as const;

const quantityOf = (rows: readonly Row[]) => sum(rows, 'quantity');
/**
 * Keeps four decimals, so 1 of 3 gives 0.3333. Nothing to divide by gives 0.
 */
const rate = (part: number, whole: number) => (whole ? Math.round((part / whole) * 10_000) / 10_000 : 0);

/** The sales of today, this month and this year, for each group that has sales this year. */
function rankSales(call: Call): Row[] {
  const { company, params } = call;
  const columns = readOption(rankings, params.get('reportType'));
  // These are beginnings of the current time, such as "2026", "2026-03" and "2026-03-05", so a
  // sale belongs to a period if its time starts with that text.
  const [year, month, day] = [4, 7, 10].map((length) => now().slice(0, length));
  const sales = findSales(call, readOption(countTypes, params.get('reportCountType')), daysOf(year));
  const [key] = columns;
  const targets = groupBy(selectSales(company, 'targets', daysOf(year)), key);
  // A customer with several maintainers counts only for the first, and so is not counted twice.
  const customers = groupBy(
    company.tables.interested_customers.map((customer) => ({ seller_id: maintainersOf(customer)[0] })),
    'seller_id',
  );
  // Leads with a result, won or lost, are no longer intentions and are left out.
  const leads = groupBy(
    company.tables.presell_visitors.filter((lead) => !lead['visit_result']),
    'seller_id',
  );
  const total = quantityOf(sales);
  const rows = [...groupBy(sales, key)].map(([target, own]): Row => {
    const since = (period: string) =>
      quantityOf(own.filter((sale) => String(sale['counted_at']).startsWith(period)));
    // A group whose sales come from several stations shows no station name, as one name would be
    // misleading.
    const stations = new Set(own.map((sale) => sale['station_name']));
    const volume = quantityOf(own);
    // Models and the like have no targets.
    const target_year = quantityOf(target ? (targets.get(target) ?? []) : []);
    // With 3 vehicles sold of 12 in all and a target of 10, the contribution is 0.25 and the
    // completion 0.3. A target of 0 is shown as null, with a completion of 0.
    return {
      station_name: stations.size === 1 ? own[0]['station_name'] : null,
      ...Object.fromEntries(columns.map((column) => [column, own[0][column]])),
      sales_volume_day: since(day),
      sales_volume_month: since(month),
      sales_volume_year: volume,
      target_year: target_year || null,
      contribution_rate: rate(volume, total),
      completion_rate: rate(volume, target_year),
      ...(key === 'seller_id' && {
        customer_quantity: customers.get(target)?.length ?? 0,
        intention_vehicle_quantity: sum(leads.get(target) ?? [], 'purpose_quantity'),
      }),
    };
  });
  // Equal volumes still get different ranks, in the order in which their groups were found.
  return rows
    .sort((a, b) => Number(b['sales_volume_year']) - Number(a['sales_volume_year']))
    .map((row, index) => ({ ...row, ranking_year: index + 1 }));
}

/** The sales of one group month by month, the latest month first. */
function followSales(call: Call): Row[] {
  const { params } = call;
  const [key] = readOption(rankings, params.get('reportType'));
  // A missing, unreadable or zero number gives 12 months; -5 gives 1 and 500 gives 120.
  const count = Math.min(120, Math.max(1, Math.trunc(Number(params.get('lastMonths'))) || 12));
  const [year, month] = now().split('-').map(Number);
  const months = Array.from({ length: count }, (_, back) => {
    // Counting months from year 0 makes the step across a new year plain arithmetic: one month
    // back from January 2026 is 24311, which gives 2025 and, with remainder 11, December.
    const place = year * 12 + month - 1 - back;
    return `${Math.floor(place / 12)}-${String((place % 12) + 1).padStart(2, '0')}`;
  });
  // The list runs backwards, so its last month is the earliest day needed.
  const first = `${months.at(-1)}-01`;
  const sales = findSales(call, readOption(countTypes, params.get('reportCountType')), { first }).filter(
    (sale) => String(sale[key] ?? '') === (params.get('targetId') ?? ''),
  );
  const byMonth = groupBy(
    sales.map((sale) => ({ ...sale, month: String(sale['counted_at']).slice(0, 7) })),
    'month',
  );
  // Going through the months and not the groups keeps months without sales, with a volume of 0.
  return months.map((meaning_time) => ({
    meaning_time,
    sales_volume_month: quantityOf(byMonth.get(meaning_time) ?? []),
  }));
}

/**
 * A start date that is missing or can't be read is refused. The period ends today, so delivery
 * times in the future don't count.
 */
function deliveredSince(call: Call): Row[] {
  const first = readTime(call.params.get('startDate') ?? '')?.slice(0, 10);
  if (!first) throw new Refusal('开始日期格式错误');
  return findSales(call, 'deliveries', { first, last: daysFromNow(0).slice(0, 10) });
}

/** The shares of the vehicles that were sold with a loan, with an insurance, or to another owner than the customer. */
function measurePenetration(call: Call): Row[] {
  const columns = readOption(penetrations, call.params.get('reportType'));
  const saleModes = readOption({ 直销: [30], 分销: [10, 20] }, call.params.get('mode'));
  const sales = deliveredSince(call).filter((sale) => saleModes.includes(Number(sale['sale_mode'])));
  return [...groupBy(sales, columns[0]).values()].map((own) => {
    // Deliveries have one row for each vehicle, so rows can be counted directly: one loan among
    // four vehicles gives 0.25.
    const share = (flag: string) => rate(own.filter((sale) => sale[flag]).length, own.length);
    return {
      ...Object.fromEntries(columns.map((column) => [column, own[0][column]])),
      vehicle_sale_count: own.length,
      vehicle_loan_scale: share('has_loan'),
      insurance_scale: share('is_insured'),
      affiliated_scale: share('is_affiliated'),
    };
  });
}

/** How many vehicles customers have bought themselves, and how many others have bought on their introduction. */
function valueCustomers(call: Call): Row[] {
  const sales = deliveredSince(call);
  const bought = groupBy(sales, 'customer_id');
  // Sales without an introducer are dropped first, or they would form a group of their own.
  const introduced = groupBy(
    sales.filter((sale) => sale['introducer_id']),
    'introducer_id',
  );
  // Needed for introducers who bought nothing in the period and so have no sale to take a name
  // from. If an id is in both tables, the name from `related_objects` wins.
  const names = new Map(
    [...call.company.tables.interested_customers, ...call.company.tables.related_objects].map((customer) => [
      customer['object_id'],
      customer['object_name'],
    ]),
  );
  // Joins buyers and introducers, each once. If A buys two vehicles and B buys one on A's
  // introduction, A gets 2 and 1, B gets 1 and 0.
  return [...new Set([...bought.keys(), ...introduced.keys()])].map((id) => {
    const own = bought.get(id) ?? [];
    const count = (flag: string) => own.filter((sale) => sale[flag]).length;
    return {
      customer_name: own[0]?.['customer_name'] ?? names.get(id as string),
      vehicle_count: own.length,
      introducer_vehicle_count: introduced.get(id)?.length ?? 0,
      insurance_count: count('is_insured'),
      vehicle_loan_count: count('has_loan'),
      affiliated_count: count('is_affiliated'),
    };
  });
}

/**
 * Only the days matter: from 23:00 to 01:00 the next morning is 1. A missing time can't be parsed
 * and gives null.
 */
const daysBetween = (first: Row[string], last: Row[string]) => {
  const [from, to] = [first, last].map((time) => Date.parse(String(time).slice(0, 10)));
  return Number.isNaN(to - from) ? null : Math.round((to - from) / 86_400_000);
};

/** Delivered vehicles, the latest first. */
function deliveries(call: Call): Row[] {
  const { params } = call;
  // A parameter that is not sent becomes an empty text, which every text includes, so it excludes
  // nothing.
  const has = (text: Row[string], name: string) => String(text ?? '').includes(params.get(name) ?? '');
  // The id settles the order of vehicles delivered at the same time, so that pages don't overlap.
  const timeOf = (row: Row) => `${row['counted_at']} ${row['contract_detail_id']}`;
  return findSales(call, 'deliveries')
    .filter((sale) => has(sale['vehicle_vin'], 'vehicleVin') && has(sale['customer_name'], 'customerName'))
    .sort((a, b) => (timeOf(a) < timeOf(b) ? 1 : -1))
    .map((sale) => ({
      customer_name: sale['customer_name'],
      seller: sale['seller'],
      short_name: sale['short_name'],
      vehicle_vno: sale['vehicle_vno'],
      deliver_time_diff: daysBetween(sale['sign_time'], sale['real_deliver_time']),
      station_name: sale['station_name'],
      vehicle_vin: sale['vehicle_vin'],
      business_status: Number(sale['contract_status']) === 2 ? '已完成' : '执行中',
      contract_no: sale['contract_no'],
      contract_code: sale['contract_code'],
      sign_time: sale['sign_time'],
      vehicle_price_total: sale['vehicle_price'],
      can_use_money: sale['arrived_money'],
    }));
}

const { Sales } = ApiEndpoints.Office.Report;
const { Market } = PopedomCodes.Report;

export const salesAnalysisEndpoints: Endpoint[] = [
  { path: Sales.SalesAndGoal, popedom: Market.Sale, answer: rankSales },
  { path: Sales.SalesTrend, popedom: Market.Sale, answer: followSales },
  { path: Sales.BusinessPermeate, popedom: Market.Periphry, answer: measurePenetration },
  { path: Sales.CustomerValue, popedom: Market.Customer, answer: valueCustomers },
  {
    path: Sales.DeliveryLog,
    popedom: Market.Delivery,
    answer: (call) => answerPage(deliveries(call), call.params),
  },
  {
    path: Sales.DeliveryLogSummary,
    popedom: Market.Delivery,
    // Sums all the vehicles found and not just one page, using the same search as the log so that
    // both agree.
    answer: (call) => {
      const rows = deliveries(call);
      return { total: cents(sum(rows, 'vehicle_price_total')), quantity: rows.length };
    },
  },
];
