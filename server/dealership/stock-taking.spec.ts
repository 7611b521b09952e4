/*
 * Checks how parts are chosen, counted and submitted, through the requests that a phone sends.
 * Each test starts from newly seeded companies and a document cut down to three lines, which the
 * helper `save` fills with counts on behalf of a user. Some tests change the document or the stock
 * directly to bring about a conflict, such as a later `modify_time`.
 */
import { beforeEach, expect, test } from 'vitest';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCompanies } from '../seed/companies';
import { ask } from './asking';
import type { Company, StockTaking } from './company';
import { takeOut } from './part-store';

const { Check } = ApiEndpoints.Part;
/**
 * A refused request has `ret` 1. Conflicts found while saving have `ret` 0 and an `errcode`
 * instead.
 */
const refused = { ret: 1 };
const [clerk, colleague, seller] = ['4009', '4014', '1001'];

let company: Company;
let document: StockTaking;

beforeEach(() => {
  [company] = seedCompanies(['http://north', 'http://south']);
  // Three parts of station 1, in a document that the colleague has made.
  document = company.stockTakings.at(-1)!;
  document.lines = document.lines.slice(0, 3);
});

const json = (value: object) => JSON.stringify(value);

/** Saves counts from a phone that has read the document when it had this `modifyTime`. */
function save(userNo: string, places: number[], changes: object = {}, modifyTime = document.modify_time) {
  // The stored line is sent back with a count added. `changes` come last, so they override the
  // other values in each line.
  const partCheckStockDetails = places.map((place) => ({
    ...document.lines[place],
    quantityFact: 5,
    checkStatus: 1,
    checkTime: '2026-12-23 10:00:00.000',
    ...changes,
  }));
  const parameter = json({ documentNo: document.documentNo, modifyTime, partCheckStockDetails });
  return ask<{ modifyTime: string }>(company, Check.CheckPartStock, { parameter }, userNo);
}

const counted = () => document.lines.map(({ checkUserNo }) => checkUserNo);

test('a user can save again after a lost answer, a colleague only after he has read the change', async () => {
  // This is the time that a phone would still hold if the answer to the first save were lost.
  const before = document.modify_time;
  await save(clerk, [0]);
  // The time is set by hand so that it differs from `before`, however quickly the saves follow
  // each other.
  document.modify_time = '2026-12-23 11:00:00';
  expect(await save(clerk, [0, 1], {}, before)).toMatchObject({ data: { modifier: 'u4009' } });
  document.modify_time = '2026-12-23 12:00:00';
  expect(await save(colleague, [2], {}, before)).toMatchObject({ ret: 0, errcode: 501 });
  expect(counted()).toEqual([clerk, clerk, undefined]);
  // A line that the colleague has only read keeps the name of whoever counted it.
  await save(colleague, [1, 2]);
  // The second line goes back with its stored time and quantity, so it is recognised as the
  // clerk's count.
  expect(counted()).toEqual([clerk, clerk, colleague]);
});

test('counts are not stored if the stock has changed since', async () => {
  const line = document.lines.find(({ quantityStock }) => quantityStock > 0)!;
  // One piece leaves the store after the document was made, so the `quantityStock` of the line is
  // now 1 too high.
  takeOut(company, line.stockId, 1);
  const place = document.lines.indexOf(line);
  const reply = await save(clerk, [0, 1, 2]);
  const data = [{ pcsDetailId: line.pcsDetailId, quantityStockNow: line.quantityStock - 1 }];
  expect(reply).toMatchObject({ ret: 0, errcode: 5, data });
  // One outdated line is enough to keep all three from being stored.
  expect(counted()).toEqual([undefined, undefined, undefined]);
  // Sending the present stock along with the count resolves the conflict.
  expect(await save(clerk, [place], { quantityStock: line.quantityStock - 1 })).not.toHaveProperty('errcode');
});

test.each([
  ["another station's parts", '3', {}],
  ["another document's line", '1', { pcsDetailId: 'PD-1' }],
  ['a count below 0', '1', { quantityFact: -1 }],
])('%s: not counted', async (_, stationId, changes) => {
  // The first case fails because the clerk may not count at station 3, the other two because of
  // the line that is sent.
  document.stationId = stationId;
  expect(await save(clerk, [0], changes)).toMatchObject(refused);
});

test('only its owner submits a document, completely counted, for a department of his, and once', async () => {
  const submit = (userNo: string, unitId = '101') => {
    const parameter = json({ documentNo: document.documentNo, unitId, remark: '' });
    return ask(company, Check.Submit, { parameter }, userNo);
  };
  // The third line stays uncounted, so the submission that follows must fail.
  await save(colleague, [0, 1]);
  expect(await submit(colleague)).toMatchObject({ msg: '当前盘存单存在未盘点的配件' });
  await save(colleague, [2]);
  expect(await submit(clerk)).toMatchObject({ msg: '只有制单人可以提交盘点单' });
  expect(await submit(colleague, '121')).toMatchObject({ msg: '您不能以该部门提交盘点单' });

  const before = company.approvals.length;
  const answer = await submit(colleague);
  expect(answer).toMatchObject({ data: { departmentName: '销售一部', status: 20, userId: 'u4014' } });
  // A repeated submission gets the same answer, but must not ask for a second approval.
  expect(await submit(colleague)).toEqual(answer);
  expect(company.approvals).toHaveLength(before + 1);
  expect(await save(colleague, [0])).toMatchObject({ errcode: 1, message: '盘点单已提交，不能再盘点' });
});

// The last value is the number of chosen parts, `refused`, or undefined if only their positions
// are checked. Without `checkNum`, all 250 parts of station 1 are taken. A period that ends before
// it begins has no outflows, so no part is left.
test.each([
  [{ stationId: '1', warehouseId: '2', checkNum: '4' }, clerk, 4],
  [{ stationId: '12', depositPosition: ' A-1-1，B-1-1', checkNum: 0 }, clerk, undefined],
  [{ stationId: '3' }, clerk, refused],
  [{ stationId: '1' }, colleague, 250],
  [{ stationId: '1', depositPosition: '没有' }, seller, refused],
  [{ stationId: '1', beginDate: '2026-12-31', endDate: '2020-01-01' }, clerk, refused],
  [{ stationId: '1', checkNum: '三' }, clerk, refused],
])('the range %j', async (range, userNo, expected) => {
  const reply = await ask(company, Check.GenPartCheckStocks, { checkRange: json(range) }, userNo);
  if (expected === refused) return expect(reply).toMatchObject(refused);
  const { lines } = company.stockTakings.at(-1)!;
  expect(reply).toMatchObject({ data: { status: 10, planCheckQuantity: expected ?? lines.length } });
  // Both positions must be found, although the range has a space before the first and a full-width
  // comma between them.
  const isMeant = ({ depositPosition }: (typeof lines)[0]) => ['A-1-1', 'B-1-1'].includes(depositPosition);
  if (expected === undefined) expect(lines.every(isMeant)).toBe(true);
});
