import { Envelope, Refusal } from './endpoint';
import { isRecord, readRecord, type JsonRecord } from './json';
import type { Row } from './tables';

const comparisons: Record<string, (value: string, wanted: string) => boolean> = {
  eq: (value, wanted) => value === wanted,
  like: contains,
  gte: (value, wanted) => compare(value, wanted) >= 0,
  gt: (value, wanted) => compare(value, wanted) > 0,
  // A day without a time means the whole day.
  lte: (value, wanted) => compare(isDate(wanted) ? value.slice(0, wanted.length) : value, wanted) <= 0,
  lt: (value, wanted) => compare(value, wanted) < 0,
};

/** Searches as people expect: capitals, and blanks around the text, don't matter. */
export function contains(value: string, wanted: string): boolean {
  return value.toUpperCase().includes(wanted.trim().toUpperCase());
}

const isDate = (text: string) => /^\d{4}-\d/.test(text);

/** Columns that hold several ids in one text. Searches only find whole ids in them. */
const idLists = ['maintainer_id', 'checker_id', 'station_id'];

function compare(value: string, wanted: string): number {
  const difference = Number(value) - Number(wanted);
  return Number.isNaN(difference) ? (value < wanted ? -1 : Number(value > wanted)) : difference;
}

/** The values of an `__in` text such as ('H','A'), in which a quote is written twice. */
function parseList(text: string): string[] {
  const values = [...text.matchAll(/'((?:[^']|'')*)'/g)].map(([, value]) => value.replaceAll("''", "'"));
  if (text !== `(${values.map((value) => `'${value.replaceAll("'", "''")}'`).join(',')})`) {
    throw new Refusal(malformed);
  }
  return values;
}

const malformed = '查询条件格式错误';

/** Reads a condition object from its JSON text; no text means no condition. */
export function readCondition(text: string | null): JsonRecord {
  return readRecord(text, malformed);
}

/**
 * Makes a test from a condition object. Its names are columns, some with a suffix for the kind of comparison. Null and
 * an empty list are no conditions, but an empty text is one: no row equals it. An unknown column is refused.
 */
export function makeFilter(condition: JsonRecord, columns: readonly string[]): (row: Row) => boolean {
  const tests = Object.entries(condition)
    .filter(([, wanted]) => wanted !== null && !(Array.isArray(wanted) && !wanted.length))
    .map(([key, wanted]) => {
      const [column, suffix = 'eq'] = key.split('__');
      if (!columns.includes(column)) throw new Refusal(`未知的查询条件：${key}`);
      if ([wanted].flat().some(isRecord)) throw new Refusal(malformed);
      const valueOf = (row: Row) => String(row[column] ?? '');
      if (suffix === 'isnull' || suffix === 'notnull') {
        const isWanted = (suffix === 'isnull') === (String(wanted) === 'true');
        return (row: Row) => !valueOf(row) === isWanted;
      }
      if (suffix === 'in' || Array.isArray(wanted)) {
        const values = Array.isArray(wanted) ? wanted.map(String) : parseList(String(wanted));
        return (row: Row) => values.includes(valueOf(row));
      }
      if (suffix === 'like' && idLists.includes(column)) {
        return (row: Row) => valueOf(row).split(',').includes(String(wanted));
      }
      const test = Object.hasOwn(comparisons, suffix) && comparisons[suffix];
      if (!test) throw new Refusal(`未知的查询条件：${key}`);
      return (row: Row) => valueOf(row) !== '' && test(valueOf(row), String(wanted));
    });
  return (row) => tests.every((test) => test(row));
}

/** Leaves out empty texts, for conditions that are sent one by one. */
export function withoutBlank(condition: JsonRecord): JsonRecord {
  return Object.fromEntries(Object.entries(condition).filter(([, wanted]) => wanted !== ''));
}

/** Answers with one page of the rows, of twenty if the request names no size. Pages after the end are empty. */
export function answerPage(rows: readonly Row[], params: URLSearchParams): Envelope {
  // Some of the clients' lists use other names for these parameters.
  const numberOf = (name: string, other: string, otherwise: number) =>
    Math.max(1, Math.trunc(Number(params.get(name) ?? params.get(other))) || otherwise);
  const [pageNo, pageSize] = [numberOf('pageNo', 'page', 1), numberOf('pageSize', 'perPage', 20)];
  return new Envelope({
    data: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize),
    totalSize: rows.length,
  });
}

const ranks: Record<string, readonly string[]> = { intent_level: ['H', 'A', 'B', 'C', 'N', '失效'] };

/** Sorts by a text such as "create_time desc". Rows without a value come last, equal ones keep their order. */
export function sortRows(rows: readonly Row[], sort: string | null, columns: readonly string[]): Row[] {
  const [column, direction = 'asc'] = (sort ?? '').split(' ');
  if (!column) return [...rows];
  if (!columns.includes(column) || !['asc', 'desc'].includes(direction))
    throw new Refusal(`未知的排序：${sort}`);
  const sign = direction === 'asc' ? 1 : -1;
  const rankOf = (row: Row) => {
    const value = String(row[column] ?? '');
    const rank = ranks[column]?.indexOf(value);
    return rank === undefined ? value : rank < 0 ? '' : String(rank);
  };
  return rows
    .map((row) => ({ row, rank: rankOf(row) }))
    .sort((a, b) => {
      if (!a.rank || !b.rank) return Number(!a.rank) - Number(!b.rank);
      return sign * compare(a.rank, b.rank);
    })
    .map(({ row }) => row);
}
