import { daysFromNow } from '../dealership/times';

/** The element at a place counted through all of them again and again. */
export const pick = <Element>(list: readonly Element[], index: number) => list[index % list.length];

/** Days are asked for by the thousand, at each start of a test. */
const known = new Map<number, string>();
let today = 0;

/** Some time of a working day: the seed is as fresh on every day. */
export function onDay(days: number): string {
  const date = new Date().getDate();
  if (date !== today) known.clear();
  today = date;
  const time =
    known.get(days) ?? daysFromNow(days, `${String(8 + (Math.abs(days) % 10)).padStart(2, '0')}:30:00`);
  known.set(days, time);
  return time;
}
