import type { PartCheckStock } from './part-check-stock';

/** What its owner adds to a counted document. Its members travel in this order. */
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
