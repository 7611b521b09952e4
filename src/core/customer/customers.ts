import { inject, Injectable } from '@angular/core';
import type {
  ClueCustomerRow,
  CustomerListRow,
  MaintainerUser,
  RelatedObject,
} from '@app/domain/customer/customer-list-row';
import {
  customerMapNumbers,
  type CustomerMapQuery,
  type CustomerMapResult,
} from '@app/domain/customer/customer-map';
import {
  visitResultGroups,
  type VisitResultGroup,
  type VisitResultGroupsReply,
} from '@app/domain/customer/customer-query';
import {
  type CheckResult,
  type CheckRow,
  type VisitSummaryQuery,
  type VisitSummaryRow,
} from '@app/domain/customer/visit-summary';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { Condition } from '@app/domain/server/conditions';
import { readRows } from '@app/domain/server/records';
import type { Parameters } from '@app/domain/server/wire';
import { Changes } from '../lists/changes';
import { readPage, type ListPage } from '../lists/list-page';
import { Api } from '../server/api';
import { Session } from '../session/session';

/** Page, filter, search and order of a list of customers. */
export interface CustomerQuery {
  pageNo: number;
  pageSize?: number;
  filter?: Condition;
  keyword?: string;
  sort?: string;
}

/** Requests about more than one customer: lists, counts, the map, and changes of many customers at once. */
@Injectable({ providedIn: 'root' })
export class Customers {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);
  private readonly session = inject(Session);

  /** The user's own customers, or everybody's if he has the right to see them. */
  mine(query: CustomerQuery): Promise<ListPage<CustomerListRow>> {
    return this.list(ApiEndpoints.Crm.MyCustomers, toParameters(query));
  }

  /** Like `mine`, with conditions that are sent as parameters of their own and not in the filter. */
  mineBy(conditions: Parameters, query: CustomerQuery): Promise<ListPage<CustomerListRow>> {
    return this.list(ApiEndpoints.Crm.MyCustomers, { ...conditions, ...toParameters(query) });
  }

  /** The first page of the user's customers for each group of visit results. */
  async mineByResult(query: CustomerQuery): Promise<Map<VisitResultGroup['key'], ListPage<CustomerListRow>>> {
    const endpoint = ApiEndpoints.Crm.MyCustomersByAllVisitResult;
    const reply = await this.api.post(endpoint, toParameters(query));
    const groups = reply.content<Partial<VisitResultGroupsReply>>();
    return new Map(
      visitResultGroups.map(({ key, member }) => [key, readPage({ data: [], ...groups[member] })]),
    );
  }

  /** Customers whom nobody looks after. */
  inPublicPool(query: CustomerQuery): Promise<ListPage<CustomerListRow>> {
    return this.list(ApiEndpoints.Crm.GetPublicCustomers, toParameters(query));
  }

  signed(query: CustomerQuery): Promise<ListPage<CustomerListRow>> {
    return this.list(ApiEndpoints.Contract.GetSignedCustomers, toParameters(query));
  }

  /** Leads with their customers. With `queryDefault`, the server proposes them. */
  withLeads(query: CustomerQuery, queryDefault: boolean): Promise<ListPage<ClueCustomerRow>> {
    const parameters = { ...toParameters(query), queryDefault };
    return this.list(ApiEndpoints.Contract.GetClueCustomers, parameters, ['purpose_quantity']);
  }

  /** The counterparties of contracts and payments. The search text is one of the conditions here. */
  async relatedObjects({ filter, keyword, pageNo }: CustomerQuery): Promise<ListPage<RelatedObject>> {
    const parameters = toParameters({ filter: { ...filter, keyword }, pageNo });
    return readPage(await this.api.post(ApiEndpoints.Crm.ListRelatedObjects, parameters));
  }

  /** Everybody who looks after customers. This reply is the bare list. */
  async maintainers(): Promise<MaintainerUser[]> {
    return readRows((await this.api.get(ApiEndpoints.Crm.GetAllMaintenanceUser)).content());
  }

  /** Customers who need attention, by one of the server's fixed questions. Without a page, all of them come at once. */
  async toVisit(
    type: number,
    condition?: Condition,
    page?: { pageNo: number; pageSize: number },
  ): Promise<ListPage<VisitSummaryRow>> {
    const { userId } = (await this.session.init()).extend;
    return this.askVisitSummary({ type, user_id: userId, condition }, page);
  }

  /** Whether the customer has just got a vehicle, whoever looks after him. */
  async isJustDelivered(customerId: string): Promise<boolean> {
    const { rows } = await this.askVisitSummary({ type: 3, condition: { object_id__like: customerId } });
    return rows.some(({ object_id }) => object_id === customerId);
  }

  private async askVisitSummary(query: VisitSummaryQuery, page?: Parameters) {
    const jsonData = JSON.stringify(query);
    return readPage<VisitSummaryRow>(
      await this.api.post(ApiEndpoints.Crm.VisitSummary, { jsonData, ...page }),
    );
  }

  /** Marks new customers (type 7) or follow-ups as checked. The server refuses if one of them has changed meanwhile. */
  async check(type: number, rows: readonly CheckRow[], check_result: CheckResult): Promise<void> {
    const isCustomer = type === 7;
    const entries = isCustomer
      ? {
          interested_customers: rows.map(({ object_id, modify_time }) => ({
            object_id,
            modify_time,
            check_result,
          })),
        }
      : {
          presell_visitors_back: rows.map(({ back_id, modify_time }) => ({
            back_id,
            check_result,
            modify_time,
            type: 0,
          })),
        };
    const { BatchCheckInterestedCustomers, BatchCheckVisitorsBack } = ApiEndpoints.Crm;
    await this.change(isCustomer ? BatchCheckInterestedCustomers : BatchCheckVisitorsBack, entries);
  }

  /**
   * The number of customers in each region, and in a county also the customers themselves. Undefined if the server
   * sends nothing.
   */
  async onMap(query: CustomerMapQuery): Promise<CustomerMapResult | undefined> {
    const jsonData = JSON.stringify(query);
    const { data } = await this.api.post<Partial<CustomerMapResult>>(ApiEndpoints.Crm.CustomerMap, {
      jsonData,
    });
    return (
      data && {
        group: data.group ?? {},
        total: data.total ?? {},
        customers: readRows(data.customers, customerMapNumbers),
      }
    );
  }

  /** Ends the user's care for these customers. The server refuses if one of them has changed meanwhile. */
  async abandon(interested_customers: readonly Partial<CustomerListRow>[]): Promise<void> {
    await this.change(ApiEndpoints.Crm.BatchAbandonMaintainer, { interested_customers });
  }

  /** Records a sent short message as a follow-up of each customer. */
  async addVisitsBySms(customerIds: readonly string[]): Promise<void> {
    await this.change(ApiEndpoints.Crm.BatchAddVistBySms, { customers: customerIds, content: '' });
  }

  private async change(endpoint: string, change: object): Promise<void> {
    const jsonData = JSON.stringify(change);
    await this.changes.tell('customers', this.api.post(endpoint, { jsonData }));
  }

  private async list<Row>(
    endpoint: string,
    parameters: Parameters,
    numbers?: readonly (keyof Row & string)[],
  ): Promise<ListPage<Row>> {
    return readPage(await this.api.get(endpoint, parameters), numbers);
  }
}

function toParameters({ filter, ...query }: CustomerQuery): Parameters {
  return { ...query, ...(filter && { filter: JSON.stringify(filter) }) };
}
