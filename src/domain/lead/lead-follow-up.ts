import type { ClueBack } from '../schedule/schedule';
import type { LeadRecord } from './lead-record';

/** A follow-up of one lead, planned or done. */
export interface LeadFollowUp extends ClueBack {
  backId?: string | null;
  visitorNo?: string | null;
  visitorPhone?: string | null;
  visitorMobile?: string | null;
  visitorAddress?: string | null;
  backPurpose?: string | null;
  backWay?: string | null;
  remark?: string | null;
  /** How promising the lead was when this was planned. */
  beforeBackIntentLevel?: string | null;
  beforeBackVisitorLevel?: string | null;
  backContent?: string | null;
  address?: string | null;
  /** Addresses of photos, joined by ",". */
  pics?: string | null;
}

/** What the user enters for a new plan. */
export interface LeadPlan {
  planBackTime?: string | null;
  backPurpose?: string | null;
  backWay?: string | null;
  remark?: string | null;
}

/** As the server takes a new plan; what isn't set stays out of it. The two names with a capital letter are its own. */
export function planRequest(visitorNo: string, plan: LeadPlan, lead: LeadRecord) {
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

/** One promise at a time: whatever is planned comes first. */
export function mayPlan(followUps: readonly LeadFollowUp[]): boolean {
  return followUps.every(({ realBackTime }) => !!realBackTime);
}

/** Whether a lead that was followed up wants to be once more. */
export function mayContinue(lead: LeadRecord, followUps: readonly LeadFollowUp[]): boolean {
  return followUps.length > 0 && mayPlan(followUps) && !Number(lead.visitResult);
}
