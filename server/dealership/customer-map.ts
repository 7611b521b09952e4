import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import type { Company } from './company';
import { customerColumns, customerRows, mayBeSeenBy } from './customers';
import type { Call, Endpoint } from './endpoint';
import { readRecord, textOf } from './json';
import { maintainersOf } from './maintainers';
import { makeFilter } from './queries';
import { countSales, isClosedWithin } from './sales-report';
import { groupBy, type Row } from './tables';
import { now } from './times';

interface Region {
  name: string;
  children?: Region[];
}

const provinces = JSON.parse(
  readFileSync(join(import.meta.dirname, '../../public/assets/tables/cities.json'), 'utf8'),
) as Region[];

function hasCounties(province: string, city: string): boolean {
  const cities = provinces.find(({ name }) => name === province)?.children;
  return !!cities?.find(({ name }) => name === city)?.children;
}

/** The customers whom the caller may see in a region, counted by the regions within it; in a county, the customers too. */
function mapCustomers({ company, params, user }: Call) {
  const query = readRecord(params.get('jsonData'));
  const [province, city, area, profession, stationId] = [
    'province',
    'city',
    'area',
    'profession',
    'stationId',
  ].map((name) => textOf(query, name));
  // A city without counties is its own only county.
  const region = { province, city, area: area === city ? '' : area };
  const isWanted = makeFilter({ ...region, profession }, customerColumns);
  const belongsToStation = staffOf(company, stationId);
  const ownId = String(user?.extend.userId);
  const customers = customerRows(company)
    .filter(mayBeSeenBy(user))
    .filter((row) => isWanted(row) && maintainersOf(row).some(belongsToStation))
    .filter((row) => query['onlySelf'] !== true || maintainersOf(row).includes(ownId));

  const level = !province ? 'province' : !city ? 'city' : 'area';
  const isWhole = level === 'area' && !hasCounties(province, city);
  const regions = isWhole ? new Map([[city, customers]]) : groupBy(customers, level);
  const count = (figure: (rows: Row[]) => number) =>
    Object.fromEntries([...regions].filter(([name]) => name).map(([name, rows]) => [name, figure(rows)]));
  const withResult = (result: string) => (rows: readonly Row[]) =>
    rows.filter((row) => row['visit_result_meaning'] === result).length;
  const year = salesTo(company, customers);
  return {
    group: {
      customer_total: count((rows) => rows.length),
      intention_customer_total: count(withResult('意向')),
      success_customer_total: count(withResult('成交')),
      failure_customer_total: count(withResult('战败')),
      seller_total: count((rows) => salesTo(company, rows).sold),
    },
    total: {
      total_customer: customers.length,
      order_vehicle_count: year.ordered,
      deliver_vehicle_count: year.sold,
      intention_customer: withResult('意向')(customers),
      visit_success: year.won,
      visit_failure: year.defeated,
    },
    customers: area ? describe(company, customers) : undefined,
  };
}

/** Whether a colleague belongs to a station; to none in particular, everybody does. */
function staffOf({ departments, tables }: Company, stationId: string): (userId: string) => boolean {
  if (!stationId) return () => true;
  const units = departments.filter((unit) => unit.default_station === stationId).map((unit) => unit.unit_id);
  const ids = new Set(
    tables.users.filter((user) => units.includes(String(user['department']))).map((user) => user['user_id']),
  );
  return (userId) => ids.has(userId);
}

/** What the company has done this year with some of its customers. */
function salesTo({ tables }: Company, customers: Row[]) {
  const ids = new Set(customers.map((customer) => customer['object_id']));
  const own = {
    ...tables,
    interested_customers: customers,
    presell_visitors: tables.presell_visitors.filter((lead) => ids.has(lead['visitor_id'])),
    vehicle_sale_contracts: tables.vehicle_sale_contracts.filter((contract) =>
      ids.has(contract['customer_id']),
    ),
  };
  return countSales({ tables: own }, now().slice(0, 4));
}

function describe({ tables }: Company, customers: readonly Row[]): Row[] {
  const leads = groupBy(tables.presell_visitors, 'visitor_id');
  const thisYear = now().slice(0, 4);
  return customers.map((customer) => {
    const own = leads.get(customer['object_id']) ?? [];
    const { object_id, object_name, mobile, address, location_address, longitude, latitude } = customer;
    return {
      object_id,
      object_name,
      mobile,
      address,
      location_address,
      longitude,
      latitude,
      pending_visitor_count: own.filter((lead) => !lead['visit_result']).length,
      success_visitor_count: own.filter(isClosedWithin(thisYear, 10)).length,
      fail_visitor_count: own.filter(isClosedWithin(thisYear, 20)).length,
    };
  });
}

export const customerMapEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Crm.CustomerMap, popedom: PopedomCodes.Crm.MyCustomer, answer: mapCustomers },
];
