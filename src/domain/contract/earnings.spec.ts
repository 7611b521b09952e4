/*
 * Checks what the first vehicle group of a contract earns, from raw figures in which numbers and
 * strings are mixed. `rowsOf` puts one group and its charges into an otherwise empty contract, has
 * `earningsOf` calculate them and turns each row into a short text, so that figures, number format
 * and marked columns are compared together.
 */
import { emptyContract, noCharges, type GroupCharges } from './contract-by-group';
import type { VehicleGroup } from './contract-row';
import { earningsOf } from './earnings';

function rowsOf(group: VehicleGroup, charges: Partial<GroupCharges> = {}) {
  const values = {
    ...emptyContract,
    vehicleGroupList: [group],
    chargeListGroup: [{ ...noCharges, ...charges }],
  };
  const { total, overview, details } = earningsOf(values, 0);
  // The text holds income, cost, profit and then the columns in `lowering`. An empty cost leaves
  // two blanks in a row, as in `0  0`.
  const written = (rows: typeof overview) =>
    Object.fromEntries(
      rows.map(({ label, income, cost, profit, lowering }) => [
        label,
        [income, cost, profit, ...lowering].join(' '),
      ]),
    );
  return { overview: written([total, ...overview]), details: written(details) };
}

test('the total comes from the group’s own figures and includes lines without a name', () => {
  const { overview, details } = rowsOf(
    {
      vehicle_price: 100000,
      price_sale_base: '101000',
      discount_amount: 2.5,
      vehicle_profit: '500',
    },
    {
      item: [{ income: 800, item_cost: 300 }],
      charge: [{ charge_name: '上牌', income: 300, charge_pf: 200, default_cost: 150 }],
      present: [
        { part_name: '脚垫', income: 300, pos_price: 100, plan_quantity: 2 },
        { part_name: '座套', income: 80, pos_price: 50 },
      ],
    },
  );
  // Income is 100000 - 2.5 + 800 + 300 + 380 = 101477.5, rounded to 101478; costs are 101000 + 500
  // + 300 + 200 + 200 = 102200.
  expect(overview).toEqual({
    合计: '101,478 102,200 -722',
    优惠: '-2.5 0 -2.5 income profit',
    佣金: '0 500 -500 profit',
    赠券: '0  0',
    车辆: '100,000 101,000 -1,000 profit',
    保险: '0 0 0',
    改装: '800 300 500',
    其他: '300 200 100',
    精品: '380 200 180',
  });
  expect(details).toMatchObject({
    优惠: '-2 0 -2 income profit',
    赠劵: '0  0',
    上牌: '300 150 150',
    脚垫: '300 200 100',
    座套: '80 50 30',
  });
  // The item without a name has no line here, though its 800 and 300 count above.
  expect(Object.keys(details)).toHaveLength(7);
});

test.each([
  [false, '2,003 1,701 302', '2,000 1700 300', '2,003 1,701 302'],
  ['0', '2,003 1,701 302', '2,000 1700 300', '2,003 1,701 302'],
  [true, '0 1,701 0', '0 1700 300', '0 1,701 -1,701'],
])('insurance within the price (%s) earns nothing, but costs', (isWithin, overview, line, total) => {
  // The rebates are 300 and 1.5, the latter rounded to 2, so the costs are 1700 + 1 = 1701.
  const insurance = [
    { category_name: '交强险', category_income: 2000, rebate_ratio: 0.15 },
    { category_name: '座位险', category_income: 3, rebate_ratio: 0.5 },
  ];
  const rows = rowsOf({ is_contain_insurance_cost: isWithin }, { insurance });
  expect(rows.overview).toMatchObject({ 保险: overview, 合计: total });
  expect(rows.details['交强险']).toBe(line);
});

test('a contract without groups earns nothing', () => {
  expect(earningsOf(emptyContract, 0).total).toMatchObject({ income: '0', cost: '0', profit: '0' });
});
