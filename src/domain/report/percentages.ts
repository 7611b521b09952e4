import { cutTo, groupDigits, roundTo } from '../number/amounts';

/** A share of 1, to a thousandth: "56.8%". */
export function roundedPercent(rate = 0): string {
  return `${roundTo(1, 100 * roundTo(3, rate))}%`;
}

/** The same with two decimals, also for 0: "56.80%". */
export function fullPercent(rate = 0): string {
  return `${(100 * roundTo(3, rate)).toFixed(2)}%`;
}

/** What has been delivered of a target; without a target, it is reached. */
export function reachedPercent(delivered: number, target: number): string {
  return target ? `${groupDigits((100 * delivered) / target, 3, 0)}%` : '100%';
}

/** A percentage to two decimals; the rest falls away. */
export function cutPercent(percent = 0): string {
  return `${cutTo(2, percent)}%`;
}
