/*
 * Checks the customer map against the seeded customers: the names under which regions are counted,
 * the customers listed for a county, and what different users may see. The requests go through
 * `askMap`, which fills in the fields that a test leaves out.
 */
import { beforeEach, expect, test } from 'vitest';
import type { CustomerMapQuery, CustomerMapResult } from '../../src/domain/customer/customer-map';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company } from './company';

let company: Company;
beforeEach(() => ([company] = seedCompanies(['http://north', 'http://south'])));

async function askMap(query: Partial<CustomerMapQuery>, userNo?: string) {
  const jsonData = JSON.stringify({ onlySelf: false, area: null, profession: null, stationId: '', ...query });
  const { data } = await ask<CustomerMapResult>(company, ApiEndpoints.Crm.CustomerMap, { jsonData }, userNo);
  return data!;
}

test.each([
  [{}, '河北省'],
  [{ province: '新疆维吾尔自治区' }, '自治区直辖县级行政区划'],
  [{ province: '河北省', city: '沧州市' }, '孟村回族自治县'],
  [{ province: '北京市', city: '北京市' }, '朝阳区'],
  [{ province: '河南省', city: '济源市' }, '济源市'],
])('the regions in %o are counted by their full names', async (region, name) => {
  const { group, total } = await askMap(region);
  expect(group.customer_total?.[name]).toBeGreaterThan(0);
  expect(Object.keys(group)).toHaveLength(5);
  // Customers without a region name are missing from the group but not from the total, so the sum
  // may be smaller.
  const counted = Object.values(group.customer_total!).reduce((sum, count) => sum + count, 0);
  expect(counted).toBeLessThanOrEqual(total.total_customer!);
});

// 北京市 has a 朝阳区 too, so the names show that only the one in 长春市 was taken. 济源市 has no counties and
// stands for its own.
test.each([
  ['长春市', '朝阳区', /^长春|^郭玉梅/],
  ['济源市', '济源市', /./],
])('%s %s lists the customers that it counts', async (city, area, names) => {
  const { customers, total } = await askMap({ city, area });
  expect(customers.length).toBeGreaterThan(0);
  expect(customers).toHaveLength(total.total_customer!);
  for (const { object_name } of customers) expect(object_name).toMatch(names);
});

test('only users with the right see colleagues’ customers, and can narrow them down by station', async () => {
  const count = async (query: Partial<CustomerMapQuery>, userNo?: string) =>
    (await askMap(query, userNo)).total.total_customer!;
  // The default user lacks the right to see colleagues' customers, so asking for only their own
  // changes nothing.
  expect(await count({})).toBe(await count({ onlySelf: true }));
  const all = await count({}, '2001');
  const own = await count({ onlySelf: true }, '2001');
  const [headquarters, branch] = [
    await count({ stationId: '1' }, '2001'),
    await count({ stationId: '12' }, '2001'),
  ];
  expect(own).toBeLessThan(headquarters);
  expect(headquarters).toBeLessThan(all);
  expect(branch).toBeGreaterThan(0);
});
