import { missingFields } from '../form/form-field';
import { readTyped } from '../text/typed-text';
import type { DepartmentRecord } from './organisation';

/** A phone's application to be admitted to a company's server. It is sent with its members in this order. */
export interface DeviceApplication {
  companyName: string | null;
  applyUser: string | null;
  stationId: string | null;
  /** The department's name, not its id. */
  applyDept: string | null;
  applyRemark: string | null;
}

export function newDeviceApplication(): DeviceApplication {
  return { companyName: null, applyUser: null, stationId: null, applyDept: null, applyRemark: null };
}

/** The request for the first missing entry, or null when the application is complete. */
export function missingInput(application: DeviceApplication): string | null {
  const names = {
    companyName: '公司名称',
    applyUser: '申请人',
    stationId: '申请站点',
    applyDept: '申请部门',
  };
  const [first] = missingFields([], application, names);
  return first ? `点击录入${first}` : null;
}

/** The application without its department, if the chosen station doesn't have that one. */
export function withOwnDepartment(
  application: DeviceApplication,
  departments: readonly DepartmentRecord[],
): DeviceApplication {
  const offered = departmentsOf(departments, application.stationId).map((unit) => unit.unit_name);
  const isOffered = offered.includes(application.applyDept ?? '');
  return isOffered ? application : { ...application, applyDept: null };
}

/** The first five companies whose name or number begins with the text, blanks and letter case aside. */
export function suggestCompanies<Company extends { companyName: string; companyNo?: string | null }>(
  companies: readonly Company[],
  text: string,
): Company[] {
  if (!text) return [];
  const start = readTyped(text).replace(/\s/g, '').toLowerCase();
  return companies
    .filter(({ companyName, companyNo }) =>
      [companyName, companyNo].some((value) => value?.toLowerCase().startsWith(start)),
    )
    .slice(0, 5);
}

/** The plain departments (`unit_type` "1") that serve a station. */
export function departmentsOf(
  departments: readonly DepartmentRecord[],
  stationId: string | null,
): DepartmentRecord[] {
  return departments.filter(
    (unit) =>
      String(unit.unit_type) === '1' &&
      String(unit.station_id ?? '')
        .split(',')
        .includes(String(stationId)),
  );
}
