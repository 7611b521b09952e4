import { shortVehicleNo } from '../vehicle/vehicle-no';
import type { CustomerListRow } from './customer-list-row';

/** The server's fixed lists of customers who need attention. */
export const visitSummaryTypes = [
  { type: 1, group: '预警', title: '交车3天后未跟进的客户', shortTitle: '交车3天后' },
  { type: 2, group: '预警', title: '逾期未跟进客户', shortTitle: '逾期未跟进' },
  { type: 3, group: '提醒', title: '交车3天内需要跟进的客户', shortTitle: '交车3天内' },
  { type: 4, group: '提醒', title: '超过3个月未跟进的客户', shortTitle: '超过3个月' },
  { type: 5, group: '提醒', title: '超过6个月未跟进的客户', shortTitle: '超过6个月' },
  { type: 6, group: '提醒', title: '超过3年未跟进的客户', shortTitle: '超过3年' },
  { type: 7, group: '检查', title: '待检查新增客户', shortTitle: '检查新增客户' },
  { type: 8, group: '检查', title: '待检查的客户跟进', shortTitle: '检查客户跟进' },
] as const;

export type VisitSummaryType = (typeof visitSummaryTypes)[number];

/** A customer in one of these lists. Which members are filled depends on the list. */
export interface VisitSummaryRow extends CustomerListRow {
  /** When the vehicle was delivered. */
  out_stock_time?: string | null;
  /** JSON text of the purchases. */
  purchase_details?: string | null;
  visit_result?: string | number | null;
  pending_visitor_count?: string | number | null;
  real_back_time?: string | null;
  plan_back_time?: string | null;
  back_way?: string | null;
  back_content?: string | null;
}

export interface VisitSummaryQuery {
  type: number;
  user_id?: string;
  condition?: Record<string, unknown>;
}

/** The first purchase as "vehicle,1台". */
export function purchaseText(details: string | null | undefined): string {
  let first: { vehicle_no?: string | number | null; quantity?: number | null } | undefined;
  try {
    first = JSON.parse(details || '[]')[0];
  } catch {
    // An unreadable text counts as no purchase.
  }
  return `${shortVehicleNo(first?.vehicle_no ?? '') || '暂无'},${first?.quantity || 0}台`;
}

/** The customer's level, and marks that tell how his leads went. */
export function prospectsOf({ intent_level, visit_result, pending_visitor_count }: VisitSummaryRow): {
  level?: string | null;
  marks: string[];
} {
  const isDeal = intent_level === '成交';
  const marks = [
    Number(visit_result) === 20 && '战败',
    !Number(pending_visitor_count) && !isDeal && '潜在',
    Number(visit_result) === 10 && '成交',
  ].filter((mark) => typeof mark === 'string');
  return { level: isDeal ? null : intent_level, marks };
}

export type CheckResult = '正常' | '异常';

/** A new customer, or a follow-up with its customer, that is to be checked. */
export interface CheckRow extends VisitSummaryRow {
  /** The id of a follow-up. For a new customer it may be missing or empty. */
  back_id?: string | null;
  check_result?: string | null;
  creator?: string | null;
  vehicle_vno?: string | null;
  /** How many vehicles are wanted. */
  visitor_count?: string | number | null;
  backer?: string | null;
  img_urls?: string | null;
}
