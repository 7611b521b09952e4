/*
 * Checks the decisions around a login: which page comes first, which unit is chosen, what the
 * rights allow, and whether a new login counts as the former one. Two records serve most of the
 * tests: `user` holds rights and stations, and `known` adds a number, a department and a company.
 * Cases spread their changes over them into new objects instead of altering the shared ones.
 */
import { chooseFirstPage } from './first-page';
import { completeLogin, isSameLogin, type LoginUser } from './login-user';
import { chooseUnit, unitOptionsOf } from './login-units';
import { holdsPopedom, moduleStationIds, ownStationIds } from './rights';

// A login decides alone, then a company; the count matters only when both are missing.
test.each([
  [true, true, 1, 'TabsPage'],
  [false, true, 0, 'LoginPage'],
  [false, false, 1, 'ApplyListPage'],
  [false, false, 0, 'ApplyFormPage'],
])(
  'the first page with login %s, company %s and %i known companies',
  (hasLogin, hasCompany, knownCompanies, page) => {
    expect(chooseFirstPage({ hasLogin, hasCompany, knownCompanies })).toBe(page);
  },
);

/**
 * The two secondary units share station 3, so it takes the department or the name to tell them
 * apart.
 */
const units = unitOptionsOf({
  major: { unit_name: '城东站', department_id: 11, station_id: '1,2', default_station_id: '1' },
  secondary: [
    { unit_name: '城西站', department_id: 12, station_id: '3' },
    { unit_name: '城南站', department_id: 13, station_id: '3' },
  ],
});

// In the first case, department '12' equals 12 as a text and wins over the name, which belongs to
// unit 13. A null department leaves the choice to station and name. Department 99 and station '9'
// match nothing, so the first option remains.
test.each([
  [
    'the chosen unit, as number or text',
    { departmentId: '12', stationId: '3', unitName: '城南站' },
    '城西站',
  ],
  ['the unit used last', { departmentId: null, stationId: '3', unitName: '城南站' }, '城南站'],
  ['the main unit', { departmentId: 99, stationId: '9' }, '城东站(默认)'],
])('a login chooses %s', (_, form, label) => {
  expect(chooseUnit(units, { userNo: '1', password: '', ...form } as never)?.label).toBe(label);
});

const user = {
  stationId: '12,15',
  extend: {
    popedomIds: ['80104020', '00201000'],
    moduleIds: ['158580', '107010'],
    moduleStations: { '107010': '1,2', '158580': '' },
    sysStations: [{ stationId: '1' }, { stationId: '2' }, { stationId: '3' }],
  },
} as unknown as LoginUser;

// '201000' fails because the held code is '00201000', and the list fails because '80107010' isn't
// held.
test.each([
  [undefined, true],
  ['80104020', true],
  ['201000', false],
  [['80104020', '80107010'], false],
])('the user has the rights %j: %s', (codes, isHeld) => {
  expect(holdsPopedom(user, codes)).toBe(isHeld);
});

test('stations of the unit, of a module, and of a module that names none', () => {
  expect(ownStationIds(user)).toEqual(['12', '15']);
  expect(moduleStationIds(user)).toEqual(['1', '2']);
  // The empty text for this module counts as no list, so the stations come from `sysStations`.
  // Module '4545' below isn't among the user's modules, which gives null instead of a list.
  expect(moduleStationIds(user, '158580')).toEqual(['1', '2', '3']);
  expect(moduleStationIds(user, '4545')).toBeNull();
  // Splitting an empty text would give a list with one empty id, so null is expected instead.
  expect(ownStationIds({ ...user, stationId: '' })).toBeNull();
});

const known = {
  ...user,
  userNo: '1001',
  departmentId: 7,
  companyServer: { companyNo: 'HD001', companyName: '北方', serverUrl: '' },
} as LoginUser;

// The password isn't compared. Ids are compared as texts, so 7 equals '7', and the rights are
// sorted first.
test.each<[string, Partial<LoginUser>, boolean]>([
  ['a blank behind the number, and a new password', { userNo: '1001 ', password: 'new' }, true],
  ['the rights in another order', { extend: { ...user.extend, moduleIds: ['107010', '158580'] } }, true],
  ['the id of the unit as a text', { departmentId: '7' }, true],
  ['another unit', { departmentId: '8' }, false],
  ['other stations', { stationId: '12' }, false],
  ['fewer rights', { extend: { ...user.extend, popedomIds: ['80104020'] } }, false],
  ['another company', { companyServer: { ...known.companyServer, companyNo: 'HD002' } }, false],
])('whether a login with %s counts as the same one', (_, changed, isSame) => {
  expect(isSameLogin(known, { ...known, ...changed })).toBe(isSame);
});

test('companies without a number are told apart by their names', () => {
  const at = (companyName: string) =>
    ({ ...known, companyServer: { companyName, companyNo: null } }) as unknown as LoginUser;
  expect([isSameLogin(at('北方'), at('北方')), isSameLogin(at('北方'), at('南方'))]).toEqual([true, false]);
});

test('the reply of a login fills in what the form does not know', () => {
  const extend = { userId: 17, departmentId: 7, stationName: '城东站' } as never;
  const unknown = { departmentId: null, unitName: undefined, extend };
  expect(completeLogin({ ...known, ...unknown })).toMatchObject({
    departmentId: '7',
    unitName: '城东站',
    extend: { userId: '17' },
  });
  // What the login already holds wins over the reply. Its department is taken over unconverted, so
  // 7 stays a number, while the one filled in from `extend` above is the text '7'.
  expect(completeLogin({ ...known, unitName: '城西站', extend })).toMatchObject({
    departmentId: 7,
    unitName: '城西站',
  });
});
