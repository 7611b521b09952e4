import dayjs from 'dayjs/esm';

/** Writes a date, or a text that begins with one, by a pattern such as "YYYY-MM-DD". Anything else comes back as it is. */
export function formatDate(value: string | number | Date | null | undefined, pattern: string): string {
  if (!value) return '';
  const date = dayjs(value);
  // The library would read 31 February as a day in March.
  const isMoved = typeof value === 'string' && /^\d{4}-\d\d-\d\d/.test(value) && date.date() !== dayOf(value);
  return date.isValid() && !isMoved ? date.format(pattern) : String(value);
}

function dayOf(text: string): number {
  return Number(text.slice(8, 10));
}

export function today(): string {
  return dayjs().format('YYYY-MM-DD');
}

/** The day of a date and time; nothing for what is no date. */
export function formatDay(value: string | null | undefined): string {
  const day = formatDate(value, 'YYYY-MM-DD');
  return /^\d{4}-\d\d-\d\d$/.test(day) ? day : '';
}
