import { Refusal } from './endpoint';

export type JsonRecord = Record<string, unknown>;

/** The message for data that no page should send. */
export const malformed = '提交的数据格式错误';

export function isRecord(value: unknown): value is JsonRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** Reads a record from its JSON text; no text means an empty one. */
export function readRecord(text: string | null, refusal = malformed): JsonRecord {
  try {
    const value: unknown = JSON.parse(text || '{}');
    if (isRecord(value)) return value;
  } catch {
    // A text that isn't JSON is refused below.
  }
  throw new Refusal(refusal);
}

/** The records that stand in a list under a name; none where there is no list. */
export function recordsOf(sent: JsonRecord, name: string): JsonRecord[] {
  const records = sent[name] ?? [];
  if (!Array.isArray(records) || !records.every(isRecord)) throw new Refusal(malformed);
  return records;
}

/** The text or number under a name, as a text; empty where there is none. */
export function textOf(sent: JsonRecord, name: string): string {
  const value = sent[name];
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}
