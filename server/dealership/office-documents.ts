/*
 * Defines approval kinds whose records all lie in the company's single list of office documents,
 * so that the kinds differ only in module id and name. For vehicle purchase orders it also puts
 * together the reference data, in which the stored order is merged with the state of its approval.
 */
import { approvalRows, findRecord } from './approval-store';
import type { ApprovalDocument, ApprovalKind, Company, OfficeDocument } from './company';

/** Some programs send the id of a kind as a number, some as a text. */
function newKind(moduleId: string | number, moduleName: string): ApprovalKind<OfficeDocument> {
  return {
    moduleId,
    moduleName,
    // The id is converted before comparing, so a kind made with '355510' finds documents stored
    // under 355510.
    find: ({ officeDocuments }, documentNo) =>
      officeDocuments.find(
        (document) => document.moduleId === Number(moduleId) && document.documentNo === documentNo,
      ),
    summarise: ({ amountTotal, documentAmount, loanObjectName }) => ({
      amountTotal,
      documentAmount,
      loanObjectName,
    }),
    describe: ({ content }) => content,
  };
}

export const purchaseOrderKind = newKind(101003, '车辆采购订单');

export const officeKinds = [
  newKind(351010, '资产采购计划'),
  newKind('355510', '日常费用报销'),
  newKind(355520, '车辆费用报销'),
  newKind('355526', '上装移调报销'),
  newKind(102410, '车辆请调'),
  newKind(102025, '销售合同变更'),
  newKind('359030', '通用审批'),
  purchaseOrderKind,
];

export function referenceOf(company: Company, document: ApprovalDocument) {
  const { reference } = findRecord(company, document.kind, document.documentNo) as OfficeDocument;
  const [{ userName, documentNo, status }] = approvalRows(company, [document]);
  // Later properties win, so user, number and status come from the approval row even if the stored
  // order has its own.
  return {
    vehicle_purchase_order: [{ ...reference?.order, user_name: userName, document_no: documentNo, status }],
    vehicle_purchase_order_conversion: reference?.conversions,
    orderReference: reference?.stations,
  };
}
