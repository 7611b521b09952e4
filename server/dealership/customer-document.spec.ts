import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import type { ReplyEnvelope } from '../../src/domain/server/reply-envelope';
import { seedCompanies } from '../seed/companies';
import type { Company } from './company';
import { createDealership } from './dealership';
import type { Row } from './tables';

let company: Company;
beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
});

async function save(jsonData: unknown) {
  const { app } = createDealership(company);
  const response = await app.request(ApiEndpoints.Crm.SaveInterestedCustomer, {
    method: 'POST',
    headers: { userNo: '1001', password: 'truck1001' },
    body: new URLSearchParams({ jsonData: JSON.stringify(jsonData) }),
  });
  expect(response.status).toBe(200);
  return (await response.json()) as ReplyEnvelope<Record<string, Row[]>>;
}

const anchor = { opCode: 'NONE', object_id: 'c1000' };
const renamed = { opCode: 'UPDATE', object_id: 'c1000', object_name: '新名称' };
const plan = { opCode: 'CREATE', back_id: 'new', plan_back_time: '2031-05-05' };

test.each<[string, unknown, string]>([
  ['without a name', { interested_customers: [{ ...renamed, object_name: ' ' }] }, '客户名称不能为空'],
  ['with a day that is none', followUps({ ...plan, plan_back_time: '2031-02-31' }), '2031-02-31'],
  ['with a word as a number', vehicles({ vehicle_count: '两' }), '两'],
  ['with a record as a text', followUps({ ...plan, back_content: { toString: 1 } }), '格式错误'],
  ['without an opCode', followUps({ ...plan, opCode: undefined }), '格式错误'],
  ['with another opCode', followUps({ ...plan, opCode: 'constructor' }), '格式错误'],
  ['without a key', followUps({ ...plan, back_id: null }), '格式错误'],
  ["with another customer's record", followUps({ ...plan, back_id: 'b1001' }), '其他'],
  ['with null among its records', followUps(plan, null), '格式错误'],
  ['with a list as a record', followUps(plan, [plan]), '格式错误'],
  ['with a number as its records', { interested_customers: [renamed], presell_visitors: 5 }, '格式错误'],
  ['of two customers', { interested_customers: [renamed, { ...renamed, object_id: 'c1001' }] }, '格式错误'],
  ['of nobody', { interested_customers: [{ ...anchor, object_id: 'nobody' }] }, '不存在'],
  ['that is a list', [renamed], '格式错误'],
  ['with a table that is none', { interested_customers: [renamed], presell_visitor: [] }, 'presell_visitor'],
  ['that changes nobody', { interested_customers: [{ ...renamed, object_id: 'nobody' }] }, '不存在'],
  ['that changes a plan that is gone', followUps({ ...plan, opCode: 'UPDATE' }), '不存在'],
  ['with an unknown result', leads({ visit_result: 77 }), '77'],
  ['with an unknown way to buy', leads({ buy_type: '999' }), '999'],
  ['with an unknown level', leads({ intent_level: 'ZZ' }), 'ZZ'],
  ['with fewer vehicles than none', leads({ purpose_quantity: -5 }), '-5'],
])('a document %s is refused and changes nothing', async (_, document, message) => {
  const before = structuredClone(company.tables);
  expect(await save(document)).toMatchObject({ ret: 1, msg: expect.stringContaining(message) });
  expect(company.tables).toEqual(before);
});

/** What comes before the faulty record would change something. */
function followUps(...presell_visitors_back: unknown[]) {
  return { interested_customers: [renamed], presell_visitors_back };
}

function leads(lead: object) {
  const record = { opCode: 'CREATE', visitor_no: 'x1', ...lead };
  return { interested_customers: [renamed], presell_visitors: [record] };
}

function vehicles(vehicle: object) {
  const record = { opCode: 'CREATE', self_id: 'v1', vehicle_name: '牵引车', ...vehicle };
  return { interested_customers: [renamed], customer_retain_vehicle_overview: [record] };
}

test('a document that arrives twice is stored once, with all its new records', async () => {
  const document = {
    interested_customers: [
      // Some of this is the server's to say, some of it only lists know.
      {
        opCode: 'CREATE',
        object_id: 'c-new',
        object_name: '新客户',
        maintainer_id: 'u2001',
        contract_count: 9,
      },
    ],
    presell_visitors_back: [
      plan,
      { ...plan, back_id: 'newer', is_continue_back: 'false', real_back_time: '' },
    ],
    customer_retain_vehicle_overview: [
      {
        opCode: 'CREATE',
        self_id: 'v1',
        vehicle_name: '牵引车',
        vehicle_count: '3',
        is_our_purchase: 'false',
      },
    ],
  };
  await save(document);
  const { data } = await save(document);
  const [customer] = data!['interested_customers'];
  expect(customer).toMatchObject({ object_id: 'c-new', object_no: 'KH10096', maintainer_id: 'u1001' });
  expect(customer).not.toHaveProperty('contract_count');

  const { tables } = company;
  expect(tables.interested_customers.filter((row) => row['object_id'] === 'c-new')).toHaveLength(1);
  const planned = { plan_back_time: '2031-05-05 00:00:00', back_status: '待跟进', owner_id: 'u1001' };
  expect(tables.presell_visitors_back.filter((row) => row['object_id'] === 'c-new')).toMatchObject([
    { back_id: 'newer', is_continue_back: false, ...planned },
    { back_id: 'new', ...planned },
  ]);
  expect(tables.customer_retain_vehicle_overview).toMatchObject([
    { customer_id: 'c-new', vehicle_count: 3, is_our_purchase: false },
  ]);
});

test('what a change leaves out stays, but for what is cleared that way', async () => {
  const introducer = { introducer_id: 'c1001', introducer_no: 'KH10001', introducer_name: '李建国' };
  await save({ interested_customers: [{ ...renamed, remark: '老客户', ...introducer }] });
  await save({ interested_customers: [renamed] });
  const customer = company.tables.interested_customers.find((row) => row['object_id'] === 'c1000');
  expect(customer).toMatchObject({ remark: '老客户', object_no: 'KH10000', introducer_id: null });
});
