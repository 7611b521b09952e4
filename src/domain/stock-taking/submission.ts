import type { PartCheckStock } from './part-check-stock';

/** What the owner adds when he submits a document. The members are sent in this order. */
export interface SubmissionRequest {
  documentNo: string;
  /** The department that submits it. */
  unitId: string;
  remark: string;
}

/** What the submission changes in the document. */
export type Submission = Pick<
  PartCheckStock,
  'departmentId' | 'departmentName' | 'remark' | 'status' | 'userId'
>;
