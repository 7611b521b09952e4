/*
 * Sends checks of one seeded customer to its endpoint and looks at the ret code of each answer.
 */
import { expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';

test('the same check may come again after a lost answer, but not another one from an old copy', async () => {
  const [company] = seedCompanies(['http://north', 'http://south']);
  const [{ object_id, modify_time }] = company.tables.interested_customers;
  const check = (check_result: string) => {
    const jsonData = JSON.stringify({ interested_customers: [{ object_id, modify_time, check_result }] });
    return ask(company, ApiEndpoints.Crm.BatchCheckInterestedCustomers, { jsonData }, '2001');
  };
  expect(await check('正常')).toMatchObject({ ret: 0 });
  expect(await check('正常')).toMatchObject({ ret: 0 });
  // This result differs from the stored one, so it's no repeat, and the modify_time read before
  // the first check is out of date by now.
  expect(await check('异常')).toMatchObject({ ret: 1 });
});
