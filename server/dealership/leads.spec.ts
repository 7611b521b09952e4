/*
 * Tests how leads, follow-ups and customers change together, by sending requests to a newly seeded
 * company before looking at replies or tables. Requests without a user number go out as the
 * default user of `ask`; others name a colleague to test what he may see or do. Steps within a
 * test build on each other, so their order matters.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company } from './company';
import { createDealership } from './dealership';
import type { Row } from './tables';
import { daysFromNow } from './times';

const { Crm } = ApiEndpoints;

let company: Company;
beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
});

/**
 * Sends the customer along unchanged, because leads and follow-ups are saved as part of a
 * customer's record.
 */
const save = (customerId: string, changes: object) => {
  const jsonData = JSON.stringify({
    interested_customers: [{ opCode: 'NONE', object_id: customerId }],
    ...changes,
  });
  return ask<Record<string, Row[]>>(company, Crm.SaveInterestedCustomer, { jsonData });
};
const leads = (filter: object, more = {}, userNo?: string) =>
  ask<Row[]>(company, Crm.Clues, { filter: JSON.stringify(filter), ...more }, userNo);
const plansOf = async (saleClueId: string) =>
  (await ask<Row[]>(company, Crm.SaleClueBackByCule, { saleClueId })).data!;
/**
 * Reads the table itself, past the rules about who may see a lead, and so also shows columns as
 * they are stored.
 */
const lead = (visitorNo: string) =>
  company.tables.presell_visitors.find((row) => row['visitor_no'] === visitorNo)!;
const day = daysFromNow(9).slice(0, 10);

test('a lead, its plan, what was done and the next plan stay together', async () => {
  const plan = { opCode: 'CREATE', back_id: 'p1', plan_back_time: day };
  const record = {
    opCode: 'CREATE',
    visitor_no: 'new',
    intent_level: 'A',
    plan_back_time: day,
    visit_result: 10,
  };
  await save('c1007', { presell_visitors: [record], presell_visitors_back: [plan] });
  // The 10 that was sent is dropped, since only a contract marks a lead as won. The day gets a
  // time of midnight.
  expect(lead('new')).toMatchObject({
    seller: '王强',
    visit_result: null,
    plan_back_time: `${day} 00:00:00`,
  });

  // Neither follow-up names a lead. `p1` was linked to "new" by the first save, and `p2` takes
  // over that lead because `p1` has now taken place.
  const done = { opCode: 'UPDATE', back_id: 'p1', real_back_time: daysFromNow(0) };
  const next = { opCode: 'CREATE', back_id: 'p2', plan_back_time: daysFromNow(20) };
  await save('c1007', { presell_visitors_back: [done, next] });
  expect(await plansOf('new')).toEqual([
    expect.objectContaining({ backId: 'p2', beforeBackIntentLevel: 'A', visitorName: '黄秀英' }),
    expect.objectContaining({ backId: 'p1', backIntentLevel: 'A' }),
  ]);
  // With `p1` done, `p2` is the next open plan, so its time moves into the lead.
  expect(lead('new')['plan_back_time']).toBe(next.plan_back_time);

  // The deletion leaves `p2` open with a lead that is gone. Such a plan is free to move, so the
  // next save links it to the lead sent with it.
  await save('c1007', { presell_visitors: [{ opCode: 'DELETE', visitor_no: 'new' }] });
  const moved = { ...next, opCode: 'UPDATE' };
  const another = { ...record, visitor_no: 'another' };
  await save('c1007', { presell_visitors: [another], presell_visitors_back: [moved] });
  expect(await plansOf('another')).toEqual([expect.objectContaining({ backId: 'p2' })]);
});

test('won and lost leads stay as they are, and the same loss may come twice', async () => {
  const loss = {
    opCode: 'UPDATE',
    visitor_no: 'x1000',
    visit_result: '20',
    reason: '价格',
    self_opinion: '太贵',
  };
  expect(await save('c1000', { presell_visitors: [loss] })).toMatchObject({ ret: 0 });
  // The stored 20 equals the sent "20" as a text, and reason and opinion match too, so the repeat
  // is ignored and not refused.
  expect(await save('c1000', { presell_visitors: [loss] })).toMatchObject({ ret: 0 });
  // An empty result would open the lost lead again, so this is no repeat and is refused.
  const again = { ...loss, visit_result: '' };
  expect(await save('c1000', { presell_visitors: [again] })).toMatchObject({
    ret: 1,
    msg: '成交和战败的线索不能修改',
  });
  // 50 needs no reason, unlike 20. It is refused here only because the lead has already ended,
  // while the open lead below accepts it.
  const end = { saleClueId: 'x1000', visitResult: '50' };
  expect(await ask(company, Crm.UpdateClueResult, end)).toMatchObject({ ret: 1 });
  expect(await ask(company, Crm.UpdateClueResult, { ...end, saleClueId: 'x1009-1' })).toMatchObject({
    ret: 0,
  });
});

test('a lead is ended, planned for and deleted by its own people, and a won one never deleted', async () => {
  const refused = { ret: 1, msg: '您没有此权限' };
  const end = { saleClueId: 'x1009-1', visitResult: '50' };
  expect(await ask(company, Crm.UpdateClueResult, end, '3001')).toMatchObject(refused);
  const jsonData = JSON.stringify({ visitorNo: 'x1009-1', planBackTime: day });
  // The plan itself is valid, so the refusal comes from the user's rights, which are checked
  // before the plan is read.
  expect(await ask(company, Crm.AddClueBack, { ...end, jsonData }, '3001')).toMatchObject(refused);
  const remove = (visitor_no: unknown, object_id: unknown, userNo: string) => {
    const presell_visitors = [{ opCode: 'DELETE', visitor_no }];
    const sent = { interested_customers: [{ opCode: 'NONE', object_id }], presell_visitors };
    return ask(company, Crm.SaveInterestedCustomer, { jsonData: JSON.stringify(sent) }, userNo);
  };
  expect(await remove('x1009-1', 'c1009', '3001')).toMatchObject(refused);
  const won = company.tables.presell_visitors.find((lead) => lead['visit_result'] === 10)!;
  // User 2001 sees every lead, as the next test shows, so it is the won result that stops the
  // deletion.
  expect(await remove(won['visitor_no'], won['visitor_id'], '2001')).toMatchObject({
    ret: 1,
    msg: '已成交的线索不能删除',
  });
});

test('lists hold what the user may see, by known conditions', async () => {
  const own = await leads({ user_name: '王强', visit_result__isnull: true }, { page: '1', perPage: '100' });
  expect(own.data!.every((row) => !row['visit_result'])).toBe(true);
  // Without `page` the whole list comes in one reply, not cut at 100 rows.
  const all = await leads({}, { sort: 'intent_level desc' });
  expect(all.totalSize).toBeGreaterThan(100);
  expect((await leads({}, {}, '2001')).totalSize).toBe(company.tables.presell_visitors.length);
  expect((await leads({ object_id: 'c1003' })).totalSize).toBe(4);
  expect(await leads({ password: '1' })).toMatchObject({ ret: 1 });
  // Rows do have a `mobile`, but sorting is limited to a fixed list of columns without it.
  expect(await leads({}, { sort: 'mobile asc' })).toMatchObject({ ret: 1 });
});

test('a plan is stored as often as it is sent, and pictures load without a login', async () => {
  const jsonData = JSON.stringify({ visitorNo: 'x1012-1', planBackTime: day, BackIntentLevel: 'H' });
  const plan = { saleClueId: 'x1012-1', jsonData };
  await ask(company, Crm.AddClueBack, plan);
  // `BackIntentLevel` is stored as the level before the follow-up, and is shown as
  // `backIntentLevel` until one from the follow-up itself exists.
  expect(await plansOf('x1012-1')).toMatchObject([{ backIntentLevel: 'H', planBackTime: `${day} 00:00:00` }]);
  // Each request makes a new `back_id`, so the same plan sent again becomes a second row.
  await ask(company, Crm.AddClueBack, plan);
  expect(await plansOf('x1012-1')).toHaveLength(2);

  const [{ pics }] = await plansOf('x1008');
  const [address] = String(pics).split(',');
  const { app } = createDealership(company);
  // The request carries no login. The "-avatar" ending is cut off before the key is compared, so
  // it finds the same picture.
  const picture = await app.request(`${address}-avatar`);
  expect(picture.headers.get('Content-Type')).toBe('image/png');
  // The address holds a key made from the stored name, never the name with its 17 digits.
  expect(address).not.toContain('20260301093000000');
});
