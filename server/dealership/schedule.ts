/*
 * Answers with the planned follow-ups of the calling user, either as rows or as a count for each
 * day. Both answers start from `findSchedule`, which joins the follow-ups with customers and
 * leads, and from `byPlan`, which orders them by their planned time. The stored records are not
 * changed.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { customerRows, decidingLead } from './customers';
import { Envelope, type Call, type Endpoint } from './endpoint';
import { answerPage, makeFilter, readCondition, sortRows } from './queries';
import { groupBy, type Row } from './tables';

const columns = [
  'real_back_time',
  'plan_back_time',
  'back_intent_level',
  'back_visitor_level',
  'intent_level',
];

/** The caller's own follow-ups, with what is known of their customers now. */
function findSchedule({ company, params, user }: Call): Row[] {
  const matches = makeFilter(readCondition(params.get('jsonData')), columns);
  const customers = new Map(customerRows(company).map((customer) => [customer['object_id'], customer]));
  const leads = groupBy(company.tables.presell_visitors, 'visitor_id');
  // The filter runs last because it may test the levels, which come from the deciding lead and
  // replace any that the follow-up itself holds. A follow-up whose customer is not found stays in
  // the list without a name or mobile.
  return company.tables.presell_visitors_back
    .filter((back) => back['owner_id'] === user?.extend.userId)
    .map((back) => {
      const { object_name, mobile, longitude, latitude } = customers.get(back['object_id']) ?? {};
      const lead = decidingLead(leads.get(back['object_id']) ?? []);
      return {
        ...back,
        object_name,
        mobile,
        longitude,
        latitude,
        user_name: user?.extend.userName,
        intent_level: lead?.['intent_level'],
        back_intent_level: lead?.['intent_level'],
        back_visitor_level: lead?.['visitor_level'],
      };
    })
    .filter(matches);
}

function byPlan(rows: Row[]): Row[] {
  return sortRows(rows, 'plan_back_time asc', columns);
}

export const scheduleEndpoints: Endpoint[] = [
  {
    path: ApiEndpoints.Crm.MyCalendar,
    answer: (call) => {
      const rows = sortRows(byPlan(findSchedule(call)), call.params.get('sort'), columns);
      // Without `pageSize` the caller gets the whole list at once.
      return call.params.has('pageSize')
        ? answerPage(rows, call.params)
        : new Envelope({ data: rows, totalSize: rows.length });
    },
  },
  {
    path: ApiEndpoints.Crm.MyCalendarCount,
    answer: (call) => {
      const days = new Map<string, number>();
      for (const row of byPlan(findSchedule(call))) {
        // Follow-ups without a planned time are not counted. The map keeps the order in which days
        // are first met, so the dates come out ascending.
        const day = String(row['plan_back_time'] ?? '').slice(0, 10);
        if (day) days.set(day, (days.get(day) ?? 0) + 1);
      }
      return [...days].map(([date, count]) => ({ date, count }));
    },
  },
];
