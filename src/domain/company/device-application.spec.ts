/*
 * Checks the rules of a device application: which companies are suggested for a typed text, which
 * departments a station offers, and which entry is asked for next.
 */
import { departmentsOf, missingInput, newDeviceApplication, suggestCompanies } from './device-application';
import type { DepartmentRecord } from './organisation';

const companies = [
  'ABC重卡',
  'ABD重卡',
  '北方商用车',
  '南方商用车',
  '东方商用车',
  '西方商用车',
  '中原商用车',
].map((companyName, index) => ({ companyName, companyNo: index === 2 ? null : `HD0${index}` }));

// Blanks alone reduce to an empty start that fits all seven companies, cut to five, whereas an
// empty text suggests none. "商用车" finds nothing because only beginnings count.
test.each([
  ['', 0],
  [' a b ', 2],
  ['hd06', 1],
  ['商用车', 0],
  ['  ', 5],
])('%j suggests %i companies', (text, count) => {
  expect(suggestCompanies(companies, text)).toHaveLength(count);
});

test('a station has its own plain departments, not those of a station whose number begins alike', () => {
  const units = [
    { unit_name: '销售部', unit_type: '1', station_id: '12,3' },
    { unit_name: '服务部', unit_type: '1', station_id: '3,1' },
    { unit_name: '站点', unit_type: '', station_id: '1' },
    { unit_name: '总部', unit_type: '1', station_id: null },
  ] as DepartmentRecord[];
  // "12,3" is split into whole ids, so it doesn't match "1".
  expect(departmentsOf(units, '1').map((unit) => unit.unit_name)).toEqual(['服务部']);
  expect(departmentsOf(units, null)).toEqual([]);
});

test('the first missing input is asked for', () => {
  const application = newDeviceApplication();
  const asked = [];
  for (const [member, value] of [
    ['companyName', 'ABC重卡'],
    ['applyUser', '李雷'],
    ['stationId', '1'],
    ['applyDept', '销售部'],
  ]) {
    // Asked before the entry is filled in, so each message belongs to the member set next.
    asked.push(missingInput(application));
    Object.assign(application, { [member]: value });
  }
  expect(asked).toEqual(['点击录入公司名称', '点击录入申请人', '点击录入申请站点', '点击录入申请部门']);
  expect(missingInput(application)).toBeNull();
});
