/** What is counted or measured. */
const isAmount = /(amount|count|latitude|longitude|money|price|quantity)$/i;

/**
 * Servers send codes, numbers of persons and times as a number here and as a text there. What a page is given holds
 * texts, as its type says; amounts stay numbers, and what is missing stays missing.
 */
export function readRecord<Row>(record: object): Row {
  const read: Record<string, unknown> = { ...record };
  for (const column in read) {
    const value = read[column];
    if (typeof value === 'number' && !isAmount.test(column)) read[column] = String(value);
  }
  return read as Row;
}

/** The rows of a reply; whatever is no record is left out. */
export function readRows<Row>(data: unknown): Row[] {
  const rows: unknown[] = Array.isArray(data) ? data : [];
  return rows.filter((row) => typeof row === 'object' && row !== null).map((row) => readRecord<Row>(row));
}
