import { buildSelectColumns, type PickerColumn, type SelectOption } from '../select/select-columns';
import type { DepartmentRecord, StationRecord, WarehouseRecord } from './organisation';

/** The first entry of `stationOptions`, shown alone while the stations are loading. */
export const allUnits = '全部站点 全部部门';

/** The stations named by `ids`, and under each the departments that belong to it. */
export function stationOptions(
  stations: readonly StationRecord[],
  departments: readonly DepartmentRecord[],
  ids: readonly string[] | null,
  /** Puts "全部站点" first, with the departments that belong to no station. */
  hasAll = true,
): SelectOption[] {
  return [
    ...(hasAll ? [{ label: '全部站点', value: null, default: true }] : []),
    ...stations
      .filter(({ stationId }) => ids?.includes(String(stationId)))
      .map(({ stationName, stationId }) => ({ label: stationName, value: stationId })),
  ].map((station) => ({
    ...station,
    children: [
      { label: '全部部门', value: null, default: true },
      ...departments
        .filter((unit) => String(unit.default_station ?? '') === String(station.value ?? ''))
        .map((unit) => ({ label: unit.unit_name, value: unit.unit_id, default: false })),
    ],
  }));
}

export function withWarehouses(
  stations: readonly StationRecord[],
  warehouses: readonly WarehouseRecord[],
): StationRecord[] {
  const owners = new Set(warehouses.map(({ stationId }) => String(stationId)));
  return stations.filter(({ stationId }) => owners.has(String(stationId)));
}

/** Stations with their warehouses. The entry "all" has an empty value in both columns, since an id can be any text. */
export function warehouseColumns(
  stations: readonly StationRecord[],
  warehouses: readonly WarehouseRecord[],
): PickerColumn[] {
  const all = { label: '全部仓库', value: null };
  return buildSelectColumns([
    { label: '全部站点', value: null, children: [all] },
    ...stations.map(({ stationId, stationName }) => ({
      label: stationName,
      value: stationId,
      children: [
        all,
        ...warehouses
          .filter((warehouse) => String(warehouse.stationId) === String(stationId))
          .map(({ warehouseId, warehouseName }) => ({ label: warehouseName ?? '', value: warehouseId })),
      ],
    })),
  ]);
}
