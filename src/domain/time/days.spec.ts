/*
 * Checks that only real dates are formatted and that anything else is kept or has no day.
 */
import { dayOf, formatDate } from './days';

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

test('a value that is no date has an empty day', () => {
  // 0 counts as no value, not as a day in 1970.
  expect(['2026-02-31', '待定', null, 0, '2026-12-22 08:00'].map(dayOf)).toEqual([
    '',
    '',
    '',
    '',
    '2026-12-22',
  ]);
});
