/**
 * Values are compared as texts, since servers and fields turn numbers into texts and back. Null, undefined and "" are
 * equal.
 */
function textOf(value: unknown): string {
  return typeof value === 'object' && value ? JSON.stringify(value) : String(value ?? '');
}

/** The members that somebody has changed in a record, with their new values. */
export function changesBetween<Row extends object>(before: Row, after: Row): Partial<Row> {
  const keys = Object.keys({ ...before, ...after }) as (keyof Row)[];
  const changed = keys.filter((key) => textOf(before[key]) !== textOf(after[key]));
  return Object.fromEntries(changed.map((key) => [key, after[key]])) as Partial<Row>;
}

/**
 * A three-way merge. When two people change the same record, this applies the changes of one, from `before` to `after`,
 * to what the other has stored meanwhile. Members that weren't changed stay exactly as they are stored.
 */
export function layOver<Row extends object>(stored: Row, before: Row, after: Row): Row {
  return { ...stored, ...changesBetween(before, after) };
}

/**
 * What a form holds, as one text for comparing. A field that was only visited may turn 24 into "24", or 0 into an empty
 * value; the text stays the same then.
 */
export function typedText(record: object): string {
  return JSON.stringify(record, (_, value: unknown) =>
    typeof value === 'number' && value ? String(value) : value || undefined,
  );
}
