/** Whose documents a list holds: those for the user's decision, or those that the user submitted. */
export type ApprovalType = 'Approv' | 'MyApprov';
/** Whether they are still on their way or finished. */
export type ApprovalState = 'ing' | 'ed';

/** One document as the lists of approvals hold it. */
export interface ApprovalIndex {
  documentId: string;
  documentNo: string;
  /** The kind of document. */
  moduleId: string;
  moduleName?: string;
  /** Who submitted it, from where. */
  userName?: string;
  submitStationName?: string;
  departmentName?: string;
  submitTime?: string;
  /** An `ApprovalStatusCode`. */
  status?: string;
  amountTotal?: string;
  documentAmount?: number;
  /** Of a loan budget. */
  loanObjectName?: string;
  /** The list that it was found in. */
  _type?: ApprovalType;
  _status?: ApprovalState;
}

/** What the lists of documents are narrowed down by. */
export interface ApprovalListFilter {
  submitUser?: string;
  moduleId?: string;
}

/** A kind of document that the server offers to narrow them down by. */
export interface ApprovalModule {
  id: string;
  title: string;
}

/** What a decision changes in a document that the lists hold already. */
export type DecidedApproval = Required<Pick<ApprovalIndex, 'documentId' | 'status' | '_status'>>;

export function afterDecision(approval: ApprovalIndex, decided: DecidedApproval | undefined): ApprovalIndex {
  return approval.documentId === decided?.documentId ? { ...approval, ...decided } : approval;
}
