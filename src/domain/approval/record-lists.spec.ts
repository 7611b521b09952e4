/*
 * Checks approval documents and boards by what a user could read on the screen. Records go through
 * `buildStruct` and boards first through `boardTransform`; the resulting fields are then flattened
 * into nested arrays of titles and values, so that one comparison covers hiding, formatting and
 * the lists behind a tap.
 */
import { boardTransform, type ApprovalBoard, type BoardItem } from './board';
import { buildStruct } from './build-struct';
import {
  getValue,
  isDisplay,
  type ApprovalFieldConfig,
  type DocumentRecord,
  type FieldStock,
} from './field-config';
import { listsBehind, showPopupButton } from './record-lists';

/** What a user can read: each title with its value, or with the lists that a tap on it opens. */
function read(
  record: DocumentRecord,
  fields: readonly ApprovalFieldConfig[],
  fieldStock?: FieldStock,
): unknown {
  // Recursive: the rows of an opened list are read with that list's own `fields`, which shadow the
  // parameter. An empty list leaves just its title, as in `['消贷明细']`.
  return fields
    .filter((field) => isDisplay(record, field))
    .map((field) => [
      field.title,
      showPopupButton(record, field)
        ? listsBehind(record, field, fieldStock).map(({ title, list, fields }) => [
            title,
            ...list.map((row) => read(row, fields, fieldStock)),
          ])
        : getValue(record, field),
    ]);
}

function readBoard(board: ApprovalBoard): unknown {
  const { record, displayFields, fieldStock } = boardTransform(board);
  // The stock is needed twice: here to resolve the board's generated keys, and inside `read` to
  // resolve those of the nested lists.
  return read(record, buildStruct(displayFields, fieldStock), fieldStock);
}

// Amounts given as text are added as numbers: 1200 and "300.5" make 1500.5. In the last case one
// row in `loanFee` is enough to turn the payment method from plain text into two lists, the second
// of them empty.
test.each<[string, DocumentRecord, Record<string, unknown>]>([
  ['403025', {}, { 调入站点: '[暂未填写]', 申请金额: 0, 提交日期: '' }],
  ['403025', { allocateStation: { stationName: '东站' } }, { 调入站点: '东站' }],
  ['107030', { outConversionAmt: 1200, inConversionAmt: '300.5' }, { 改装合计: 1500.5 }],
  [
    '409020',
    { status: 15, approveTime: '2026-03-04 10:20:30' },
    { 单据状态: '[未知]', 审批日期: '2026-03-04' },
  ],
  ['101522', { isContainInsuranceCost: 0, buyTypeName: '贷款' }, { 是否含保费: '否', 付款方式: '贷款' }],
  [
    '101522',
    { buyTypeName: '贷款', loanFee: [{ firstPayAmountVd: 5, loanAmountLv: 7 }] },
    {
      付款方式: [
        [
          '费用预估',
          [
            ['首付金额', 5],
            ['贷款金额', 7],
          ],
        ],
        ['消贷明细'],
      ],
    },
  ],
])('a plain document of kind %s: %j', (moduleId, record, shown) => {
  // `toMatchObject` compares only the titles named in the case, so a kind may have further fields.
  expect(Object.fromEntries(read(record, buildStruct(moduleId)) as [])).toMatchObject(shown);
});

test('empty fields can be left out, but a status is always shown', () => {
  const shown = (kind: number) => buildStruct(kind).filter((field) => isDisplay({ remark: '' }, field));
  expect(shown(409020).map(({ title }) => title)).toEqual(['单据编号', '单据状态', '审批人']);
});

test('an unknown kind has no fields, and an unknown field shows its name', () => {
  // An unknown kind gives an empty array instead of throwing.
  expect(buildStruct(102025)).toEqual([]);
  expect(buildStruct(['remark', 'colour'])).toEqual([
    { fieldName: 'remark', title: '备注', type: 'textarea', autoHide: true },
    { fieldName: 'colour', title: '[colour]', type: 'text' },
  ]);
  const [row] = buildStruct(355540);
  expect(row.fields).toMatchObject([{ title: '报销人' }, { title: '报销部门', type: 'text' }]);
});

test('a board shows its own fields, its subobjects and the boards within it', () => {
  const vin: BoardItem = { itemType: 'Property', label: 'VIN', value: 'L1' };
  const board: ApprovalBoard = {
    fields: [
      { itemType: 'Property', label: '总金额', value: 100 },
      { itemType: 'Label', label: '说明' },
      { itemType: 'Attachment', label: '合同.pdf', value: 'Uploads/1.pdf' },
      { itemType: 'Subobject', label: '明细', docTitle: { title: '车辆' }, fields: [vin] },
      {
        itemType: 'Subobject',
        label: null,
        baseBoardTitle: { title: '空' },
        fields: [{ itemType: 'Label' }],
      },
      {
        itemType: 'Label',
        label: '更多',
        board: { fields: [{ itemType: 'Subobject', label: '内', fields: [vin] }] },
      },
    ],
  };
  const { displayFields, fieldStock } = boardTransform(board);
  // The part of a key from `_o_` on is cut off before comparing. The number is the item's position
  // in the board, so `key_1` is missing: a label without a board gives no field.
  expect(displayFields.map((key) => [key.replace(/_o_.*/, ''), fieldStock[key].type])).toEqual([
    ['key_0', 'simpleMoney'],
    ['key_2', 'file'],
    ['key_3', 'text'],
    ['key_4', 'text'],
    ['key_5', 'text'],
  ]);
  // A subobject without readable fields shows an empty value instead of a list, and its title
  // falls back to `baseBoardTitle` when the label is null. Each nested board or subobject adds one
  // level of lists, whose title is empty if none was given.
  expect(readBoard(board)).toEqual([
    ['总金额', 100],
    ['合同.pdf', 'Uploads/1.pdf'],
    ['明细', [['车辆', [['VIN', 'L1']]]]],
    ['空', ''],
    ['更多', [['', [['内', [['', [['VIN', 'L1']]]]]]]]],
  ]);
  expect([readBoard({}), readBoard({ fields: null })]).toEqual([[], []]);
});
