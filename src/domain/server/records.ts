import { isSameValue } from '../select/options';

type Column<Row> = keyof Row & string;

/**
 * Servers send the same column as a number in one reply and as a text in another. This gives numbers in the columns
 * that the caller names, and texts in all others. Missing values stay missing.
 */
export function readRecord<Row>(record: object, numbers: readonly Column<Row>[] = []): Row {
  // Not a spread, since the build turns that into a slow loop, and there are thousands of records.
  const read = Object.assign({} as Record<string, unknown>, record);
  for (const column in read) {
    const value = read[column];
    if (typeof value === 'number' && !numbers.includes(column as Column<Row>)) read[column] = String(value);
  }
  for (const column of numbers) {
    const value = read[column];
    if (typeof value === 'string') (read as Record<string, unknown>)[column] = numberIn(value);
  }
  return read as Row;
}

/** A text that is no number counts as missing. */
function numberIn(text: string): number | undefined {
  const number = text.trim() ? Number(text) : NaN;
  return Number.isFinite(number) ? number : undefined;
}

/** Servers send a missing id, flag or count as null, as 0, as "0" or as "false". */
export function isGiven(value: unknown): boolean {
  return !!value && value !== 'false' && Number(value) !== 0;
}

/** What tells a row from all others: its id or, if the server has left that out, the row itself. */
export function keyOf(row: object, id: unknown): unknown {
  return isGiven(id) ? id : row;
}

/** A missing id finds nothing, not even a row whose own id is missing. */
export function findRow<Row>(rows: readonly Row[], column: keyof Row, id: unknown): Row | undefined {
  return isGiven(id) ? rows.find((row) => isSameValue(row[column], id)) : undefined;
}

/** Leaves out null members, since servers may send a missing list as null. */
export function withoutNull<Data>(data: Data): Data {
  if (typeof data !== 'object' || data === null || Array.isArray(data)) return data;
  return Object.fromEntries(Object.entries(data).filter(([, value]) => value !== null)) as Data;
}

/** Removes null rows from all lists in a reply, at any depth. */
export function withoutNullRows<Data>(data: Data): Data {
  if (Array.isArray(data)) return data.filter((row) => row !== null).map(withoutNullRows) as Data;
  if (typeof data !== 'object' || data === null) return data;
  return Object.fromEntries(
    Object.entries(data).map(([key, value]) => [key, withoutNullRows(value)]),
  ) as Data;
}

/** The records in a list. Anything else in it is left out. */
export function recordsIn<Row>(data: unknown): Row[] {
  const rows: unknown[] = Array.isArray(data) ? data : [];
  return rows.filter((row) => typeof row === 'object' && row !== null) as Row[];
}

/** The rows of a reply: `readRows<PartStockRow>(data, ['quantity', 'cost'])`. */
export function readRows<Row>(data: unknown, numbers?: readonly Column<Row>[]): Row[] {
  return recordsIn<object>(data).map((row) => readRecord<Row>(row, numbers));
}

const plain = (value: unknown) =>
  String(value ?? '')
    .replace(/[ T]00:00:00.*$/, '')
    .replace(/\s/g, '');

/**
 * Whether a stored record may be the one that was sent: no column of it says something else. Servers leave columns out,
 * add a time to a day, trim texts, and write 500 as "500.00".
 */
export function saysSame(stored: object, sent: object): boolean {
  return Object.entries(sent).every(([column, value]) => {
    const own = (stored as Record<string, unknown>)[column];
    const [a, b] = [plain(own), plain(value)];
    return own === undefined || a === b || (!!a && !!b && Number(a) === Number(b));
  });
}
