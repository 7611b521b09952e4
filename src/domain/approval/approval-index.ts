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
  amountTotal?: number;
  documentAmount?: number;
  /** Of a loan budget. */
  loanObjectName?: string;
}
