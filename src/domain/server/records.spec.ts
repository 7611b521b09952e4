/*
 * Checks how loosely typed server data is read into rows, stripped of null list members, compared
 * with what was sent, and searched by id.
 */
import { findRow, readRows, saysSame, withoutNullRows } from './records';

interface Row {
  name?: string | null;
  real_age?: string;
  isOpen?: boolean;
  cost?: number | null;
  quantity?: number;
}

// Only cost and quantity are named as numbers, so a `real_age` of 0 becomes '0'. A text such as
// '约3' is no number and counts as missing, while null stays null.
test.each([
  [
    [{ name: '机滤', real_age: 0, isOpen: false, cost: 12.5, quantity: '2' }],
    [{ name: '机滤', real_age: '0', isOpen: false, cost: 12.5, quantity: 2 }],
  ],
  [[{ name: null, cost: null, quantity: '' }], [{ name: null, cost: null, quantity: undefined }]],
  [[{ quantity: '约3' }], [{ quantity: undefined }]],
  [[null, 'text', { cost: '0' }], [{ cost: 0 }]],
  [{ cost: 1 }, []],
  [null, []],
])('the rows of %j', (data, rows) => {
  expect(readRows<Row>(data, ['cost', 'quantity'])).toEqual(rows);
});

test('null rows are left out of lists at any depth', () => {
  // Null goes only where it is a member of a list; as the value of a property, like `summary`, it
  // stays.
  const board = { fields: [null, { details: [null, { label: '金额', value: null }] }], summary: null };
  expect(withoutNullRows({ board })).toEqual({
    board: { fields: [{ details: [{ label: '金额', value: null }] }], summary: null },
  });
});

// A column that is left out contradicts nothing, but a null `remark` reads as empty text and
// differs from 运费.
test.each([
  [{ requestAmount: '500.00', arapTime: '2026-12-24 00:00:00', remark: '运费 ' }, true],
  [{ board: {} }, true],
  [{ requestAmount: 5000 }, false],
  [{ remark: null }, false],
])('a stored %j may be the payment that was sent: %s', (stored, isSame) => {
  expect(saysSame(stored, { requestAmount: 500, arapTime: '2026-12-24', remark: '运费' })).toBe(isSame);
});

test('a row is found by its id, and without an id none is', () => {
  // Comparing '' with null or a missing id would match, so `findRow` has to turn such ids away
  // before it looks at the rows.
  const rows = [{ id: '' }, { id: null }, { id: '7' }, {}] as { id?: unknown }[];
  expect([7, '', null, undefined].map((id) => findRow(rows, 'id', id))).toEqual([
    { id: '7' },
    undefined,
    undefined,
    undefined,
  ]);
});
