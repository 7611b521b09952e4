/*
 * Checks the search conditions and the sorting that `makeFilter` and `sortRows` offer. The first
 * table joins the ids of the rows found, so 'ab' means that `a` and `b` pass and `c`, which is
 * empty throughout, does not.
 */
import { expect, test } from 'vitest';
import { makeFilter, sortRows } from './queries';

const columns = ['level', 'time', 'maintainer_id', 'count'];
/**
 * Row `a` has the maintainers 13 and 7, so a search for 3 must find only `b`. The counts 9 and 10
 * show that numbers are not compared as text.
 */
const rows = [
  { id: 'a', level: 'H', time: '2026-01-31 10:00:00', maintainer_id: '13,7', count: '9' },
  { id: 'b', level: "o'A", time: '2026-02-01 00:00:00', maintainer_id: '3', count: '10' },
  { id: 'c', level: '', time: '', maintainer_id: '', count: '' },
];

test.each<[Record<string, unknown>, string]>([
  [{}, 'abc'],
  [{ time__gte: null, maintainer_id: [] }, 'abc'],
  [{ level: '' }, ''],
  [{ level__in: "('H','o''A')" }, 'ab'],
  [{ level: ['H'] }, 'a'],
  [{ maintainer_id__like: '3' }, 'b'],
  [{ time__lte: '2026-01-31' }, 'a'],
  [{ time__gte: '2026-01-31 10:00:00' }, 'ab'],
  [{ count__gt: '9' }, 'b'],
  [{ count__lte: '9' }, 'a'],
  [{ level__like: ' O' }, 'b'],
  [{ level__isnull: true }, 'c'],
  [{ level__notnull: true }, 'ab'],
])('the condition %o finds %s', (condition, found) => {
  const matches = makeFilter(condition, columns);
  expect(
    rows
      .filter(matches)
      .map(({ id }) => id)
      .join(''),
  ).toBe(found);
});

test.each([{ password: '1' }, { level__in: "('H') or 1=1" }, { level__constructor: '1' }])(
  'the condition %o is refused',
  (condition) => {
    expect(() => makeFilter(condition, columns)).toThrow(/查询条件/);
  },
);

test('levels are ranked, and rows without one come last either way', () => {
  // An empty level has no rank, while '失效' has the last one and therefore still changes ends with
  // the direction.
  const levels = ['N', '', '失效', 'H', 'A'].map((intent_level) => ({ intent_level }));
  const sorted = (sort: string) =>
    sortRows(levels, sort, ['intent_level']).map(({ intent_level }) => intent_level);
  expect(sorted('intent_level asc')).toEqual(['H', 'A', 'N', '失效', '']);
  expect(sorted('intent_level desc')).toEqual(['失效', 'N', 'A', 'H', '']);
});
