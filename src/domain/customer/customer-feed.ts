import type { FollowUpRecord } from './customer-aggregate';

/** Something that happened with a customer, or is to happen. What is known of it depends on its type. */
export interface CustomerDynamicItem extends Partial<FollowUpRecord> {
  type: string;
  time?: string | null;
  contract_no?: string | null;
  vehicle_vno?: string | null;
  vehicle_color?: string | null;
  vehicle_quantity?: number | null;
  vehicle_sales_code?: string | null;
  first_pay_tot?: string | null;
  first_loan_amount?: number | null;
  month_pay?: string | null;
  period_number?: string | null;
}

export const dynamicTypeList = [
  { label: '全部', value: '0' },
  { label: '合同', value: '1' },
  { label: '报价', value: '5' },
  { label: '跟进客户', value: '10' },
  { label: '跟进计划', value: '11' },
  { label: '逾期未跟进', value: '15' },
];

/** Sorts the items, newest first, and completes the follow-ups from their records. */
export function buildFeed(
  items: readonly CustomerDynamicItem[],
  followUps: readonly FollowUpRecord[],
): CustomerDynamicItem[] {
  const records = new Map(followUps.map((followUp) => [followUp.back_id, followUp]));
  return [...items]
    .sort((a, b) => (b.time ?? '').localeCompare(a.time ?? ''))
    .map((item) => ({ ...item, ...(item.back_id && records.get(item.back_id)) }));
}
