/*
 * Drives `AskedList` through overlapping, failing and late answers. `makeList` records each page
 * request in `asked` and each totals request in `sums`, in the order they were made, and the tests
 * settle them by index in whatever order they like. Calls on the list are mostly not awaited,
 * since their promises can depend on answers that the test gives later.
 */
import { TestBed } from '@angular/core/testing';
import { Api } from '../server/api';
import { AskedList, type ListSource } from './asked-list';
import type { ListPage } from './list-page';

interface Asked {
  pageNo: number;
  order: string;
  answer: (rows: string[]) => Promise<void>;
  fail: () => Promise<void>;
}

/** A list whose pages and totals the test answers one by one. */
function makeList(more: Partial<ListSource<string, { order: string }, string>> = {}) {
  const asked: Asked[] = [];
  const sums: ((total?: string) => Promise<void>)[] = [];
  // A timer runs after the pending promise callbacks, so the list has handled an answer before the
  // test looks at it.
  const settle = () => new Promise<void>((resolve) => setTimeout(resolve));
  TestBed.configureTestingModule({
    providers: [{ provide: Api, useValue: { defaultCatchHandler: async () => undefined } }],
  });
  const list = TestBed.runInInjectionContext(
    () =>
      new AskedList({
        question: { order: 'asc' },
        load: ({ order }, pageNo) =>
          new Promise<ListPage<string>>((resolve, reject) => {
            asked.push({
              pageNo,
              order,
              answer: (rows) => (resolve({ rows }), settle()),
              fail: () => (reject('offline'), settle()),
            });
          }),
        totals: () =>
          new Promise<string>((resolve, reject) => {
            // Called without a total, it makes the request fail.
            sums.push((total) => (total === undefined ? reject('offline') : resolve(total), settle()));
          }),
        ...more,
      }),
  );
  return { list, asked, sums };
}

test('a failed page is asked for again and no row is shown twice', async () => {
  const { list, asked } = makeList();
  void list.renew();
  await asked[0].answer(['a']);
  void list.next();
  void list.next();
  // The second `next` asks for nothing while page 2 is still under way.
  expect(asked).toHaveLength(2);
  await asked[1].fail();
  void list.next();
  await asked[2].answer(['b']);
  // The page number moves on only after success, so page 2 is asked for twice.
  expect(asked.map((page) => page.pageNo)).toEqual([1, 2, 2]);
  expect(list.list()).toEqual(['a', 'b']);
});

test('a late page of an older query is ignored', async () => {
  const { list, asked } = makeList();
  void list.renew();
  await asked[0].answer(['old']);
  void list.next();
  void list.renew();
  await asked[2].fail();
  // The refresh has made this page stale, and its failure doesn't bring the page back. Page 2 is
  // therefore asked for anew below.
  await asked[1].answer(['late']);
  expect(list.list()).toEqual(['old']);
  void list.next();
  await asked[3].answer(['more']);
  expect(asked[3].pageNo).toBe(2);
  expect(list.list()).toEqual(['old', 'more']);
});

test('a quiet refresh loads as many pages as before, and the next page follows them', async () => {
  const { list, asked } = makeList();
  void list.renew({ isQuiet: true });
  expect(list.isLoading()).toBe(true);
  await asked[0].answer(['a']);
  void list.next();
  await asked[1].answer(['b']);
  void list.renew({ isQuiet: true });
  expect(list.isLoading()).toBe(false);
  // Page 2 of the refresh answers before page 1. The old rows stay until both are there, so old
  // and new pages never mix.
  await asked[3].answer(['changed']);
  expect(list.list()).toEqual(['a', 'b']);
  await asked[2].answer(['a']);
  expect(list.list()).toEqual(['a', 'changed']);
  void list.next();
  expect(asked.map(({ pageNo }) => pageNo)).toEqual([1, 2, 1, 2, 3]);
});

type List = ReturnType<typeof makeList>['list'];

// Old rows still answer the question after a failed refresh, but not after a failed change of
// question, so only the latter clears them and shows a failure.
test.each([
  ['a refresh', (list: List) => list.renew(), ['old'], false],
  ['a new question', (list: List) => list.change({ order: 'desc' }), [], true],
])('%s that fails leaves %j', async (_, begin, rows, hasFailed) => {
  const { list, asked } = makeList();
  void list.renew();
  await asked[0].answer(['old']);
  void begin(list);
  expect([list.list(), list.isLoading()]).toEqual([['old'], true]);
  await asked[1].fail();
  expect([list.list(), list.hasFailed(), list.empty()]).toEqual([rows, hasFailed, false]);
  list.retry();
  await asked[2].answer(['new']);
  expect([list.list(), list.hasFailed()]).toEqual([['new'], false]);
});

test('a first page that was loaded elsewhere is ignored when a newer one has been asked for', async () => {
  const { list, asked } = makeList();
  const seed = list.awaitSeed();
  seed(['first']);
  void list.next();
  // The seed counts as page 1, so the first request is for page 2.
  expect([list.list(), asked[0].pageNo]).toEqual([['first'], 2]);

  const late = list.awaitSeed();
  void list.renew();
  await asked[1].answer(['newer']);
  late(['late']);
  expect(list.list()).toEqual(['newer']);
});

test('a list counts as empty only after an answer', async () => {
  const { list, asked } = makeList();
  void list.renew();
  expect(list.empty()).toBe(false);
  await asked[0].answer([]);
  expect(list.empty()).toBe(true);
});

test('further pages and totals belong to the question that the rows answer', async () => {
  const { list, asked, sums } = makeList();
  void list.renew();
  await sums[0]('1 part');
  // Totals that arrive before their rows are held back.
  expect(list.totals()).toBe(undefined);
  await asked[0].answer(['a']);
  expect(list.totals()).toBe('1 part');

  // A noted question asks for nothing yet: the next page still uses 'asc', and 'desc' takes effect
  // with the following `change`.
  list.note({ order: 'desc' });
  void list.next();
  await asked[1].answer(['b']);
  expect([asked[1].order, list.totals()]).toEqual(['asc', '1 part']);

  void list.change({ keyword: 'c' });
  await asked[2].answer(['c']);
  expect([asked[2].order, list.totals()]).toEqual(['desc', undefined]);
  // This is only the second totals request, as further pages don't ask for totals.
  await sums[1]('2 parts');
  expect(list.totals()).toBe('2 parts');
});

test('a list without a visible row counts as loading until a further page has come or failed', async () => {
  const { list, asked } = makeList({ isWanted: (row) => row !== 'gone' });
  const state = () => [list.list(), list.isLoading(), list.hasFailed(), list.empty()];
  void list.renew();
  await asked[0].answer(['gone']);
  // The page had a row, though a hidden one, so a further page may still bring a visible one.
  expect(state()).toEqual([[], true, false, false]);
  void list.next();
  await asked[1].fail();
  expect(state()).toEqual([[], false, true, false]);
  void list.next();
  await asked[2].answer(['a', 'gone']);
  expect(state()).toEqual([['a'], false, false, false]);

  void list.change();
  await asked[3].answer(['gone']);
  void list.next();
  await asked[4].answer([]);
  // An empty page ends the list, and only now does it count as empty.
  expect(state()).toEqual([[], false, false, true]);
});

// '0' stands for a missing number, so it can't be recognised as a repeat by itself and may appear
// several times. A page that equals the last one, or has only known rows, adds nothing and ends
// the list.
test.each([
  ['the last page once more', ['c', '0'], ['a', '0', 'c', '0'], false],
  ['rows that have moved on', ['a', 'c'], ['a', '0', 'c', '0'], false],
  ['a row without a number', ['0'], ['a', '0', 'c', '0', '0'], true],
])('a further page that brings %s', async (_, page, rows, hasMore) => {
  const { list, asked } = makeList({ idOf: (row) => row });
  void list.renew();
  await asked[0].answer(['a', '0']);
  void list.next();
  await asked[1].answer(['c', '0']);
  void list.next();
  await asked[2].answer(page);
  expect([list.list(), list.hasMore()]).toEqual([rows, hasMore]);
});

test('a refresh that fails leaves the rows and their totals', async () => {
  const { list, asked, sums } = makeList();
  void list.renew();
  await asked[0].answer(['a']);
  await sums[0]('1 part');
  void list.renew();
  await asked[1].fail();
  // The totals fail as well, and the earlier ones still fit the rows that were kept.
  await sums[1]();
  expect([list.list(), list.totals()]).toEqual([['a'], '1 part']);
});
