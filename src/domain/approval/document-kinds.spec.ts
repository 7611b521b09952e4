/*
 * Tables of cases pin down how a kind of document leads to a page and a title, and how a status
 * code leads to its label.
 */
import { approvalTypeCodeToMeaning } from './approval-status';
import { getApprovalDetailPage, getApprovalPageTitle } from './document-kinds';

test.each([
  [102020, 'ContractDetailPage', '车辆销售合同'],
  ['101003', 'FinancePaymentRequestsDetailPage', '车辆采购订单'],
  [355526, 'FinancePaymentRequestsDetailPage', '上装移调报销'],
  ['158580', 'ApprovalPartCheckStockDetailPage', ''],
  [351010, 'ApprovalDetailPage', '资产采购计划'],
  ['3555', 'ApprovalDetailPage', ''],
  [undefined, 'ApprovalDetailPage', ''],
])('a document of kind %j is shown by %s', (moduleId, page, title) => {
  expect([getApprovalDetailPage(moduleId), getApprovalPageTitle(moduleId)]).toEqual([page, title]);
});

// The text '85' finds the same label as the number would, while null becomes 0, which has no
// label.
test.each([
  ['85', '已终止'],
  [15, '未知状态'],
  [null, '未知状态'],
])('status %j reads %s', (status, label) => {
  expect(approvalTypeCodeToMeaning(status)).toBe(label);
});
