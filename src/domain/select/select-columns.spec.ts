/*
 * Checks the path from nested options to picker columns: flattening them into linked columns,
 * finding the values marked at first, and settling each column's choice from left to right. Each
 * column after the first depends on its parent's choice, so most cases turn on `parentVal`. The
 * last test covers when wheels can show the result.
 */
import { stationOptions } from '../company/station-options';
import {
  buildSelectColumns,
  fitsWheels,
  linkColumns,
  startValues,
  type SelectOption,
} from './select-columns';

test('stations and their departments become two linked columns', () => {
  const departments = [
    { unit_id: '71', unit_name: '销售部', default_station: '1' },
    { unit_id: '72', unit_name: '财务部', default_station: null },
  ];
  const stations = [
    { stationId: '1', stationName: '城东站' },
    { stationId: '12', stationName: '城西站' },
  ];
  // The value '' occurs twice in the second column, so only `parentVal` tells the two entries
  // apart.
  expect(buildSelectColumns(stationOptions(stations, departments as never, ['1']))).toEqual([
    {
      name: 'col-0',
      options: [
        { text: '全部站点', value: '' },
        { text: '城东站', value: '1' },
      ],
    },
    {
      name: 'col-1',
      parentCol: 'col-0',
      options: [
        { text: '全部部门', value: '', parentVal: '' },
        { text: '财务部', value: '72', parentVal: '' },
        { text: '全部部门', value: '', parentVal: '1' },
        { text: '销售部', value: '71', parentVal: '1' },
      ],
    },
  ]);
});

const option = (
  value: string | number | null,
  isDefault = false,
  ...children: SelectOption[]
): SelectOption => ({
  label: `${value}`,
  value,
  default: isDefault,
  children,
});

// The walk writes `values[depth]` again for each marked option: c replaces a, but has no children,
// so b stays in the second column. An unmarked group is skipped with all it holds, and 0 becomes
// '' through `option.value || ''`.
test.each<[string, SelectOption[], string[]]>([
  ['nothing marked', [option('a')], []],
  ['nothing restricted', [option(null, true, option(null, true))], ['', '']],
  ['the last of several', [option('a', true, option('b', true)), option('c', true)], ['c', 'b']],
  ['a group that is not marked', [option('a', false, option('b', true))], []],
  ['zero', [option(0, true)], ['']],
])('start values of %s', (_, options, values) => {
  expect(startValues(options)).toEqual(values);
});

test('a column keeps its choice only under the same parent', () => {
  const columns = buildSelectColumns([
    option('a', false, option('1'), option('2')),
    option('b', false, option('3')),
  ]);
  const chosen = (...values: string[]) => linkColumns(columns, values).map(({ value }) => value);
  expect(chosen('a', '2')).toEqual(['a', '2']);
  // Under b there is no 2, so the first option there, 3, takes its place.
  expect(chosen('b', '2')).toEqual(['b', '3']);
  expect(chosen()).toEqual(['a', '1']);
});

// A single column may show 36 characters. The long names share their first 11 × 4 = 44, so both
// are cut to the same text; 40 names reach the limit, which is itself too many.
test.each([
  ['few short names', ['东城区', '西城区'], true],
  [
    'names that differ at their ends only',
    ['一', '二'].map((end) => `${'苏南商用车贸易服务集团'.repeat(4)}${end}`),
    false,
  ],
  ['more names than a wheel is good for', Array.from({ length: 40 }, (_, index) => `${index}号店`), false],
])('%s can be shown on wheels: %s', (_, names, fits) => {
  const options = names.map((name) => ({ label: name, value: name }));
  expect(fitsWheels(buildSelectColumns(options))).toBe(fits);
});
