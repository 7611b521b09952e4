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
import type { ListPage } from '../lists/list-page';
import { Api } from '../server/api';

const endpoints = ApiEndpoints.Finance.PaymentRequest;

/** The one way to the server for payments that somebody asks for. */
@Injectable({ providedIn: 'root' })
export class PaymentRequests {
  private readonly api = inject(Api);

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
  async submit(request: ReturnType<typeof buildPaymentRequest>): Promise<ApprovalIndex | undefined> {
    const jsonData = JSON.stringify(request);
    const { data } = await this.api.post(endpoints.SubmitRequest, { jsonData });
    return data ? readRows<ApprovalIndex>(data)[0] : Promise.reject(generalFailure);
  }
}
