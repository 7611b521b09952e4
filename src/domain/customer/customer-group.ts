/*
 * Shapes only, without behaviour: a group needs just its id, and a member is a full list row with
 * a leader flag, so the sort for list rows accepts members too.
 */
import type { CustomerListRow } from './customer-list-row';

/** Customers who work together, with the figures of all of them. */
export interface CustomerGroup {
  customer_group_id: string;
  customer_group_name?: string | null;
  customer_group_no?: string | null;
  province?: string | null;
  city?: string | null;
  area?: string | null;
  address?: string | null;
  leader_influence?: string | null;
  subject_matter?: string | null;
  profit_model?: string | null;
  strain?: string | null;
  market_segment?: string | null;
  /**
   * These sums are text, so convert them before adding: "9" + "1" gives "91".
   */
  vehicle_sum?: string | null;
  zel_vehicle_sum?: string | null;
  vehicle_sum_year?: string | null;
  zel_vehicle_sum_year?: string | null;
  customer_relations?: string | null;
  creator?: string | null;
  create_time?: string | null;
}

export interface CustomerGroupMember extends CustomerListRow {
  is_leader?: boolean | null;
}
