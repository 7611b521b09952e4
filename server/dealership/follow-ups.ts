import { randomUUID } from 'node:crypto';
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { isAllowed, type Company, type StaffMember } from './company';
import { Envelope, Refusal, type Endpoint } from './endpoint';
import { recordsOf, textOf, type JsonRecord } from './json';
import type { Row, Tables } from './tables';
import { now, readTime } from './times';

/**
 * Sets the columns of a follow-up that clients can't choose. It belongs to the user who has planned it, is open until
 * it has taken place, and has its checkers from the start.
 */
export function completeFollowUp(followUp: Row, company: Company, { extend }: StaffMember): Row {
  const isDone = !!followUp['real_back_time'];
  const checkers = followUp['checker_id'] ? [] : defaultCheckers(company);
  return {
    ...followUp,
    ...(checkers.length && {
      checker: checkers.map(({ user_name }) => user_name).join(','),
      checker_id: checkers.map(({ user_id }) => user_id).join(','),
    }),
    owner_id: followUp['owner_id'] ?? extend.userId,
    backer: followUp['backer'] || (isDone ? extend.userName : null),
    back_status: isDone ? '已跟进' : '待跟进',
    check_status: followUp['check_status'] ?? '待检查',
  };
}

/** Makes a follow-up for a request that sends no record with a key of its own. */
export function newFollowUp(followUp: Row, company: Company, user: StaffMember): Row {
  return {
    back_id: randomUUID(),
    ...completeFollowUp(followUp, company, user),
    create_time: now(),
    modify_time: now(),
  };
}

/**
 * Gives false for an old copy that would reopen a follow-up which has taken place since. A checked follow-up can't be
 * changed.
 */
export function takesChange(sent: JsonRecord, before: Row): boolean {
  if (sent['opCode'] !== 'DELETE' && before['real_back_time'] && !sent['real_back_time']) return false;
  if (before['check_status'] === '已检查') throw new Refusal('该跟进已检查，不能修改');
  return true;
}

/**
 * Gives the day for which the server has to plan a follow-up. When the user chooses a day with a customer or a lead,
 * pages move the customer's open plans to it. If none is open, they send an empty list of follow-ups, and the server
 * makes the plan.
 */
export function findDayToPlan(sent: JsonRecord, stored: Tables): string | undefined {
  if (!sent['presell_visitors_back'] || recordsOf(sent, 'presell_visitors_back').length) return undefined;
  const leads = new Map(stored.presell_visitors.map((lead) => [lead['visitor_no'], lead]));
  return [...recordsOf(sent, 'interested_customers'), ...recordsOf(sent, 'presell_visitors')]
    .map((record) => {
      const day = readTime(textOf(record, 'plan_back_time'));
      const known = leads.get(textOf(record, 'visitor_no'))?.['plan_back_time'];
      return day && day >= now().slice(0, 10) && day !== known ? day : undefined;
    })
    .find((day) => day);
}

interface Checker {
  user_id: Row[string];
  user_name: Row[string];
  avatar_url: Row[string];
}

/** Colleagues who may check follow-ups. */
function defaultCheckers({ staff }: Company): Checker[] {
  return staff
    .filter((member) => isAllowed(member, PopedomCodes.Crm.CustomerFollowUp.Check))
    .map(({ extend }) => ({
      user_id: extend.userId,
      user_name: extend.userName,
      avatar_url: extend.avatarUrl,
    }));
}

export const followUpEndpoints: Endpoint[] = [
  {
    path: ApiEndpoints.Crm.GetChecker,
    answer: ({ company }) => {
      const defaultChecker = defaultCheckers(company);
      const supervisors = company.tables.users
        .filter((user) => String(user['role_type']).split(',').includes('40'))
        .map(({ user_id, user_name, avatar_url }) => ({ user_id, user_name, avatar_url }));
      return new Envelope({ checker: [...defaultChecker, ...supervisors], defaultChecker });
    },
  },
];
