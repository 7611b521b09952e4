/** The submission of a document, or one step of its approval. */
export interface ApprovalHistoryEntry {
  status?: string;
  approverNo?: string;
  approverName?: string;
  /** How long the step has waited, while it has no decision yet. */
  holdingTime?: string;
  approveTime?: string;
  remark?: string;
  pics?: string;
  fileUrls?: string;
  /** Goes in front of the file names to give their paths. */
  oadpId?: string;
}
