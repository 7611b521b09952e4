/*
 * Lets permitted users mark new customers or follow-ups as checked, in batches that come as JSON.
 * Both endpoints run the same function in two passes: the first tests the entries and throws at
 * the first bad one, the second writes. A refused batch therefore leaves the tables as they were.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { goneText, Refusal, type Call, type Endpoint } from './endpoint';
import { readRecord, recordsOf } from './json';
import type { Row } from './tables';
import { now } from './times';

/**
 * Marks all named records as checked, or none if one of them is unknown or has changed since it was read. The same
 * check may come again if its answer was lost.
 */
function check(
  { company: { tables }, params, user }: Call,
  table: 'interested_customers' | 'presell_visitors_back',
  key: string,
): void {
  const entries = recordsOf(readRecord(params.get('jsonData')), table);
  if (!entries.length) throw new Refusal('没有选择需要检查的记录');
  const stored = new Map(tables[table].map((row) => [row[key], row]));
  const checked = entries.map(({ [key]: id, modify_time, check_result }) => {
    const row = stored.get(id as string);
    if (!row) throw new Refusal(goneText);
    const marks: Row = {
      check_result: check_result as string,
      checked_by: user!.extend.userId,
      checked_from: (modify_time as string | null | undefined) ?? null,
    };
    // This has to come before the comparison of times: the first check gave the row a new
    // modify_time, so a repeat would fail there. It is recognised by its result, its user and the
    // time it was based on.
    if (Object.entries(marks).every(([column, value]) => row[column] === value)) return { row };
    // Null and a missing value count as the same here, for records that were never changed.
    if ((row['modify_time'] ?? undefined) !== (modify_time ?? undefined))
      throw new Refusal('所选记录已被修改，请刷新后重试');
    if (table === 'presell_visitors_back' && !row['real_back_time']) throw new Refusal('该跟进尚未完成');
    if (check_result !== '正常' && check_result !== '异常') throw new Refusal('未知的检查结果');
    return { row, marks };
  });
  // Repeats carry no marks and keep the time of their first check.
  for (const { row, marks } of checked) {
    if (!marks) continue;
    Object.assign(row, marks, { check_time: now(), modify_time: now() });
    if (table === 'presell_visitors_back') row['check_status'] = '已检查';
  }
}

export const checkEndpoints: Endpoint[] = [
  {
    path: ApiEndpoints.Crm.BatchCheckInterestedCustomers,
    popedom: PopedomCodes.Crm.NewCustomer.Check,
    answer: (call) => check(call, 'interested_customers', 'object_id'),
  },
  {
    path: ApiEndpoints.Crm.BatchCheckVisitorsBack,
    popedom: PopedomCodes.Crm.CustomerFollowUp.Check,
    answer: (call) => check(call, 'presell_visitors_back', 'back_id'),
  },
];
