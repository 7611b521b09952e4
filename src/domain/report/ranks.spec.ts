/*
 * Checks the order, shares, names, percentages and colour levels of ranked rows, mainly with
 * missing, textual and boundary values.
 */
import { byValue, displayName, exactPercent, levelOf, sharePercent, sharesOf, type RankRow } from './ranks';

/**
 * The id is the position before sorting, so an expected order reads as a list of old positions.
 */
const rowsOf = (values: readonly RankRow[string][]) => values.map((count, index) => ({ id: index, count }));

// Missing values count as 0 and so rank above -1, whose share of -1/2 is raised to 0.
test.each([
  ['ties', [3, 1, 3], [0, 2, 1], [1, 1, 1 / 3]],
  ['numbers that came as texts', ['9', '10', 2], [1, 0, 2], [1, 0.9, 0.2]],
  ['missing values', [undefined, null, '', 2, -1], [3, 0, 1, 2, 4], [1, 0, 0, 0, 0]],
  ['shares of 1', [0.25, '0.5'], [1, 0], [0.5, 0.25]],
  ['nothing but 0', [0, 0], [0, 1], [0, 0]],
])('%s are ranked', (_, values, order, shares) => {
  const rows = byValue(rowsOf(values), 'count');
  expect(rows.map(({ id }) => id)).toEqual(order);
  expect(sharesOf(rows, 'count')).toEqual(shares);
});

test.each([
  [{ short_name: 'J7', vehicle_vno: 'CA4250' }, 'J7'],
  [{ short_name: '', vehicle_vno: 'CA4250' }, 'CA4250'],
  [{ short_name: null }, '[未命名]'],
])('%j is called %s', (row, name) => {
  expect(displayName(row, ['short_name', 'vehicle_vno'])).toBe(name);
});

test.each([
  [0.57, '57.00%', '57%'],
  ['0.12345', '12.35%', '12.345%'],
  [1, '100.00%', '100%'],
  [undefined, '0.00%', '0%'],
  ['无', '0', '0%'],
])('a share of %s reads %s, or %s', (share, rounded, exact) => {
  expect([sharePercent(share), exactPercent(share)]).toEqual([rounded, exact]);
});

// Four times the share is rounded down: 0.74 gives 2, hence level 4 - 2 = 2. A share of 1 gives 4,
// which is capped at 3 to stay on level 1.
test.each([
  [1, 1],
  [0.75, 1],
  [0.74, 2],
  [0.25, 3],
  [0.24, 4],
  [0, 4],
])('%s of the best month is of level %s', (share, level) => expect(levelOf(share)).toBe(level));
