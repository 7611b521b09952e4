/*
 * Checks how finance documents become text: summary lines, detail rows, the quantity table of a
 * purchase order and the files of a board. The first three run on the real layouts, so a change to
 * a layout's titles, fields or order can fail a case here although the reading code is the same.
 */
import { buildDetail, buildStruct } from './build-struct';
import type { DocumentRecord } from './field-config';
import { filesOfBoard, quantityColumns, readDetail, readLine } from './finance-document';
import { purchaseOrderLayout } from './purchase-order-layout';

test.each<[string, DocumentRecord, Record<string, string>]>([
  [
    '355520',
    { reimbursementMode: 20, reimburseAmount: 1234567.5 },
    { 报销方式: '新增费用', 报销金额: '1,234,567.5' },
  ],
  [
    '355520',
    { reimbursementMode: '40', reimburseAmount: null },
    { 报销方式: '', 报销金额: '', 报销日期: '' },
  ],
  ['401010', { requestType: 60, detailTypeMeaning: '整车' }, { 请款类型: '预付款-整车' }],
  [
    '401010',
    { requestType: 61, arapTime: '2026-03-04 00:00:00' },
    { 请款类型: '[未知]', 应付日期: '2026-03-04' },
  ],
])('the summary of kind %s for %j', (kind, record, values) => {
  const lines = buildStruct(kind).map((field) => [field.title, readLine(record, field)]);
  // Only the titles named in a case are compared, so a summary may hold further lines.
  expect(Object.fromEntries(lines)).toMatchObject(values);
});

// The third case needs rounding, since 1500.8 - 1200.5 isn't exactly 300.3 in floating point. In
// the fourth the empty name gives way to the value, and the missing difference counts as 0, so the
// estimate is 1500 - 0.
test.each<[number, DocumentRecord, string, string | undefined, string[]]>([
  [355510, { expenseName: '餐费', expenseAmount: 88.5 }, '餐费', '88.5元', []],
  [355510, { expenseName: '餐费', expenseAmount: null }, '餐费', undefined, []],
  [
    355555,
    { chargeName: '场地', chargeAmount: 1500.8, estimateMoney: '1200.5' },
    '场地',
    undefined,
    ['实际报销金额 1500.8', '预估报销金额 1200.5', '报销差额 300.3', '差额原因 ', '活动编号 ', '活动名称 '],
  ],
  [
    355520,
    { chargeName: '', chargeAmount: 1500 },
    '1500',
    undefined,
    ['实际报销金额 1500', '预估报销金额 1500', '报销差额 ', 'VIN ', '客户名称 '],
  ],
  [
    102410,
    { warehouseName: '城东整车库', vehicleVin: 'L1' },
    '调出仓库:\u00a0\u00a0城东整车库',
    undefined,
    ['车辆型号 ', 'VIN L1', '车辆成本 '],
  ],
])('a detail row of kind %s: %j', (kind, row, title, amount, details) => {
  // The kind must have detail lines: without them the index gives undefined and `readDetail`
  // throws.
  const detail = readDetail(row, buildDetail(kind)[0]);
  expect(detail).toMatchObject({ title, amount });
  expect(detail.details.map(({ label, value }) => `${label} ${value}`)).toEqual(details);
});

test('a purchase order compares the quantities of its stations', () => {
  const [table] = purchaseOrderLayout.sections[2].tables!;
  const stations = [
    { station_name: '东站', order_qty: 4, on_way_qty: null, stock_qty: '5' },
    { station_name: '西站', order_qty: 1, on_way_qty: 2, stock_qty: 0 },
  ];
  // The first column's total is fixed text, the others compute theirs from all stations. Each
  // column becomes one row here: title, total, then one cell per station.
  const columns = quantityColumns(table).map(({ title, total, cell }) => [
    title,
    typeof total === 'function' ? total(stations) : total,
    ...stations.map(cell),
  ]);
  // A null quantity adds 0 to the sums but its cell stays empty, while a real 0 shows as '0': 东站
  // has 4 + 0 + 5 = 9.
  expect(columns).toEqual([
    ['站点', '合计', '东站', '西站'],
    ['合计', '12', '9', '3'],
    ['订单', '5', '4', '1'],
    ['在途', '2', '', '2'],
    ['在库', '5', '5', '0'],
  ]);
});

// 'Uploads/TY1' is dropped because it ends with the document number. 'Uploads/TY1方案.txt' merely
// contains it and stays. A file without a label is named after its path, less the leading digits.
test('only the parts of a board titled 附件 hold its files', () => {
  const file = (label: string | null, value: string) => ({ itemType: 'Attachment' as const, label, value });
  const part = (title: string, ...fields: object[]) => ({ docTitle: { title }, fields });
  const board = {
    fields: [
      part('附件', file('方案.txt', 'Uploads/TY1方案.txt'), file('', 'Uploads/TY1')),
      part('明细', file('不算.txt', 'Uploads/x.txt')),
      part('附件', file(null, 'Uploads/20190304123456789_场地.png')),
    ],
  };
  expect(filesOfBoard(board, 'TY1')).toEqual([
    { fileName: '方案.txt', filePath: 'Uploads/TY1方案.txt' },
    { fileName: '场地.png', filePath: 'Uploads/20190304123456789_场地.png' },
  ]);
});
