import { inject, Injectable } from '@angular/core';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import type {
  buildPaymentRequest,
  PaymentDocumentEntry,
  PaymentEntryFilter,
  PaymentRequestInitData,
} from '@app/domain/approval/payment-request';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRows, recordsIn } from '@app/domain/server/records';
import { generalFailure } from '@app/domain/server/wire';
import { Changes } from '../lists/changes';
import type { ListPage } from '../lists/list-page';
import { Api } from '../server/api';
import { TransportFailure } from '../server/transport';
import { Approvals } from './approvals';

const endpoints = ApiEndpoints.Finance.PaymentRequest;

export type PaymentRequest = ReturnType<typeof buildPaymentRequest>;

/** The one way to the server for payments that somebody asks for. */
@Injectable({ providedIn: 'root' })
export class PaymentRequests {
  private readonly api = inject(Api);
  private readonly approvals = inject(Approvals);
  private readonly changes = inject(Changes);

  async initData(): Promise<PaymentRequestInitData> {
    const { data } = await this.api.get<PaymentRequestInitData>(endpoints.GetInitData);
    return data ?? Promise.reject(generalFailure);
  }

  /** What is still to be paid to somebody. The rows stay as they came, for they are sent back. */
  async openEntries(
    filter: PaymentEntryFilter,
    keyword: string,
    pageNo: number,
  ): Promise<ListPage<PaymentDocumentEntry>> {
    const { data } = await this.api.post(endpoints.ListDocumentEntry, {
      filter: JSON.stringify({ ...filter, keyword }),
      pageNo,
    });
    return { rows: recordsIn(data) };
  }

  /** Gives the document that the request has become; an empty list names none. */
  async submit(request: PaymentRequest): Promise<ApprovalIndex | undefined> {
    const jsonData = JSON.stringify(request);
    const answer = this.api.post(endpoints.SubmitRequest, { jsonData });
    const { data } = await this.changes.tell('approvals', answer);
    if (!data) throw new TransportFailure(generalFailure);
    return readRows<ApprovalIndex>(data)[0];
  }

  /** What was submitted can't be changed: before another request takes its place, nobody may pay it any more. */
  readonly takeBack = async (submitted: ApprovalIndex | undefined): Promise<void> => {
    if (!submitted) throw '上次提交的请款已送达，请先在审批中撤销';
    const { moduleId, documentNo } = submitted;
    await this.approvals.withdraw('RevokeRecord', { moduleId, documentNo });
  };
}
