/*
 * Checks the sums by business line and by month, and the unit in which an amount in 万元 is shown.
 */
import { allLines, scaleAmount, sumByLine, sumByMonth, totalOf } from './receivables';

test.each([
  [1, '10,000元'],
  [0.5, '5,000元'],
  [-0.3, '-3,000元'],
  [0, '0元'],
  [1234.567, '1,234.57万元'],
  [9999.996, '10,000万元'],
  [10_000, '1亿元'],
  [undefined, ''],
  [NaN, ''],
])('%s万元 reads %s', (amount, text) => expect(scaleAmount(amount)).toBe(text));

const rows = [
  { 业务名称: '车辆业务', 应收总额: '100', 逾期应收: 0.1 },
  { 业务名称: '车辆业务', 应收总额: '50', 逾期应收: 0.2 },
  { 业务名称: '车辆销售待收', 应收总额: 7, 逾期应收: null },
  { 业务名称: '租赁业务', 应收总额: 1000 },
];

test('amounts sent as texts add up, each in its own business line if there is one', () => {
  expect(sumByLine(rows, 'receivable', '逾期应收')).toEqual([0.3, 0, 0, 0, 0, 0, 0]);
  // 100 + 50 + 7 make 157: 租赁业务 is no line of this kind, so its 1000 is left out.
  expect(totalOf(rows, 'receivable')).toBe(157);
});

test('the months of this year are compared with those of all years before', () => {
  const year = new Date().getFullYear();
  const trend = [
    { 业务名称: '配件业务', 月份: `${year}-03`, 正常应付: '1.5', 逾期应付: 2 },
    { 业务名称: '配件业务', 月份: `${year - 1}-3`, 正常应付: 4 },
    { 业务名称: '保险业务', 月份: `${year - 2}-03`, 逾期应付: 8 },
    { 业务名称: '配件业务', 月份: `${year}-13`, 正常应付: 16 },
    { 业务名称: '配件业务', 正常应付: 32 },
  ];
  const march = (line: string) => {
    const sums = sumByMonth(trend, line, ['正常应付', '逾期应付']);
    // Takes the third month of each list, in the order in which `sumByMonth` returns its members:
    // this year's first.
    return Object.values(sums).map((months) => months[2]);
  };
  // This year has 1.5 + 2 = 3.5, the years before 4 + 8 = 12. Month 13 and the row without a month
  // count nowhere.
  expect(march(allLines)).toEqual([3.5, 2, 12, 8]);
  expect(march('配件业务')).toEqual([3.5, 2, 4, 0]);
});
