import { inject, Injectable } from '@angular/core';
import type { CustomerVisitPlan } from '@app/domain/customer/visit-plan';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRecord, readRows } from '@app/domain/server/records';
import { Changes } from '../lists/changes';
import { Api } from '../server/api';
import { answered } from '../server/transport';

const placeNumbers = ['longitude', 'latitude'] as const;

/** Visits that are planned by themselves, and their reports. */
@Injectable({ providedIn: 'root' })
export class VisitPlans {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);

  async ofCustomer(customerId: string): Promise<CustomerVisitPlan[]> {
    return readRows((await this.api.post(ApiEndpoints.Crm.Visits, { customerId })).data, placeNumbers);
  }

  /** Gives the plan as stored. */
  async add({
    customerId,
    planBackTime,
    backPurpose,
    backWay,
  }: CustomerVisitPlan): Promise<CustomerVisitPlan> {
    const jsonData = JSON.stringify({ customerId, planBackTime, backPurpose, backWay });
    const request = this.api.post<object>(ApiEndpoints.Crm.AddVisit, { customerId, jsonData });
    const { data } = answered(await this.changes.tell('customers', request));
    return readRecord<CustomerVisitPlan>(data ?? {}, placeNumbers);
  }

  async report({ back_id: backId, ...plan }: CustomerVisitPlan): Promise<void> {
    const { realBackTime, backContent, pics, longitude, latitude, address } = plan;
    const jsonData = JSON.stringify({ realBackTime, backContent, pics, longitude, latitude, address });
    const request = this.api.post(ApiEndpoints.Crm.UpdateVisit, { backId, jsonData });
    answered(await this.changes.tell('customers', request));
  }
}
