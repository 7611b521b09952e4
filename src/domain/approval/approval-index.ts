/** Whose documents a list holds: those for the user's decision, or those that the user submitted. */
export type ApprovalType = 'Approv' | 'MyApprov';
/** Whether the documents still wait for a decision or are finished. */
export type ApprovalState = 'ing' | 'ed';

/** One document as the lists of approvals hold it. */
export interface ApprovalIndex {
  documentId: string;
  documentNo: string;
  /** The kind of document. */
  moduleId: string;
  moduleName?: string;
  /** Who submitted the document. */
  userName?: string;
  submitStationName?: string;
  departmentName?: string;
  submitTime?: string;
  /** An `ApprovalStatusCode`. */
  status?: string;
  amountTotal?: string;
  documentAmount?: number;
  /** The borrower; only loan budgets have one. */
  loanObjectName?: string;
  /** The list in which the application found the document. */
  _type?: ApprovalType;
  _status?: ApprovalState;
}

export interface ApprovalListFilter {
  submitUser?: string;
  moduleId?: string;
}

/** A kind of document that the lists can be filtered by. */
export interface ApprovalModule {
  id: string;
  title: string;
}

/** The fields of a listed document that a decision changes. */
export type DecidedApproval = Required<Pick<ApprovalIndex, 'documentId' | 'status' | '_status'>>;

export function afterDecision(approval: ApprovalIndex, decided: DecidedApproval | undefined): ApprovalIndex {
  return approval.documentId === decided?.documentId ? { ...approval, ...decided } : approval;
}
