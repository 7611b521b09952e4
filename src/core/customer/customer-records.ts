import { inject, Injectable } from '@angular/core';
import {
  goneText,
  maintainerIds,
  type CustomerAggregate,
  type CustomerChange,
  type InterestedCustomer,
} from '@app/domain/customer/customer-aggregate';
import type { CustomerDynamicItem } from '@app/domain/customer/customer-feed';
import type { RelatedObject } from '@app/domain/customer/customer-list-row';
import { leadNumbers } from '@app/domain/lead/lead-record';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRecord, readRows, recordsIn } from '@app/domain/server/records';
import { generalFailure } from '@app/domain/server/wire';
import { Changes } from '../lists/changes';
import { Api } from '../server/api';
import { unlessRefused } from '../server/last-save';
import { TransportFailure } from '../server/transport';

const placeNumbers = ['longitude', 'latitude'] as const;
const customerNumbers = ['contract_count', 'contract_vehicle_count', ...placeNumbers] as const;

/** One customer's whole record: reading it, changing it, and who looks after the customer. */
@Injectable({ providedIn: 'root' })
export class CustomerRecords {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);

  /** Nothing when there is no such customer. */
  get(objectId: string): Promise<CustomerAggregate | undefined> {
    return this.read(objectId, readRows);
  }

  private async read(
    objectId: string,
    readRows: <Row>(data: unknown, numbers?: readonly (keyof Row & string)[]) => Row[],
  ): Promise<CustomerAggregate | undefined> {
    const endpoint = ApiEndpoints.Crm.GetInterestedCustomerDetail;
    const { data } = await this.api.get<Partial<CustomerAggregate>>(endpoint, { objectId });
    const aggregate: CustomerAggregate = {
      interested_customers: readRows(data?.interested_customers, customerNumbers),
      presell_visitors: readRows(data?.presell_visitors, leadNumbers),
      presell_visitors_back: readRows(data?.presell_visitors_back, placeNumbers),
      customer_retain_vehicle_overview: readRows(data?.customer_retain_vehicle_overview, [
        'vehicle_count',
        'real_age',
      ]),
    };
    return aggregate.interested_customers.length ? aggregate : undefined;
  }

  /** The customer alone, as lists show it. */
  async overview(objectId: string): Promise<InterestedCustomer | undefined> {
    const { data } = await this.api.get<object>(ApiEndpoints.Crm.Customer, { objectId });
    return data && readRecord<InterestedCustomer>(data, customerNumbers);
  }

  /**
   * Changes a stored customer. `build` makes the change from the record as the server has it now, with each value as it
   * came, since colleagues may have changed the customer after the form was opened.
   */
  async change(
    objectId: string,
    build: (stored: CustomerAggregate) => CustomerChange,
  ): Promise<InterestedCustomer | undefined> {
    const stored = await this.read(objectId, recordsIn);
    return stored ? this.save(build(stored)) : Promise.reject(goneText);
  }

  /**
   * Saves a new customer. If an earlier save got no answer, he may be stored already, and colleagues may have changed
   * him. `build` then gets the stored record.
   */
  async create(
    objectId: string,
    mayBeStored: boolean,
    build: (stored?: CustomerAggregate) => CustomerChange,
  ): Promise<InterestedCustomer | undefined> {
    const stored = mayBeStored ? await unlessRefused(this.read(objectId, recordsIn)) : undefined;
    return this.save(build(stored));
  }

  /** Gives the customer as stored. The server may leave him out if the change is about something else in his record. */
  async save(change: CustomerChange): Promise<InterestedCustomer | undefined> {
    const jsonData = JSON.stringify(change);
    const request = this.api.post<Partial<CustomerAggregate>>(ApiEndpoints.Crm.SaveInterestedCustomer, {
      jsonData,
    });
    const { data } = await this.changes.tell('customers', request);
    const [customer] = readRows<InterestedCustomer>(data?.interested_customers, customerNumbers);
    if (!customer && change.interested_customers[0].opCode !== 'NONE')
      throw new TransportFailure(generalFailure);
    return customer;
  }

  /** What happened with a customer and what is planned, in any order. */
  async activities(customerId: string): Promise<CustomerDynamicItem[]> {
    const jsonData = JSON.stringify({ customerId, type: 0 });
    const { data } = await this.api.post(ApiEndpoints.Crm.CustomerInformation, { jsonData });
    return readRows(data, ['vehicle_quantity', 'first_loan_amount', ...placeNumbers]);
  }

  /** Whether contracts can be made with the customer. */
  async isCounterparty(objectId: string): Promise<boolean> {
    const jsonData = JSON.stringify({ objectId });
    const { data } = await this.api.post<{ exists?: unknown }>(ApiEndpoints.Crm.ExistsRelatedObject, {
      jsonData,
    });
    return !!data?.exists;
  }

  async makeCounterparty(objectId: string): Promise<RelatedObject> {
    const jsonData = JSON.stringify({ objectId, force: true });
    const { data } = await this.api.post<object>(ApiEndpoints.Crm.CreateRelatedObject, { jsonData });
    return readRecord(data ?? {});
  }

  /** Makes the user look after a customer whom nobody looked after. */
  async receive(object_id: string): Promise<void> {
    const jsonData = JSON.stringify({ interested_customers: [{ object_id }] });
    await this.changes.tell(
      'customers',
      this.api.get(ApiEndpoints.Crm.BatchReceiveInterestedCustomers, { jsonData }),
    );
  }

  /** Adds somebody who looks after the customer, as the first of them. */
  async addMaintainer(customer: InterestedCustomer, userId: string): Promise<void> {
    const others = maintainerIds(customer).filter((id) => id !== userId);
    const jsonData = JSON.stringify({
      interested_customers: [customer],
      object_id: customer.object_id,
      new_maintainer_id: `${userId},${others.join(',')}`,
    });
    await this.changes.tell('customers', this.api.post(ApiEndpoints.Crm.BatchUpdateMaintainer, { jsonData }));
  }
}
