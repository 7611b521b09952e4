/*
 * Checks the name shown for whoever did a follow-up, and that a lead's own plan gets the
 * schedule's column names.
 */
import { backerName, toScheduleEntry } from './schedule-entry';

// Only parentheses at the very end are cut off, so "王(小)强" stays whole. A `true` is no text and
// gives way to `user_name`.
test.each([
  [{ backer: '王强(销售一部)' }, '王强'],
  [{ backer: '王(小)强' }, '王(小)强'],
  [{ backer: '', user_name: '李敏' }, '李敏'],
  [{ backer: true as unknown as string, user_name: '李敏' }, '李敏'],
])('who did the follow-up %o', (entry, name) => {
  expect(backerName({ object_id: '1', ...entry })).toBe(name);
});

test("a lead's own plan reads like a row of the schedule", () => {
  const plan = { visitorName: '张三', planBackTime: '2026-12-22', backIntentLevel: 'A' };
  expect(toScheduleEntry(plan)).toMatchObject({
    object_name: '张三',
    plan_back_time: '2026-12-22',
    back_intent_level: 'A',
  });
});
