/** What the customer map can count, by the names of the server's reply. */
export const customerTypes = [
  { label: '维系客户数', value: 'customer_total' },
  { label: '意向客户数', value: 'intention_customer_total' },
  { label: '成交客户数', value: 'success_customer_total' },
  { label: '战败客户数', value: 'failure_customer_total' },
  { label: '销量', value: 'seller_total' },
] as const;
export type CustomerType = (typeof customerTypes)[number]['value'];

/** The members are sent to the server in this order. */
export interface CustomerMapQuery {
  /** Empty while the map shows the whole country. */
  province: string;
  city: string;
  onlySelf: boolean;
  /** The county; null while the map shows a larger region. */
  area: string | null;
  /** Null until an industry has been chosen once, then empty for all of them. */
  profession: string | null;
  stationId: string;
}

/** A number for each region, by its name. */
export type RegionCounts = Readonly<Record<string, number>>;

/** The figures of the region that was asked for. */
export interface CustomerMapTotals {
  total_customer: number;
  order_vehicle_count: number;
  deliver_vehicle_count: number;
  intention_customer: number;
  visit_success: number;
  visit_failure: number;
}

/** A customer of one county. */
export interface CustomerMapRow {
  object_id: string;
  object_name: string;
  mobile?: string | null;
  address?: string | null;
  location_address?: string | null;
  longitude?: number | null;
  latitude?: number | null;
  pending_visitor_count?: number | null;
  success_visitor_count?: number | null;
  fail_visitor_count?: number | null;
}

export const customerMapNumbers = [
  'longitude',
  'latitude',
  'pending_visitor_count',
  'success_visitor_count',
  'fail_visitor_count',
] as const;

export interface CustomerMapResult {
  group: Partial<Record<CustomerType, RegionCounts>>;
  total: Partial<CustomerMapTotals>;
  customers: readonly CustomerMapRow[];
}
