import { formatDate } from './dates';
import { unifyLineBreaks } from './line-breaks';
import { formatDecimal, formatMoney } from './money';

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

test.each([
  [0, undefined, ''],
  [3.14159, undefined, '3.14'],
  [3.14159, 0, '3.14'],
  [3.14159, 1, '3.1'],
])('%s with %s decimals reads %s', (value, digits, text) => {
  expect(formatDecimal(value, digits)).toBe(text);
});

test.each([
  ['', ''],
  ['2024-05-01 08:30:00', '2024-05-01'],
  ['2024-05-01 00:00:00.000', '2024-05-01'],
  ['2026-02-31', '2026-02-31'],
  ['待定', '待定'],
  ['客户 3', '客户 3'],
])('the date "%s" reads "%s"', (value, text) => {
  expect(formatDate(value, 'YYYY-MM-DD')).toBe(text);
});

test('line breaks of every kind are one', () => {
  expect(unifyLineBreaks('a\r\nb\rc\nd')).toBe('a\nb\nc\nd');
});
