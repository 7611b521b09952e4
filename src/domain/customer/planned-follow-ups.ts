import { today } from '../time/days';
import type { Change, CustomerAggregate, FollowUpRecord, IntentionClue } from './customer-aggregate';

/** A colleague who may check follow-ups. */
export interface CheckerUser {
  user_id: string;
  user_name?: string | null;
  avatar_url?: string | null;
}

export interface Checkers {
  /** Who can be chosen. */
  checker: CheckerUser[];
  defaultChecker: CheckerUser[];
}

export const FollowUpPurpose = { care: '日常维系', lead: '线索跟进', sold: '成交回访' } as const;

const lost = 20;

export function isPending({ back_status }: FollowUpRecord): boolean {
  return back_status === '待跟进';
}

/** What a planned follow-up is for. Only the first lead counts. */
export function purposeOf(leads: readonly IntentionClue[] = []): string {
  const [first] = leads;
  return first && Number(first.visit_result) !== lost ? FollowUpPurpose.lead : FollowUpPurpose.care;
}

/** A purpose that somebody chose stays; a derived one follows the leads, or a delivery some days ago. */
export function purposeFor(
  { back_purpose }: Partial<FollowUpRecord>,
  leads?: readonly IntentionClue[],
  isJustDelivered = false,
): string {
  const isDerived = !back_purpose || Object.values<string>(FollowUpPurpose).includes(back_purpose);
  if (!isDerived) return back_purpose;
  return isJustDelivered ? FollowUpPurpose.sold : purposeOf(leads);
}

export function checkerFields(users: readonly CheckerUser[]): Pick<FollowUpRecord, 'checker' | 'checker_id'> {
  return {
    checker: users.map(({ user_name }) => user_name).join(','),
    checker_id: users.map(({ user_id }) => user_id).join(','),
  };
}

/** The day on which a customer is to be heard of next. */
export interface Plan {
  customerId: string;
  day: string;
  /** It isn't the one that was stored: what is planned already stays where it is otherwise. */
  isNew: boolean;
  /** For the follow-up, if a new one is made: the same at each attempt to save. */
  backId: string;
  /** None while the server hasn't named them: it then sets the default ones itself. */
  checkers?: Checkers;
}

/**
 * The follow-ups that a save sends to keep a plan: the open ones move, and a customer who was never heard of gets one. For
 * whoever has only done ones, the server plans.
 */
export function planFollowUps(
  { customerId, day, isNew, backId, checkers }: Plan,
  aggregate?: Pick<CustomerAggregate, 'presell_visitors' | 'presell_visitors_back'>,
): Change<FollowUpRecord>[] {
  // The form may have been open overnight, and the server plans nothing for a day that is over.
  if (isNew && day && day < today()) throw '计划跟进日期已过，请重新选择';
  const plan = (followUp: Partial<FollowUpRecord>, isMoved = true) => ({
    is_continue_back: true,
    back_purpose: purposeFor(followUp, aggregate?.presell_visitors),
    ...(isMoved && { plan_back_time: day, ...(checkers && checkerFields(checkers.defaultChecker)) }),
  });
  if (aggregate?.presell_visitors_back.length) {
    return aggregate.presell_visitors_back
      .filter(isPending)
      .map((followUp) => ({ ...followUp, opCode: 'UPDATE', ...plan(followUp, isNew) }));
  }
  return [{ opCode: 'CREATE', back_id: backId, object_id: customerId, ...plan({}) }];
}
