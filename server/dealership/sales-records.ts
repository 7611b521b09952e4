import { statuses } from './approval-store';
import type { Company } from './company';
import { maintainersOf } from './maintainers';
import { groupBy, type Row } from './tables';

/** The kinds of records that sales reports count. */
export type SalesKind = 'leads' | 'won' | 'lost' | 'customers' | 'orders' | 'deliveries' | 'targets';

/** Conditions for the records. One that is missing excludes nothing. */
export interface SalesQuestion {
  /** The first and the last day, including both. */
  first?: string;
  last?: string;
  station_id?: string | readonly string[];
  department_id?: string;
  /** The seller's name, since phones don't know his id. */
  seller?: string;
  /** A code of `vehicleLines`. */
  line?: string;
}

/**
 * The codes of the lines: tractors, lorries, construction vehicles and special vehicles. All other vehicles have the
 * code 20.
 */
const vehicleLines: Record<string, number> = { 远航: 1, 城际: 2, 山岳: 3, 通途: 4 };

/** The days of a year, "2026", or of a month, "2026-12". */
export function daysOf(period: string): Pick<SalesQuestion, 'first' | 'last'> {
  const [year, month] = period.split('-');
  return { first: `${year}-${month ?? '01'}-01`, last: `${year}-${month ?? '12'}-31` };
}

type Source = Pick<Company, 'tables' | 'departments' | 'stations'>;

/**
 * The records of a kind. Each has its `quantity`, the seller, department and station that it belongs to, and the time
 * by which it counts (`counted_at`). All figures of the reports are sums of these records, and all their lists show
 * them.
 */
export function selectSales(company: Source, kind: SalesKind, question: SalesQuestion = {}): Row[] {
  const { first = '', last = '9999', station_id, department_id, seller, line } = question;
  const isWithin = (time: Row[string]) => {
    const day = String(time ?? '').slice(0, 10);
    return !!day && day >= first && day <= last;
  };
  const isMeant = (row: Row) =>
    (!station_id || [station_id].flat().includes(String(row['station_id']))) &&
    (!department_id || String(row['department_id']) === department_id) &&
    (!seller || row['seller'] === seller) &&
    (!line || !('vehicle_strain' in row) || String(lineOf(row)) === line);
  return sources[kind](company, isWithin).filter(isMeant);
}

const lineOf = (row: Row) => vehicleLines[String(row['vehicle_strain'])] ?? 20;

/** Whether a vehicle belongs to none of the lines that have a name. */
export const isOfOtherLine = (row: Row) => lineOf(row) === 20;

type Read = (company: Source, isWithin: (time: Row[string]) => boolean) => Row[];

function readLeads(timeColumn: string, result?: number): Read {
  return (company, isWithin) => {
    const placeOf = placesOfPeople(company);
    const customers = new Map(
      company.tables.interested_customers.map(({ object_id, object_name }) => [object_id, object_name]),
    );
    return company.tables.presell_visitors
      .filter((lead) => isWithin(lead[timeColumn]) && (!result || Number(lead['visit_result']) === result))
      .map((lead) => ({
        ...lead,
        customer_name: customers.get(lead['visitor_id']),
        vehicle_strain: lead['vehicle_strain'],
        ...placeOf(lead['seller_id']),
        seller: lead['seller'],
        quantity: Number(lead['purpose_quantity']) || 0,
        counted_at: lead[timeColumn],
      }));
  };
}

const sources: Record<SalesKind, Read> = {
  leads: readLeads('create_time'),
  won: readLeads('visit_time', 10),
  lost: readLeads('finish_date', 20),
  customers(company, isWithin) {
    const placeOf = placesOfPeople(company);
    return company.tables.interested_customers
      .filter((customer) => isWithin(customer['create_time']))
      .map((customer) => ({
        ...customer,
        customer_name: customer['object_name'],
        ...placeOf(maintainersOf(customer)[0]),
        quantity: 1,
        counted_at: customer['create_time'],
      }));
  },
  orders: (company, isWithin) =>
    soldGroups(company, (contract) => isWithin(contract['sign_time'])).map((group) => ({
      ...group,
      quantity: Number(group['vehicle_quantity']) || 0,
      counted_at: group['sign_time'],
    })),
  deliveries(company, isWithin) {
    const delivered = company.tables.vehicle_sale_contract_detail.filter((row) =>
      isWithin(row['real_deliver_time']),
    );
    const vehicles = groupBy(delivered, 'group_id');
    const contracts = new Set(delivered.map((vehicle) => vehicle['contract_no']));
    return soldGroups(company, (contract) => contracts.has(contract['contract_no'])).flatMap((group) =>
      (vehicles.get(group['group_id']) ?? []).map(
        ({ contract_detail_id, vehicle_vin, vehicle_color, plan_deliver_time, real_deliver_time }) => ({
          ...group,
          contract_detail_id,
          vehicle_vin,
          vehicle_color,
          plan_deliver_time,
          real_deliver_time,
          vehicle_quantity: 1,
          quantity: 1,
          counted_at: real_deliver_time,
        }),
      ),
    );
  },
  targets(company, isWithin) {
    const placeOf = placesOfPeople(company);
    return company.tables.sale_targets
      .map((target) => ({ target, day: String(target['month']).replace(/(....)(..)/, '$1-$2-01') }))
      .filter(({ day }) => isWithin(day))
      .map(({ target, day }) => ({ ...target, ...placeOf(target['seller_id']), counted_at: day }));
  },
};

/**
 * The vehicle groups of contracts that are under way or agreed, each with its contract, and whether a loan, an
 * insurance and another owner than the customer go with it.
 */
function soldGroups(company: Source, isWanted: (contract: Row) => boolean): Row[] {
  const { tables } = company;
  const placeOf = placesOfUnits(company);
  const contracts = new Map(
    tables.vehicle_sale_contracts
      .filter(({ status }) => Number(status) >= statuses.submitted && Number(status) <= 60)
      .filter(isWanted)
      .map((contract) => [contract['contract_no'], contract]),
  );
  const lent = new Set(
    tables.vehicle_loan_budgets
      .filter((budget) => Number(budget['status']) < statuses.revoked)
      .map((budget) => budget['group_id']),
  );
  const insured = new Set(tables.vehicle_sale_contract_insurance_groups.map((row) => row['group_id']));
  return tables.vehicle_sale_contract_detail_groups.flatMap((group) => {
    const contract = contracts.get(group['contract_no']);
    if (!contract) return [];
    const { belong_to_supplier_id: owner, group_id } = group;
    return {
      ...contract,
      ...group,
      vehicle_strain: group['vehicle_strain'],
      deposit: group['deposit'] ?? contract['deposit'],
      ...placeOf(contract['department_id'], contract['station_id']),
      has_loan: lent.has(group_id),
      is_insured: insured.has(group_id),
      is_affiliated: !!owner && owner !== contract['customer_id'],
    };
  });
}

/**
 * People and contracts belong to the station of their department, or without a department to the station that they
 * name.
 */
function placesOfUnits({ departments, stations }: Source) {
  const units = new Map(departments.map((unit) => [String(unit.unit_id), unit]));
  const names = new Map(stations.map((station) => [String(station.stationId), station.stationName]));
  return (departmentId: Row[string], stationId?: Row[string]) => {
    const unit = units.get(String(departmentId));
    const station_id = unit?.default_station ?? stationId ?? null;
    return {
      department_id: unit?.unit_id ?? null,
      department_name: unit?.unit_name ?? null,
      station_id,
      station_name: names.get(String(station_id)) ?? null,
    };
  };
}

function placesOfPeople(company: Source) {
  const placeOf = placesOfUnits(company);
  const users = new Map(company.tables.users.map((user) => [user['user_id'], user]));
  return (userId: Row[string]) => {
    const user = users.get(userId);
    return {
      seller_id: userId ?? null,
      seller: user?.['user_name'] ?? null,
      ...placeOf(user?.['department']),
    };
  };
}
