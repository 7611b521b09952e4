import { userNumberOf, type LoginUser } from '../account/login-user';
import { ownStationIds } from '../account/rights';
import { ApprovalStatusCode } from '../approval/approval-status';
import type { PartCheckStock } from './part-check-stock';

/** Whoever belongs to the station counts its parts, until the document is submitted. */
export function mayCount({ status, stationId }: PartCheckStock, user: LoginUser | null): boolean {
  const isOwnStation = !!ownStationIds(user)?.includes(String(stationId));
  return status === ApprovalStatusCode.DOCUMENTING && isOwnStation;
}

/** The owner submits a document, and can do so again after a refusal. */
export function maySubmit(stockTaking: PartCheckStock, user: LoginUser | null): boolean {
  return (stockTaking.status ?? NaN) < ApprovalStatusCode.SUBMITTED && isOwn(stockTaking, user);
}

export function isOwn({ userId, creator }: PartCheckStock, user: LoginUser | null): boolean {
  if (!user) return false;
  const { userId: ownId, userName } = user.extend;
  return (!!ownId && String(userId) === String(ownId)) || creator === `${userName}(${userNumberOf(user)})`;
}
