/*
 * Checks the days that each listed preset gives for a fixed today, and the times that withTimes
 * adds to a condition.
 */
import { dateRange, withTimes, type DatePreset } from './date-range';

// 2026-12-20 is a Sunday, so its week began six days earlier, on the 14th.
test.each<[DatePreset, string, string, string]>([
  ['今天', '2026-12-22', '2026-12-22', '2026-12-22'],
  ['本周', '2026-12-20', '2026-12-14', '2026-12-20'],
  ['本周', '2026-12-21', '2026-12-21', '2026-12-27'],
  ['本月', '2028-02-10', '2028-02-01', '2028-02-29'],
  ['本季', '2026-12-23', '2026-10-01', '2026-12-31'],
  ['本季', '2026-05-31', '2026-04-01', '2026-06-30'],
  ['本年', '2026-05-05', '2026-01-01', '2026-12-31'],
  ['三天内', '2026-05-15', '2026-05-15', '2026-05-18'],
  ['一个月前', '2026-03-31', '2026-02-28', ''],
  ['一年前', '2028-02-29', '2027-02-28', ''],
])('%s on %s', (preset, today, from, to) => {
  // Without a zone the text is read as local time, so the day is the same wherever the test runs.
  expect(dateRange(preset, new Date(`${today}T08:00`))).toEqual([from, to]);
});

test('a day that has its time already doesn’t get another one', () => {
  const search = {
    create_time__gte: '2026-01-01',
    create_time__lte: '2026-01-31',
    plan_back_time__lte: '',
    a: 'b',
  };
  const complete = withTimes(search);
  expect(complete).toEqual({
    create_time__gte: '2026-01-01 00:00:00',
    create_time__lte: '2026-01-31 23:59:59',
    plan_back_time__lte: '',
    a: 'b',
  });
  // Texts with a time no longer match the pattern of a bare day.
  expect(withTimes(complete)).toEqual(complete);
});
