import dayjs from 'dayjs/esm';

type Day = dayjs.Dayjs;

/** When customers of a level mean to buy. The first and the last day themselves are outside. */
interface Window {
  text: string;
  after: (today: Day) => Day;
  before?: (today: Day) => Day;
}

const windows: Readonly<Record<string, Window>> = {
  H: { text: '一周内', after: (today) => today, before: (today) => today.add(7, 'day') },
  A: { text: '半个月内', after: (today) => today.add(7, 'day'), before: (today) => today.add(15, 'day') },
  B: { text: '一个月内', after: (today) => today.add(15, 'day'), before: (today) => today.add(1, 'month') },
  C: { text: '三个月内', after: (today) => today.add(1, 'month'), before: (today) => today.add(3, 'month') },
  N: { text: '三个月以上', after: (today) => today.add(3, 'month') },
};

/** All levels, each with its time, such as "H-一周内". */
export const intentLevelOptions = [
  ...Object.entries(windows).map(([value, { text }]) => ({ label: `${value}-${text}`, value })),
  { label: '失效', value: '失效' },
];

/** Whether the day of a purchase lies within the time of a level. */
export function fitsLevel(level: string, day: string, now: Date = new Date()): boolean {
  const window = windows[level];
  if (!window) return false;
  const [today, purchase] = [dayjs(now).startOf('day'), dayjs(day)];
  return purchase.isAfter(window.after(today)) && !!(window.before?.(today).isAfter(purchase) ?? true);
}
