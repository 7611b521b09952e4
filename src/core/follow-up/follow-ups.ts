import { inject, Injectable } from '@angular/core';
import type { CustomerVisitPlan } from '@app/domain/follow-up/customer-plan';
import { planRequest, type ClueBack, type LeadPlan } from '@app/domain/follow-up/lead-follow-up';
import type { Checkers, CheckerUser, NewPlan } from '@app/domain/follow-up/planned-follow-ups';
import type { ScheduleEntry } from '@app/domain/follow-up/schedule-entry';
import { openOn } from '@app/domain/schedule/schedule';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRecord, readRows, saysSame } from '@app/domain/server/records';
import { dayOf } from '@app/domain/time/days';
import { Changes } from '../lists/changes';
import { Schedules } from '../schedule/schedules';
import { Api } from '../server/api';
import { FinalSave } from '../server/final-save';

const { Crm } = ApiEndpoints;
const placeNumbers = ['longitude', 'latitude'] as const;

/**
 * Follow-ups that are planned and reported on their own, for a customer or for one of his leads. Those that belong to a
 * customer's record are read and saved with it, by `CustomerRecords`.
 */
@Injectable({ providedIn: 'root' })
export class FollowUps {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);
  private readonly schedules = inject(Schedules);

  async ofCustomer(customerId: string): Promise<CustomerVisitPlan[]> {
    const { data } = await this.api.post(Crm.Visits, { customerId });
    return readRows(data, placeNumbers);
  }

  async ofLead(visitorNo: string): Promise<ClueBack[]> {
    const { data } = await this.api.get(Crm.SaleClueBackByCule, { saleClueId: visitorNo });
    return readRows(data);
  }

  /** For a form that plans a customer's next follow-up. A save gives it as stored. */
  newCustomerPlan() {
    return this.newPlan(
      (plan: CustomerVisitPlan) => this.planForCustomer(plan),
      ({ customerId }) => this.ofCustomer(customerId!),
    );
  }

  /** For a form that plans a lead's next follow-up. A save gives it as stored. */
  newLeadPlan() {
    return this.newPlan(
      (plan: LeadPlan) => this.planForLead(plan),
      ({ visitorNo }) => this.ofLead(visitorNo),
    );
  }

  /**
   * `siblings` reads all follow-ups of the same customer or lead. The user's schedule tells which of them are his own.
   */
  private newPlan<Plan extends NewPlan, Stored extends NewPlan>(
    send: (plan: Plan) => Promise<Stored>,
    siblings: (plan: Plan) => Promise<readonly Stored[]>,
  ) {
    return new FinalSave<Plan, ScheduleEntry, Stored>({
      send,
      own: async ({ customerId, planBackTime }) => {
        const { rows } = await this.schedules.find(openOn(dayOf(planBackTime)), { pageSize: 1000 });
        return rows.filter(({ object_id }) => !customerId || object_id === customerId);
      },
      idOf: ({ back_id }) => back_id,
      read: async ({ back_id }, plan) => {
        const { planBackTime, backPurpose, backWay, remark } = plan;
        // The plans of a customer and those of a lead have different names for their id.
        const sent = { back_id, backId: back_id, planBackTime, backPurpose, backWay, remark };
        return (await siblings(plan)).find((stored) => saysSame(stored, sent));
      },
      place: '跟进动态',
      explain: ({ planBackTime }) =>
        `上次的计划（${dayOf(planBackTime)}）已保存，这次未保存；请在“跟进动态”中修改或删除它`,
    });
  }

  private async planForCustomer(plan: CustomerVisitPlan): Promise<CustomerVisitPlan> {
    const { customerId, planBackTime, backPurpose, backWay } = plan;
    const jsonData = JSON.stringify({ customerId, planBackTime, backPurpose, backWay });
    const request = this.api.post<object>(Crm.AddVisit, { customerId, jsonData });
    const { data } = await this.changes.tell('customers', request);
    return readRecord<CustomerVisitPlan>(data ?? {}, placeNumbers);
  }

  private async planForLead(plan: LeadPlan): Promise<ClueBack> {
    const jsonData = JSON.stringify(planRequest(plan));
    const request = this.api.post<object>(Crm.AddClueBack, { saleClueId: plan.visitorNo, jsonData });
    const { data } = await this.changes.tell('customers', request);
    return readRecord(data ?? {});
  }

  async report({ back_id: backId, ...plan }: CustomerVisitPlan): Promise<void> {
    const { realBackTime, backContent, pics, longitude, latitude, address } = plan;
    const jsonData = JSON.stringify({ realBackTime, backContent, pics, longitude, latitude, address });
    await this.changes.tell('customers', this.api.post(Crm.UpdateVisit, { backId, jsonData }));
  }

  /** The colleagues who may check follow-ups. */
  async checkers(): Promise<Checkers> {
    const reply = (await this.api.post(Crm.GetChecker)).content<Partial<Checkers>>();
    return {
      checker: readRows<CheckerUser>(reply.checker),
      defaultChecker: readRows<CheckerUser>(reply.defaultChecker),
    };
  }
}
