import type { StationRecord, WarehouseRecord } from '../company/organisation';
import { warehouseColumns } from '../company/station-options';
import type { PickerColumn } from '../select/select-columns';
import { readRows, saysSame } from '../server/records';
import type { PartCheckStock } from './part-check-stock';

/** Which parts a new document will hold. Only filled members are sent. */
export interface CheckRange {
  stationId?: string;
  /** Undefined for all warehouses of the station. */
  warehouseId?: string;
  /** One storage position, or several separated by commas. */
  depositPosition?: string | null;
  /** How many parts are picked from the range at random. */
  checkNum?: string | null;
  /** Parts that have left the stock between these days. */
  beginDate?: string | null;
  endDate?: string | null;
}

/** Where parts may be counted. */
export interface RangeData {
  stations: StationRecord[];
  warehouses: WarehouseRecord[];
}

export function readRangeData(data: { stations?: unknown; partWarehouses?: unknown } | null = {}): RangeData {
  return {
    stations: readRows<Record<string, string>>(data?.stations).map((row) => ({
      stationId: row['station_id'],
      stationName: row['station_name'],
    })),
    warehouses: readRows<Record<string, string>>(data?.partWarehouses).map((row) => ({
      stationId: row['station_id'],
      warehouseId: row['warehouse_id'],
      warehouseName: row['warehouse_name'],
    })),
  };
}

/** Leaves out the choice of all stations, since every document is about a single one. */
export function placeColumns({ stations, warehouses }: RangeData): PickerColumn[] {
  const [own, theirs] = warehouseColumns(stations, warehouses);
  return [
    { ...own, options: own.options.filter(({ value }) => value) },
    { ...theirs, options: theirs.options.filter(({ parentVal }) => parentVal) },
  ];
}

/**
 * Whether a document may have been made from a range. Documents name only their station and how many parts they hold.
 */
export function isMadeOf(document: PartCheckStock, { stationId, checkNum }: CheckRange): boolean {
  const most = Number(checkNum) || Infinity;
  return saysSame(document, { stationId }) && (document.planCheckQuantity ?? 0) <= most;
}
