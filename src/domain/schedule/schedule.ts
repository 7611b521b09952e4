import dayjs from 'dayjs/esm';
import type { Condition } from '../server/conditions';
import { dayOf, firstSecondOf, lastSecondOf } from '../time/days';

/** A follow-up of the user's, with its customer. */
export interface ScheduleEntry {
  back_id?: string;
  object_id: string;
  object_name?: string | null;
  mobile?: string | null;
  plan_back_time?: string | null;
  /** Empty while it is still to be done. */
  real_back_time?: string | null;
  back_intent_level?: string | null;
  back_visitor_level?: string | null;
  /** A name, at times with a department in parentheses. */
  backer?: string | null;
  user_name?: string | null;
}

/** A follow-up that a form plans for a customer. */
export interface NewPlan {
  customerId?: string | null;
  planBackTime?: string | null;
  backPurpose?: string | null;
  backWay?: string | null;
  remark?: string | null;
}

/** A follow-up of a lead. It holds the facts of a `ScheduleEntry`, but the server gives them other names. */
export interface ClueBack {
  visitorName?: string | null;
  planBackTime?: string | null;
  realBackTime?: string | null;
  backIntentLevel?: string | null;
  backVisitorLevel?: string | null;
  backer?: string | null;
}

/** Gives both kinds of record the same names. */
export function toScheduleEntry(row: ScheduleEntry | ClueBack): ScheduleEntry {
  const plan: ClueBack = row;
  const entry = row as ScheduleEntry;
  return {
    ...entry,
    object_name: plan.visitorName || entry.object_name,
    plan_back_time: plan.planBackTime || entry.plan_back_time,
    real_back_time: plan.realBackTime || entry.real_back_time,
    back_intent_level: plan.backIntentLevel || entry.back_intent_level,
    back_visitor_level: plan.backVisitorLevel || entry.back_visitor_level,
  };
}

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

/** The name without its department. A value that is no text counts as missing. */
export function backerName({ backer, user_name }: ScheduleEntry): string {
  if (!backer || typeof backer !== 'string') return typeof user_name === 'string' ? user_name : '';
  return backer.endsWith(')') && backer.includes('(') ? backer.slice(0, backer.indexOf('(')) : backer;
}
