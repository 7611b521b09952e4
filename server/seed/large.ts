/*
 * Fills up an already seeded company to fixed totals. Existing rows stay and count toward these
 * totals, because the loops start at the current lengths. They also serve as patterns: the staff's
 * users own the extra customers, and parts in stock are copied.
 */
import type { Company } from '../dealership/company';
import { addCustomer, seedCustomers, seedUsers } from './sales';
import { pick } from './turns';

const cities = [
  '徐州',
  '济宁',
  '宿州',
  '常州',
  '南京',
  '无锡',
  '苏州',
  '枣庄',
  '临沂',
  '菏泽',
  '淮北',
  '盐城',
];
const kinds = ['展厅', '服务站', '机场路服务站', '高新区展厅', '物流园服务站', '城北服务站', '配件中心'];
const units = ['销售一部', '销售二部', '配件部', '维修车间', '财务部'];

/** Makes a company as large as they get: 80 stations, 3,000 colleagues, 100,000 customers, 50,000 parts. */
export function enlarge(company: Company): void {
  const { departments, staff, stations, tables } = company;
  for (let index = stations.length; index < 80; index++) {
    const [station_id, unit_id] = [String(1000 + index), `s${index}`];
    // Twelve cities and seven kinds make 84 combinations, so the added names stay distinct up to
    // index 79.
    const stationName = pick(cities, index) + pick(kinds, Math.floor(index / cities.length));
    // The station's own department keeps station_id null. Its five units override that and point
    // to it with parent_id.
    const station = { unit_type: null, parent_id: null, default_station: station_id, station_id: null };
    stations.push({ stationId: station_id, stationName });
    departments.push({ ...station, unit_id, unit_name: stationName });
    for (const [place, unit_name] of units.entries()) {
      const unit = { unit_id: `${unit_id}-${place}`, unit_name, unit_type: '1', parent_id: unit_id };
      departments.push({ ...station, ...unit, station_id });
    }
  }
  seedUsers(company, 3000);

  // Only the first 10,000 customers have leads and follow-ups.
  const known = tables.presell_visitors_back.length;
  // The count taken before this call separates the new follow-ups from the earlier ones, which
  // keep their owners.
  seedCustomers(company, 10_000);
  for (const [index, followUp] of tables.presell_visitors_back.slice(known).entries())
    followUp['owner_id'] = pick(tables.users, index)['user_id'];
  const sellers = staff.map(({ extend }) => extend.userId);
  for (let index = tables.interested_customers.length; index < 100_000; index++)
    addCustomer(company, pick(sellers, index));

  // Only parts with a quantity are copied, so at least one must exist. A copy shares the part_no
  // of its pattern and differs in stock_id.
  const parts = tables.part_stocks.filter((part) => part['quantity']);
  for (let index = tables.part_stocks.length; index < 50_000; index++)
    tables.part_stocks.push({ ...pick(parts, index), stock_id: 100_000 + index });
}
