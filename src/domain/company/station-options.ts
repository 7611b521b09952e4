import type { SelectOption } from '../select/select-columns';
import type { DepartmentRecord, StationRecord } from './organisation';

/** Stations, and under each the departments that belong to it. Units of no station stand under all stations. */
export function stationOptions(
  stations: readonly StationRecord[],
  departments: readonly DepartmentRecord[],
): SelectOption[] {
  const all = { label: '全部站点', value: null, default: true };
  return [
    all,
    ...stations.map(({ stationName, stationId }) => ({ label: stationName, value: stationId })),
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
