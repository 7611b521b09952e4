/*
 * Follows a payment request from the form to the data that is sent. The form gets its type either
 * from the user's choice or from business documents added by `withEntries`, and the cases check
 * that the two don't mix. The rest covers the type's name, the filter for further documents, the
 * messages for missing input and the types on offer.
 */
import {
  buildPaymentRequest,
  entryFilter,
  missingInput,
  requestTypeColumns,
  requestTypeName,
  withEntries,
  type PaymentDocumentEntry,
  type PaymentRequestForm,
} from './payment-request';

const initData = {
  requestTypes: [
    { code: 60, meaning: '预付款' },
    { code: 70, meaning: '应付款' },
    { code: 80, meaning: '其他应付' },
  ],
  detailTypes: [{ type_id: 12, type_name: '配件采购', settle_type: 60 }],
};
/**
 * The two entries mix numbers and texts for amounts and ids on purpose: adding 0.1 and '0.2' must
 * give 0.3, neither joined text nor 0.30000000000000004.
 */
const first: PaymentDocumentEntry = { entry_id: 1, left_real: 0.1, station_id: '1', amount_type: 80 };
const second: PaymentDocumentEntry = { entry_id: 2, left_real: '0.2', station_id: 12, amount_type: '70' };

/**
 * The value holds the type and its detail, separated by a space.
 */
const chosen: PaymentRequestForm = { requestTypeValue: '60 12', requestAmount: '500' };

// Amounts are rounded per document before they are added: 33.334 twice gives 33.33 + 33.33 =
// 66.66, whereas rounding the sum would give 66.67. Taking all documents away again doesn't bring
// back the type chosen earlier.
test.each<[string, PaymentRequestForm, object]>([
  ['a type with its detail', chosen, { requestType: '60', detailType: '12', requestAmount: 500 }],
  ['a type that has no details', { requestTypeValue: '90 ' }, { requestType: '90', requestAmount: 0 }],
  ['no detail', { requestTypeValue: '90 0' }, { requestType: '90', requestAmount: 0 }],
  ['no type', { requestTypeValue: '0 0', requestAmount: '' }, { requestAmount: 0 }],
  [
    'business documents after a type was chosen',
    withEntries(chosen, [first, second]),
    { requestAmount: 0.3, chargeDetail: [first, second] },
  ],
  [
    'an amount typed over that of the documents',
    { ...withEntries(chosen, [first]), requestAmount: '7' },
    { requestAmount: 7, chargeDetail: [first] },
  ],
  [
    'a document whose amount was emptied',
    withEntries({}, [{ ...first, left_real: '' }, second]),
    { requestAmount: 0.2, chargeDetail: [{ ...first, left_real: '' }, second] },
  ],
  [
    'an amount with more than two decimals',
    { ...chosen, requestAmount: '333.333' },
    { requestType: '60', detailType: '12', requestAmount: 333.33 },
  ],
  [
    'two documents with such amounts',
    withEntries({}, [
      { ...first, left_real: '33.334' },
      { ...second, left_real: '33.334' },
    ]),
    {
      requestAmount: 66.66,
      chargeDetail: [
        { ...first, left_real: 33.33 },
        { ...second, left_real: 33.33 },
      ],
    },
  ],
  [
    'no documents any more',
    withEntries(withEntries(chosen, [first]), []),
    { requestAmount: 0, chargeDetail: [] },
  ],
])('%s is sent', (_, form, sent) => {
  // The round trip through JSON compares what would really be sent: undefined fields vanish, and a
  // NaN amount would turn into null and fail.
  expect(JSON.parse(JSON.stringify(buildPaymentRequest(form, 'a.png')))).toEqual({
    ...sent,
    fileUrls: 'a.png',
  });
});

test('the last business document names the type and narrows down the next ones', () => {
  const form = withEntries({ objectId: 'r1' }, [first, second]);
  expect(requestTypeName(form, initData)).toBe('应付款');
  expect(entryFilter(form)).toMatchObject({ objectId: 'r1', stationId: 12, amountType: '70' });
  expect(entryFilter(withEntries(form, []))).toMatchObject({ stationId: '', amountType: '' });
  expect(requestTypeName(withEntries(form, []), initData)).toBeUndefined();
});

test('missing input is reported one item at a time', () => {
  const fields = [{ kind: 'area', key: 'remark', label: '请款事由', isRequired: true }] as const;
  const missing = (form: PaymentRequestForm) => missingInput(fields, form);
  expect(missing({})).toBe('请款事由 是必填项,点击录入完整');
  expect(missing({ remark: '运费' })).toBe('请选择请款类型');
  // 0.004 rounds to 0 at two decimals, so it counts as no amount.
  expect(missing({ ...chosen, remark: '运费', requestAmount: '0.004' })).toBe('请输入请款金额');
  expect(missing({ ...chosen, remark: '运费' })).toBeUndefined();
  // With a document attached, neither a chosen type nor a typed amount is demanded.
  expect(missing({ ...withEntries({}, [first]), remark: '运费', requestAmount: '' })).toBeUndefined();
});

// Type 70 isn't offered for choice, though its name still serves requests whose documents carry
// it.
test('only three types are offered, and lists that are missing offer nothing', () => {
  const [types] = requestTypeColumns(initData);
  expect(types.options.map(({ text }) => text)).toEqual(['预付款', '其他应付']);
  expect(requestTypeColumns({ requestTypes: null })).toEqual([{ options: [] }, { options: [] }]);
});
