import { today } from '../time/days';
import type {
  Change,
  CustomerAggregate,
  FollowUpRecord,
  IntentionClue,
} from '../customer/customer-aggregate';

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

/**
 * A purpose that somebody chose stays. Any other is derived from the leads, or from a delivery in the last few days.
 */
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

/** A follow-up that a form plans for a customer. */
export interface NewPlan {
  customerId?: string | null;
  planBackTime?: string | null;
  backPurpose?: string | null;
  backWay?: string | null;
  remark?: string | null;
}

/** The day of a customer's next follow-up, as a form for the customer plans it. */
export interface Plan {
  customerId: string;
  day: string;
  /** Whether the user has changed the day. If not, the open follow-ups stay on their days. */
  isNew: boolean;
  /** The id for a new follow-up, which stays the same at each attempt to save. */
  backId: string;
  /** Undefined until the server has sent them. Without them, the server sets the default checkers itself. */
  checkers?: Checkers;
}

/**
 * The follow-ups that a save sends for a planned day: open ones move to it, and a customer without any follow-up gets
 * his first. When all follow-ups are done, the server plans the next one itself.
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
