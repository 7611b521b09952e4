/*
 * Checks the staff directory: units are first arranged into stations with departments, which then
 * serve as filters for the staff list. Grouping by letter is tested on its own.
 */
import { filterStaff, stationsOf, withLetters, type StaffContact, type StaffFilter } from './staff-contact';

/**
 * Without a parent, `unit_type` becomes '' and the unit counts as a station; with one it is '1', a
 * department.
 */
const unit = (unit_id: string, unit_name: string, parent_id = '') =>
  ({ unit_id, unit_name, parent_id, unit_type: parent_id && '1' }) as never;
/**
 * 一组 names department 11 as its parent, not a station, so it appears under neither station.
 */
const [north, empty] = stationsOf([
  unit('1', '总部'),
  unit('2', '新站'),
  unit('11', '销售部', '1'),
  unit('12', '一组', '11'),
]);

const staff: StaffContact[] = [
  { user_id: 'a', user_no: 'x1', user_name: '王强', unit_name: '总部', department: 11 },
  { user_id: 'b', user_no: 'X2', user_name: '李敏', unit_name: '总部', name_pinyin: 'wang' },
  { user_id: 'c', user_name: 'wang', unit_name: '新站' },
  { user_id: 'd', unit_name: '新站' },
];

test('departments stand under their station only', () => {
  expect([north, empty].map(({ children }) => children.map((child) => child.unit_name))).toEqual([
    ['销售部'],
    [],
  ]);
});

// The keyword is compared with name and number only, so b isn't found by the reading 'wang'. A
// department is matched by id, where the number 11 equals the text '11'; a station is matched by
// name.
test.each<[string, StaffFilter, string]>([
  ['nobody in particular', {}, 'abcd'],
  ['a station', { station: north }, 'ab'],
  ['a station without departments', { station: empty }, 'cd'],
  ['a department', { station: north, department: north.children[0] }, 'a'],
  ['a number, whatever its case', { keyword: 'x' }, 'ab'],
  ['a name, not its reading', { keyword: 'WANG' }, 'c'],
  ['a name in another station', { keyword: 'wang', station: north }, ''],
])('asked for %s', (_, filter, found) => {
  expect(
    filterStaff(staff, filter)
      .map((person) => person.user_id)
      .join(''),
  ).toBe(found);
});

test('letters in order, everything else last', () => {
  const people = ['zhao', '3', null, 'an', 'Zou', '王'].map((reading) => ({ reading }));
  const rows = withLetters(people, ({ reading }) => reading);
  // Items are shown by their index in `people`. Within a group they keep their order, and # sorts
  // as ~, which comes after Z.
  expect(rows.map((row) => (typeof row === 'string' ? row : people.indexOf(row)))).toEqual([
    ...['A', 3],
    ...['Z', 0, 4],
    ...['#', 1, 2, 5],
  ]);
});
