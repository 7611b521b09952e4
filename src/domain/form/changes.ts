/** Nothing is nothing, and servers and fields write a number as a text and the other way round. */
function textOf(value: unknown): string {
  return typeof value === 'object' && value ? JSON.stringify(value) : String(value ?? '');
}

/** What somebody has made of a record: the members that say something else now. */
export function changesBetween<Row extends object>(before: Row, after: Row): Partial<Row> {
  const keys = Object.keys({ ...before, ...after }) as (keyof Row)[];
  const changed = keys.filter((key) => textOf(before[key]) !== textOf(after[key]));
  return Object.fromEntries(changed.map((key) => [key, after[key]])) as Partial<Row>;
}

/**
 * Two people change one record, and both changes stand: what one has made of it goes over what the other has stored by
 * now. Whatever he left alone stays exactly as it is stored.
 */
export function layOver<Row extends object>(stored: Row, before: Row, after: Row): Row {
  return { ...stored, ...changesBetween(before, after) };
}

/** What a form holds, as one text: the same for a field that was only looked into, which may hold "24" for 24, or nothing for 0. */
export function typedText(record: object): string {
  return JSON.stringify(record, (_, value: unknown) =>
    typeof value === 'number' && value ? String(value) : value || undefined,
  );
}
