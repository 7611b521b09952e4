/*
 * Checks how planned days are named against a fixed today, how rows gather under those names, and
 * which days a calendar page spans.
 */
import { dayTitle, monthDays, withDayTitles } from './schedule';

// Six days ahead, 12-28 still gets its weekday; seven days ahead, 12-29 keeps its date, since the
// weekday would be today's own.
test.each([
  ['2026-12-22', '今天'],
  ['2026-12-23', '明天'],
  ['2026-12-25', '星期五'],
  ['2026-12-28', '星期一'],
  ['2026-12-29', '2026-12-29'],
  ['2026-12-21', '昨天'],
  ['2026-12-20', '2026-12-20'],
  ['', '无计划日期'],
])('%s is called %s', (day, title) => {
  expect(dayTitle(day, '2026-12-22')).toBe(title);
});

test('rows of a later page join the day that already has a title', () => {
  const rows = ['2026-12-30 08:00', '2026-12-22', '2026-12-30', null].map((plan_back_time, index) => ({
    object_id: String(index),
    plan_back_time,
  }));
  expect(withDayTitles(rows, '2026-12-22')).toEqual([
    '2026-12-30',
    rows[0],
    rows[2],
    '今天',
    rows[1],
    '无计划日期',
    rows[3],
  ]);
});

// August 2026 begins on a Saturday, so ceil((6 + 31) / 7) gives six weeks, or 42 days.
test.each([
  ['2026-02', '2026-02-01', '2026-02-28', 28],
  ['2026-08', '2026-07-26', '2026-09-05', 42],
])('the calendar page of %s', (month, first, last, count) => {
  const days = monthDays(month);
  expect([days[0], days.at(-1), days.length]).toEqual([first, last, count]);
});
