import { daysFromNow } from '../dealership/times';

/** The element at an index that starts again at the end of the list. */
export const pick = <Element>(list: readonly Element[], index: number) => list[index % list.length];

/** Every reset of the servers needs thousands of dates, so each is formatted once. */
const known = new Map<number, string>();
let today = 0;

/** A time on the day that lies so many days from today, so that the seed is never out of date. */
export function onDay(days: number): string {
  const date = new Date().getDate();
  if (date !== today) known.clear();
  today = date;
  const time =
    known.get(days) ?? daysFromNow(days, `${String(8 + (Math.abs(days) % 10)).padStart(2, '0')}:30:00`);
  known.set(days, time);
  return time;
}
