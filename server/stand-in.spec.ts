/*
 * Tests the server over HTTP, as a client would, and looks into its companies where a reply alone
 * doesn't prove enough. One server is started for all tests and reset before each, so a test can
 * change passwords, tables or faults without undoing it. `request` returns the raw response, `ask`
 * reads its JSON, and `logIn` posts the login form. Refusals are mostly judged by `ret` and `msg`,
 * since even a fault of the server arrives with status 200.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { PopedomCodes } from '../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import type { ReplyEnvelope } from '../src/domain/server/reply-envelope';
import type { Dealership } from './dealership/dealership';
import type { Row } from './dealership/tables';
import { freePorts, startStandIn, type StandIn } from './stand-in';

const phone = 'h5-spec';
const notLoggedIn = '您没有登录或会话已超时';
const wang = { userNo: '1001', password: 'truck1001' };
const li = { userNo: '2001', password: 'truck2001' };

let standIn: StandIn;
let north: Dealership;
let south: Dealership;

beforeAll(async () => {
  standIn = await startStandIn(freePorts);
  // Taken only once, so `reset` has to renew what these objects hold and must not replace them.
  [north, south] = standIn.dealerships;
});
beforeEach(() => standIn.reset());
afterAll(() => standIn.close());

interface Sent {
  query?: Record<string, string>;
  form?: Record<string, string> | FormData;
  headers?: Record<string, string>;
}

/**
 * `fetch` derives the content type from the body: `URLSearchParams` goes out URL-encoded,
 * `FormData` as multipart with its boundary. That's why callers don't set this header.
 */
function request({ company }: Dealership, path: string, { query = {}, form, headers }: Sent = {}) {
  // The application builds addresses this way too, so they may have a double slash.
  return fetch(`${company.record.serverUrl}/${path}?${new URLSearchParams(query)}`, {
    method: form ? 'POST' : 'GET',
    body: form && (form instanceof FormData ? form : new URLSearchParams(form)),
    headers,
  });
}

/**
 * The HTTP status isn't looked at, and `T` is only asserted, so each test has to check the data it
 * relies on.
 */
async function ask<T = unknown>(...parameters: Parameters<typeof request>): Promise<ReplyEnvelope<T>> {
  return (await (await request(...parameters)).json()) as ReplyEnvelope<T>;
}

/**
 * Returns the raw response, because some tests need its cookie. The phone must be admitted, or
 * `admitsAll` set; otherwise even the right password is refused.
 */
function logIn(dealership: Dealership, form: Record<string, string>, headers?: Record<string, string>) {
  return request(dealership, ApiEndpoints.User.Login, { form: { token: phone, ...form }, headers });
}

test('a phone is admitted by each company for itself', async () => {
  const isAudited = async (dealership: Dealership) =>
    (
      await ask<{ isAudited: boolean }>(dealership, ApiEndpoints.Auth.ValidateMobileKey, {
        form: { mobileKey: phone },
      })
    ).data?.isAudited;
  // `mobileKey` is the same value that `logIn` sends as `token`. Applying registers the phone but
  // doesn't admit it yet.
  const application = { applyUser: '王强', stationId: '1', applyDept: '销售一部', mobileKey: phone };
  await ask(north, ApiEndpoints.Auth.Apply, { form: { CertificationData: JSON.stringify(application) } });
  expect(await isAudited(north)).toBe(false);
  expect(await (await logIn(north, wang)).json()).toMatchObject({ ret: 1 });

  const admit = (headers?: Record<string, string>) =>
    fetch(`${standIn.gatewayUrl}/admin/admit`, { method: 'POST', headers });
  // A request with an `Origin`, as a web page would send it, must not admit the phone. The same
  // request without that header does.
  await admit({ Origin: 'http://localhost:4200' });
  expect(await isAudited(north)).toBe(false);
  await admit();
  expect(await isAudited(north)).toBe(true);
  expect(await isAudited(south)).toBe(false);
  expect(await (await logIn(north, wang)).json()).toMatchObject({ ret: 0, data: { userName: '王强' } });
});

test('a login is judged by its form, whoever the headers name', async () => {
  // Takes the phone's admission out of play, so that only the user and the password decide.
  north.company.admitsAll = true;
  const refused = await logIn(north, { ...wang, password: 'wrong' }, li);
  expect(await refused.json()).toMatchObject({ ret: 1, msg: '用户名或密码错误' });
  expect(refused.headers.get('set-cookie')).toBeNull();
  // The reverse case: wrong credentials in the headers don't spoil a correct form.
  const accepted = await logIn(north, wang, { ...li, password: 'wrong' });
  expect(await accepted.json()).toMatchObject({ ret: 0, data: { userName: '王强' } });
});

// An undefined station name marks a login that must be refused. `'null'` is a string here, because
// form fields carry only text.
test.each([
  ['own', { departmentId: '121', stationId: '12' }, '城东服务站'],
  ['own, by its station alone', { departmentId: 'null', stationId: '12' }, '城东服务站'],
  ['main, where none is named', {}, '总部展厅'],
  ["another user's", { departmentId: '102', stationId: '1,12,3' }, undefined],
  ["another user's, by its station alone", { stationId: '1,12,3' }, undefined],
  ["own, with another's stations", { departmentId: '121', stationId: '1,12,3' }, undefined],
])("a login is only for a unit of the user's: %s", async (_, unit, stationName) => {
  north.company.admitsAll = true;
  const reply = (await (await logIn(north, { ...wang, ...unit })).json()) as ReplyEnvelope<object>;
  expect(reply).toMatchObject(stationName ? { ret: 0, data: { stationName } } : { ret: 1 });
});

test('headers hold over the session cookie, and a session ends', async () => {
  north.company.admitsAll = true;
  // Keeps only `name=value`, the part that a client sends back; the attributes come after the
  // first semicolon.
  const cookie = (await logIn(north, wang)).headers.get('set-cookie')!.split(';')[0];
  // Gives the number of the user who now holds the push id, or the server's message if it refuses.
  const subscribe = async (headers: Record<string, string>) => {
    const form = { subscribed: 'true' };
    const { ret, msg } = await ask(north, ApiEndpoints.OA.RegisterJPushId, {
      form,
      headers: { cookie, jpushId: 'push', ...headers },
    });
    return ret ? msg : north.company.subscriptions.get('push');
  };
  expect(await subscribe({})).toBe('1001');
  expect(await subscribe(li)).toBe('2001');
  // Wrong headers must not fall back on the cookie, which is still valid at this point.
  expect(await subscribe({ ...li, password: 'wrong' })).toBe(notLoggedIn);

  // The earlier user's log-out arrives late and must not remove the id from its new user.
  await ask(north, ApiEndpoints.OA.RegisterJPushId, {
    form: { subscribed: 'false' },
    headers: { ...wang, jpushId: 'push' },
  });
  expect(north.company.subscriptions.get('push')).toBe('2001');

  // Without its session the cookie is worth nothing, although the client still sends it.
  north.company.sessions.clear();
  expect(await subscribe({})).toBe(notLoggedIn);
});

test('a password that no header can carry arrives encoded', async () => {
  // `fetch` throws on Chinese characters in a header, so the password can't be sent as it is. Its
  // `%` also shows up a server that decodes twice, because `100%` isn't valid encoding.
  north.company.staff[0].password = '卡车100%';
  const headers = { userNo: '1001', password: encodeURIComponent('卡车100%') };
  expect(await ask(north, ApiEndpoints.Crm.Init, { headers })).toMatchObject({ ret: 0 });
});

test('the manager holds every code, and unknown functions say so', async () => {
  north.company.admitsAll = true;
  const { data } = (await (await logIn(north, li)).json()) as ReplyEnvelope<{ popedomIds: string[] }>;
  // Checks two codes from different areas and allows others beside them.
  expect(data?.popedomIds).toEqual(
    expect.arrayContaining([PopedomCodes.Parts.CostDisplay, PopedomCodes.Crm.NewCustomer.Check]),
  );
  expect(await ask(north, '/no/such.action', { headers: li })).toMatchObject({
    ret: 1,
    msg: expect.stringContaining('/no/such.action'),
  });
});

test.each([
  ['/storage/emulated/0/DCIM/合同 A&B #1.txt', '合同 A&B #1.txt'],
  ['../../etc/passwd', 'passwd'],
  ['C:\\图片\\100%.txt', '100%.txt'],
  ['..', '..'],
])('a file sent as %j comes back by its stored name', async (sentName, ownName) => {
  // The same form is sent twice: first without a login, which must be refused, and then with one.
  const form = new FormData();
  form.append(sentName, new File(['内容'], sentName, { type: 'text/plain' }));
  expect(await ask(north, ApiEndpoints.File.uploadAttachment, { form })).toMatchObject({ msg: notLoggedIn });

  const reply = await ask<{ fileName: string }>(north, ApiEndpoints.File.uploadAttachment, {
    query: { userNo: '1001', mimeType: 'text/plain' },
    form,
    headers: wang,
  });
  // Seventeen digits and an underscore, 18 characters in all, precede the name. With them even
  // `..` is an ordinary file name, while folders in the sent name are dropped.
  const stored = reply.data!.fileName;
  expect(stored.slice(0, 18)).toMatch(/^\d{17}_$/);
  expect(stored.slice(18)).toBe(ownName);

  // In some paths the number of the record and the file's name aren't separated by a "/".
  const query = { fileName: ownName, filePath: `/upload/2026/${stored}` };
  for (const filePath of [query.filePath, `Uploads/HT10005${stored}`]) {
    const sent = { query: { ...query, filePath }, headers: wang };
    const file = await request(north, ApiEndpoints.File.getAttachment, sent);
    // The content is two Chinese characters, each three bytes long in UTF-8.
    expect(file.headers.get('content-length')).toBe('6');
    expect(await file.text()).toBe('内容');
  }
  // Files belong to one company, so the other one doesn't find the same path.
  expect(await ask(south, ApiEndpoints.File.getAttachment, { query, headers: wang })).toMatchObject({
    ret: 1,
  });
});

test('a refused request changes nothing, and one cut off fails on the way back', async () => {
  const subscribe = () =>
    ask(north, ApiEndpoints.OA.RegisterJPushId, {
      form: { subscribed: 'true' },
      headers: { ...wang, jpushId: 'push' },
    });
  // `refused` stops the request before it has any effect.
  north.faults.set({ kind: 'refused', times: 1 });
  await expect(subscribe()).rejects.toThrow();
  expect(north.company.subscriptions.size).toBe(0);

  // `cut off` lets the request take effect and loses only the reply, so the client sees a failure
  // although the id is stored. The fault counts for one request, which is why the next one
  // succeeds.
  north.faults.set({ kind: 'cut off', times: 1 });
  await expect(subscribe()).rejects.toThrow();
  expect(north.company.subscriptions.size).toBe(1);
  expect(await subscribe()).toMatchObject({ ret: 0 });
});

const save = (customer: object, others: object, headers = wang) =>
  ask(north, ApiEndpoints.Crm.SaveInterestedCustomer, {
    form: { jsonData: JSON.stringify({ interested_customers: [customer], ...others }) },
    headers,
  });

test('a planned follow-up stands on its day, and only on that of whoever planned it', async () => {
  // The seeded plans reach only eight days ahead, so none of them should fall on this distant day.
  // It is sent without a time and must still lie between the first and the last second of the
  // condition.
  const plan = { opCode: 'CREATE', back_id: 'new', plan_back_time: '2031-05-05' };
  await save({ opCode: 'NONE', object_id: 'c1000' }, { presell_visitors_back: [plan] });
  const planned = async (headers: Record<string, string>) => {
    const condition = {
      plan_back_time__gte: '2031-05-05 00:00:00',
      plan_back_time__lte: '2031-05-05 23:59:59',
    };
    const form = { jsonData: JSON.stringify(condition) };
    return (await ask<unknown[]>(north, ApiEndpoints.Crm.MyCalendar, { form, headers })).data;
  };
  expect(await planned(wang)).toMatchObject([{ back_id: 'new' }]);
  // The manager doesn't see it either, although he holds more rights.
  expect(await planned(li)).toEqual([]);
});

test('checks are only for whoever may do them', async () => {
  const summary = (type: number, headers: Record<string, string>) =>
    ask(north, ApiEndpoints.Crm.VisitSummary, { form: { jsonData: JSON.stringify({ type }) }, headers });
  // The same request differs only in its user, so the refusal comes from missing rights and not
  // from its shape.
  expect(await summary(7, wang)).toMatchObject({ ret: 1 });
  expect(await summary(7, li)).toMatchObject({ ret: 0 });
});

test('the schedule and the customer list judge a customer by the same lead', async () => {
  const { presell_visitors } = north.company.tables;
  const lead = presell_visitors.find((row) => row['visitor_id'] === 'c1000')!;
  // A lost copy of the lead, placed after it in the table, must not count as the current one. The
  // test tells them apart by level, so the seeded level must not be `C`.
  presell_visitors.push({ ...lead, visitor_no: 'lost', intent_level: 'C', visit_result: 20 });
  const condition = JSON.stringify({ object_id: 'c1000' });
  const customers = await ask(north, ApiEndpoints.Crm.MyCustomers, {
    query: { filter: condition },
    headers: wang,
  });
  expect(customers.data).toMatchObject([{ intent_level: lead['intent_level'] }]);
  const schedule = await ask<Row[]>(north, ApiEndpoints.Crm.MyCalendar, { headers: wang });
  const levels = schedule
    .data!.filter((row) => row['object_id'] === 'c1000')
    .map((row) => row['intent_level']);
  // Sets are compared because the customer can have several rows. A schedule without the customer
  // would fail as well.
  expect(new Set(levels)).toEqual(new Set([lead['intent_level']]));
});

test('a contract is for own customers who are counterparties, also for a first one', async () => {
  // A large page, so that the customer looked for isn't left for a later one.
  const sent = { query: { pageSize: '100' }, headers: wang };
  const { data } = await ask<Row[]>(north, ApiEndpoints.Contract.GetSignedCustomers, sent);
  const offered = data!.map((row) => row['object_id']);
  // The seed makes c1004 a counterparty without a sale, because 4 % 16 is 4, and gives it to the
  // first salesperson.
  expect(offered).toContain('c1004');
  const signed = north.company.tables.vehicle_sale_contracts.map((row) => row['customer_id']);
  expect(signed).not.toContain('c1004');
  // c1020 belongs to a colleague, and c1000 is no counterparty.
  expect(offered).not.toContain('c1020');
  expect(offered).not.toContain('c1000');
});

// The JSON is well-formed but has the wrong shape, such as a null row, a text in place of a list
// or the name of an inherited property as the type. The last case is an avatar at a foreign
// address.
test.each<[string, Record<string, string>]>([
  [ApiEndpoints.Crm.BatchAbandonMaintainer, { jsonData: '{"interested_customers":[null]}' }],
  [ApiEndpoints.Crm.BatchAbandonMaintainer, { jsonData: '{"interested_customers":"c1000"}' }],
  [ApiEndpoints.Crm.VisitSummary, { jsonData: '{"type":"constructor"}' }],
  [ApiEndpoints.Crm.VisitSummary, { jsonData: '{"type":1,"condition":[1]}' }],
  [ApiEndpoints.Crm.MyCustomers, { filter: '{"object_name":{"toString":1}}' }],
  [ApiEndpoints.Auth.Apply, { CertificationData: 'null' }],
  [ApiEndpoints.User.UpdateAvatar, { avatarUrl: 'https://example.com/me.png' }],
])('%s refuses %o with a reason', async (path, form) => {
  const { ret, msg } = await ask(north, path, { form, headers: li });
  expect(ret).toBe(1);
  // The message must be neither empty nor the general one for a fault of the server, which
  // contains `出错`.
  expect(msg).not.toMatch(/^$|出错/);
});

test('a fault of the server itself is told to the user, and to the console', async () => {
  // The spy also keeps the expected error out of the test's output.
  const console = vi.spyOn(globalThis.console, 'error').mockImplementation(() => undefined);
  // Provokes a `TypeError` while the contacts are read; the next reset has to bring the table
  // back.
  north.company.tables.users = undefined!;
  const headers = { ...wang, Origin: 'http://localhost:8100' };
  const reply = await request(north, ApiEndpoints.Contact.Query, { headers });
  expect(reply.status).toBe(200);
  // Without this header, a page in a browser can't read the refusal.
  expect(reply.headers.get('access-control-allow-origin')).toBe(headers.Origin);
  expect(await reply.json()).toMatchObject({ ret: 1, msg: expect.stringContaining('出错') });
  expect(console).toHaveBeenCalledWith(expect.stringContaining('getContacts'), expect.any(TypeError));
  console.mockRestore();
});

test('what is sent is remembered only for those who ask for it', async () => {
  // Whether the login succeeds doesn't matter here, only that a request arrives.
  await logIn(north, wang);
  expect(north.requests).toEqual([]);
  standIn.keepRequests();
  await logIn(north, wang);
  expect(north.requests).toHaveLength(1);
});
