import { readTyped } from '../text/typed-text';

const plainNumber = /^[+-]?\d+(\.\d+)?$/;
/** Also matches "12.", since the user may not have typed the decimals yet. */
const typedNumber = /^[+-]?(\d+\.?\d*|\.\d+)$/;

const plainDigits = (value: unknown) => readTyped(String(value ?? ''), 'number');

/** The number in a typed or sent amount. An empty text, or one that is no number, gives 0. */
export function toNumber(value: unknown): number {
  const text = plainDigits(value);
  return typedNumber.test(text) ? Number(text) : 0;
}

/** A finished amount in plain digits, or an empty text if it is no number. */
export function tidyAmount(value: unknown): string {
  const text = plainDigits(value);
  return typedNumber.test(text) ? text.replace(/\.$/, '') : '';
}

/** Moves the decimal point. The result is rounded to 14 digits, since 0.58 × 100 would be 57.99999999999999. */
function shift(value: number, digits: number): number {
  return Number((value * 10 ** digits).toPrecision(14));
}

/** Rounds as money is rounded, with a half going away from zero. */
export function roundTo(digits: number, value: number): number {
  return (Math.sign(value) * Math.round(shift(Math.abs(value), digits))) / 10 ** digits;
}

/** Cuts off all further decimals. */
export function cutTo(digits: number, value: number): number {
  return Math.trunc(shift(value, digits)) / 10 ** digits;
}

/** Amounts in cents can be added without rounding errors. */
export function toCents(amount: unknown): number {
  return roundTo(0, shift(toNumber(amount), 2));
}

/** Creating a format takes a hundred times as long as using it. */
const formats = new Map<string, Intl.NumberFormat>();

/** Gives "1,234.50", or "1,234.5" if `atLeast` is smaller than `digits`. */
export function groupDigits(amount: unknown, digits = 2, atLeast = digits): string {
  const key = `${digits} ${atLeast}`;
  const format =
    formats.get(key) ??
    new Intl.NumberFormat('en', { minimumFractionDigits: atLeast, maximumFractionDigits: digits });
  formats.set(key, format);
  return format.format(toNumber(amount));
}

/** A text that is no number stays as it is, and a missing value gives an empty text. */
const reader = (digits: number) => (value: unknown) =>
  tidyAmount(value) ? groupDigits(value, digits, 0) : String(value ?? '');

/** Money for reading, such as "1,225,471.8". */
export const readAmount = reader(3);
/** Any number for reading. It keeps more decimals than money, as in an interest rate of 4.3125. */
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
