import type { LeadRecord } from '../lead/lead-record';
import type { NewPlan } from './planned-follow-ups';

/** A follow-up of one lead, planned or done. The server has other names for its columns than in the schedule. */
export interface ClueBack {
  backId?: string | null;
  visitorNo?: string | null;
  visitorName?: string | null;
  visitorPhone?: string | null;
  visitorMobile?: string | null;
  visitorAddress?: string | null;
  backPurpose?: string | null;
  backWay?: string | null;
  remark?: string | null;
  planBackTime?: string | null;
  realBackTime?: string | null;
  backIntentLevel?: string | null;
  backVisitorLevel?: string | null;
  backer?: string | null;
  /** The lead's levels at the time when the follow-up was planned. */
  beforeBackIntentLevel?: string | null;
  beforeBackVisitorLevel?: string | null;
  backContent?: string | null;
  address?: string | null;
  /** Addresses of photos, joined by ",". */
  pics?: string | null;
}

export interface LeadPlan extends NewPlan {
  visitorNo: string;
  lead: LeadRecord;
}

/** The request for a new plan, without empty values. The server wants two of its names with a capital letter. */
export function planRequest({ visitorNo, lead, ...plan }: LeadPlan) {
  const { planBackTime, backPurpose, backWay, remark } = plan;
  const [intentLevel, visitorLevel] = [lead.intentLevel || undefined, lead.visitorLevel || undefined];
  return {
    visitorNo,
    planBackTime,
    backPurpose: backPurpose ?? undefined,
    backWay: backWay ?? undefined,
    remark: remark ?? undefined,
    beforeBackIntentLevel: intentLevel,
    BackIntentLevel: intentLevel,
    beforeBackVisitorLevel: visitorLevel,
    BackVisitorLevel: visitorLevel,
  };
}

/** A lead has one open plan at a time, which must be done before the next one is made. */
export function mayPlan(followUps: readonly ClueBack[]): boolean {
  return followUps.every(({ realBackTime }) => !!realBackTime);
}

/** Whether to offer a further follow-up: the last one is done, and the lead is still open. */
export function mayContinue(lead: LeadRecord, followUps: readonly ClueBack[]): boolean {
  return followUps.length > 0 && mayPlan(followUps) && !Number(lead.visitResult);
}
