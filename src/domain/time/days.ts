import dayjs from 'dayjs/esm';

/**
 * Writes a date, or a text that begins with one, by a pattern such as "YYYY-MM-DD". Anything else comes back as it is.
 */
export function formatDate(value: string | number | Date | null | undefined, pattern: string): string {
  if (!value) return '';
  if (typeof value === 'string' && !beginsWithDay(value)) return value;
  const date = dayjs(value);
  return date.isValid() ? date.format(pattern) : String(value);
}

/** The library takes any text with a number in it for a date, and 31 February for a day in March. */
function beginsWithDay(text: string): boolean {
  const day = text.slice(0, 10);
  return /^\d{4}-\d\d-\d\d$/.test(day) && dayjs(day).format('YYYY-MM-DD') === day;
}

export function today(): string {
  return dayjs().format('YYYY-MM-DD');
}

/** The same day some years from now. 29 February can become the 28th. */
export function dayInYears(years: number): string {
  return dayjs().add(years, 'year').format('YYYY-MM-DD');
}

/** The day of a date and time as "YYYY-MM-DD", or an empty text for a value that is no date. */
export function dayOf(value: string | number | null | undefined): string {
  const day = formatDate(value, 'YYYY-MM-DD');
  return beginsWithDay(day) ? day : '';
}

/** Forms only know days. A day that still equals the stored one keeps its stored time. */
export function withStoredTime<Time extends string | null | undefined>(
  day: Time,
  stored: string | null | undefined,
): Time | string {
  return stored && day && dayOf(day) === dayOf(stored) ? stored : day;
}

export function firstSecondOf(day: string): string {
  return `${day} 00:00:00`;
}

export function lastSecondOf(day: string): string {
  return `${day} 23:59:59`;
}
