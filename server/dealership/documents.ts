import { goneText, Refusal, type Call } from './endpoint';
import { malformed, recordsOf, type JsonRecord } from './json';
import type { Row, Tables } from './tables';
import { now, readTime } from './times';

const flags = new Map([
  ['true', true],
  ['1', true],
  ['false', false],
  ['0', false],
]);

function readNumber(text: string): number | undefined {
  return text.trim() && Number.isFinite(Number(text)) ? Number(text) : undefined;
}

/** Converts a value, which may have come as a text, to the form that is stored. Undefined if it isn't of this kind. */
const readers = {
  text: (text: string) => text,
  number: readNumber,
  /** Of things, years or money: never below zero. */
  quantity: (text: string) => (Number(text) >= 0 ? readNumber(text) : undefined),
  flag: (text: string) => flags.get(text),
  day: (text: string) => readTime(text)?.slice(0, 10),
  time: readTime,
};
type ColumnKind = keyof typeof readers;

/** The columns that a stored record takes over from a sent one. */
export interface SentColumns {
  /**
   * Clients send back whole records as they have read them. Only the columns that are named here are stored: the others
   * are set by the server itself, or only its answers have them.
   */
  columns: Partial<Record<ColumnKind, readonly string[]>>;
  /** Columns that hold nothing but one of these codes, or nothing at all. */
  codes?: Record<string, readonly Row[string][]>;
  /** Columns that senders leave out once they are empty. Any other column that isn't sent stays as it is. */
  clearedByAbsence?: readonly string[];
}

/** One table of a document, with the rules for the records that clients send for it. */
export interface DocumentTable extends SentColumns {
  name: keyof Tables;
  /** The column that names a record. */
  key: string;
  /** The column that holds the key of the document's own record. */
  owner: string;
  /** The known columns that aren't stored. Any other one is refused, since somebody would miss it. */
  ignored: readonly string[];
  /** Columns that can't be empty, with what the user calls them. */
  required?: Record<string, string>;
  /**
   * Gives false if a stored record stays as it is, in spite of the sent change or deletion. May also refuse the whole
   * document.
   */
  takes?(sent: JsonRecord, before: Row, call: Call): boolean;
  /** Adds to a new or changed record what the server itself keeps there; may refuse the change. */
  complete?(row: Row, before: Row | undefined, call: Call): Row;
}

export interface DocumentKind {
  /** The table of the document's own record comes first. */
  tables: readonly [DocumentTable, ...DocumentTable[]];
  /** Adds to the changed tables what follows from the document as a whole. */
  conclude?(document: Row, tables: Tables, sent: JsonRecord, call: Call): void;
}

/**
 * Saves the changes of one document, all of them or none. The `opCode` of each record says what to do with it. Clients
 * give new records their keys, so one that arrives twice is stored once. Gives the saved records.
 */
export function saveDocument({ tables, conclude }: DocumentKind, sent: JsonRecord, call: Call) {
  const stored = call.company.tables;
  const [own] = tables;
  const unknown = Object.keys(sent).find((name) => !tables.some((table) => table.name === name));
  if (unknown) throw new Refusal(`${malformed}：${unknown.slice(0, 40)}`);
  const [record, ...others] = recordsOf(sent, own.name);
  if (!record || others.length) throw new Refusal(malformed);
  const documentId = keyOf(record, own);

  // The changes are made in copies, which replace the stored tables once nothing has been refused.
  const changed = { ...stored };
  const saved: Partial<Tables> = {};
  for (const table of tables) {
    const rows = (changed[table.name] = [...stored[table.name]]);
    // The document's own record can't be deleted here. It may be sent unchanged, only to name the document.
    const opCodes = ['CREATE', 'UPDATE', table === own ? 'NONE' : 'DELETE'];
    saved[table.name] = recordsOf(sent, table.name)
      .map((record) => {
        if (!opCodes.includes(record['opCode'] as string)) throw new Refusal(malformed);
        return applyRecord(record, table, documentId, rows, call);
      })
      .filter((row) => !!row);
  }
  const [document] = saved[own.name]!;
  conclude?.(document, changed, sent, call);
  Object.assign(stored, changed);
  return saved;
}

function applyRecord(
  record: JsonRecord,
  table: DocumentTable,
  documentId: string,
  rows: Row[],
  call: Call,
): Row | undefined {
  const id = keyOf(record, table);
  const index = rows.findIndex((row) => row[table.key] === id);
  const before = index < 0 ? undefined : rows[index];
  if (before && before[table.owner] !== documentId) throw new Refusal('记录属于其他资料，无法保存');
  if (!before && ['NONE', 'UPDATE'].includes(record['opCode'] as string)) throw new Refusal(goneText);
  refuseUnknownColumns(record, table);
  if (record['opCode'] === 'NONE') return before;
  if (before && table.takes?.(record, before, call) === false) return before;
  if (record['opCode'] === 'DELETE') {
    if (before) rows.splice(index, 1);
    return undefined;
  }

  const row = { ...before, ...readColumns(record, table), [table.key]: id, [table.owner]: documentId };
  for (const [column, title] of Object.entries(table.required ?? {})) {
    if (!String(row[column] ?? '').trim()) throw new Refusal(`${title}不能为空`);
  }
  const after = {
    ...(table.complete?.(row, before, call) ?? row),
    create_time: before?.['create_time'] ?? now(),
    modify_time: now(),
  };
  if (before) rows[index] = after;
  else rows.unshift(after);
  return after;
}

function refuseUnknownColumns(
  record: JsonRecord,
  { name, key, owner, columns, ignored }: DocumentTable,
): void {
  const known = ['opCode', key, owner, ...Object.values(columns).flat(), ...ignored];
  const unknown = Object.keys(record).find((column) => !known.includes(column));
  if (unknown) throw new Refusal(`${malformed}：${name}.${unknown.slice(0, 40)}`);
}

function keyOf(record: JsonRecord, { key }: DocumentTable): string {
  const id = readValue('text', record[key] ?? '');
  if (!id) throw new Refusal(malformed);
  return String(id);
}

export function readColumns(
  record: JsonRecord,
  { columns, codes = {}, clearedByAbsence = [] }: SentColumns,
): Row {
  const row: Row = Object.fromEntries(clearedByAbsence.map((column) => [column, null]));
  for (const [kind, names] of Object.entries(columns) as [ColumnKind, readonly string[]][]) {
    for (const name of names) {
      if (record[name] !== undefined) row[name] = readValue(kind, record[name]);
    }
  }
  for (const [name, known] of Object.entries(codes)) {
    const code = row[name] ?? '';
    if (code !== '' && !known.includes(code)) throw unreadable('选项', code);
  }
  return row;
}

function readValue(kind: ColumnKind, value: unknown): Row[string] {
  if (value === null || (value === '' && kind !== 'text')) return null;
  const read = typeof value === 'object' ? undefined : readers[kind](String(value));
  if (read !== undefined) return read;
  const names = { text: '文字', number: '数字', quantity: '数量', flag: '选项', day: '日期', time: '日期' };
  throw unreadable(names[kind], value);
}

function unreadable(what: string, value: unknown): Refusal {
  return new Refusal(`${what}格式错误：${JSON.stringify(value).slice(0, 40)}`);
}
