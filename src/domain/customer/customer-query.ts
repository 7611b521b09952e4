import dayjs, { type ManipulateType } from 'dayjs/esm';
import { listText, toServerKeys, withoutEmpty, type Condition } from '../server/conditions';
import type { CustomerListRow } from './customer-list-row';

/** The groups of the own customers in their order on the screen. The first one is open at first. */
export const visitResultGroups = [
  { key: 'purpose', label: '意向', member: 'intent' },
  { key: 'all', label: '全部', member: 'all' },
  { key: 'potential', label: '潜在', member: 'latent' },
  { key: 'transaction', label: '成交', member: 'deal' },
  { key: 'suspectedTheDefeat', label: '疑似战败', member: 'suspectedFail' },
  { key: 'defeated', label: '战败', member: 'fail' },
] as const;

export type VisitResultGroup = (typeof visitResultGroups)[number];

/** The reply that carries the first page of every group. */
export type VisitResultGroupsReply = Record<
  VisitResultGroup['member'],
  { data?: CustomerListRow[]; totalSize?: number }
>;

/** The chips that are chosen above the list, each row in the order in which they were chosen. */
export interface CustomerTags {
  intentLevel: readonly string[];
  objectProperty: readonly string[];
  customerKind: readonly string[];
  profession: readonly string[];
}

/** The condition for the list of own customers. Without a group, it asks for all groups at once. */
export function buildCondition(
  filter: Condition,
  tags: CustomerTags,
  userId: string,
  group?: VisitResultGroup,
): Condition {
  const { isAll, object_property, ...condition } = toServerKeys(filter);
  if (isAll === true) delete condition['maintainer_id__like'];
  else condition['maintainer_id__like'] ||= userId;
  delete condition['maintainer_name__like'];
  if (group) condition['visit_result_meaning'] = group.key === 'all' ? '' : group.label;

  const lists = {
    intent_level__in: tags.intentLevel,
    object_property__in: tags.objectProperty.length ? tags.objectProperty : object_property,
    customer_kind__in: tags.customerKind,
    profession__in: tags.profession,
  };
  for (const [key, values] of Object.entries(lists)) {
    if (Array.isArray(values) && values.length) condition[key] = listText(values);
  }
  return withoutEmpty(condition);
}

/** Finds only customers who were followed up within a time such as "3month", a count and a unit. */
export function followedUpSince(screen = ''): Condition {
  const [count, unit] = [screen.slice(0, 1), screen.slice(1)];
  if (!count || unit === 'days') return {};
  const since = dayjs().subtract(Number(count), unit as ManipulateType);
  return { real_back_date__gte: since.format('YYYY-MM-DD') };
}

const shownLevels = ['H', 'A', 'B', 'C', 'N'];
const shownResults = ['意向', '成交', '疑似战败', '战败', '潜在'];

/** Sorts customers by level, then those without one by result; expired ones come last. All other rows are left out. */
export function inDisplayOrder(rows: readonly CustomerListRow[]): CustomerListRow[] {
  const places = new Map<CustomerListRow, number>();
  for (const row of rows) {
    const level = shownLevels.indexOf(row.intent_level ?? '');
    const result = shownResults.indexOf(row.visit_result_meaning ?? '');
    if (level >= 0) places.set(row, level);
    else if (result >= 0) places.set(row, shownLevels.length + result);
    else if (row.intent_level === '失效') places.set(row, 100);
  }
  return rows.filter((row) => places.has(row)).sort((a, b) => places.get(a)! - places.get(b)!);
}
