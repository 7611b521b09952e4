/*
 * Checks the amounts of a stock-taking document, the search among its lines, and who may count and
 * submit. Each part is a table of cases run against the real functions, so a new rule needs only a
 * new row. The lines built for the search are shared by its cases, which works because the search
 * sorts a filtered copy.
 */
import type { LoginUser } from '../account/login-user';
import { mayCount, maySubmit } from './document-actions';
import { allLines, findLines, type LineQuery } from './line-query';
import { calAmount, readLines, type PartCheckStockDetail } from './part-check-stock';

/**
 * Lines are counted unless a row overrides `checkStatus`, as "nothing counted" does.
 */
const line = (line: Partial<PartCheckStockDetail>) => ({ pcsDetailId: '1', checkStatus: 1, ...line });

// The four numbers are the lines counted, surplus, shortage and balance. Amounts go through
// `toFixed(2)`: 1.005 is stored slightly below the half and gives 1, while 0.125 is stored exactly
// and gives 0.13.
test.each<[string, Partial<PartCheckStockDetail>[], number[]]>([
  ['a surplus', [{ quantityFact: 7, quantityStock: 5, cost: 12.5 }], [1, 25, 0, 25]],
  ['a shortage', [{ quantityFact: 3, quantityStock: 5, cost: 12.5 }], [1, 0, 25, -25]],
  ['as much as in the books', [{ quantityFact: 5, quantityStock: 5, cost: 12.5 }], [1, 0, 0, 0]],
  ['nothing counted', [{ quantityFact: 7, quantityStock: 5, cost: 1, checkStatus: 0 }], [0, 0, 0, 0]],
  ['a double below the half', [{ quantityFact: 1, quantityStock: 0, cost: 1.005 }], [1, 1, 0, 1]],
  ['an exact half', [{ quantityFact: 0, quantityStock: 1, cost: 0.125 }], [1, 0, 0.13, -0.13]],
  ['no stock and no cost', [{ quantityFact: 2, quantityStock: null, cost: null }], [1, 0, 0, 0]],
])('the amounts of %s', (_, lines, amounts) => {
  const result = calAmount({ documentNo: 'PD1', partCheckStockDetails: lines.map(line) });
  const { checkQuantity, profitAmount, lossesAmount, pcsPrice } = result;
  expect([checkQuantity, profitAmount, lossesAmount, pcsPrice]).toEqual(amounts);
});

const lines = readLines([
  { pcsDetailId: 1, partNo: 'ABC-1', partName: '机油滤清器', depositPosition: 'A9', quantityStock: '4' },
  {
    pcsDetailId: 2,
    partNo: 'X-2',
    partName: 'ABC刹车片',
    depositPosition: 'A10',
    checkStatus: 1,
    quantityFact: 3,
  },
  { pcsDetailId: 3, partNo: 'X-3', partName: '空滤', depositPosition: null, checkStatus: 0 },
  { pcsDetailId: 4, partNo: 'X-4', partName: null, depositPosition: 'A9', checkStatus: 1, quantityStock: 2 },
]);

test.each<[Partial<LineQuery>, string]>([
  [{}, '2143'],
  [{ orderBy: 'depositPosition DESC' }, '1423'],
  [{ part: ' ABC ' }, '21'],
  [{ part: 'abc' }, ''],
  [{ position: '  ' }, '2143'],
  [{ position: 'A1' }, '2'],
  [{ profitLossState: '1' }, '2'],
  [{ profitLossState: '0' }, '14'],
  [{ profitLossState: 'ALL', checkStatus: 'ALL' }, '2143'],
  [{ checkStatus: '1' }, '24'],
  [{ checkStatus: '0' }, '13'],
])('the lines for %j', (query, ids) => {
  const found = findLines(lines, { ...allLines, ...query });
  expect(found.map(({ pcsDetailId }) => pcsDetailId).join('')).toBe(ids);
});

const user = { userNo: ' 1001', stationId: '12,13', extend: { userId: 'u1', userName: '王强' } } as LoginUser;

// The two results are counting and submitting. Station "1" must not match "12,13", nor number
// 10011 the user's 1001. Status 5 allows submitting only, and a missing status allows neither.
test.each([
  [{ status: 10, stationId: '13', userId: 'u1' }, true, true],
  [{ status: 10, stationId: '1', creator: '王强(1001)' }, false, true],
  [{ status: 10, stationId: '3', userId: 'u2', creator: '王强(10011)' }, false, false],
  [{ status: 5, stationId: '12', userId: 'u1' }, false, true],
  [{ status: 20, stationId: '12', userId: 'u1' }, false, false],
  [{ stationId: null, userId: null }, false, false],
])('who counts and who submits %j', (stockTaking, counts, submits) => {
  const document = { documentNo: 'PD1', ...stockTaking };
  expect([mayCount(document, user), maySubmit(document, user)]).toEqual([counts, submits]);
  expect([mayCount(document, null), maySubmit(document, null)]).toEqual([false, false]);
});
