/** The submission of a document, or one step of its approval. */
export interface ApprovalHistoryEntry {
  status?: string;
  approverNo?: string;
  approverName?: string;
  /** While the step waits for its decision. */
  holdingTime?: string;
  approveTime?: string;
  remark?: string;
  pics?: string;
  fileUrls?: string;
  /** Stands before the names of the files. */
  oadpId?: string;
}
