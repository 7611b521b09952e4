import type { DepartmentRecord } from '../company/organisation';

/** A colleague, as the directory lists them. The server sends more than is named here, and all of it is kept. */
export interface StaffContact {
  user_id: string;
  user_no?: string | null;
  user_name?: string | null;
  /** Latin reading of the name. */
  name_pinyin?: string | null;
  avatar_url?: string | null;
  /** The name of the station. */
  unit_name?: string | null;
  /** The department's id. */
  department?: string | number | null;
  department_name?: string | null;
  mobile?: string | null;
  phone?: string | null;
  email?: string | null;
  icq?: string | null;
  role_type?: string | number | null;
}

/** A station with the departments that stand directly under it. */
export interface Station {
  unit_id: string;
  unit_name: string;
  children: DepartmentRecord[];
}

/** Units without a type are stations; the others belong to the unit that they name as their parent. */
export function stationsOf(units: readonly DepartmentRecord[]): Station[] {
  return units
    .filter((unit) => !unit.unit_type)
    .map(({ unit_id, unit_name }) => ({
      unit_id,
      unit_name,
      children: units.filter((unit) => unit.unit_type && unit.parent_id === unit_id),
    }));
}

export interface StaffFilter {
  keyword?: string;
  station?: Station;
  /** One of the station's departments; undefined for all of them. */
  department?: DepartmentRecord;
}

export function filterStaff(staff: readonly StaffContact[], filter: StaffFilter): StaffContact[] {
  const keyword = filter.keyword?.toUpperCase() ?? '';
  const { station, department } = filter;
  return staff.filter((person) => {
    const isFound =
      !keyword || [person.user_name, person.user_no].some((text) => text?.toUpperCase().includes(keyword));
    if (!isFound) return false;
    if (department) return !!person.department && String(person.department) === String(department.unit_id);
    return !station || person.unit_name === station.unit_name;
  });
}

/** Groups the items under the first letters of their readings. Items without a reading come last, under "#". */
export function withLetters<Item>(
  items: readonly Item[],
  readingOf: (item: Item) => string | null | undefined,
): (string | Item)[] {
  const groups = new Map<string, Item[]>();
  for (const item of items) {
    const first = readingOf(item)?.charAt(0).toUpperCase() ?? '';
    const key = /^[A-Z]$/.test(first) ? first : '#';
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  const order = (key: string) => (key === '#' ? '~' : key);
  return [...groups]
    .sort(([a], [b]) => (order(a) < order(b) ? -1 : 1))
    .flatMap(([key, list]) => [key, ...list]);
}
