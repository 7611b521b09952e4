/*
 * Lists, reads and closes leads. Reading methods turn the reply into typed rows or a record, and
 * the two closing methods share one endpoint and differ in the result they send. Those changes are
 * announced under 'customers', the same key that visit plans use, because leads are also part of a
 * customer's record.
 */
import { inject, Injectable } from '@angular/core';
import type { IntentionClue } from '@app/domain/customer/customer-aggregate';
import { leadNumbers, type LeadRecord } from '@app/domain/lead/lead-record';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { Condition } from '@app/domain/server/conditions';
import { readRecord, readRows } from '@app/domain/server/records';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';
import type { Parameters } from '@app/domain/server/wire';
import { Changes } from '../lists/changes';
import { readPage, type ListPage } from '../lists/list-page';
import { RecentlyViewed } from '../lists/recently-viewed';
import { Api } from '../server/api';

const { Crm } = ApiEndpoints;

interface LeadQuery {
  filter: Condition;
  page: number;
  sort: string;
  keyword?: string;
}

/**
 * The leads of all customers, which say what they want to buy. The leads of one customer belong to the customer's
 * record.
 */
@Injectable({ providedIn: 'root' })
export class Leads {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);

  readonly viewed = new RecentlyViewed<IntentionClue>(({ visitor_no }) => visitor_no);

  async list({ filter, ...query }: LeadQuery): Promise<ListPage<IntentionClue>> {
    // The filter travels as a JSON string, the rest of the query as separate parameters. The query
    // is spread last, so a `perPage` added to it would replace the 100.
    const parameters = { filter: JSON.stringify(filter), perPage: 100, ...query };
    return readPage(await this.api.get(Crm.Clues, parameters), leadNumbers);
  }

  async ofCustomer(object_id: string): Promise<IntentionClue[]> {
    // Same endpoint as `list`, but posted with the customer as the only filter and without a page
    // or page size.
    const { data } = await this.api.post(Crm.Clues, { filter: JSON.stringify({ object_id }) });
    return readRows(data, leadNumbers);
  }

  /** An empty record when there is no such lead. */
  async get(visitorNo: string): Promise<LeadRecord> {
    const { data } = await this.api.get<object>(Crm.Clue, { saleClueId: visitorNo });
    // A single record has its own number fields here, apart from the `leadNumbers` used for rows.
    return readRecord<LeadRecord>(data ?? {}, ['purposeQuantity', 'vehiclePrice']);
  }

  async lose(visitorNo: string, reason: string): Promise<void> {
    await this.change(Crm.UpdateClueResult, { saleClueId: visitorNo, visitResult: 20, reason });
  }

  async end(visitorNo: string): Promise<void> {
    // Unlike a lost lead, an ended one is sent without a reason.
    await this.change(Crm.UpdateClueResult, { saleClueId: visitorNo, visitResult: 50 });
  }

  private change(endpoint: string, parameters: Parameters): Promise<ReplyEnvelope<object>> {
    // The request has already started when `tell` receives its promise.
    return this.changes.tell('customers', this.api.post(endpoint, parameters));
  }
}
