/*
 * Checks which filters and totals belong to a list of records, and which vehicle lines are
 * offered.
 */
import { filtersOf, listTotals, SellDetailLayout, strainsOf } from './sales-list';

test.each([
  ['leads of a month', true, 1, SellDetailLayout.Leads, ['seller', 'strain', 'level'], '客户总数：2 台数：3'],
  [
    'losses of a month',
    true,
    4,
    SellDetailLayout.Defeats,
    ['seller', 'strain', 'reason'],
    '客户总数：2 台数：3',
  ],
  ['customers of a month', true, 5, SellDetailLayout.Customers, [], '客户总数：2'],
  // The kinds of a year have other numbers: 1 is customers, 4 is deliveries.
  ['customers of a year', false, 1, SellDetailLayout.Customers, [], '客户总数：2'],
  [
    'deliveries of a year',
    false,
    4,
    SellDetailLayout.Deliveries,
    ['seller', 'strain'],
    '客户总数：2 台数：1',
  ],
  ['a table that is unknown', false, 9, 0, [], '客户总数：2 台数：0'],
])('%s have their filters and totals', (_, isMonth, kind, layout, filters, totals) => {
  expect(filtersOf(isMonth, kind, layout)).toEqual(filters);
  // The quantities differ, so that the totals reveal which column was added up. The second row has
  // none: it counts as a customer but adds no vehicles.
  const rows = [{ purpose_quantity: 3, vehicle_quantity: 1 }, { customer_name: '鑫达' }];
  expect(listTotals(layout, rows).join(' ')).toBe(totals);
});

test('every line of vehicles is offered once, and "其他" comes last', () => {
  // "山岳" is not expected below, as its only model has no `short_name`. "其他" stands first here to
  // show that it gets moved.
  const models = [
    { vehicleStrain: '其他', short_name: '挂车' },
    { vehicleStrain: '远航', short_name: '560' },
    { vehicleStrain: '远航', short_name: '430' },
    { vehicleStrain: '山岳' },
  ];
  expect(strainsOf(models)).toEqual(['远航', '其他']);
});
