import type { Fact } from '../text/fact';

/** A planned visit of a customer, and how it went. */
export interface CustomerVisitPlan {
  back_id?: string | null;
  customerId?: string | null;
  visitorName?: string | null;
  visitorMobile?: string | null;
  visitorAddress?: string | null;
  planBackTime?: string | null;
  backWay?: string | null;
  backPurpose?: string | null;
  realBackTime?: string | null;
  backContent?: string | null;
  address?: string | null;
  longitude?: number | string | null;
  latitude?: number | string | null;
  /** Addresses of photos, joined by ",". */
  pics?: string | null;
}

const none = '暂未填写';
const day = (time?: string | null) => time?.slice(0, 10);

export function visitFacts(plan: CustomerVisitPlan): Fact[] {
  const { visitorMobile: mobile, realBackTime, address } = plan;
  const facts: Fact[] = [
    { label: '客户名称', value: plan.visitorName, isWide: true, opens: 'customer' },
    { label: '联系电话', value: mobile, mobile, isWide: true },
    { label: '计划跟进日期', value: day(plan.planBackTime) },
    ...(realBackTime ? [{ label: '实际跟进日期', value: day(realBackTime) }] : []),
    { label: '跟进目的', value: plan.backPurpose || none },
    { label: '跟进方式', value: plan.backWay || none },
  ];
  if (!realBackTime) return facts;
  return [
    ...facts,
    { label: '跟进详情', value: plan.backContent || none, isWide: true },
    ...(address ? [{ label: '地址', value: address, isWide: true }] : []),
  ];
}
