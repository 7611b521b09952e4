import { listText, withoutEmpty, type Condition } from '../server/conditions';

/** Conditions of the lead list's filter. */
export interface LeadFilter extends Condition {
  object_property?: readonly string[] | null;
  visitor_level?: readonly string[] | null;
  intent_level?: readonly string[] | null;
  profession?: string | null;
  user_name?: string | null;
  real_back_date__gte?: string | null;
  real_back_date__lte?: string | null;
}

const lists = ['visitor_level', 'intent_level', 'object_property'];

/** `status` is a result's code, "null" for leads that are still open, or "all". */
export function leadCondition({ visit_result: _, ...filter }: LeadFilter, status: string): Condition {
  const conditions = Object.entries(withoutEmpty(filter)).map(([key, value]) =>
    lists.includes(key) ? [`${key}__in`, listText(value as string[])] : [key, value],
  );
  const result =
    status === 'all' ? {} : status === 'null' ? { visit_result__isnull: true } : { visit_result: status };
  return { ...Object.fromEntries(conditions), ...result };
}
