import dayjs from 'dayjs';

/** Local time as the server writes it, counted in days from now. */
export function daysFromNow(days: number, time?: string): string {
  const date = new Date();
  date.setDate(date.getDate() + days);
  const two = (value: number) => String(value).padStart(2, '0');
  const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-');
  return `${day} ${time ?? [date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')}`;
}

export const now = () => daysFromNow(0);

/** On the same day of an earlier month, or on that month's last one. */
export const monthsAgo = (months: number) => dayjs().subtract(months, 'month').format('YYYY-MM-DD HH:mm:ss');

const retryTime = 10 * 60_000;

/**
 * Whether a request repeats an equal one from the given time, because its answer was lost. After ten minutes it counts
 * as a new one.
 */
export function isRetry(time: unknown): boolean {
  return Date.now() - Date.parse(String(time).replace(' ', 'T')) < retryTime;
}

/** The number of days from a time until today; below 0 for a day to come. */
export function daysSince(time: unknown): number {
  const [today, then] = [now(), String(time)].map((text) => Date.parse(`${text.slice(0, 10)}T00:00:00Z`));
  return (today - then) / 86_400_000;
}

/** A time that was sent, as the server writes it; undefined where there is no such day. A day alone is its midnight. */
export function readTime(text: string): string | undefined {
  const [, day, time = '00:00:00'] =
    /^(\d{4}-\d\d-\d\d)(?:[ T]((?:[01]\d|2[0-3]):[0-5]\d:[0-5]\d)(?:\.\d+)?)?$/.exec(text) ?? [];
  const date = new Date(`${day}T00:00:00Z`);
  // JavaScript reads a day after the month's end as one of the next month.
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(day) ? `${day} ${time}` : undefined;
}
