import { readRows } from './records';

test.each([
  [
    [{ user_no: 1001, name: '王强', phone: null, isOpen: false, purpose_quantity: 2 }],
    [{ user_no: '1001', name: '王强', phone: null, isOpen: false, purpose_quantity: 2 }],
  ],
  [[null, 'text', { a: 0 }], [{ a: '0' }]],
  [{ a: 1 }, []],
  [null, []],
])('the rows of %j', (data, rows) => {
  expect(readRows(data)).toEqual(rows);
});
