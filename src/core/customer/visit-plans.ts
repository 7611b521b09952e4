/*
 * Reads a customer's planned visits, adds new ones and reports on those that took place. A form
 * saves through the object from `newPlan`, which is given `add` for sending and `ofCustomer` for
 * reading the customer's plans. Both writes pass their request through `Changes` under
 * 'customers', while the reading goes straight to the server.
 */
import { inject, Injectable } from '@angular/core';
import type { CustomerVisitPlan } from '@app/domain/customer/visit-plan';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRecord, readRows } from '@app/domain/server/records';
import { Changes } from '../lists/changes';
import { Schedules } from '../schedule/schedules';
import { Api } from '../server/api';

/**
 * Both readers get these names, so a plan returned by `add` has the same form as one from
 * `ofCustomer`.
 */
const placeNumbers = ['longitude', 'latitude'] as const;

/** Visits that are planned for a customer and not for one of his leads, and their reports. */
@Injectable({ providedIn: 'root' })
export class VisitPlans {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);
  private readonly schedules = inject(Schedules);

  async ofCustomer(customerId: string): Promise<CustomerVisitPlan[]> {
    const { data } = await this.api.post(ApiEndpoints.Crm.Visits, { customerId });
    return readRows(data, placeNumbers);
  }

  /** For a form that plans a visit. A save gives the plan as stored. */
  newPlan() {
    return this.schedules.newPlan(
      (plan: CustomerVisitPlan) => this.add(plan),
      ({ customerId }) => this.ofCustomer(customerId!),
    );
  }

  private async add(plan: CustomerVisitPlan): Promise<CustomerVisitPlan> {
    // Only these four fields are sent, so anything else in the plan is lost here.
    const { customerId, planBackTime, backPurpose, backWay } = plan;
    const jsonData = JSON.stringify({ customerId, planBackTime, backPurpose, backWay });
    const request = this.api.post<object>(ApiEndpoints.Crm.AddVisit, { customerId, jsonData });
    const { data } = await this.changes.tell('customers', request);
    return readRecord<CustomerVisitPlan>(data ?? {}, placeNumbers);
  }

  /**
   * The id goes beside the JSON and not in it. Fields that are undefined vanish in
   * `JSON.stringify`, so a report without a place sends no coordinates.
   */
  async report({ back_id: backId, ...plan }: CustomerVisitPlan): Promise<void> {
    const { realBackTime, backContent, pics, longitude, latitude, address } = plan;
    const jsonData = JSON.stringify({ realBackTime, backContent, pics, longitude, latitude, address });
    const request = this.api.post(ApiEndpoints.Crm.UpdateVisit, { backId, jsonData });
    await this.changes.tell('customers', request);
  }
}
