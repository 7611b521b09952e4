/*
 * Answers the customer map: figures for the regions one level below the one asked for, totals for
 * the whole of it and, within a county, the customers themselves. `mapCustomers` first narrows the
 * customers down by rights, region, profession, station and maintainer, and takes the figures from
 * what is left. Sales are joined to these customers by id and cover the current year, while
 * customers are counted whatever their age.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { sum } from './amounts';
import type { Company } from './company';
import { customerColumns, customerRows, mayBeSeenBy } from './customers';
import type { Call, Endpoint } from './endpoint';
import { readRecord, textOf } from './json';
import { maintainersOf } from './maintainers';
import { makeFilter, withoutBlank } from './queries';
import { daysOf, selectSales, type SalesKind } from './sales-records';
import { groupBy, type Row } from './tables';
import { now } from './times';

/**
 * Provinces hold cities, and cities hold counties. A city that isn't divided has no `children`.
 */
interface Region {
  name: string;
  children?: Region[];
}

/**
 * Read once, when the module is loaded, so a change to the file needs a restart. The path starts
 * from this folder, so it doesn't depend on where the server is started.
 */
const provinces = JSON.parse(
  readFileSync(join(import.meta.dirname, '../../public/assets/tables/cities.json'), 'utf8'),
) as Region[];

/**
 * An unknown province or city gives false, just like a city without counties.
 */
function hasCounties(province: string, city: string): boolean {
  const cities = provinces.find(({ name }) => name === province)?.children;
  return !!cities?.find(({ name }) => name === city)?.children;
}

/**
 * The customers whom the caller may see in a region, counted by the regions within it; in a county, the customers too.
 */
function mapCustomers({ company, params, user }: Call) {
  const query = readRecord(params.get('jsonData'));
  const [province, city, area, profession, stationId] = [
    'province',
    'city',
    'area',
    'profession',
    'stationId',
  ].map((name) => textOf(query, name));
  // A city without counties counts as its own only county.
  const region = { province, city, area: area === city ? '' : area };
  const isWanted = makeFilter(withoutBlank({ ...region, profession }), customerColumns);
  const belongsToStation = staffOf(company, stationId);
  const ownId = String(user?.extend.userId);
  // One maintainer from the station is enough. `some` is false for an empty list, so a customer
  // for whom `maintainersOf` gives nobody isn't counted, even if no station is asked for.
  const customers = customerRows(company)
    .filter(mayBeSeenBy(user))
    .filter((row) => isWanted(row) && maintainersOf(row).some(belongsToStation))
    .filter((row) => query['onlySelf'] !== true || maintainersOf(row).includes(ownId));

  // Without a province the customers are counted by province, with 河北省 alone by city, and with 河北省
  // and 沧州市 by county.
  const level = !province ? 'province' : !city ? 'city' : 'area';
  const isWhole = level === 'area' && !hasCounties(province, city);
  // A city such as 济源市 has no counties to group by, so all its customers are counted under its own
  // name.
  const regions = isWhole ? new Map([[city, customers]]) : groupBy(customers, level);
  // Builds one figure for each region. Customers whose region is blank are left out here, but stay
  // in the totals.
  const count = (figure: (rows: Row[]) => number) =>
    Object.fromEntries([...regions].filter(([name]) => name).map(([name, rows]) => [name, figure(rows)]));
  const withResult = (result: string) => (rows: readonly Row[]) =>
    rows.filter((row) => row['visit_result_meaning'] === result).length;
  // The first four characters of the time are the year, so in 2031 `daysOf` gets '2031' and the
  // sales of that whole year are selected.
  const inThisYear = (kind: SalesKind) => selectSales(company, kind, daysOf(now().slice(0, 4)));
  const delivered = inThisYear('deliveries');
  return {
    group: {
      customer_total: count((rows) => rows.length),
      intention_customer_total: count(withResult('意向')),
      success_customer_total: count(withResult('成交')),
      failure_customer_total: count(withResult('战败')),
      seller_total: count((rows) => countFor(delivered, 'customer_id', rows)),
    },
    total: {
      total_customer: customers.length,
      order_vehicle_count: countFor(inThisYear('orders'), 'customer_id', customers),
      deliver_vehicle_count: countFor(delivered, 'customer_id', customers),
      intention_customer: withResult('意向')(customers),
      visit_success: countFor(inThisYear('won'), 'visitor_id', customers),
      visit_failure: countFor(inThisYear('lost'), 'visitor_id', customers),
    },
    customers: area ? describe(company, customers) : undefined,
  };
}

/** Gives a test whether a colleague belongs to a station. Without a station, everybody passes. */
function staffOf({ departments, tables }: Company, stationId: string): (userId: string) => boolean {
  if (!stationId) return () => true;
  // A station leads to its departments, and these lead to their users. `includes` compares
  // strictly, so the user's department is turned into a text first.
  const units = departments.filter((unit) => unit.default_station === stationId).map((unit) => unit.unit_id);
  const ids = new Set(
    tables.users.filter((user) => units.includes(String(user['department']))).map((user) => user['user_id']),
  );
  return (userId) => ids.has(userId);
}

/** The number of vehicles in the rows of these customers. */
const countFor = (rows: readonly Row[], column: string, customers: readonly Row[]) => {
  // `column` is the one that holds the customer's id, which is `customer_id` for orders and
  // deliveries but `visitor_id` for leads. As the quantities are added up, one row for 3 vehicles
  // counts as 3.
  const ids = new Set(customers.map((customer) => customer['object_id']));
  return sum(
    rows.filter((row) => ids.has(row[column])),
    'quantity',
  );
};

/**
 * Lists the customers of a county with their place and the number of their leads. Here a lead for
 * 3 vehicles counts as 1, unlike in `countFor`.
 */
function describe(company: Company, customers: readonly Row[]): Row[] {
  // Groups the leads once and returns a lookup, which spares a search through all leads for every
  // customer. A customer without leads gets 0.
  const leadsOf = (rows: Row[]) => {
    const leads = groupBy(rows, 'visitor_id');
    return (customer: Row) => leads.get(customer['object_id'])?.length ?? 0;
  };
  const thisYear = daysOf(now().slice(0, 4));
  // Open leads are those whose result is 0 or missing, and they count whatever their age; won and
  // lost ones count only for this year.
  const open = leadsOf(company.tables.presell_visitors.filter((lead) => !lead['visit_result']));
  const [won, lost] = (['won', 'lost'] as const).map((kind) => leadsOf(selectSales(company, kind, thisYear)));
  return customers.map((customer) => {
    const { object_id, object_name, mobile, address, location_address, longitude, latitude } = customer;
    return {
      object_id,
      object_name,
      mobile,
      address,
      location_address,
      longitude,
      latitude,
      pending_visitor_count: open(customer),
      success_visitor_count: won(customer),
      fail_visitor_count: lost(customer),
    };
  });
}

export const customerMapEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Crm.CustomerMap, popedom: PopedomCodes.Crm.MyCustomer, answer: mapCustomers },
];
