/*
 * Tests the counting of a document together with the real `StockTakings`; just the server and the
 * session are replaced. A count goes from the shown lines to the working copy on confirming, and
 * to the stored document on saving, and the tests compare these three places. Each test gives
 * `open` the answers of the server, and `sent` collects what was posted.
 */
import { TestBed } from '@angular/core/testing';
import type { LoginUser } from '@app/domain/account/login-user';
import { allLines } from '@app/domain/stock-taking/line-query';
import { linesOf, readLines, type PartCheckStockDetail } from '@app/domain/stock-taking/part-check-stock';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';
import { generalFailure } from '@app/domain/server/wire';
import { Api } from '../server/api';
import { Reply } from '../server/reply';
import { Session } from '../session/session';
import { Counting } from './counting';
import { StockTakings } from './stock-takings';

const user = { userNo: '4001', extend: { userId: 'u4001', userName: '赵磊' } } as LoginUser;

/** A document of three lines with a stock of 10 each, the last of them counted already. */
function open(reply: () => ReplyEnvelope & { errcode?: number; message?: string }) {
  const sent: { modifyTime: string; partCheckStockDetails: PartCheckStockDetail[] }[] = [];
  const post = async (_: string, { parameter }: { parameter: string }) => {
    // Recorded before the answer is made, so an answer that reads `sent.length` sees 1 during the
    // first save.
    sent.push(JSON.parse(parameter));
    return new Reply(reply());
  };
  TestBed.configureTestingModule({
    providers: [
      Counting,
      { provide: Api, useValue: { post } },
      { provide: Session, useValue: { user: () => user, owner: () => 'HD001 4001' } },
    ],
  });
  const stockTakings = TestBed.inject(StockTakings);
  const rows = [
    { pcsDetailId: 1, depositPosition: 'A1', quantityStock: 10, cost: 2, quantityFact: 0 },
    { pcsDetailId: 2, depositPosition: 'A2', quantityStock: 10, cost: 2, quantityFact: 0 },
    { pcsDetailId: 3, depositPosition: 'A3', quantityStock: 10, cost: 2, checkStatus: 1, quantityFact: 10 },
  ];
  stockTakings.open({ documentNo: 'PD1', modifyTime: 't0', partCheckStockDetails: readLines(rows) });
  const counting = TestBed.inject(Counting);
  // The order matters: `begin` needs an opened document, and `show` takes its lines from the copy
  // that `begin` fills. `show` also selects the first line, so a test can count at once.
  counting.begin();
  counting.show(allLines);
  // A function, since each change puts a new record in place of the opened one.
  const stored = () => stockTakings.opened()!;
  return { counting, stored, stockTakings, sent };
}

const facts = (lines: readonly PartCheckStockDetail[]) => lines.map(({ quantityFact }) => quantityFact);

test('a count of 0 stays when its line is tapped again', () => {
  const { counting } = open(() => ({}));
  const [, , counted] = counting.lines();
  counting.select(counted);
  expect(counting.selected()!.quantityCurrent).toBe(10);
  counting.count(0);
  // Leaving the line and coming back runs `select` on it again. The typed 0 has to win there over
  // the stored `quantityFact` of 10.
  counting.select(counting.lines()[0]);
  counting.select(counting.lines()[2]);
  expect(counting.selected()!.quantityCurrent).toBe(0);
});

test('a count belongs to its line, even if another line is selected when it is confirmed', () => {
  const { counting } = open(() => ({}));
  counting.count(12);
  const line = counting.selected()!;
  // Now only the line at A2 is shown and selected. The typed 12 survives just in the record that
  // was taken before, which is why `confirm` gets it as an argument.
  counting.show({ ...allLines, position: 'A2' });
  counting.confirm('多发', line);
  expect(facts(linesOf(counting.stockTaking()))).toEqual([12, 0, 10]);
});

test('a confirmed count changes the totals at once, but the document only when it is saved', async () => {
  const { counting, stored, sent } = open(() => ({ ret: 0, data: { modifyTime: `t${sent.length}` } }));
  counting.count(12);
  counting.confirm('多发');
  // 12 counted against a stock of 10 is 2 too many, at a cost of 2 each: 4.
  expect(counting.stockTaking()).toMatchObject({ checkQuantity: 2, profitAmount: 4 });
  expect(facts(linesOf(stored()))).toEqual([0, 0, 10]);
  expect(counting.wouldLoseCounts()).toBe(true);

  await counting.save();
  expect(stored()).toMatchObject({ checkQuantity: 2, profitAmount: 4, pcsPrice: 4, modifyTime: 't1' });
  expect(counting.wouldLoseCounts()).toBe(false);
  counting.selectNext();
  counting.confirm('丢失');
  await counting.save();
  // The second save has to carry the time that the first one returned, so the copy must take over
  // the stored document after saving.
  expect(sent.map(({ modifyTime }) => modifyTime)).toEqual(['t0', 't1']);
  expect(sent.map((document) => facts(document.partCheckStockDetails))).toEqual([
    [12, 10],
    [12, 0, 10],
  ]);
});

test('changed stock is taken over everywhere, and the counts still have to be saved', async () => {
  const changes = [{ pcsDetailId: 1, quantityStockNow: '0' }];
  // The first save is answered with changed stock, the second one succeeds.
  const { counting, stored, sent } = open(() =>
    sent.length > 1 ? { ret: 0 } : { ret: 0, errcode: 5, data: changes },
  );
  counting.count(10);
  counting.confirm(null);
  await counting.save();
  const marked = { quantityStock: 0, quantityStockNow: 0, flag: 1 };
  for (const lines of [counting.lines(), linesOf(counting.stockTaking()), linesOf(stored())]) {
    expect(lines.map(({ flag }) => flag ?? 0)).toEqual([1, 0, 0]);
    expect(lines[0]).toMatchObject(marked);
  }
  // The count of 10 now stands against a stock of 0, so the surplus is 10 at a cost of 2.
  expect(counting.stockTaking().profitAmount).toBe(20);
  expect(counting.wouldLoseCounts()).toBe(true);

  await counting.save();
  expect(sent[1].partCheckStockDetails[0]).toMatchObject({ quantityStock: 0, quantityFact: 10 });
  expect(linesOf(stored())[0]).toMatchObject({ quantityFact: 10, flag: 0 });
});

// The server's own message comes first, then a fixed text. Code 5 without data names no changed
// stock, so it is a failure like other codes.
test.each([
  [{ ret: 0, errcode: 1, message: '盘存单已提交' }, '盘存单已提交'],
  [{ ret: 0, errcode: 1 }, '保存盘点单出错'],
  [{ ret: 0, errcode: 5 }, '保存盘点单出错'],
  [{}, generalFailure],
])('after the answer %j the counts are still to be saved', async (reply, message) => {
  const { counting } = open(() => reply);
  counting.confirm('丢失');
  // `save` may reject with a plain string, which has no `message`, or with an error object; the
  // next line accepts both.
  const failure = await counting.save().catch((failure) => failure);
  expect(failure.message ?? failure).toBe(message);
  expect(counting.wouldLoseCounts()).toBe(true);
});

test('counts that a colleague has outrun are kept for the reloaded document, where his own counts stand', async () => {
  const { counting, stockTakings, stored } = open(() => ({ ret: 0, errcode: 501 }));
  for (const remark of ['第一', '第二']) {
    counting.confirm(remark);
    counting.selectNext();
  }
  // Code 501 hands both counts to `StockTakings`, so leaving the page wouldn't lose them.
  await counting.save();
  expect(counting.wouldLoseCounts()).toBe(false);

  const [first, second, third] = linesOf(stored());
  const counted = { checkStatus: 1, quantityFact: 4, checkTime: '2026-01-05 10:00:00.000' };
  const lines = [
    { ...first, ...counted, checkUserNo: '4002' },
    // The user's own count, whose answer was lost. One part has been sold since.
    { ...second, ...counted, checkUserNo: '4001', quantityStockNow: 9 },
    third,
  ];
  stockTakings.open({ ...stored(), modifyTime: 't9', partCheckStockDetails: lines });
  expect(counting.begin()).toEqual({ hasMoved: true, hasYielded: true });
  expect(facts(linesOf(counting.stockTaking()))).toEqual([4, 0, 10]);
  expect(linesOf(counting.stockTaking()).map(({ flag }) => flag ?? 0)).toEqual([0, 1, 0]);
  expect(linesOf(counting.stockTaking()).map(({ remark }) => remark)).toEqual([undefined, '第二', undefined]);
  expect(counting.stockTaking().modifyTime).toBe('t9');
});
