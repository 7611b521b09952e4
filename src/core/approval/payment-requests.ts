/*
 * Loads what a payment form needs, lists the open entries and prepares the saving of a new
 * request. The object from `newRequest` sends through `submit` and can look through the user's own
 * live requests, found by way of `Approvals`, for one that says the same. So a request that has
 * already arrived can be recognised and explained to the user.
 */
import { inject, Injectable } from '@angular/core';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { isAlive } from '@app/domain/approval/approval-status';
import { paymentRequestModule } from '@app/domain/approval/document-kinds';
import type {
  buildPaymentRequest,
  PaymentDocumentEntry,
  PaymentEntryFilter,
  PaymentRequestInitData,
} from '@app/domain/approval/payment-request';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRows, recordsIn, saysSame } from '@app/domain/server/records';
import { generalFailure } from '@app/domain/server/wire';
import { Changes } from '../lists/changes';
import type { ListPage } from '../lists/list-page';
import { Api } from '../server/api';
import { FinalSave } from '../server/final-save';
import { TransportFailure } from '../server/transport';
import { Approvals } from './approvals';

const endpoints = ApiEndpoints.Finance.PaymentRequest;

/**
 * Follows the builder's return type, so a change there reaches the sending and the comparison
 * below.
 */
type PaymentRequest = ReturnType<typeof buildPaymentRequest>;

/** All requests about payment requests. */
@Injectable({ providedIn: 'root' })
export class PaymentRequests {
  private readonly api = inject(Api);
  private readonly approvals = inject(Approvals);
  private readonly changes = inject(Changes);

  async initData(): Promise<PaymentRequestInitData> {
    const { data } = await this.api.get<PaymentRequestInitData>(endpoints.GetInitData);
    // A reply without data counts as a failure, so callers needn't handle undefined.
    return data ?? Promise.reject(generalFailure);
  }

  /** The entries that are still to be paid. Their values aren't converted, since a payment request sends them back. */
  async openEntries(
    filter: PaymentEntryFilter,
    keyword: string,
    pageNo: number,
  ): Promise<ListPage<PaymentDocumentEntry>> {
    // The keyword travels inside the JSON text of the filter and replaces a keyword that the
    // filter itself may hold. The page number stays outside.
    const { data } = await this.api.post(endpoints.ListDocumentEntry, {
      filter: JSON.stringify({ ...filter, keyword }),
      pageNo,
    });
    return { rows: recordsIn(data) };
  }

  /** For a form that requests a payment. Saving gives the new document, if the server names it. */
  newRequest() {
    return new FinalSave<PaymentRequest, ApprovalIndex, ApprovalIndex | undefined>({
      send: (request) => this.submit(request),
      own: () => this.submitted(),
      idOf: ({ documentNo }) => documentNo,
      read: async (document, { objectName, requestAmount, arapTime, remark }) => {
        const detail = await this.approvals.detail(document);
        // A missing detail doesn't show whether the request is the same, so it is a failure and
        // not a mismatch.
        if (!detail) throw new TransportFailure(generalFailure);
        return saysSame(detail, { objectName, requestAmount, arapTime, remark }) ? document : undefined;
      },
      place: '我发起的',
      explain: ({ documentNo }) =>
        `上次的请款${documentNo}已送达（见“我发起的”），这次未提交；它被拒绝或撤销后，才能重新提交`,
    });
  }

  /** The user's own payment requests, paid or not, except those that were refused or taken back. */
  private async submitted(): Promise<ApprovalIndex[]> {
    // `list` takes one status at a time, so there are two queries, and each asks for its first
    // page. The status tested at the end is the document's own; the 'ing' or 'ed' of the query is
    // in `_status`.
    const filter = { moduleId: String(paymentRequestModule) };
    const pages = await Promise.all(
      (['ing', 'ed'] as const).map((status) => this.approvals.list({ type: 'MyApprov', status, filter })),
    );
    return pages.flatMap(({ rows }) => rows).filter(({ status }) => isAlive(status));
  }

  private async submit(request: PaymentRequest): Promise<ApprovalIndex | undefined> {
    const jsonData = JSON.stringify(request);
    const answer = this.api.post(endpoints.SubmitRequest, { jsonData });
    const { data } = await this.changes.tell('approvals', answer);
    // No data at all is a failure. Data without a row isn't: the request then counts as sent, and
    // the result is undefined because no document was named.
    if (!data) throw new TransportFailure(generalFailure);
    return readRows<ApprovalIndex>(data)[0];
  }
}
