/*
 * Plays the approval of documents through the dealership's endpoints, against companies seeded
 * anew for each test. Most tests file a payment request as the seller, pass it to the manager and
 * then the accountant, and read the result back from the lists, the detail or the history. The
 * company object is the state that they share with the server code, so some tests also look into
 * it or change it directly. The later tests turn to payment requests: which amounts are still open
 * and which input is refused.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import type { ReplyEnvelope } from '../../src/domain/server/reply-envelope';
import { seedCompanies } from '../seed/companies';
import { submit } from './approval-store';
import type { Company } from './company';
import { createDealership } from './dealership';
import type { Row } from './tables';

const { Approval } = ApiEndpoints.Office;
const { ListDocumentEntry, SubmitRequest } = ApiEndpoints.Finance.PaymentRequest;
/**
 * These are user numbers, as the login headers carry them. The store works with user ids instead,
 * such as u1001 for the seller.
 */
const [seller, manager, accountant] = ['1001', '2001', '3001'];

let company: Company;
// Requests change the company in place, so without new seeds the documents and open amounts of one
// test would reach the next.
beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
});

/**
 * Builds a new app for each request. What has to last from one request to the next must therefore
 * be kept in the company. Every parameter is sent as text, so objects have to be turned into JSON
 * before they come here.
 */
function request(userNo: string, path: string, params: Record<string, unknown> = {}) {
  const { app } = createDealership(company);
  const entries = Object.entries(params).map(([name, value]) => [name, String(value)]);
  return app.request(path, {
    method: 'POST',
    headers: { userNo, password: `truck${userNo}` },
    body: new URLSearchParams(entries),
  });
}

/**
 * A refusal also arrives with HTTP status 200. Whether the request was accepted shows only in
 * `ret` in the body.
 */
async function ask<Data = Row[]>(...parameters: Parameters<typeof request>) {
  const response = await request(...parameters);
  expect(response.status).toBe(200);
  return (await response.json()) as ReplyEnvelope<Data>;
}

const refused = { ret: 1, msg: expect.any(String) };
const accepted = { ret: 0 };

const payment = {
  objectId: 'r100',
  requestType: '60',
  detailType: '12',
  requestAmount: 500,
  arapTime: '2026-12-31',
  remark: '配件预付款',
};
/**
 * JSON.stringify leaves out properties that are undefined, so a change such as `requestType:
 * undefined` removes the field from the valid payment.
 */
const file = (changes: object = {}, userNo = seller) =>
  ask(userNo, SubmitRequest, { jsonData: JSON.stringify({ ...payment, ...changes }) });

const numbersOf = async (userNo: string, path: string, criteria: object = {}) =>
  (await ask(userNo, path, { searchCriteria: JSON.stringify(criteria) })).data!.map(
    (row) => row['documentNo'],
  );

test('a request goes from one approver to the next, and each decides once', async () => {
  const { documentId, documentNo, moduleId } = (await file()).data![0];
  const approve = (userNo: string, agree = true, comment = '') =>
    ask(userNo, Approval.Approve, { documentId, agree, comment, pics: '', fileUrls: '' });
  const status = async () =>
    (await ask<Row>(seller, Approval.Detail, { moduleId, documentNo })).data!['status'];

  // Filing submits the request at once: its steps are now 20 by the seller and 30 for the manager,
  // while the record itself has status 20.
  expect(await status()).toBe(20);
  expect(await numbersOf(accountant, Approval.Approving)).not.toContain(documentNo);
  // The accountant is a later approver, but has no step before the manager agrees. The seller
  // takes part as the submitter and still can't decide.
  expect(await approve(accountant)).toMatchObject(refused);
  expect(await approve(seller)).toMatchObject(refused);

  expect(await approve(manager, true, '同意付款')).toMatchObject(accepted);
  // The manager's waiting step has become 50 and a new one waits for the accountant, so the record
  // has status 30 and not yet 50.
  expect(await status()).toBe(30);
  expect(await numbersOf(manager, Approval.Approving)).not.toContain(documentNo);
  expect(await numbersOf(seller, Approval.MyApproving)).toContain(documentNo);
  // The manager repeats her decision because the answer was lost. Then she changes her mind, too late.
  expect(await approve(manager, true, '同意付款')).toMatchObject(accepted);
  // This decision differs from the stored one in `agree` and in the comment, so it isn't taken for
  // a repetition.
  expect(await approve(manager, false)).toMatchObject(refused);

  expect(await approve(accountant)).toMatchObject(accepted);
  expect(await status()).toBe(50);
  // Both lists start with the latest document, so the one decided just now must stand before the
  // seeded ones.
  expect((await numbersOf(seller, Approval.MyApproved))[0]).toBe(documentNo);
  expect((await numbersOf(manager, Approval.Approved))[0]).toBe(documentNo);
  const { data } = await ask(seller, Approval.History, { moduleId, documentId });
  // toMatchObject compares the length of arrays too, so this also proves that no waiting step is
  // left after the last decision.
  expect(data).toMatchObject([
    { status: 20, approverNo: seller, approverName: '王强' },
    { status: 50, approverNo: manager, remark: '同意付款', holdingTime: null },
    { status: 50, approverNo: accountant },
  ]);
});

test('a refused document submitted again is still the same one', async () => {
  const { documentId, documentNo } = (await file()).data![0];
  const document = company.approvals.find((other) => other.documentNo === documentNo)!;
  const again = () => submit(company, document.kind, document.documentNo, 'u1001');
  expect(again()).toBe(document);
  // The second submission found status 20 and returned the known document, without adding another
  // pair of steps.
  expect(document.steps).toHaveLength(2);

  await ask(manager, Approval.Approve, { documentId, agree: false });
  // A refused document counts as finished for its submitter, although it can be submitted again.
  expect(await numbersOf(seller, Approval.MyApproved)).toContain(documentNo);
  expect(again()).toBe(document);
  // The refusal took the place of the waiting step, and the new submission added 20 and 30 behind
  // it.
  expect(document.steps.map(({ status }) => status)).toEqual([20, 5, 20, 30]);
  // Approvers are counted from the latest submission: with steps 20, 5, 20, 50 that is 4 - 1 - 2 =
  // 1 decision, so the approver at index 1, the accountant, comes next. Counted from the first
  // submission it would be 3, and the request would end as agreed.
  await ask(manager, Approval.Approve, { documentId, agree: true });
  expect(await numbersOf(accountant, Approval.Approving)).toContain(documentNo);
});

test('only submitter and approvers read a document, with the record behind it', async () => {
  const kinds = { 355520: 'CL2600000052', 102025: 'BG2600000007', 101003: 'CG2600000026' };
  for (const [moduleId, documentNo] of Object.entries(kinds)) {
    const { documentId, steps } = company.approvals.find((other) => other.documentNo === documentNo)!;
    // The first step is the submission, so this makes the seller the submitter, whoever it was in
    // the seeds.
    steps[0].userId = 'u1001';
    for (const [userNo, answer] of [
      [manager, accepted],
      [seller, accepted],
      [accountant, refused],
    ] as const) {
      expect(await ask(userNo, Approval.Detail, { moduleId, documentNo })).toMatchObject(answer);
      expect(await ask(userNo, Approval.History, { moduleId, documentId })).toMatchObject(answer);
      // The order behind a purchase document has an endpoint of its own, which must keep to the
      // same readers.
      if (moduleId === '101003')
        expect(await ask(userNo, ApiEndpoints.Purchase.GetOrderReference, { documentNo })).toMatchObject(
          answer,
        );
    }
  }
});

test('a revoked document leaves the inbox, and only an agreed one is voided', async () => {
  const { documentId, documentNo, moduleId } = (await file()).data![0];
  const command = { moduleId, documentNo };
  expect(await ask(manager, Approval.RevokeRecord, command)).toMatchObject(refused);
  // The request has status 20, and voiding needs 50.
  expect(await ask(seller, Approval.ForbidRecord, command)).toMatchObject(refused);
  expect(await ask(seller, Approval.RevokeRecord, command)).toMatchObject(accepted);
  expect(await numbersOf(manager, Approval.Approving)).not.toContain(documentNo);
  // Revoking removed the waiting step, so there is nothing left for the manager to decide.
  expect(await ask(manager, Approval.Approve, { documentId, agree: true })).toMatchObject(refused);
  // The seller repeats the request because the answer was lost.
  expect(await ask(seller, Approval.RevokeRecord, command)).toMatchObject(accepted);
  // The record does have the wanted status, but the seller gave it. Only the same user's
  // repetition is accepted.
  expect(await ask(manager, Approval.RevokeRecord, command)).toMatchObject(refused);
});

test('lists are narrowed down by kind, number and submitter', async () => {
  // A form sends its unused fields as empty text, which must not narrow the list.
  const all = await numbersOf(manager, Approval.Approving, { moduleId: '', submitUser: '', documentNo: '' });
  expect(all.length).toBeGreaterThan(10);
  expect(await numbersOf(manager, Approval.Approving, { moduleId: '355520' })).toEqual(['CL2600000052']);
  // Part of a number is enough, whereas the kind above has to match as a whole.
  expect(await numbersOf(manager, Approval.Approving, { documentNo: '0118' })).toEqual(['TY2600000118']);
  const own = await numbersOf(manager, Approval.Approving, { submitUser: '王' });
  expect(own.length).toBeGreaterThan(0);
  expect(own.length).toBeLessThan(all.length);

  const pageOf = async (pageNo: number) => (await ask(manager, Approval.Approved, { pageNo })).data!;
  expect(await pageOf(1)).toHaveLength(20);
  expect((await pageOf(2)).length).toBeGreaterThan(0);
  // A page beyond the end is an empty list, not a refusal.
  expect(await pageOf(9)).toEqual([]);
});

const openEntries = async (filter: object) =>
  (await ask(seller, ListDocumentEntry, { filter: JSON.stringify(filter) })).data!;

test('an amount that a request pays can not be requested again, until the request is refused', async () => {
  const [entry] = await openEntries({ objectId: 'r100', keyword: 'YW2600000200' });
  expect(entry).toMatchObject({ left_real: 100.1, amount_type: 80 });
  // In a sent entry, `left_real` is the amount to be paid now, not what is open. The request's
  // total has to agree with it.
  const pay = (left_real: number) =>
    file({ requestType: undefined, chargeDetail: [{ ...entry, left_real }], requestAmount: left_real });
  // One cent more than the open 100.1 is too much.
  expect(await pay(100.11)).toMatchObject(refused);
  const chargeDetail = [{ ...entry, left_real: 60 }];
  // The entry pays 60 but the request asks for 61, so the two don't agree.
  expect(await file({ requestType: undefined, chargeDetail, requestAmount: 61 })).toMatchObject(refused);
  const { documentId, documentNo, moduleId } = (await pay(60)).data![0];
  // No type was sent: 80 is the `amount_type` of the entry that is paid.
  expect((await ask<Row>(manager, Approval.Detail, { moduleId, documentNo })).data).toMatchObject({
    requestType: 80,
    userName: '王强',
    chargeDetail: [
      { documentType: entry['document_type'], documentNoEntry: 'YW2600000200', requestAmount: 60 },
    ],
  });
  const left = async () => (await openEntries({ objectId: 'r100', keyword: 'YW2600000200' }))[0]['left_real'];
  // In floating point, 100.1 - 60 gives 40.099999999999994, and toBe compares exactly, so the open
  // amount has to be rounded to the cent.
  expect(await left()).toBe(40.1);
  expect(await pay(40.2)).toMatchObject(refused);
  await ask(manager, Approval.Approve, { documentId, agree: false });
  // The refused request no longer holds its 60, so 40.1 becomes 100.1 again.
  expect(await left()).toBe(100.1);
});

test('open business documents are those of the payee, the station and the type', async () => {
  expect(await openEntries({ objectId: 'r100', stationId: '', amountType: '' })).toHaveLength(20);
  expect(await openEntries({ objectId: 'r101' })).toHaveLength(3);
  const some = await openEntries({ objectId: 'r100', stationId: '12', amountType: 80 });
  expect(some.length).toBeGreaterThan(0);
  expect(new Set(some.map((entry) => `${entry['station_id']} ${entry['amount_type']}`))).toEqual(
    new Set(['12 80']),
  );
});

// Unlike a decision or a revocation, a new request carries nothing by which a repetition could be
// known, so each call files another document.
test('a request that is sent twice pays twice', async () => {
  const [first] = (await file()).data!;
  expect((await file()).data![0]['documentNo']).not.toBe(first['documentNo']);
});

test.each([
  ['an amount of 0', { requestAmount: 0 }],
  ['an amount below 0', { requestAmount: -5 }],
  ['a word as its amount', { requestAmount: '五百' }],
  ['an unknown payee', { objectId: 'nobody' }],
  ['no type', { requestType: undefined }],
  ["another type's detail", { detailType: '31' }],
  ['no reason', { remark: ' ' }],
  ['an impossible date', { arapTime: '2026-02-31' }],
  ["another payee's document", { chargeDetail: [{ entry_id: 'e126', left_real: 1 }] }],
  [
    'one document twice',
    {
      chargeDetail: [
        { entry_id: 'e100', left_real: 1 },
        { entry_id: 'e100', left_real: 1 },
      ],
    },
  ],
])('a payment request with %s is refused', async (_, changes) => {
  // Comparing the count shows that a refusal comes before anything is stored, not halfway through.
  const before = company.approvals.length;
  expect(await file(changes)).toMatchObject(refused);
  expect(company.approvals).toHaveLength(before);
});

test("a document's file is found by its number and name", async () => {
  // The answer is the file itself and not an envelope, so `ask`, which reads JSON, can't be used.
  const response = await request(manager, ApiEndpoints.File.getAttachment, {
    filePath: 'Uploads/CL2600000052发票.png',
    fileName: '发票.png',
  });
  expect(response.headers.get('content-type')).toBe('image/png');
});
