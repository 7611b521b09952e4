import { readTyped } from '../text/typed-text';

const plainNumber = /^[+-]?\d+(\.\d+)?$/;
/** While somebody types, nothing may follow the point yet. */
const typedNumber = /^[+-]?(\d+\.?\d*|\.\d+)$/;

const plainDigits = (value: unknown) => readTyped(String(value ?? ''), 'number');

/** What was typed or sent as an amount. Nothing, and what is no number, is 0. */
export function toNumber(value: unknown): number {
  const text = plainDigits(value);
  return typedNumber.test(text) ? Number(text) : 0;
}

/** A finished amount, as a text. What is no number is nothing. */
export function tidyAmount(value: unknown): string {
  const text = plainDigits(value);
  return typedNumber.test(text) ? text.replace(/\.$/, '') : '';
}

/** A double holds 0.58 × 100 as 57.99999999999999: here it is what one would write down. */
function shift(value: number, digits: number): number {
  return Number((value * 10 ** digits).toPrecision(14));
}

/** To the nearest, a half away from zero: as money is rounded. */
export function roundTo(digits: number, value: number): number {
  return (Math.sign(value) * Math.round(shift(Math.abs(value), digits))) / 10 ** digits;
}

/** What is more than that many digits falls away. */
export function cutTo(digits: number, value: number): number {
  return Math.trunc(shift(value, digits)) / 10 ** digits;
}

/** Money in cents can be added without a rest. */
export function toCents(amount: unknown): number {
  return roundTo(0, shift(toNumber(amount), 2));
}

/** To make one takes a hundred times as long as to use it. */
const formats = new Map<string, Intl.NumberFormat>();

/** "1,234.50"; with fewer digits at least, "1,234.5". */
export function groupDigits(amount: unknown, digits = 2, atLeast = digits): string {
  const key = `${digits} ${atLeast}`;
  const format =
    formats.get(key) ??
    new Intl.NumberFormat('en', { minimumFractionDigits: atLeast, maximumFractionDigits: digits });
  formats.set(key, format);
  return format.format(toNumber(amount));
}

/** What is no number stays as it is; nothing stays nothing. */
const reader = (digits: number) => (value: unknown) =>
  tidyAmount(value) ? groupDigits(value, digits, 0) : String(value ?? '');

/** "1,225,471.8": money as one reads it. */
export const readAmount = reader(3);
/** A number of any meaning: an interest rate of 4.3125 keeps its decimals. */
export const readNumber = reader(6);

/** An amount in 元, 万 or 亿. A text that is no plain number comes back as it is. */
export function formatMoney(amount: number | string | null | undefined): string {
  if (!amount) return '0元';
  if (typeof amount === 'string' && !plainNumber.test(amount)) return amount;
  const value = Number(amount);
  const sign = value < 0 ? '-' : '';
  const size = Math.abs(value);
  if (size < 1e4) return `${sign}${size.toFixed(0)}元`;
  if (size < 1e8) return `${sign}${(size / 1e4).toFixed(2)}万`;
  return `${sign}${(size / 1e8).toFixed(2)}亿`;
}

export function formatDecimal(value: number | string | null | undefined, digits?: number): string {
  return Number(value) ? Number(value).toFixed(digits || 2) : '';
}
