/** A delivered vehicle. Its amounts are numbers, all else texts. */
export type DeliveryLogRow = Partial<
  Record<
    | 'customer_name'
    | 'seller'
    | 'short_name'
    | 'vehicle_vno'
    | 'station_name'
    | 'vehicle_vin'
    | 'business_status'
    | 'contract_no'
    | 'contract_code'
    | 'sign_time',
    string | null
  > &
    Record<'deliver_time_diff' | 'vehicle_price_total' | 'can_use_money', number | null>
>;

export interface DeliveryLogTotal {
  total?: number | null;
  quantity?: number | null;
}

/** The filters of the log. An undefined or empty one is ignored. */
export interface DeliveryFilter {
  stationId?: string;
  vehicleVin?: string;
  customerName?: string;
}
