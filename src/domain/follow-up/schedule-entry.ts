import type { ClueBack } from './lead-follow-up';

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

/** Gives both kinds of record the same names. */
export function toScheduleEntry(row: ScheduleEntry | ClueBack): ScheduleEntry {
  const plan: Partial<ClueBack> = row;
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

/** The name without its department. A value that is no text counts as missing. */
export function backerName({ backer, user_name }: ScheduleEntry): string {
  if (!backer || typeof backer !== 'string') return typeof user_name === 'string' ? user_name : '';
  return backer.endsWith(')') && backer.includes('(') ? backer.slice(0, backer.indexOf('(')) : backer;
}
