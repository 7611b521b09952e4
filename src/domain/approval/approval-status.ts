export enum ApprovalStatusCode {
  DISAGREE = 5,
  DOCUMENTING = 10,
  SUBMITTED = 20,
  APPROVE_WAITING = 30,
  APPROVED = 40,
  REVOKED = 70,
}

export const ApprovalStatusLabels: Readonly<Record<number, string>> = {
  5: '不同意',
  10: '制单中',
  20: '已提交',
  30: '审批中',
  40: '已审批',
  50: '已同意',
  60: '已确认',
  70: '已撤销',
  80: '已作废',
  85: '已终止',
  90: '已冲红',
};

/** Whether a document has neither been refused nor taken back, as far as is known. */
export function isAlive(status: number | string | null | undefined): boolean {
  const code = Number(status ?? NaN);
  return !(code <= ApprovalStatusCode.DISAGREE || code >= ApprovalStatusCode.REVOKED);
}

export function approvalTypeCodeToMeaning(status: number | string | null | undefined): string {
  return ApprovalStatusLabels[Number(status)] ?? '未知状态';
}

const styles: Readonly<Record<number, string>> = { 5: 'reject', 20: 'submit', 30: 'approving', 50: 'agree' };

/** The CSS class of a status; most statuses have none. */
export function statusStyle(status: number | string | null | undefined): string {
  return styles[Number(status)] ?? '';
}
