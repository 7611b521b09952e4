/*
 * Checks that the first purchase's text falls back to 暂无 and 0台 for missing, unreadable or
 * null-filled JSON, and otherwise shows a shortened vehicle number.
 */
import { purchaseText } from './visit-summary';

test.each([
  [undefined, '暂无,0台'],
  ['[]', '暂无,0台'],
  ['没有', '暂无,0台'],
  ['[null]', '暂无,0台'],
  ['[{"vehicle_no":null,"quantity":null}]', '暂无,0台'],
  ['[{"vehicle_no":12345,"quantity":2}]', '12345,2台'],
  ['[{"vehicle_no":"AB-12345","quantity":2}]', '12345,2台'],
  ['[{"vehicle_no":"A-B-C","quantity":1}]', 'B,1台'],
  ['[{"vehicle_no":"12345"}]', '12345,0台'],
  ['[{"vehicle_no":"A-","quantity":1}]', 'A-,1台'],
])('the purchase %s reads %s', (details, text) => {
  expect(purchaseText(details)).toBe(text);
});
