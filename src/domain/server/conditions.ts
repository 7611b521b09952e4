/** A list query's condition: columns, some with a suffix such as `__gte`, and their values. */
export type Condition = Record<string, unknown>;

/** The value of an `__in` key: ('H','A'). */
export function listText(values: readonly string[]): string {
  return `(${values.map((value) => `'${value.replaceAll("'", "''")}'`).join(',')})`;
}

/** Leaves out empty texts and lists, which forms leave behind for unused filters. */
export function withoutEmpty(condition: Condition): Condition {
  const isAsked = (value: unknown) =>
    value && value !== 'undefined' && !(Array.isArray(value) && !value.length);
  return Object.fromEntries(Object.entries(condition).filter(([, value]) => isAsked(value)));
}

/** Replaces the keys that only filter forms know, for a place and for a department, by the server's columns. */
export function toServerKeys({ location, unitId, stationAndUnitId: _, ...condition }: Condition): Condition {
  const places = typeof location === 'string' ? location.split(' ') : [];
  const columns = ['province', 'city', 'area'];
  return {
    ...condition,
    ...Object.fromEntries(places.slice(0, columns.length).map((place, index) => [columns[index], place])),
    ...(unitId ? { department: unitId } : {}),
  };
}
