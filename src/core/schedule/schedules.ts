import { inject, Injectable } from '@angular/core';
import {
  openOn,
  type NewPlan,
  type ScheduleDayCount,
  type ScheduleEntry,
} from '@app/domain/schedule/schedule';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { Condition } from '@app/domain/server/conditions';
import { recordsIn, saysSame } from '@app/domain/server/records';
import { dayOf } from '@app/domain/time/days';
import { readPage, type ListPage } from '../lists/list-page';
import { Api } from '../server/api';
import { FinalSave } from '../server/final-save';

/** The user's own follow-ups, done and planned. */
@Injectable({ providedIn: 'root' })
export class Schedules {
  private readonly api = inject(Api);

  /** Without a page, the server decides how many come. */
  async find(
    condition: Condition,
    page: { pageNo?: number; pageSize?: number; sort?: string } = {},
  ): Promise<ListPage<ScheduleEntry>> {
    const jsonData = JSON.stringify(condition);
    return readPage(await this.api.post(ApiEndpoints.Crm.MyCalendar, { jsonData, ...page }));
  }

  /**
   * For a form that plans a follow-up. `siblings` reads all plans of the same customer or lead. The user's schedule
   * tells which of them are his own.
   */
  newPlan<Plan extends NewPlan, Stored extends NewPlan>(
    send: (plan: Plan) => Promise<Stored>,
    siblings: (plan: Plan) => Promise<readonly Stored[]>,
  ) {
    return new FinalSave<Plan, ScheduleEntry, Stored>({
      send,
      own: async ({ customerId, planBackTime }) => {
        const { rows } = await this.find(openOn(dayOf(planBackTime)), { pageSize: 1000 });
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

  /** The number of follow-ups on each day that has any. */
  async countByDay(condition: Condition): Promise<ScheduleDayCount[]> {
    const jsonData = JSON.stringify(condition);
    return recordsIn((await this.api.post(ApiEndpoints.Crm.MyCalendarCount, { jsonData })).data);
  }
}
