/** One customer as the list endpoints send it. */
export interface CustomerListRow {
  object_id: string;
  object_no?: string | null;
  object_name?: string | null;
  mobile?: string | null;
  customer_phone?: string | null;
  linkman?: string | null;
  service_linkman?: string | null;
  intent_level?: string | null;
  visit_result_meaning?: string | null;
  customer_kind?: string | null;
  object_property?: string | null;
  profession?: string | null;
  maintainer_name?: string | null;
  user_name?: string | null;
  city?: string | null;
  area?: string | null;
  address?: string | null;
  create_time?: string | null;
  real_back_date?: string | null;
  modify_time?: string | null;
}

/** A lead with its customer. */
export interface ClueCustomerRow extends CustomerListRow {
  /** The customer's id. */
  visitor_id: string;
  /** The lead's own key. */
  visitor_no: string;
  vehicle_vno?: string | null;
  short_name_vno?: string | null;
  purpose_quantity?: number | string | null;
  vehicle_color?: string | null;
}

/** A counterparty, such as a payee with his bank account. */
export interface RelatedObject {
  object_id: string;
  object_no?: string | null;
  object_name?: string | null;
  mobile?: string | null;
  account_bank?: string | null;
  account_no?: string | null;
}

/** A salesperson who looks after customers. */
export interface MaintainerUser {
  user_id: string;
  user_name?: string | null;
  unit_name?: string | null;
  avatar_url?: string | null;
}
