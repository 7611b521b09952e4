import { inject, Injectable } from '@angular/core';
import type { ScheduleEntry } from '@app/domain/follow-up/schedule-entry';
import type { ScheduleDayCount } from '@app/domain/schedule/schedule';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { Condition } from '@app/domain/server/conditions';
import { recordsIn } from '@app/domain/server/records';
import { readPage, type ListPage } from '../lists/list-page';
import { Api } from '../server/api';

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

  /** The number of follow-ups on each day that has any. */
  async countByDay(condition: Condition): Promise<ScheduleDayCount[]> {
    const jsonData = JSON.stringify(condition);
    return recordsIn((await this.api.post(ApiEndpoints.Crm.MyCalendarCount, { jsonData })).data);
  }
}
