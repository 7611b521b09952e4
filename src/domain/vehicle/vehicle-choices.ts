/** A model that can be sold. The server sends more columns than these, and they stay with the chosen model. */
export interface VehicleModelRow {
  vehicle_vno?: string | null;
  short_name?: string | null;
  vehicle_name?: string | null;
  vehicle_kind?: string | null;
  vehicleStrain?: string | null;
  vno_id?: string | null;
  self_id?: string | null;
  price_sale?: number | null;
  reference_cost?: string | null;
  product_model?: string | null;
  [column: string]: unknown;
}

export interface StockVehicle {
  vehicle_id: string;
  vehicle_vin: string;
  vehicle_color?: string | null;
  stock_age?: string | null;
  entity_status_meaning?: string | null;
  sale_status_meaning?: string | null;
  [column: string]: unknown;
}

export interface OptionalVehicleFilter {
  vehicleVno?: string;
  entityStatus?: string[];
  vehicleStatus?: string[];
  stationIds?: string | null;
  wareHouseId?: string | null;
}

/** Vehicles with the same conversions get the same text, and those without any get an empty one. */
export function conversionSignature(items: readonly Record<string, unknown>[]): string {
  return [...items]
    .sort((a, b) => Number(a['item_cost']) - Number(b['item_cost']))
    .map(({ vehicle_id: _, ...item }) => JSON.stringify(item))
    .join();
}
