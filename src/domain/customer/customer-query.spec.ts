/*
 * Checks how the filter, the chosen tags and the user's id become one search condition, and how
 * the returned rows are then ordered. Each query case starts from empty tags and overrides only
 * the lists it is about.
 */
import type { Condition } from '../server/conditions';
import type { CustomerListRow } from './customer-list-row';
import { buildCondition, inDisplayOrder, visitResultGroups, type CustomerTags } from './customer-query';

const none: CustomerTags = { intentLevel: [], objectProperty: [], customerKind: [], profession: [] };
/**
 * Relies on the order of the groups: the first two entries must stay 意向 and 全部.
 */
const [purpose, all] = visitResultGroups;

test.each<[string, Condition, Partial<CustomerTags>, Condition]>([
  ['the own customers', {}, {}, { maintainer_id__like: 'u1' }],
  ['everybody', { isAll: true, maintainer_id__like: 'u1', maintainer_name__like: '全部' }, {}, {}],
  [
    'a colleague',
    { isAll: false, maintainer_id__like: 'u2', maintainer_name__like: '李敏' },
    {},
    { maintainer_id__like: 'u2' },
  ],
  [
    'an emptied search',
    { isAll: '', maintainer_id__like: '', create_time__gte: '', stationAndUnitId: ' ' },
    {},
    { maintainer_id__like: 'u1' },
  ],
  [
    'a place of two parts and a department',
    { isAll: true, location: '江苏省 徐州市', unitId: '101', stationAndUnitId: '1 101' },
    {},
    { province: '江苏省', city: '徐州市', department: '101' },
  ],
  [
    'tags, which replace the standing of the condition',
    { isAll: true, object_property: ['大客户'] },
    { intentLevel: ['A', 'H'], objectProperty: ["o'ne"] },
    { intent_level__in: "('A','H')", object_property__in: "('o''ne')" },
  ],
  ['a standing', { isAll: true, object_property: ['大客户'] }, {}, { object_property__in: "('大客户')" }],
])('a query for %s', (_, filter, tags, expected) => {
  // The copy is taken before the call, so the second assertion fails if building a condition ever
  // changes the caller's filter.
  const before = structuredClone(filter);
  expect(buildCondition(filter, { ...none, ...tags }, 'u1')).toEqual(expected);
  expect(filter).toEqual(before);
});

test('a group asks for its result, "全部" for any', () => {
  const meaning = (group: typeof purpose | typeof all) =>
    buildCondition({}, none, 'u1', group)['visit_result_meaning'];
  // For 全部 the label is replaced by an empty text, which is dropped as empty, so the key is
  // missing and no result is filtered.
  expect([meaning(purpose), meaning(all)]).toEqual(['意向', undefined]);
});

test('the most promising customers come first, each once', () => {
  const rows = [
    ['失效', ''],
    ['', '潜在'],
    ['N', '意向'],
    ['失效', '战败'],
    ['H', '成交'],
    ['', ''],
    ['', '意向'],
  ].map(([intent_level, visit_result_meaning], index): CustomerListRow => {
    return { object_id: String(index), intent_level, visit_result_meaning };
  });
  // Levels take places 0 to 4, results 5 to 9, expired rows 100. So H is 0, N is 4, then 意向 5, 战败
  // 8, 潜在 9. Row 3 is expired but has a result, which counts first; row 5 has neither and is left
  // out.
  expect(inDisplayOrder(rows).map((row) => row.object_id)).toEqual(['4', '2', '6', '3', '1', '0']);
});
