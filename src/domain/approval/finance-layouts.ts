/*
 * Describes, for each kind of finance document, which fields make up its summary and how its
 * detail rows read. `build-struct` merges these layouts with those of other kinds and looks them
 * up by the numeric kind. Summary items are completed from the field dictionary: a plain string
 * takes everything from there, an object overrides what it names. Detail lines skip the dictionary
 * and go to `readDetail` as they stand, so their labels must be complete here. A summary reads the
 * document and a detail line reads one row, which is why `warehouseName` can be 调入仓库 in one and
 * 调出仓库 in the other for 102410.
 */
import type { ApprovalDetailLine, ApprovalLayout, DocumentRecord, FieldItem } from './field-config';
import { RequestTypeLabels } from './request-types';

/**
 * Several reimbursement layouts use this same array, so a change here shows in all of them. The
 * order is the order on the page. 355520 spells out its own list instead, because it puts the mode
 * of reimbursement between the date and the reason. The objects replace only the title; the type
 * still comes from the dictionary, or is 'text' if the dictionary lacks the field.
 */
const reimbursement: readonly FieldItem[] = [
  { fieldName: 'userName', title: '报销人' },
  'reimburseAmount',
  'reimburseTime',
  { fieldName: 'remark', title: '报销事由' },
];

/**
 * Shared by the three kinds that move vehicles: 102410, 104020 and 103020. None of the entries is
 * a 'sum', so `readDetail` copies each value as text: the cost gets neither digit groups nor 元,
 * and a missing value leaves its label with an empty text.
 */
const transferredVehicle: ApprovalDetailLine['details'] = [
  { label: '车辆型号', value: 'vehicleVno' },
  { label: 'VIN', value: 'vehicleVin' },
  { label: '车辆成本', value: 'vehicleCost' },
];

/**
 * Gets the whole record, since the line joins two fields and an ordinary field type reads just
 * one. `readLine` calls it through `fn` for the type 'fn'.
 */
function describeRequestType({ requestType, detailTypeMeaning }: DocumentRecord): string {
  // The conversion lets 60 and '60' find the same label. A code without a label, such as 61, reads
  // '[未知]', so the line never shows "undefined".
  const label = RequestTypeLabels[Number(requestType)] ?? '[未知]';
  // The dash appears only when there is a detail: 60 with 整车 gives '预付款-整车', while an empty or
  // missing detail gives '预付款' alone. An unknown code keeps its detail too, as '[未知]-整车'.
  return detailTypeMeaning ? `${label}-${String(detailTypeMeaning)}` : label;
}

/** Layouts of all finance documents except the purchase order. */
export const financeLayouts: Readonly<Record<number, ApprovalLayout>> = {
  102065: {
    title: '营销活动管理',
    summary: [
      { fieldName: 'userName', title: '借款人' },
      'futureMoney',
      'marketingActivityName',
      'content',
      'marketingActivityMode',
      'submitTime',
    ],
    detail: [{ fieldName: 'chargeName', value: 'chargePrice', type: 'money' }],
  },
  355555: {
    title: '营销活动报销',
    summary: reimbursement,
    detail: [
      {
        fieldName: 'chargeName',
        value: 'chargePrice',
        type: 'text',
        details: [
          { label: '实际报销金额', value: 'chargeAmount' },
          { label: '预估报销金额', value: 'estimateMoney' },
          { label: '报销差额', value: 'chargeAmount,-,estimateMoney', type: 'sum' },
          { label: '差额原因', value: 'differenceReason' },
          { label: '活动编号', value: 'vsmNo' },
          { label: '活动名称', value: 'marketingActivityName' },
        ],
      },
    ],
  },
  355510: {
    title: '日常费用报销',
    summary: reimbursement,
    detail: [{ fieldName: 'expenseName', value: 'expenseAmount', type: 'money' }],
  },
  355520: {
    title: '车辆费用报销',
    summary: [
      { fieldName: 'userName', title: '报销人' },
      'reimburseAmount',
      'reimburseTime',
      { fieldName: 'reimbursementMode', title: '报销方式', type: 'option' },
      { fieldName: 'remark', title: '报销事由' },
    ],
    detail: [
      {
        fieldName: 'chargeName',
        value: 'chargeAmount',
        type: 'text',
        details: [
          { label: '实际报销金额', value: 'chargeAmount' },
          { label: '预估报销金额', value: 'chargeAmount,-,reimbursementDifference', type: 'sum' },
          { label: '报销差额', value: 'reimbursementDifference' },
          { label: 'VIN', value: 'vehicleVin' },
          { label: '客户名称', value: 'vehicleName' },
        ],
      },
    ],
  },
  355525: {
    title: '车辆移调报销',
    summary: reimbursement,
    detail: [
      {
        fieldName: 'chargeName',
        value: 'chargeAmount',
        type: 'money',
        details: [
          { label: '出/入库单号', value: 'outStockNo' },
          { label: 'VIN', value: 'vehicleVin' },
        ],
      },
    ],
  },
  355530: {
    title: '维修费用报销',
    summary: reimbursement,
    detail: [
      {
        fieldName: 'chargeName',
        value: 'chargeAmount',
        type: 'money',
        details: [{ label: '工单号', value: 'taskNo' }],
      },
    ],
  },
  355522: {
    title: '消贷报销',
    summary: reimbursement,
    detail: [
      {
        fieldName: 'chargeName',
        value: 'chargeAmount',
        type: 'money',
        details: [
          { label: 'VIN', value: 'vehicleVin' },
          { label: '客户名称', value: 'customerName' },
        ],
      },
    ],
  },
  355527: {
    title: '配件运费报销',
    summary: reimbursement,
    detail: [
      {
        fieldName: 'carryCompanyName',
        value: 'carriageAmount',
        type: 'money',
        details: [{ label: '单据号', value: 'documentNo' }],
      },
    ],
  },
  401010: {
    title: '业务请款',
    summary: [
      'payer',
      { fieldName: 'objectName', title: '收款方' },
      { fieldName: 'requestType', title: '请款类型', type: 'fn', fn: describeRequestType },
      'requestAmount',
      'arapTime',
      'accountBank',
      'accountNo',
      { fieldName: 'remark', title: '请款事由' },
    ],
    detail: [
      {
        fieldName: 'documentType',
        value: 'requestAmount',
        type: 'money',
        details: [{ label: '单据号', value: 'documentNoEntry' }],
        more: 'summary',
      },
    ],
  },
  401020: {
    title: '员工借款',
    summary: [
      { fieldName: 'userName', title: '借款人' },
      'requestTypeMean',
      'detailType',
      { fieldName: 'requestAmount', title: '借款金额' },
      { fieldName: 'requestTime', title: '借款日期' },
      { fieldName: 'remark', title: '借款事由' },
    ],
  },
  402330: {
    title: '销账处理',
    summary: ['writeOffTypeMean', { fieldName: 'objectName', title: '销账对象' }, 'writeOffAmount', 'remark'],
    detail: [{ fieldName: 'documentType', value: 'writeOffAmount', type: 'money' }],
  },
  102410: {
    title: '车辆请调',
    summary: [
      { fieldName: 'userName', title: '请调人' },
      { fieldName: 'submitTime', title: '请调日期' },
      { fieldName: 'outStationName', title: '调出站点' },
      { fieldName: 'inStationName', title: '调入站点' },
      { fieldName: 'warehouseName', title: '调入仓库' },
      'remark',
    ],
    detail: [{ label: '调出仓库', value: 'warehouseName', type: 'text', details: transferredVehicle }],
  },
  104020: {
    title: '调拨出库',
    summary: [
      { fieldName: 'userName', title: '请调人' },
      { fieldName: 'submitTime', title: '请调日期' },
      { fieldName: 'submitStationName', title: '调出站点' },
      { fieldName: 'customerName', title: '调入站点' },
      'comment',
    ],
    detail: [{ label: '调出仓库', value: 'warehouseName', type: 'text', details: transferredVehicle }],
  },
  103020: {
    title: '车辆移库出库',
    summary: [
      { fieldName: 'userName', title: '请调人' },
      { fieldName: 'submitTime', title: '请调日期' },
      { fieldName: 'outStationName', title: '移出站点' },
      { fieldName: 'inStationName', title: '移入站点' },
      { fieldName: 'customerName', title: '移入仓库' },
      'comment',
    ],
    detail: [{ label: '移出仓库', value: 'warehouseName', type: 'text', details: transferredVehicle }],
  },
  359030: {
    title: '通用审批',
    // These are titles of the board's fields, since its field names are random.
    summary: ['申请人', '申请主题', '审批类型', '申请日期', '申请事由'],
  },
};
