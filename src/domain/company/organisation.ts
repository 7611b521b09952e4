export interface StationRecord {
  stationId: string;
  stationName: string;
}

export interface WarehouseRecord {
  stationId: string;
  warehouseId: string;
  warehouseName?: string | null;
}

/** One unit of the company's organisation: a station has no `unit_type`, a plain department has "1". */
export interface DepartmentRecord {
  unit_id: string;
  unit_name: string;
  unit_type: string | null;
  parent_id: string | null;
  /** The station that the unit belongs to. */
  default_station: string | null;
  /** Ids of the stations that the unit serves, joined by ",". */
  station_id: string | null;
}
