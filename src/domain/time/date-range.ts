import dayjs from 'dayjs/esm';
import { firstSecondOf, lastSecondOf } from './days';

/** From the first day to the last, both as "YYYY-MM-DD"; an empty text leaves that end open. */
export type DateRange = readonly [string, string];

const presets = {
  今天: (today: dayjs.Dayjs) => [today, today],
  三天内: (today) => [today, today.add(3, 'day')],
  本周: (today) => {
    // Weeks begin on Monday.
    const monday = today.subtract((today.day() + 6) % 7, 'day');
    return [monday, monday.add(6, 'day')];
  },
  本月: (today) => [today.startOf('month'), today.endOf('month')],
  本季: (today) => {
    const first = today.startOf('month').subtract(today.month() % 3, 'month');
    return [first, first.add(2, 'month').endOf('month')];
  },
  本年: (today) => [today.startOf('year'), today.endOf('year')],
  一个月前: (today) => [today.subtract(1, 'month')],
  三个月前: (today) => [today.subtract(3, 'month')],
  半年前: (today) => [today.subtract(6, 'month')],
  一年前: (today) => [today.subtract(1, 'year')],
  三年前: (today) => [today.subtract(3, 'year')],
} satisfies Record<string, (today: dayjs.Dayjs) => dayjs.Dayjs[]>;

export type DatePreset = keyof typeof presets;

export function dateRange(preset: DatePreset, now: Date = new Date()): DateRange {
  const [from, to]: (dayjs.Dayjs | undefined)[] = presets[preset](dayjs(now));
  return [from?.format('YYYY-MM-DD') ?? '', to?.format('YYYY-MM-DD') ?? ''];
}

/** A condition's days as its server wants them: the first from its first second, the last to its last one. */
export function withTimes(condition: Record<string, unknown>): Record<string, unknown> {
  const complete = (key: string, value: unknown) => {
    if (typeof value !== 'string' || !/^\d{4}-\d\d-\d\d$/.test(value)) return value;
    if (key.includes('gte')) return firstSecondOf(value);
    return key.includes('lte') ? lastSecondOf(value) : value;
  };
  return Object.fromEntries(Object.entries(condition).map(([key, value]) => [key, complete(key, value)]));
}
