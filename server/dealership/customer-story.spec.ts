/*
 * Exercises the customer requests against a seeded company: reading a customer, telling his story,
 * changing who looks after him, making him a counterparty, and the limits of a clerk. Requests go
 * through `ask`, with `send` packing its argument into `jsonData` and `read` fetching the detail
 * document. Both use the shared `company`, which is seeded before each test. Changes are mostly
 * checked by reading the customer again, so the order of requests within a test matters.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company } from './company';
import type { Row } from './tables';

const { Crm, Contract } = ApiEndpoints;

let company: Company;
beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
});

/**
 * Without a `userNo` the choice of user is left to `ask`; the claim further down shows that this
 * one is stored as u1001.
 */
const send = <Data = unknown>(path: string, sent: object, userNo?: string) =>
  ask<Data>(company, path, { jsonData: JSON.stringify(sent) }, userNo);

/**
 * Meant for customers whom the default user may read. A refusal carries `ret` and `msg` but no
 * `data`, so taking a member from the result would then throw.
 */
async function read(objectId: string) {
  const { data } = await ask<Record<string, Row[]>>(company, Crm.GetInterestedCustomerDetail, { objectId });
  return data!;
}

test('a customer comes with his leads, follow-ups and vehicles', async () => {
  const document = await read('c1003');
  expect(document['interested_customers']).toMatchObject([
    {
      maintenance_name: '王强',
      contract_count: 1,
      contract_vehicle_count: 1,
      modify_time: expect.any(String),
    },
  ]);
  // The open lead, whose result is null, comes first. The other three follow by creation time,
  // newest first, and not by the size of their result.
  expect(document['presell_visitors'].map((lead) => lead['visit_result'])).toEqual([null, 10, 20, 50]);
  // The year of purchase counts as the first one, so 1 is a vehicle bought this year and 4 one
  // bought three years ago.
  expect(document['customer_retain_vehicle_overview'].map((vehicle) => vehicle['real_age'])).toEqual([
    1, 4, 7,
  ]);

  // A customer without leads, follow-ups or vehicles still gets all three lists, empty rather than
  // left out.
  const { interested_customers, ...others } = await read('c1007');
  expect(interested_customers).toHaveLength(1);
  expect(Object.values(others)).toEqual([[], [], []]);
});

test('the story of a customer tells each follow-up once, and one without a day isn’t overdue', async () => {
  // Goes straight into the table with neither a planned nor a real time, the case in which there
  // is no day to compare with today.
  company.tables.presell_visitors_back.push({ back_id: 'undated', object_id: 'c1003' });
  const { data } = await send<Row[]>(Crm.CustomerInformation, { customerId: 'c1003', type: 0 });
  expect(data!.map((entry) => entry['type'])).toEqual(expect.arrayContaining([1, 5, 10, 11, 15]));
  expect(data!.find((entry) => entry['back_id'] === 'undated')).toMatchObject({ type: 11 });
  // Contract entries have no `back_id`, so this leaves the follow-ups. The story and the document
  // both filter the same table in its stored order, which lets the lists be compared as they are:
  // a follow-up told twice or left out would fail.
  const told = data!.filter((entry) => entry['back_id']).map((entry) => entry['back_id']);
  const { presell_visitors_back } = await read('c1003');
  expect(told).toEqual(presell_visitors_back.map((back) => back['back_id']));
});

// Each case holds its title, the customer, the maintainers sent, the maintainers expected
// afterwards and the user who asks. Null stands for an expected refusal. In the fourth case 3 is
// missing from the sent list but still looks after the customer, so he is kept: u4002,13 becomes
// u4002,13,3.
test.each<[string, string, string, string | null, string?]>([
  // Customer 1011 belongs to 13, 1005 to 13 and 3.
  ['claims a customer of a colleague whose id contains his own', 'c1011', '3,13', '3,13', '3001'],
  ['claims one that a colleague has given up since', 'c1011', '3,13,u4002', '3,13', '3001'],
  ['assigns a free customer', 'c1008', 'u4002,', 'u4002', '2001'],
  ['assigns one, and leaves a colleague who has joined since', 'c1005', 'u4002,13', 'u4002,13,3', '2001'],
  ['assigns one without the right', 'c1005', 'u4002,13,3', null, '1001'],
  ['assigns one to somebody in finance', 'c1005', 'u4003,13,3', null, '2001'],
])('whoever %s', async (_, object_id, new_maintainer_id, expected, userNo) => {
  const sent = { interested_customers: [{ object_id }], object_id, new_maintainer_id };
  const { ret } = await send(Crm.BatchUpdateMaintainer, sent, userNo);
  // `ret` is 0 on success, so both sides are true for a change that goes through and false for a
  // refused one.
  expect(!ret).toBe(!!expected);
  if (expected)
    expect((await read(object_id))['interested_customers']).toMatchObject([{ maintainer_id: expected }]);
});

test('a free customer goes to whoever takes it, and can be given up again', async () => {
  // Kept as it was before the claim, to be sent later as an outdated record.
  const { interested_customers: free } = await read('c1008');
  await send(Crm.BatchReceiveInterestedCustomers, { interested_customers: [{ object_id: 'c1008' }] });
  const { interested_customers } = await read('c1008');
  expect(interested_customers).toMatchObject([{ maintainer_id: 'u1001' }]);
  expect(
    await send(
      Crm.BatchReceiveInterestedCustomers,
      { interested_customers: [{ object_id: 'c1008' }] },
      '3001',
    ),
  ).toMatchObject({ ret: 1 });
  // The outdated record, still without a maintainer, is refused, and the current one is accepted.
  // The refusal has to be tried first, while u1001 still has the customer.
  expect(await send(Crm.BatchAbandonMaintainer, { interested_customers: free })).toMatchObject({ ret: 1 });
  expect(await send(Crm.BatchAbandonMaintainer, { interested_customers })).toMatchObject({ ret: 0 });
});

test('a customer becomes a counterparty once, and may then sign contracts', async () => {
  const sent = { objectId: 'c1000', force: true };
  const exists = async () => (await send<{ exists: boolean }>(Crm.ExistsRelatedObject, sent)).data!.exists;
  expect(await exists()).toBe(false);
  const { data } = await send<Row>(Crm.CreateRelatedObject, sent);
  expect(data).toMatchObject({ object_id: 'c1000', object_no: 'KH10000' });
  // Asking again gives the same record instead of an error, and the count below proves that no
  // second row was stored.
  expect(await send(Crm.CreateRelatedObject, sent)).toMatchObject({ data });
  expect(await exists()).toBe(true);
  expect(company.tables.related_objects.filter((row) => row['object_id'] === 'c1000')).toHaveLength(1);
  const signing = await ask<Row[]>(company, Contract.GetSignedCustomers, {});
  expect(signing.data!.map((row) => row['object_id'])).toContain('c1000');
});

test('whoever doesn’t work with customers reads and changes only his own', async () => {
  const clerk = '4009';
  const rename = (object_id: string, opCode: string) =>
    send(
      Crm.SaveInterestedCustomer,
      { interested_customers: [{ object_id, opCode, object_name: '永福物流' }] },
      clerk,
    );
  const readAs = (objectId: string) => ask(company, Crm.GetInterestedCustomerDetail, { objectId }, clerk);
  expect(await readAs('c1003')).toMatchObject({ ret: 1 });
  expect(await rename('c1003', 'UPDATE')).toMatchObject({ ret: 1 });
  // The new customer has to exist before the last read. That read succeeds although the sent
  // record names no maintainer.
  expect(await rename('c-new', 'CREATE')).toMatchObject({ ret: 0 });
  expect(await readAs('c-new')).toMatchObject({ ret: 0 });
});
