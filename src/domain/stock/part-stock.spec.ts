/*
 * Checks the criteria sent for a parts search, which parts count as gone, and the profit rate
 * shown.
 */
import { isGone, partCriteria, profitRate, type PartStockQuestion } from './part-stock';

// The criteria are compared as text, so the order of members matters too. JSON drops undefined but
// keeps null, and `skipZero` must not appear.
test.each([
  [{}, '{"partName":""}'],
  [{ stationIds: '1' }, '{"stationIds":["1"],"partName":""}'],
  [{ stationIds: '1', warehouseId: '2' }, '{"stationIds":["1"],"warehouseId":"2","partName":""}'],
  [{ stationIds: null, warehouseId: null }, '{"stationIds":null,"warehouseId":null,"partName":""}'],
])('a filter of %j asks by %s', (filter, criteria) => {
  const question = { filter: { ...filter, skipZero: true }, keyword: '' } as PartStockQuestion;
  expect(partCriteria(question)).toBe(criteria);
});

// An empty text becomes 0 and hides the part, while null and undefined count as 1.
test('only parts that are known to be gone are hidden', () => {
  const rows = ['0', '', '3', null, undefined].map((quantity) => ({ stock_id: 's', quantity }));
  expect(rows.map(isGone)).toEqual([true, true, false, false, false]);
});

// The rate is based on cost: (9 - 8) / 8 is 12.5%, shown as 13%.
test.each([
  [80, 100, '25%'],
  [3, 4, '33%'],
  [100, 75, '-25%'],
  [8, 9, '13%'],
  [0.01, 100, '999,900%'],
  [0, 100, ''],
  [null, 100, ''],
  [80, null, ''],
])('a part that costs %j and sells for %j earns %j', (cost, price_retail_use, rate) => {
  expect(profitRate({ stock_id: 's', cost, price_retail_use })).toBe(rate);
});
