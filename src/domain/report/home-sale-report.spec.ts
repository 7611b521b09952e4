/*
 * Checks that rates become percentages cut to one decimal: 0.9999 gives 99.9.
 */
import { completionPercent } from './home-sale-report';

test.each([
  [0.58, 58],
  [0.4567, 45.6],
  [0.5, 50],
  [0.9999, 99.9],
  [1.234, 123.4],
  [2 / 3, 66.6],
])('%s is %s percent', (rate, percent) => {
  expect(completionPercent(rate)).toBe(percent);
});
