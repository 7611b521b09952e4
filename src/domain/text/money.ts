const plainNumber = /^[+-]?\d+(\.\d+)?$/;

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
