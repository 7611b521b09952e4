import { isSameValue } from '../select/options';
import { answerOf } from '../select/yes-or-no';
import { findRow } from '../server/records';
import { dayOf, withStoredTime } from '../time/days';
import {
  changeOf,
  storedRow,
  type Change,
  type CustomerAggregate,
  type CustomerChange,
  type FollowUpRecord,
} from '../customer/customer-aggregate';
import { isPending, purposeOf } from './planned-follow-ups';

/** Of several open plans the one that was tapped, if it is still open, else the last. */
export function openPlanOf(followUps: readonly FollowUpRecord[], tappedId?: string | null) {
  const open = followUps.filter(isPending);
  return findRow(open, 'back_id', tappedId) ?? open.at(-1);
}

/** Cuts the times off the days, and turns `is_continue_back` into one of the form's options. */
export function toForm(followUp: FollowUpRecord): FollowUpRecord {
  const day = (column: 'plan_back_time' | 'real_back_time' | 'next_back_time') =>
    dayOf(followUp[column]) || undefined;
  return {
    ...followUp,
    plan_back_time: day('plan_back_time'),
    real_back_time: day('real_back_time'),
    next_back_time: day('next_back_time'),
    is_continue_back: answerOf(followUp.is_continue_back)?.value,
  };
}

export const placeColumns = [
  'province',
  'city',
  'area',
  'location_address',
  'longitude',
  'latitude',
  'address',
] as const satisfies (keyof FollowUpRecord)[];

export function withoutPlace(followUp: FollowUpRecord): FollowUpRecord {
  return { ...followUp, ...Object.fromEntries(placeColumns.map((column) => [column, null])) };
}

/** Joins the parts to the full address, which the supervisor reads. */
export function withPlace(followUp: FollowUpRecord, place: Partial<FollowUpRecord>): FollowUpRecord {
  const moved = { ...followUp, ...place };
  const { province, city, area, location_address } = moved;
  return { ...moved, address: [province, city, area, location_address].join('') || null };
}

/**
 * The stored record that a save changes, or undefined if it creates one. When a colleague has completed or deleted the
 * plan meanwhile, the user's report becomes a new follow-up. `unanswered` is what an earlier save without an answer
 * sent.
 */
export function followUpToChange(
  followUps: readonly FollowUpRecord[],
  newId: string,
  known?: Partial<FollowUpRecord>,
  unanswered?: FollowUpRecord,
): FollowUpRecord | undefined {
  const added = findRow(followUps, 'back_id', newId);
  if (added || !known) return added;
  if (known.real_back_time) return storedRow(followUps, 'back_id', known.back_id);
  const stored = findRow(followUps, 'back_id', known.back_id);
  // The authors are compared, not the texts, since the user may have corrected his text after the first attempt.
  const isOwn = unanswered && isSameValue(unanswered.backer, stored?.backer);
  return !stored?.real_back_time || isOwn ? stored : undefined;
}

const savedColumns = [
  'plan_back_time',
  'real_back_time',
  ...placeColumns,
  'back_purpose',
  'back_way',
  'back_content',
  'backer',
  'is_continue_back',
  'next_back_time',
  'checker',
  'checker_id',
  'img_urls',
] as const satisfies (keyof FollowUpRecord)[];

/** The form can only have open fields for these columns, since a save sends no others. */
export type SentFollowUp = Pick<FollowUpRecord, (typeof savedColumns)[number]>;

export interface FollowUpSave {
  customerId: string;
  followUp: FollowUpRecord;
  /** The follow-up as the server knows it; undefined for a new one. */
  stored?: Partial<FollowUpRecord>;
  customer: Pick<CustomerAggregate, 'presell_visitors' | 'presell_visitors_back'>;
  /** The id for the next follow-up, which stays the same at each attempt to save. */
  nextId: string;
}

/** The follow-up, and the next one where it is to be continued and nothing else is planned. */
export function changeOfFollowUp(save: FollowUpSave): CustomerChange {
  const { customerId, followUp, stored, customer, nextId } = save;
  const { back_id, real_back_time, back_content, is_continue_back } = followUp;
  const next_back_time = is_continue_back === true ? followUp.next_back_time || undefined : undefined;
  const saved: Change<FollowUpRecord> = {
    opCode: stored ? 'UPDATE' : 'CREATE',
    back_id,
    object_id: customerId,
    ...Object.fromEntries(savedColumns.map((column) => [column, followUp[column]])),
    plan_back_time: withStoredTime(followUp.plan_back_time, stored?.plan_back_time),
    real_back_time: withStoredTime(real_back_time, stored?.real_back_time) || undefined,
    next_back_time: withStoredTime(next_back_time, stored?.next_back_time),
  };
  // If this follow-up was done before, the next one is planned already, unless the user has changed its day.
  const hasPlanned = !!stored?.real_back_time && dayOf(stored.next_back_time) === next_back_time;
  const wantsNext = next_back_time && real_back_time && back_content && !hasPlanned;
  const others = customer.presell_visitors_back.filter((row) => isPending(row) && row.back_id !== back_id);
  // A save that got no answer may have planned the next follow-up already: that one is moved or deleted.
  const planned = others.find((row) => row.back_id === nextId);
  const next: Change<FollowUpRecord>[] = [];
  if (wantsNext && (planned || !others.length)) {
    next.push({
      ...planned,
      opCode: planned ? 'UPDATE' : 'CREATE',
      back_id: nextId,
      object_id: customerId,
      plan_back_time: next_back_time,
      is_continue_back: true,
      back_purpose: purposeOf(customer.presell_visitors),
    });
  } else if (planned && !hasPlanned) {
    next.push({ opCode: 'DELETE', back_id: nextId });
  }
  return changeOf(customerId, { presell_visitors_back: [saved, ...next] });
}
