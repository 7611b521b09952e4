/** What is counted or measured. */
const isAmount = /(amount|count|latitude|longitude|money|price|quantity)$/i;

/**
 * Servers send codes, numbers of persons and times as a number here and as a text there. What a page is given holds
 * texts, as its type says; amounts stay numbers, and what is missing stays missing.
 */
export function readRecord<Row>(record: object): Row {
  // The build makes a slow loop of a spread, and there are thousands of records.
  const read = Object.assign({} as Record<string, unknown>, record);
  for (const column in read) {
    const value = read[column];
    if (typeof value === 'number' && !isAmount.test(column)) read[column] = String(value);
  }
  return read as Row;
}

/** Lists that a record lacks may also come as null. */
export function withoutNull<Data>(data: Data): Data {
  if (typeof data !== 'object' || data === null || Array.isArray(data)) return data;
  return Object.fromEntries(Object.entries(data).filter(([, value]) => value !== null)) as Data;
}

/** Whatever is no record is left out. */
export function recordsIn<Row>(data: unknown): Row[] {
  const rows: unknown[] = Array.isArray(data) ? data : [];
  return rows.filter((row) => typeof row === 'object' && row !== null) as Row[];
}

/** The rows of a reply. */
export function readRows<Row>(data: unknown): Row[] {
  return recordsIn<object>(data).map((row) => readRecord<Row>(row));
}
