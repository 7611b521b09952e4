import { approvalRows, findRecord, type ApprovalDocument, type ApprovalKind } from './approval-store';
import type { Company } from './company';
import type { JsonRecord } from './json';

/** A document that other programs of the dealership make; this application reads it and decides on it. */
export interface OfficeDocument {
  moduleId: number;
  documentNo: string;
  status: number;
  amountTotal?: number | null;
  documentAmount?: number | null;
  loanObjectName?: string;
  /** Fields under the names that clients know for the kind, or a board that lays itself out. */
  content: JsonRecord;
  /** Of a vehicle purchase order: the order whole, and what its approver compares it with. */
  reference?: { order: JsonRecord; conversions: JsonRecord[]; stations: JsonRecord[] };
}

/** Some programs send the id of a kind as a number, some as a text. */
function newKind(moduleId: string | number, moduleName: string): ApprovalKind<OfficeDocument> {
  return {
    moduleId,
    moduleName,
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
  newKind(158580, '配件盘点'),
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
  return {
    vehicle_purchase_order: [{ ...reference?.order, user_name: userName, document_no: documentNo, status }],
    vehicle_purchase_order_conversion: reference?.conversions,
    orderReference: reference?.stations,
  };
}
