import { ApprovalStatusCode } from '../approval/approval-status';
import { withoutEmpty } from '../server/conditions';
import type { Parameters } from '../server/wire';

/** The status that stands for all of them. */
export const everyStatus = '0';

/** The days between which documents were made. */
export interface CreationDays {
  startCreateTime?: string | null;
  endCreateTime?: string | null;
}

/** Which documents a list shows, and in which order. */
export interface StockTakingQuestion extends CreationDays {
  /** Part of a number, of the counter's name or of the remark. */
  keyword: string;
  status: number | typeof everyStatus;
  orderBy: 'createTime DESC' | 'createTime ASC';
}

export const openDocuments: StockTakingQuestion = {
  keyword: '',
  status: ApprovalStatusCode.DOCUMENTING,
  orderBy: 'createTime DESC',
};

export function stockTakingParameters(
  { keyword, status, orderBy, ...columns }: StockTakingQuestion,
  pageNo: number,
): Parameters {
  const condition = {
    ...withoutEmpty(columns),
    status: status === everyStatus ? undefined : status,
    searchString: keyword.trim() ? keyword : undefined,
  };
  return { condition: JSON.stringify(condition), orderBy, pageNo, pageSize: 20 };
}
