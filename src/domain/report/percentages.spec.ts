/*
 * Pins down which percentage texts round, which ones cut, and what a missing rate or target gives.
 */
import { cutPercent, fullPercent, reachedPercent, roundedPercent } from './percentages';

test.each([
  [0.57, '57%', '57.00%', '57%', '0.57%'],
  [0.5678, '56.8%', '56.80%', '56.78%', '0.56%'],
  [0.29, '29%', '29.00%', '29%', '0.29%'],
  [1.25, '125%', '125.00%', '125%', '1.25%'],
  [0.0075, '0.8%', '0.80%', '0.75%', '0%'],
  [undefined, '0%', '0.00%', '0%', '0%'],
])('%s as a percentage', (rate, rounded, full, month, year) => {
  // The `&&` keeps a missing rate undefined, so that the default of 0 applies. 100 * undefined
  // would be NaN, which no default replaces.
  expect([roundedPercent(rate), fullPercent(rate), cutPercent(rate && 100 * rate), cutPercent(rate)]).toEqual(
    [rounded, full, month, year],
  );
});

test.each([
  [2, 3, '66.667%'],
  [57, 100, '57%'],
  [50, 4, '1,250%'],
  [0, 0, '100%'],
])('%i delivered of %i', (delivered, target, percent) => {
  expect(reachedPercent(delivered, target)).toBe(percent);
});
