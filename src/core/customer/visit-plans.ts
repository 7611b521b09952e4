import { inject, Injectable } from '@angular/core';
import type { CustomerVisitPlan } from '@app/domain/customer/visit-plan';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRecord, readRows } from '@app/domain/server/records';
import { Changes } from '../lists/changes';
import { Api } from '../server/api';
import { CustomerRecords } from './customer-records';

const placeNumbers = ['longitude', 'latitude'] as const;

export interface VisitPlanRequest {
  plan: CustomerVisitPlan;
  /** What an earlier request has planned. */
  former?: CustomerVisitPlan;
}

/** Visits that are planned by themselves, and their reports. */
@Injectable({ providedIn: 'root' })
export class VisitPlans {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);
  private readonly records = inject(CustomerRecords);

  async ofCustomer(customerId: string): Promise<CustomerVisitPlan[]> {
    return readRows((await this.api.post(ApiEndpoints.Crm.Visits, { customerId })).data, placeNumbers);
  }

  /** Gives the plan as stored. It takes the place of the former one that is named. */
  async add({ plan, former }: VisitPlanRequest): Promise<CustomerVisitPlan> {
    const { customerId, planBackTime, backPurpose, backWay } = plan;
    if (former) {
      const change = { plan_back_time: planBackTime, back_purpose: backPurpose, back_way: backWay };
      const isSame = former.customerId === customerId;
      if (await this.records.changePlan(former.customerId!, former.back_id, isSame ? change : undefined))
        return { ...former, planBackTime, backPurpose, backWay };
    }
    const jsonData = JSON.stringify({ customerId, planBackTime, backPurpose, backWay });
    const request = this.api.post<object>(ApiEndpoints.Crm.AddVisit, { customerId, jsonData });
    const { data } = await this.changes.tell('customers', request);
    return readRecord<CustomerVisitPlan>(data ?? {}, placeNumbers);
  }

  async report({ back_id: backId, ...plan }: CustomerVisitPlan): Promise<void> {
    const { realBackTime, backContent, pics, longitude, latitude, address } = plan;
    const jsonData = JSON.stringify({ realBackTime, backContent, pics, longitude, latitude, address });
    const request = this.api.post(ApiEndpoints.Crm.UpdateVisit, { backId, jsonData });
    await this.changes.tell('customers', request);
  }
}
