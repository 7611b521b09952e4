import dayjs from 'dayjs/esm';
import type { ScheduleEntry } from '../follow-up/schedule-entry';
import type { Condition } from '../server/conditions';
import { dayOf, firstSecondOf, lastSecondOf } from '../time/days';

export interface ScheduleDayCount {
  date: string;
  count: number;
}

/** The condition for follow-ups that are still to be done, on one day or at any time. */
export function openOn(day?: string): Condition {
  const isOpen = { real_back_time__isnull: true };
  if (!day) return isOpen;
  return { plan_back_time__gte: firstSecondOf(day), plan_back_time__lte: lastSecondOf(day), ...isOpen };
}

/**
 * Groups the rows under the titles of their planned days. The rows aren't sorted by day, so each day stands where it
 * first occurs.
 */
export function withDayTitles(rows: readonly ScheduleEntry[], today: string): (string | ScheduleEntry)[] {
  const groups = new Map<string, ScheduleEntry[]>();
  for (const row of rows) {
    const day = dayOf(row.plan_back_time);
    const group = groups.get(day);
    if (group) group.push(row);
    else groups.set(day, [row]);
  }
  return [...groups].flatMap(([day, list]) => [dayTitle(day, today), ...list]);
}

/** The everyday name of a day, such as "明天". Both days are "YYYY-MM-DD". */
export function dayTitle(day: string, today: string): string {
  if (!day) return '无计划日期';
  const away = dayjs(day).diff(dayjs(today), 'day');
  const names: Record<number, string> = { [-1]: '昨天', 0: '今天', 1: '明天' };
  if (away > 1 && away < 7) return dayjs(day).toDate().toLocaleDateString('zh-CN', { weekday: 'long' });
  return names[away] ?? day;
}

/** The days of a month's calendar page as "YYYY-MM-DD", in whole weeks from Sunday to Saturday. */
export function monthDays(month: string): string[] {
  const first = dayjs(`${month.slice(0, 7)}-01`);
  const begin = first.subtract(first.day(), 'day');
  const weeks = Math.ceil((first.day() + first.daysInMonth()) / 7);
  return Array.from({ length: weeks * 7 }, (_, index) => begin.add(index, 'day').format('YYYY-MM-DD'));
}
