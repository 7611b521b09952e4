import { TestBed } from '@angular/core/testing';
import { Api } from '../server/api';
import { AskedList } from './asked-list';
import type { ListPage } from './list-page';

interface Asked {
  pageNo: number;
  order: string;
  answer: (rows: string[]) => Promise<void>;
  fail: () => Promise<void>;
}

/** A list whose pages and totals the test answers one by one. */
function makeList() {
  const asked: Asked[] = [];
  const sums: ((total: string) => Promise<void>)[] = [];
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
          new Promise<string>((resolve) => {
            sums.push((total) => (resolve(total), settle()));
          }),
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
  expect(asked).toHaveLength(2);
  await asked[1].fail();
  void list.next();
  await asked[2].answer(['b']);
  expect(asked.map((page) => page.pageNo)).toEqual([1, 2, 2]);
  expect(list.list()).toEqual(['a', 'b']);
});

test('a new query drops what an older one still brings, and what it had shown', async () => {
  const { list, asked } = makeList();
  void list.renew();
  await asked[0].answer(['old']);
  void list.next();
  void list.renew();
  await asked[2].fail();
  await asked[1].answer(['late']);
  expect(list.list()).toEqual(['old']);
  void list.next();
  await asked[3].answer(['more']);
  expect(asked[3].pageNo).toBe(2);
  expect(list.list()).toEqual(['old', 'more']);
});

test('whoever comes back after a change finds as many pages as before, and goes on from there', async () => {
  const { list, asked } = makeList();
  void list.renew();
  await asked[0].answer(['a']);
  void list.next();
  await asked[1].answer(['b']);
  void list.renew();
  await asked[3].answer(['changed']);
  expect(list.list()).toEqual(['a', 'b']);
  await asked[2].answer(['a']);
  expect(list.list()).toEqual(['a', 'changed']);
  void list.next();
  expect(asked.map(({ pageNo }) => pageNo)).toEqual([1, 2, 1, 2, 3]);
});

type List = ReturnType<typeof makeList>['list'];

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

test('a first page that comes some other way gives way to newer ones', async () => {
  const { list, asked } = makeList();
  const seed = list.awaitSeed();
  seed(['first']);
  void list.next();
  expect([list.list(), asked[0].pageNo]).toEqual([['first'], 2]);

  const late = list.awaitSeed();
  void list.renew();
  await asked[1].answer(['newer']);
  late(['late']);
  expect(list.list()).toEqual(['newer']);
});

test('an empty list is empty only after an answer', async () => {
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
  expect(list.totals()).toBe(undefined);
  await asked[0].answer(['a']);
  expect(list.totals()).toBe('1 part');

  list.note({ order: 'desc' });
  void list.next();
  await asked[1].answer(['b']);
  expect([asked[1].order, list.totals()]).toEqual(['asc', '1 part']);

  void list.change({ keyword: 'c' });
  await asked[2].answer(['c']);
  expect([asked[2].order, list.totals()]).toEqual(['desc', undefined]);
  await sums[1]('2 parts');
  expect(list.totals()).toBe('2 parts');
});
