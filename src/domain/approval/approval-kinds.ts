/** A document that waits for a decision. */
export interface ApprovalIndex {
  documentId?: string;
  documentNo?: string;
  /** The kind of document; a number or its text. */
  moduleId: string | number;
  moduleName?: string;
  userName?: string;
  submitTime?: string;
}

export const loanBudgetModule = 101803;

const financeModules = [
  359030, 102065, 355555, 401020, 355510, 355520, 355522, 355525, 355526, 355527, 102410, 355530, 104020,
  103020, 401010, 402330, 101003,
];

/** Which page shows a document of this kind. */
export function getApprovalDetailPage(moduleId: string | number) {
  const kind = Number(moduleId);
  if (kind === 102020) return 'ContractDetailPage';
  if (kind === 158580) return 'ApprovalPartCheckStockDetailPage';
  return financeModules.includes(kind) ? 'FinancePaymentRequestsDetailPage' : 'ApprovalDetailPage';
}
