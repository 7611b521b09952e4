import { inject, Injectable, signal } from '@angular/core';
import type { ApprovalHistoryEntry } from '@app/domain/approval/approval-history';
import {
  afterDecision,
  type ApprovalIndex,
  type ApprovalListFilter,
  type ApprovalModule,
  type ApprovalState,
  type ApprovalType,
  type DecidedApproval,
} from '@app/domain/approval/approval-index';
import { ApprovalStatusCode } from '@app/domain/approval/approval-status';
import type { ApprovalBoard } from '@app/domain/approval/board';
import type { DocumentRecord } from '@app/domain/approval/field-config';
import type { PurchaseOrderReference } from '@app/domain/approval/finance-document';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRows, withoutNullRows } from '@app/domain/server/records';
import { Changes } from '../lists/changes';
import { readPage, type ListPage } from '../lists/list-page';
import { RecentlyViewed } from '../lists/recently-viewed';
import { Api } from '../server/api';
import type { Latest } from '../server/latest';
import { Toasts } from '../ui/toasts';

/** A document's fields by their names, or a `board` if the server lays the document out itself. */
export type ApprovalDetail = DocumentRecord & { readonly board?: ApprovalBoard | null };

export interface ApprovalQuery {
  type: ApprovalType;
  status: ApprovalState;
  filter?: ApprovalListFilter;
  documentNo?: string;
  pageNo?: number;
}

export interface Decision {
  agree: boolean;
  comment?: string;
  /** Names of uploaded files, joined by ";". */
  pics?: string;
  fileUrls?: string;
}

const endpoints = ApiEndpoints.Office.Approval;

/**
 * Columns that change without the document's own content: its status, the time of its last change and stock figures.
 */
const isBeside = (column: string) =>
  /^(status|modif|can_use_qty$|quantityStockNow$|orderReference$)/.test(column);
const contentOf = (document: unknown) =>
  JSON.stringify(document, (column, value: unknown) => (isBeside(column) ? undefined : value)) ?? '';

/** All requests about documents that need approval, whatever their kind. */
@Injectable({ providedIn: 'root' })
export class Approvals {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);
  private readonly toasts = inject(Toasts);
  private readonly decided = signal<DecidedApproval | undefined>(undefined);

  /** The documents that the user has opened recently. */
  readonly viewed = new RecentlyViewed<ApprovalIndex>((approval) => approval.documentId);
  /** The latest decision. Lists update their rows by it and needn't load again. */
  readonly lastDecided = this.decided.asReadonly();

  /** The documents that wait for the user's decision. */
  async waiting(): Promise<readonly ApprovalIndex[]> {
    return (await this.list({ type: 'Approv', status: 'ing' })).rows;
  }

  async list({
    type,
    status,
    filter,
    documentNo,
    pageNo = 1,
  }: ApprovalQuery): Promise<ListPage<ApprovalIndex>> {
    const reply = await this.api.get(endpoints[`${type}${status}`], {
      searchCriteria: JSON.stringify({ ...filter, documentNo: documentNo || undefined }),
      pageNo: pageNo > 1 ? pageNo : undefined,
    });
    const { rows, total } = readPage<ApprovalIndex>(reply, ['documentAmount']);
    return { rows: rows.map((row) => ({ ...row, _type: type, _status: status })), total };
  }

  /** What kinds of document there are. */
  async modules(): Promise<ApprovalModule[]> {
    return readRows((await this.api.get<{ moduleList?: unknown }>(endpoints.Condition)).data?.moduleList);
  }

  async detail({ moduleId, documentNo }: ApprovalIndex): Promise<ApprovalDetail | undefined> {
    const { data } = await this.api.get<ApprovalDetail>(endpoints.Detail, { moduleId, documentNo });
    return withoutNullRows(data) ?? undefined;
  }

  async purchaseOrder({ documentNo }: ApprovalIndex): Promise<PurchaseOrderReference> {
    const { data } = await this.api.get<PurchaseOrderReference>(ApiEndpoints.Purchase.GetOrderReference, {
      documentNo,
    });
    return withoutNullRows(data) ?? {};
  }

  async history({ moduleId, documentId }: ApprovalIndex): Promise<ApprovalHistoryEntry[]> {
    return readRows((await this.api.get(endpoints.History, { moduleId, documentId })).data);
  }

  /**
   * 'RevokeRecord' takes a record back before it is approved, 'ForbidRecord' voids it afterwards. Fails if the record
   * has changed meanwhile.
   */
  async withdraw(
    change: 'RevokeRecord' | 'ForbidRecord',
    record: { moduleId: string | number; documentNo: string; modifyTime?: unknown },
  ): Promise<void> {
    const modifyTime = (record.modifyTime as string | undefined) ?? null;
    await this.changes.tell('approvals', this.api.post(endpoints[change], { ...record, modifyTime }));
  }

  /**
   * Sends the user's decision on what he has read. If the document has changed, or if a part of it hadn't been loaded
   * yet, this gives false and shows the latest content, and the user has to decide again.
   */
  async decide(
    { documentId }: ApprovalIndex,
    { agree, comment = '', ...files }: Decision,
    read: readonly Latest<unknown>[],
  ): Promise<boolean> {
    const wasWhole = read.every((part) => part.value() !== undefined);
    const isSame = await Promise.all(read.map((part) => part.stillSays(contentOf)));
    if (isSame.includes(false)) {
      this.toasts.show(`${wasWhole ? '单据已有变化，' : ''}已载入最新内容，请核对后再审批`);
      return false;
    }
    const modifyTime = new Date().toLocaleString();
    const parameters = { comment, documentId, agree, modifyTime, ...files };
    await this.changes.tell('approvals', this.api.post(endpoints.Approve, parameters));
    const status = String(agree ? ApprovalStatusCode.APPROVED : ApprovalStatusCode.DISAGREE);
    const decided = { documentId, status, _status: 'ed' } as const;
    this.decided.set(decided);
    this.viewed.update((approval) => afterDecision(approval, decided));
    return true;
  }
}
