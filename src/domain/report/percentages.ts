import { cutTo, groupDigits, roundTo } from '../number/amounts';

/** A share such as 0.568 with one decimal at most: "56.8%". */
export function roundedPercent(rate = 0): string {
  return `${roundTo(1, 100 * roundTo(3, rate))}%`;
}

/** A share such as 0.568, rounded to a thousandth and always written with two decimals: "56.80%". */
export function fullPercent(rate = 0): string {
  return `${(100 * roundTo(3, rate)).toFixed(2)}%`;
}

/** How much of a target has been delivered. A missing target counts as reached. */
export function reachedPercent(delivered: number, target: number): string {
  return target ? `${groupDigits((100 * delivered) / target, 3, 0)}%` : '100%';
}

/** A percentage with two decimals at most. Further ones are cut off. */
export function cutPercent(percent = 0): string {
  return `${cutTo(2, percent)}%`;
}
