import type { Company } from '../dealership/company';
import { seedCustomers, type Place } from './sales';
import { pick } from './turns';

/**
 * Places that are hard to match: counties with the same name, cities without counties, a county without a city, names
 * that contain an ethnic group.
 */
const places: Place[] = [
  ['河北省', '石家庄市', '长安区', 114.52, 38.04],
  ['北京市', '北京市', '朝阳区', 116.44, 39.92],
  ['吉林省', '长春市', '朝阳区', 125.28, 43.83],
  ['河北省', '石家庄市', '正定县', 114.57, 38.15],
  ['新疆维吾尔自治区', '哈密市', '伊州区', 93.51, 42.83],
  ['广东省', '东莞市', null, 113.75, 23.02],
  ['河南省', '济源市', null, 112.59, 35.07],
  ['河北省', '石家庄市', '长安区', 114.54, 38.06],
  ['新疆维吾尔自治区', '自治区直辖县级行政区划', '石河子市', 86.05, 44.3],
  ['河北省', '沧州市', '孟村回族自治县', 117.1, 38.05],
];

/**
 * Customers all over the country, for the map. One has no region, most were located on site, and nobody has
 * planned to call on them.
 */
export function seedFarCustomers(company: Company): void {
  const { tables } = company;
  const known = tables.interested_customers.length;
  const plans = tables.presell_visitors_back.length;
  seedCustomers(company, 30, places);
  tables.presell_visitors_back = tables.presell_visitors_back.filter(
    (back, index) => index < plans || back['real_back_time'],
  );
  for (const [offset, customer] of tables.interested_customers.slice(known).entries()) {
    const [province, city, area] = offset ? pick(places, known + offset) : [];
    const { address, longitude, latitude } = customer;
    Object.assign(customer, { province, city, area });
    if (!address || !longitude || !latitude) continue;
    Object.assign(customer, { address: `停车场 ${address}`, location_address: address });
  }
}
