/**
 * Servers send some columns as a number here and as a text there. What a page is given holds texts, as its type says;
 * what is missing stays missing.
 */
export function readRecord<Row>(record: object): Row {
  return Object.fromEntries(
    Object.entries(record).map(([column, value]) => [
      column,
      typeof value === 'number' ? String(value) : value,
    ]),
  ) as Row;
}

/** The rows of a reply; whatever is no record is left out. */
export function readRows<Row>(data: unknown): Row[] {
  const rows: unknown[] = Array.isArray(data) ? data : [];
  return rows.filter((row) => typeof row === 'object' && row !== null).map((row) => readRecord<Row>(row));
}
