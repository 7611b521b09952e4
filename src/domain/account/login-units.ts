import type { Account } from './login-user';

/** The units of a user number, as the server returns them. */
export interface UserUnits {
  major?: UserUnit & { default_station_id?: string };
  secondary?: UserUnit[];
}

interface UserUnit {
  unit_name: string;
  department_id: string | number;
  station_id: string;
}

/** One unit that a user may log in for. */
export interface UnitOption {
  label: string;
  /** The department's id. */
  value: string | number;
  stationId: string;
  unitName: string;
}

export function unitOptionsOf({ major, secondary }: UserUnits): UnitOption[] {
  const toOption = (unit: UserUnit, label = unit.unit_name): UnitOption => ({
    label,
    value: unit.department_id,
    // A single station may come as a number.
    stationId: String(unit.station_id ?? ''),
    unitName: unit.unit_name,
  });
  const main = major ? [toOption(major, `${major.unit_name}(默认)`)] : [];
  return [...main, ...(secondary ?? []).map((unit) => toOption(unit))];
}

/** The unit of a login, as far as it is known. */
export type AccountUnit = Pick<Account, 'departmentId' | 'stationId' | 'unitName'>;

/**
 * The unit of the last login, if it is still offered. The department is compared first, since a station has several.
 */
export function chooseUnit(options: readonly UnitOption[], form: AccountUnit): UnitOption | undefined {
  return (
    options.find(
      (option) => form.departmentId !== null && String(option.value) === String(form.departmentId),
    ) ??
    options.find((option) => option.stationId === form.stationId && option.unitName === form.unitName) ??
    options[0]
  );
}
