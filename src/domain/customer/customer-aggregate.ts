import { findRow } from '../server/records';
import type { CustomerListRow } from './customer-list-row';

/** One customer, as stored and as saved. */
export interface InterestedCustomer extends CustomerListRow {
  short_name?: string | null;
  certificate_type?: string | null;
  certificate_no?: string | null;
  province?: string | null;
  location_address?: string | null;
  longitude?: number | null;
  latitude?: number | null;
  customer_source?: string | null;
  object_kind?: string | number | null;
  object_nature?: string | null;
  customer_type?: string | number | null;
  introducer_id?: string | null;
  introducer_no?: string | null;
  introducer_name?: string | null;
  /** The name of the maintainer that a save asks for. */
  maintenance_name?: string | null;
  customer_group_id?: string | null;
  customer_group_name?: string | null;
  is_leader?: boolean | null;
  plan_back_time?: string | null;
  birthday?: string | null;
  remark?: string | null;
  /** The ids of all maintainers, joined by ",". */
  maintainer_id?: string | null;
  real_back_time?: string | null;
  last_sign_time?: string | null;
  contract_count?: number | null;
  contract_vehicle_count?: number | null;
}

/** A lead: what a customer wants to buy. */
export interface IntentionClue {
  visitor_no: string;
  /** The customer's id. */
  visitor_id?: string | null;
  object_id?: string | null;
  object_name?: string | null;
  visitor_name?: string | null;
  visit_time?: string | null;
  intent_level?: string | null;
  plan_purchase_time?: string | null;
  vehicle_vno?: string | null;
  vno_id?: string | null;
  vehicle_kind?: string | null;
  vehicle_strain?: string | null;
  short_name?: string | null;
  short_name_vno?: string | null;
  vehicle_name?: string | null;
  horsepower?: string | null;
  vehicle_color?: string | null;
  purpose_quantity?: string | number | null;
  vehicle_price?: string | number | null;
  buy_type?: string | null;
  subject_matter?: string | null;
  transport_routes?: string | null;
  distance?: string | null;
  working_condition?: string | null;
  visitor_level?: string | null;
  plan_back_time?: string | null;
  visit_way?: string | null;
  remark?: string | null;
  visit_result?: string | null;
  /** Why the lead was lost, and what the salesperson says about that. */
  reason?: string | null;
  self_opinion?: string | null;
  seller?: string | null;
  create_time?: string | null;
  real_back_date?: string | null;
}

/** A follow-up, planned or done. */
export interface FollowUpRecord {
  back_id: string;
  object_id?: string | null;
  plan_back_time?: string | null;
  real_back_time?: string | null;
  next_back_time?: string | null;
  /** True for yes, but the text "false" for no, as the server wants it. */
  is_continue_back?: boolean | string | null;
  back_purpose?: string | null;
  back_way?: string | null;
  back_content?: string | null;
  backer?: string | null;
  /** Names and ids of the checkers, joined by ",". */
  checker?: string | null;
  checker_id?: string | null;
  /** Stored names, joined by ";". */
  img_urls?: string | null;
  province?: string | null;
  city?: string | null;
  area?: string | null;
  location_address?: string | null;
  address?: string | null;
  longitude?: number | null;
  latitude?: number | null;
  back_status?: string | null;
  check_status?: string | null;
  check_result?: string | null;
  check_time?: string | null;
  modify_time?: string | null;
}

/** A vehicle that a customer runs, wherever it was bought. */
export interface RetainedVehicle {
  self_id: string;
  customer_id?: string | null;
  vehicle_name?: string | null;
  vehicle_count?: string | number | null;
  vehicle_age?: string | number | null;
  vehicle_purchase_year?: string | number | null;
  /** Its age today; `vehicle_age` is the age when it was last saved. */
  real_age?: string | number | null;
  is_our_purchase?: boolean | string | null;
  is_zel_vehicle?: boolean | string | null;
}

/** A customer with his leads, follow-ups and vehicles. */
export interface CustomerAggregate {
  interested_customers: InterestedCustomer[];
  presell_visitors: IntentionClue[];
  presell_visitors_back: FollowUpRecord[];
  customer_retain_vehicle_overview: RetainedVehicle[];
}

export const goneText = '该记录已被删除，请返回列表刷新';

/** Fails when the record is missing, since a colleague may have deleted it meanwhile. */
export function storedRow<Row>(rows: readonly Row[], column: keyof Row, id: unknown): Row {
  const row = findRow(rows, column, id);
  if (!row) throw goneText;
  return row;
}

/** Columns of a record, and what the server is to do with it. */
export type Change<Row> = Partial<Row> & { opCode: 'CREATE' | 'UPDATE' | 'DELETE' };

/** "without_maintainer" marks a customer whom nobody looks after, such as a company that others' vehicles run under. */
export type CustomerDocument = Change<InterestedCustomer> & { optionValue?: 'without_maintainer' };

/** What a save sends: the customer, or only his id if he stays as he is, and the changes of his other records. */
export interface CustomerChange {
  interested_customers: [CustomerDocument | { opCode: 'NONE'; object_id: string }];
  presell_visitors?: Change<IntentionClue>[];
  presell_visitors_back?: Change<FollowUpRecord>[];
  customer_retain_vehicle_overview?: Change<RetainedVehicle>[];
}

/** Changes the leads, follow-ups or vehicles of a customer, but not the customer himself. */
export function changeOf(
  customerId: string,
  changes: Omit<CustomerChange, 'interested_customers'>,
): CustomerChange {
  return { interested_customers: [{ opCode: 'NONE', object_id: customerId }], ...changes };
}

/** Compare whole ids: a search in the joined text would find "3" in "13". */
export function maintainerIds({ maintainer_id }: Partial<InterestedCustomer>): string[] {
  return (maintainer_id ?? '').split(',').filter((id) => id);
}
