/*
 * Sends customer documents to the save endpoint and checks both the answer and the tables of a
 * company that is seeded anew before each test. The first tests cover refusal, which must leave
 * the tables as they were, and repetition, which must not store a record twice. The later ones
 * cover who maintains a customer, when a follow-up accepts a change and when the server plans a
 * visit by itself. Ids such as c1001 or b-checked come from the seed, so a change there can break
 * the expectations here.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company } from './company';
import type { Row } from './tables';
import { daysFromNow } from './times';

let company: Company;
// The tests change the tables in place, so without a fresh seed they would see each other's rows.
// Only the first of the two companies is used.
beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
});

/**
 * Without a `userNo` the request comes from the default user of `ask`, whom the tests below expect
 * to be u1001. As the document travels as JSON, a field that is `undefined` is missing from it,
 * which is how a record loses its opCode below.
 */
const save = (document: unknown, userNo?: string) =>
  ask<Record<string, Row[]>>(
    company,
    ApiEndpoints.Crm.SaveInterestedCustomer,
    { jsonData: JSON.stringify(document) },
    userNo,
  );

/**
 * Names a customer without changing it, so that a document can consist of changes to follow-ups
 * alone.
 */
const anchor = { opCode: 'NONE', object_id: 'c1000' };
const renamed = { opCode: 'UPDATE', object_id: 'c1000', object_name: '新名称' };
/**
 * The plan names no customer. It gets the one that it is sent with: the test of a repeated
 * document finds this plan under c-new.
 */
const plan = { opCode: 'CREATE', back_id: 'new', plan_back_time: '2031-05-05' };

// Each row gives a label, a document and a part of the expected message. Some values are chosen to
// slip past a simple check: 31 February could roll over into March, a record whose `toString` is a
// number throws when it is turned into a text, and `constructor` is found in every plain object,
// so a bare lookup of the opCode would accept it.
test.each<[string, unknown, string]>([
  ['without a name', { interested_customers: [{ ...renamed, object_name: ' ' }] }, '客户名称不能为空'],
  ['with an impossible date', followUps({ ...plan, plan_back_time: '2031-02-31' }), '2031-02-31'],
  ['with a word as a number', vehicles({ vehicle_count: '两' }), '两'],
  ['with a record as a text', followUps({ ...plan, back_content: { toString: 1 } }), '格式错误'],
  ['without an opCode', followUps({ ...plan, opCode: undefined }), '格式错误'],
  ['with another opCode', followUps({ ...plan, opCode: 'constructor' }), '格式错误'],
  ['without a key', followUps({ ...plan, back_id: null }), '格式错误'],
  ["with another customer's record", followUps({ ...plan, back_id: 'b1001' }), '其他'],
  ["without another customer's lead", leads({ opCode: 'DELETE', visitor_no: 'x1001' }), '其他'],
  ['with null among its records', followUps(plan, null), '格式错误'],
  ['with a list as a record', followUps(plan, [plan]), '格式错误'],
  ['with a number as its records', { interested_customers: [renamed], presell_visitors: 5 }, '格式错误'],
  ['of two customers', { interested_customers: [renamed, { ...renamed, object_id: 'c1001' }] }, '格式错误'],
  ['of nobody', { interested_customers: [{ ...anchor, object_id: 'nobody' }] }, '已被删除'],
  ['that is a list', [renamed], '格式错误'],
  ['with an unknown table', { interested_customers: [renamed], presell_visitor: [] }, 'presell_visitor'],
  ['with an unknown column', followUps({ ...plan, back_text: '' }), 'presell_visitors_back.back_text'],
  ['that changes nobody', { interested_customers: [{ ...renamed, object_id: 'nobody' }] }, '已被删除'],
  ['that changes a plan that is gone', followUps({ ...plan, opCode: 'UPDATE' }), '已被删除'],
  ['with an unknown result', leads({ visit_result: 77 }), '77'],
  ['with an unknown way to buy', leads({ buy_type: '999' }), '999'],
  ['with an unknown level', leads({ intent_level: 'ZZ' }), 'ZZ'],
  ['with a quantity below 0', leads({ purpose_quantity: -5 }), '-5'],
])('a document %s is refused and changes nothing', async (_, document, message) => {
  // A deep copy is needed, because the live tables would be equal to themselves whatever the
  // request did.
  const before = structuredClone(company.tables);
  expect(await save(document)).toMatchObject({ ret: 1, msg: expect.stringContaining(message) });
  expect(company.tables).toEqual(before);
});

/** The customer's new name comes before the faulty record, and must not be stored either. */
function followUps(...presell_visitors_back: unknown[]) {
  return { interested_customers: [renamed], presell_visitors_back };
}

/**
 * The given columns come last and replace the defaults, so a row of the table above can turn the
 * creation of x1 into the deletion of x1001.
 */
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
      // The server sets `maintainer_id` itself, and only its lists have `contract_count`.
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
  // By now the ids exist, yet the same CREATE records are sent again. The answer has to describe
  // the stored customer, and the counts below must not double.
  const { data } = await save(document);
  const [customer] = data!['interested_customers'];
  expect(customer).toMatchObject({
    object_id: 'c-new',
    object_no: expect.stringMatching(/^KH\d{5}$/),
    maintainer_id: 'u1001',
  });
  // The 9 that was sent as `contract_count` has no effect, as a new customer has no contracts.
  expect(customer).toMatchObject({ contract_count: 0, maintainer_name: '王强' });

  const { tables } = company;
  expect(tables.interested_customers.filter((row) => row['object_id'] === 'c-new')).toHaveLength(1);
  const planned = { plan_back_time: '2031-05-05 00:00:00', back_status: '待跟进', owner_id: 'u1001' };
  // New rows go to the front, so the plan that was sent last comes first. Its flag arrives as the
  // text 'false' and is stored as a boolean, and its empty `real_back_time` leaves it a plan. The
  // lists must also agree in length, which rules out duplicates.
  expect(tables.presell_visitors_back.filter((row) => row['object_id'] === 'c-new')).toMatchObject([
    { back_id: 'newer', is_continue_back: false, ...planned },
    { back_id: 'new', ...planned },
  ]);
  const vehicles = tables.customer_retain_vehicle_overview.filter((row) => row['customer_id'] === 'c-new');
  expect(vehicles).toMatchObject([{ vehicle_count: 3, is_our_purchase: false }]);
});

test('columns that a change leaves out stay, except those that are cleared by that', async () => {
  const introducer = { introducer_id: 'c1001', introducer_no: 'KH10001', introducer_name: '李建国' };
  await save({ interested_customers: [{ ...renamed, remark: '老客户', ...introducer }] });
  // This save leaves out both the remark and the introducer. The remark stays, while the
  // introducer is cleared, since its columns are listed in `clearedByAbsence`.
  await save({ interested_customers: [renamed] });
  const customer = company.tables.interested_customers.find((row) => row['object_id'] === 'c1000');
  expect(customer).toMatchObject({ remark: '老客户', object_no: 'KH10000', introducer_id: null });
});

// Each row gives the columns to send, the `maintainer_id` that must result and the editor, if it
// isn't the default one. c1001 starts with two maintainers and c1008 with none. A wish that isn't
// granted is no error: the save succeeds, and the maintainers stay as they were or, for a new
// customer, become the editor alone.
test.each<[string, object, string | null, string?]>([
  ['keeps its maintainers if their names are sent', { maintenance_name: '王强,李敏' }, 'u1001,u2001'],
  ['can not be claimed by a colleague', { maintenance_name: '欧阳建国' }, 'u1001,u2001', '3001'],
  ['can not be left to one maintainer by the other', { maintenance_name: '李敏' }, 'u1001,u2001'],
  ['can be given to somebody else by the manager', { maintenance_name: '赵秀英' }, 'u4002', '2001'],
  ['can be kept without a maintainer', { maintenance_name: '', optionValue: 'without_maintainer' }, null],
  ['that is free can be claimed', { object_id: 'c1008', maintenance_name: '王强' }, 'u1001'],
  ['that is free can not be given away', { object_id: 'c1008', maintenance_name: '李敏' }, null],
  ['that is new goes to its editor', { object_id: 'n', opCode: 'CREATE', maintenance_name: '李敏' }, 'u1001'],
  [
    'that is new can be given away',
    { object_id: 'n', opCode: 'CREATE', maintenance_name: '王强' },
    'u1001',
    '2001',
  ],
])('a customer %s', async (_, sent, maintainer_id, userNo) => {
  const customer = { ...renamed, object_id: 'c1001', ...sent };
  const { data } = await save({ interested_customers: [customer] }, userNo);
  expect(data!['interested_customers']).toMatchObject([{ maintainer_id }]);
});

test('a name that two colleagues share is only clear if one of them is the editor', async () => {
  const named = (maintenance_name: string) =>
    save({ interested_customers: [{ ...renamed, maintenance_name }] }, '2001');
  // Gives both names a second bearer with an id of its own. The first name is also that of the
  // editor, 2001, so it still means u2001; the second could mean either of two colleagues and is
  // refused.
  for (const name of ['李敏', '赵秀英']) {
    const colleague = company.tables.users.find((user) => user['user_name'] === name);
    company.tables.users.push({ ...colleague, user_id: `${name}2` });
  }
  expect(await named('李敏')).toMatchObject({ data: { interested_customers: [{ maintainer_id: 'u2001' }] } });
  expect(await named('赵秀英')).toMatchObject({ ret: 1, msg: expect.stringContaining('多位') });
});

const story = { opCode: 'NONE', object_id: 'c1003' };
/**
 * Searches the current tables at each call and returns the stored row itself, not a copy.
 */
const findFollowUp = (id: string) =>
  company.tables.presell_visitors_back.find((row) => row['back_id'] === id);

test('an old copy does not reopen a finished follow-up, and a checked one can not be changed', async () => {
  const done = findFollowUp('b-visited');
  const moved = {
    opCode: 'UPDATE',
    back_id: 'b-visited',
    plan_back_time: '2031-05-05',
    back_status: '待跟进',
  };
  // The outdated change is dropped without an error, so that the rest of the document can still be
  // saved. A checked follow-up is treated more strictly below: both changing and deleting it
  // refuse the document.
  expect(await save({ interested_customers: [story], presell_visitors_back: [moved] })).toMatchObject({
    ret: 0,
  });
  expect(findFollowUp('b-visited')).toEqual(done);
  for (const opCode of ['UPDATE', 'DELETE']) {
    const sent = { ...findFollowUp('b-checked'), opCode, check_status: '待检查' };
    expect(await save({ interested_customers: [story], presell_visitors_back: [sent] })).toMatchObject({
      msg: expect.stringContaining('已检查'),
    });
  }
});

// Each row is refused for another reason: the follow-up is checked, the user has no right to it,
// or a colleague has reported the visit already.
test.each([
  ['b-checked', '1001', '该跟进已检查，不能修改'],
  ['b-visited', '3001', '您没有此权限'],
  ['b-visited', '2001', '王强已汇报该次跟进，您填写的内容未保存'],
])('a visit report does not overwrite %s for %s', async (backId, userNo, msg) => {
  const jsonData = JSON.stringify({ realBackTime: '2031-05-05', backContent: '电话', pics: '' });
  const before = { ...findFollowUp(backId) };
  expect(await ask(company, ApiEndpoints.Crm.UpdateVisit, { backId, jsonData }, userNo)).toMatchObject({
    msg,
  });
  expect(findFollowUp(backId)).toEqual(before);
});

test('a follow-up stays with who planned it, and has its checkers from the start', async () => {
  await save({ interested_customers: [anchor], presell_visitors_back: [plan] });
  // The date in `real_back_time` turns the plan into a finished visit. The user who sends it,
  // 3001, becomes the `backer`, while `owner_id` stays with u1001, who planned it.
  const done = { ...plan, opCode: 'UPDATE', real_back_time: '2031-05-06' };
  await save({ interested_customers: [anchor], presell_visitors_back: [done] }, '3001');
  expect(findFollowUp('new')).toMatchObject({
    owner_id: 'u1001',
    backer: '欧阳建国',
    back_status: '已跟进',
    check_status: '待检查',
    checker: '李敏',
    checker_id: 'u2001',
  });
});

// The number is how many follow-ups the server must add by itself, given what the document says.
test.each<[string, object, number]>([
  ['a day and no plan to move', {}, 1],
  ['no list of plans', { presell_visitors_back: undefined }, 0],
  ['a day that is past', { plan_back_time: '2020-01-01' }, 0],
  ['no day', { plan_back_time: '' }, 0],
  ['a day, but has an open plan', { object_id: 'c1003' }, 0],
])('the server plans for a customer sent with %s', async (_, sent, plans) => {
  const day = daysFromNow(3).slice(0, 10);
  const { presell_visitors_back = [], ...customer } = {
    ...renamed,
    // A customer who has bought, and has no open plan.
    object_id: 'c1021',
    plan_back_time: day,
    ...sent,
  } as Row & { presell_visitors_back?: [] };
  // Looks for the key and not for its value: the row with `presell_visitors_back: undefined` sends
  // no list at all, while the others send an empty one. The server plans only in the second case.
  const list = 'presell_visitors_back' in sent ? {} : { presell_visitors_back };
  const before = company.tables.presell_visitors_back.length;
  const { data } = await save({ interested_customers: [customer], ...list });
  expect(company.tables.presell_visitors_back).toHaveLength(before + plans);
  if (plans) expect(data!['interested_customers'][0]['plan_back_time']).toBe(`${day} 00:00:00`);
});
