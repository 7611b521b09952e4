/*
 * Checks how a filter and a status become the conditions of the lead list, and how a lead becomes
 * the texts of its row.
 */
import { expect, test } from 'vitest';
import { leadCondition, type LeadFilter } from './lead-query';
import { leadRow } from './lead-row';

// The status wins over the filter's own `visit_result`: 20 in the filter with status '10' gives
// '10'. A quote inside a list value is doubled.
test.each<[string, string, LeadFilter, object]>([
  ['begins with open ones', 'null', { user_name: '王强' }, { user_name: '王强', visit_result__isnull: true }],
  ['asks for all', 'all', {}, {}],
  ['asks for a result as a text', '10', { visit_result: 20 }, { visit_result: '10' }],
  [
    'asks for one of several values, whatever is in them',
    'all',
    { intent_level: ['H', "A'"], visitor_level: ['80%以上'], object_property: [] },
    { intent_level__in: "('H','A''')", visitor_level__in: "('80%以上')" },
  ],
  ['ignores filters that were emptied', 'all', { user_name: '', profession: null }, {}],
])('the list %s', (_, status, filter, condition) => {
  expect(leadCondition(filter, status)).toEqual(condition);
});

// A quantity of 0 counts as not set, so the second vehicle reads 远航 without a 台 part. A missing
// result reads 跟进中, but the unknown code 30 reads 未知.
test.each<[object, object]>([
  [
    {
      object_name: '李建国',
      intent_level: 'A',
      visit_result: 20,
      seller: '王强',
      vehicle_vno: 'YH-1',
      purpose_quantity: 2,
    },
    { name: '李建国', level: 'A级', result: '战败', seller: '王强', vehicle: 'YH-1,2台' },
  ],
  [
    {
      visitorName: '李建国',
      intentLevel: '失效',
      shortNameVno: '远航',
      vehicleVno: 'YH-1',
      purposeQuantity: 0,
    },
    { name: '李建国', level: '失效', result: '跟进中', seller: '', vehicle: '远航' },
  ],
  [
    { visitor_name: null, visit_result: '30', intent_level: null },
    { name: '', level: '无意向级别', result: '未知', vehicle: '无意向车型' },
  ],
])('a row of %j', (lead, texts) => {
  // Compares only the listed texts, so `intentLevel` may be left out.
  expect(leadRow(lead)).toMatchObject(texts);
});
