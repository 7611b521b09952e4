import { inject, Injectable, signal } from '@angular/core';
import { isAlive } from '@app/domain/approval/approval-status';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';
import {
  isMadeOf,
  readRangeData,
  type CheckRange,
  type RangeData,
} from '@app/domain/stock-taking/check-range';
import {
  documentWithStocks,
  withSaved,
  type StockChange,
  type UnsavedCounts,
} from '@app/domain/stock-taking/counting';
import { isOwn } from '@app/domain/stock-taking/document-actions';
import {
  everyStatus,
  openDocuments,
  stockTakingParameters,
  type StockTakingQuestion,
} from '@app/domain/stock-taking/document-query';
import {
  isCounted,
  linesOf,
  readLines,
  readStockTaking,
  readStockTakings,
  type PartCheckStock,
  type PartCheckStockDetail,
} from '@app/domain/stock-taking/part-check-stock';
import type { Submission, SubmissionRequest } from '@app/domain/stock-taking/submission';
import { Changes } from '../lists/changes';
import { readPage, type ListPage } from '../lists/list-page';
import { Api } from '../server/api';
import { FinalSave } from '../server/final-save';
import type { Reply } from '../server/reply';
import { TransportFailure } from '../server/transport';
import { Session } from '../session/session';

const { Check } = ApiEndpoints.Part;

interface CheckReply extends ReplyEnvelope {
  errcode?: number | string;
  message?: string;
}

const stocksHaveChanged = 5;
const documentHasChanged = 501;
const noAnswer = '未接收到服务器返回数据';

/**
 * The result of saving counts. All of them are saved, or none: either a colleague has changed the document, or the
 * listed stocks have changed.
 */
export type SaveResult = 'saved' | 'outdated' | readonly StockChange[];

/** All requests about stock-taking documents. */
@Injectable({ providedIn: 'root' })
export class StockTakings {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);
  private readonly session = inject(Session);

  private readonly current = signal<PartCheckStock | undefined>(undefined);
  /** The document that is being looked at or counted, as the server holds it. Each change gives a new record. */
  readonly opened = this.current.asReadonly();
  private readonly kept = new Map<string, { counts: UnsavedCounts; owner: string }>();

  open(stockTaking: PartCheckStock): void {
    this.current.set(stockTaking);
  }

  /** Keeps counts that can't be saved until their document has been loaded again. */
  keep(documentNo: string, counts: UnsavedCounts): void {
    this.kept.set(documentNo, { counts, owner: this.session.owner() });
  }

  /** Whether there are kept counts for this document. Only the user who made them gets them back. */
  keepsCounts(documentNo: string): boolean {
    return this.kept.get(documentNo)?.owner === this.session.owner();
  }

  takeKept(documentNo: string): UnsavedCounts {
    const counts = this.keepsCounts(documentNo) ? this.kept.get(documentNo)!.counts : new Map();
    this.kept.delete(documentNo);
    return counts;
  }

  /** Changes the open document, unless the user has opened another one meanwhile. */
  private change(documentNo: string, change: (stockTaking: PartCheckStock) => PartCheckStock): void {
    this.current.update((opened) => (opened?.documentNo === documentNo ? change(opened) : opened));
  }

  async list(question: StockTakingQuestion, pageNo: number): Promise<ListPage<PartCheckStock>> {
    const parameters = stockTakingParameters(question, pageNo);
    const reply = await this.api.post(Check.PartCheckStockList, parameters);
    return { ...readPage(reply), rows: readStockTakings(reply.data) };
  }

  async lines(documentNo: string): Promise<PartCheckStockDetail[]> {
    const parameters = { documentNo, orderBy: 'depositPosition ASC' };
    return readLines((await this.api.post(Check.PartCheckStockDetail, parameters)).data);
  }

  /**
   * Loads the lines of the open document. If it has lines already, these stay, since the user may have counted them.
   */
  async loadLines(documentNo: string): Promise<readonly PartCheckStockDetail[]> {
    const lines = await this.lines(documentNo);
    this.change(documentNo, (opened) =>
      opened.partCheckStockDetails
        ? opened
        : {
            ...opened,
            planCheckQuantity: opened.planCheckQuantity ?? lines.length,
            checkQuantity: opened.checkQuantity ?? 0,
            partCheckStockDetails: lines,
          },
    );
    return lines;
  }

  async rangeData(): Promise<RangeData> {
    return readRangeData((await this.api.get<object>(Check.GetRangeInitData)).data);
  }

  /** For a form that asks for a new document. The server makes it and chooses its lines. */
  newDocument() {
    return new FinalSave<CheckRange, PartCheckStock>({
      send: (range) => this.generate(range),
      own: async () => {
        const { rows } = await this.list({ ...openDocuments, status: everyStatus }, 1);
        return rows.filter((document) => isOwn(document, this.session.user()) && isAlive(document.status));
      },
      idOf: ({ documentNo }) => documentNo,
      read: async (document, range) => (isMadeOf(document, range) ? document : undefined),
      place: '盘点列表',
      explain: ({ documentNo }) =>
        `上次的盘点清单${documentNo}已生成（见“盘点列表”），这次未生成；如需另一份，请重新进入本页`,
    });
  }

  private async generate(range: CheckRange): Promise<PartCheckStock> {
    const parameters = { checkRange: JSON.stringify(range) };
    const answer = this.api.post<object>(Check.GenPartCheckStocks, parameters);
    const { data } = await this.changes.tell('stockTakings', answer);
    if (!data) throw new TransportFailure(noAnswer);
    return readStockTaking(data);
  }

  /** Sends all counts. The open document takes over what the server has stored. */
  async save(stockTaking: PartCheckStock): Promise<SaveResult> {
    const { documentNo } = stockTaking;
    const partCheckStockDetails = linesOf(stockTaking).filter(isCounted);
    const parameter = JSON.stringify({ ...stockTaking, partCheckStockDetails });
    const reply = await this.api.post<object>(Check.CheckPartStock, { parameter });
    const { errcode, message, data } = reply.content<CheckReply>();
    const code = Number(errcode ?? 0);
    if (code === documentHasChanged) return 'outdated';
    if (code === stocksHaveChanged && data) {
      const changes = readLines(data);
      this.change(documentNo, (opened) => documentWithStocks(opened, changes));
      return changes;
    }
    if (code !== 0) return Promise.reject(message || '保存盘点单出错');
    const { modifier, modifyTime } = (data ?? {}) as Partial<PartCheckStock>;
    this.change(documentNo, (opened) => ({
      ...withSaved(opened, partCheckStockDetails),
      modifier: modifier || stockTaking.modifier,
      modifyTime: modifyTime || stockTaking.modifyTime,
    }));
    return 'saved';
  }

  /** Sends a counted document to its approvers. */
  async submit(request: SubmissionRequest): Promise<Submission> {
    const parameters = { parameter: JSON.stringify(request) };
    const answer = this.changes.tell('approvals', this.api.post<object>(Check.Submit, parameters));
    // Lists take over a submission from the open document. Only after a lost answer do they have to load again.
    const { data } = await answer.catch((failure) =>
      this.changes.tell('stockTakings', Promise.reject<Reply<object>>(failure)),
    );
    if (!data) return Promise.reject(noAnswer);
    return this.takeSubmission(request.documentNo, readStockTaking(data));
  }

  private takeSubmission(documentNo: string, stored: PartCheckStock): Submission {
    const { departmentId, departmentName, remark, status, userId } = stored;
    const submission = { departmentId, departmentName, remark, status, userId };
    this.change(documentNo, (opened) => ({ ...opened, ...submission }));
    return submission;
  }

  /** Checks whether a submission without an answer has arrived. The counts stay as they were loaded. */
  async lookForSubmission(documentNo: string): Promise<void> {
    const { rows } = await this.list({ ...openDocuments, status: everyStatus, keyword: documentNo }, 1);
    const stored = rows.find((row) => row.documentNo === documentNo);
    if (stored) this.takeSubmission(documentNo, stored);
  }
}
