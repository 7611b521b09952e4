/*
 * Describes models, vehicles and warehouses, and carries a choice of station and warehouse between
 * a picker, one text and a filter. warehouseColumns offers the ids, with a mark for "all" in both
 * columns. writeWarehouse joins two ids with a space, and readWarehouse splits them again and
 * turns the mark into undefined, so both must keep to the same format. conversionSignature stands
 * apart from this and makes conversions comparable as text.
 */
import type { PickerColumn } from '../select/select-columns';
import type { StationRecord } from '../company/organisation';

/** A model that can be sold. What else the server tells of it goes along with a choice. */
export interface VehicleModelRow {
  vehicle_vno?: string | null;
  short_name?: string | null;
  vehicle_name?: string | null;
  vehicle_kind?: string | null;
  vehicleStrain?: string | null;
  vno_id?: string | null;
  self_id?: string | null;
  price_sale?: number | null;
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

export interface WarehouseRecord {
  stationId: string;
  warehouseId: string;
  warehouseName?: string | null;
}

/** What vehicles in stock can be asked by. */
export interface VehicleStockCondition {
  vehicleStrains?: string[] | Record<string, string>;
  vehicleWarehouse: WarehouseRecord[];
}

export interface OptionalVehicleFilter {
  vehicleVno?: string;
  entityStatus?: string[];
  vehicleStatus?: string[];
  /**
   * One id despite the plural: readWarehouse puts a single station here.
   */
  stationIds?: string | null;
  wareHouseId?: string | null;
}

/** Marks that no id can be. */
const every = '*';

/** Stations with their warehouses, all of them first. */
export function warehouseColumns(
  stations: readonly StationRecord[],
  warehouses: readonly WarehouseRecord[],
): PickerColumn[] {
  // The ids are made strings because the comparison with a warehouse's station is strict. A
  // station without any warehouse is left out.
  const kept = stations
    .map((station) => ({ ...station, stationId: String(station.stationId) }))
    .filter(({ stationId }) => warehouses.some((house) => house.stationId === stationId));
  // A warehouse belongs to its station through parentVal. An option has one parent, so the entry
  // for all warehouses is repeated for each kept station.
  return [
    {
      name: 'station',
      options: [
        { text: '全部站点', value: every },
        ...kept.map(({ stationId, stationName }) => ({ text: stationName, value: stationId })),
      ],
    },
    {
      name: 'warehouse',
      parentCol: 'station',
      options: [
        { text: '全部仓库', value: every, parentVal: every },
        ...kept.map(({ stationId }) => ({ text: '全部仓库', value: every, parentVal: stationId })),
        ...warehouses.map(({ stationId, warehouseId, warehouseName }) => ({
          text: warehouseName ?? '',
          value: warehouseId,
          parentVal: stationId,
        })),
      ],
    },
  ];
}

/**
 * "12 *" gives station "12" and no warehouse. A warehouse counts only together with a station, so
 * "* 7", an empty text and null leave both undefined.
 */
export function readWarehouse(value: string | null | undefined) {
  const [station, warehouse] = (value ?? '').split(' ');
  const known = (id?: string) => (id && id !== every ? id : undefined);
  return { stationIds: known(station), wareHouseId: known(station) && known(warehouse) };
}

/**
 * Station "12" without a warehouse becomes "12 *"; without a station the text is empty, even if a
 * warehouse is set.
 */
export function writeWarehouse({ stationIds, wareHouseId }: OptionalVehicleFilter): string {
  return stationIds ? `${stationIds} ${wareHouseId ?? every}` : '';
}

/** Vehicles with the same conversions have the same text; none has none. */
export function conversionSignature(items: readonly Record<string, unknown>[]): string {
  // Sorting works in place, hence the copy. vehicle_id is left out, since it would make the texts
  // of two vehicles differ.
  return [...items]
    .sort((a, b) => Number(a['item_cost']) - Number(b['item_cost']))
    .map(({ vehicle_id: _, ...item }) => JSON.stringify(item))
    .join();
}
