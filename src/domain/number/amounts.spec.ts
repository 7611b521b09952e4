/*
 * Checks how typed or sent amounts are read, rounded and written as text, above all at the edges:
 * empty values, texts that are no numbers, and binary fractions.
 */
import {
  cutTo,
  formatDecimal,
  formatMoney,
  groupDigits,
  readAmount,
  readNumber,
  roundTo,
  tidyAmount,
  toCents,
  toNumber,
} from './amounts';

test.each([
  ['1,234.5', 1234.5],
  [' 12 ', 12],
  [-3, -3],
  ['100.', 100],
  ['.5', 0.5],
  ['', 0],
  [null, 0],
  ['待定', 0],
])('%j is the number %s', (value, number) => {
  expect(toNumber(value)).toBe(number);
});

// 1.005 × 100 falls just below 100.5 in binary. Rounding to 14 digits restores 100.5, which then
// rounds to 101 and gives 1.01.
test.each([
  [1.005, 2, 1.01, 1],
  [0.58, 1, 0.6, 0.5],
  [-2.345, 2, -2.35, -2.34],
  [8.29, 2, 8.29, 8.29],
])('%s to %s digits is %s rounded and %s cut', (value, digits, rounded, cut) => {
  expect([roundTo(digits, value), cutTo(digits, value)]).toEqual([rounded, cut]);
});

// A trailing point is dropped, while an exponent or a lone sign gives an empty text.
test.each([
  [' 386 000.5', '386000.5'],
  ['１，０００．５', '1000.5'],
  ['12.', '12'],
  ['1e5', ''],
  ['-', ''],
  [0, '0'],
])('%j is left as %j', (typed, kept) => {
  expect(tidyAmount(typed)).toBe(kept);
});

test('amounts are rounded to cents and grouped by thousands', () => {
  expect([toCents('19.99'), toCents(0.1) + toCents(0.2), toCents(1.005)]).toEqual([1999, 30, 101]);
  expect([groupDigits('1234567.5'), groupDigits(-1000, 0)]).toEqual(['1,234,567.50', '-1,000']);
  expect(['1225471.80', 12.3456, null, '面议'].map(readAmount)).toEqual([
    '1,225,471.8',
    '12.346',
    '',
    '面议',
  ]);
  expect(['4.3125', 0.1 + 0.2].map(readNumber)).toEqual(['4.3125', '0.3']);
});

// The unit is chosen before rounding: 9999.6 is below 10000, so it stays in 元 and reads 10000元. A
// text with a comma comes back unchanged.
test.each([
  [null, '0元'],
  ['0.00', '0元'],
  [9999, '9999元'],
  [9999.6, '10000元'],
  [10000, '1.00万'],
  [123456, '12.35万'],
  [99999999, '10000.00万'],
  [250000000, '2.50亿'],
  [-20000, '-2.00万'],
  [-0.4, '-0元'],
  ['12.5', '13元'],
  ['+5', '5元'],
  ['1,234', '1,234'],
])('the amount %s reads %s', (amount, text) => {
  expect(formatMoney(amount)).toBe(text);
});

// Zero decimals count as none given, so two are shown.
test.each([
  [0, undefined, ''],
  [3.14159, undefined, '3.14'],
  [3.14159, 0, '3.14'],
  [3.14159, 1, '3.1'],
])('%s with %s decimals reads %s', (value, digits, text) => {
  expect(formatDecimal(value, digits)).toBe(text);
});
