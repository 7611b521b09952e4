/*
 * Checks which days of purchase fit an intent level, and which changes a saved lead sends along
 * with its follow-ups. The levels are tested against fixed dates, so the results don't depend on
 * the day of the run.
 */
import { expect, test } from 'vitest';
import type { CustomerAggregate, FollowUpRecord, IntentionClue } from '../customer/customer-aggregate';
import { changeOfLead } from './edited-lead';
import { fitsLevel } from './intent-window';

/**
 * Months count from 0, so 6 is July. The time of day matters: if it weren't dropped, the window of
 * H would end on 17 July at 9:30 and let that day in.
 */
const july = new Date(2026, 6, 10, 9, 30);

// Neighbouring levels share a bound that belongs to neither: 17 July is outside both H and A. "失效"
// has no window, so no day fits it.
test.each<[string, string, Date, boolean]>([
  ['H', '2026-07-10', july, false],
  ['H', '2026-07-11', july, true],
  ['H', '2026-07-16', july, true],
  ['H', '2026-07-17', july, false],
  ['A', '2026-07-17', july, false],
  ['A', '2026-07-24', july, true],
  ['B', '2026-07-25', july, false],
  ['B', '2026-07-26', july, true],
  ['B', '2026-08-10', july, false],
  ['C', '2026-08-11', july, true],
  ['C', '2026-10-10', july, false],
  ['N', '2026-10-10', july, false],
  ['N', '2026-10-11', july, true],
  ['失效', '2026-07-11', july, false],
  // A month after 31 January is the last day of February.
  ['B', '2026-02-27', new Date(2026, 0, 31), true],
  ['B', '2026-02-28', new Date(2026, 0, 31), false],
  ['C', '2026-03-01', new Date(2026, 0, 31), true],
  ['C', '2026-04-30', new Date(2026, 0, 31), false],
])('level %s and a purchase on %s', (level, day, now, fits) => {
  expect(fitsLevel(level, day, now)).toBe(fits);
});

/**
 * The day differs from the stored lead, which has none, so it counts as newly planned. It lies far
 * ahead to pass the check for days that are over.
 */
const lead: IntentionClue = { visitor_no: 'x1', object_id: 'c1', plan_back_time: '2099-08-01' };
/**
 * The result is a text here, as the code turns it into a number before comparing it with 20.
 */
const lost = { ...lead, visit_result: '20' };
const pending: FollowUpRecord = { back_id: 'p1', back_status: '待跟进', back_way: '电话' };
const done: FollowUpRecord = { back_id: 'd1', back_status: '已跟进' };

// Each row gives the edited lead, the customer's stored leads, his follow-ups, and the members
// expected in each change. The first plan gets "日常维系" because the list of leads is empty and the
// edited one isn't added to it.
test.each<[string, IntentionClue, IntentionClue[], FollowUpRecord[], object[]]>([
  [
    'moves what is planned',
    lead,
    [lead],
    [pending, done],
    [
      {
        back_id: 'p1',
        opCode: 'UPDATE',
        back_way: '电话',
        plan_back_time: '2099-08-01',
        back_purpose: '线索跟进',
      },
    ],
  ],
  ['leaves the next plan to the server', lead, [lead], [done], []],
  ['plans the first one', lead, [], [], [{ back_id: 'new', opCode: 'CREATE', back_purpose: '日常维系' }]],
  ['that loses the first lead', lost, [lead], [pending], [{ back_id: 'p1', back_purpose: '日常维系' }]],
  [
    'that loses another one',
    lost,
    [{ visitor_no: 'x0' }, lead],
    [pending],
    [{ back_id: 'p1', back_purpose: '线索跟进' }],
  ],
])('a save of a lead %s', (_, edited, presell_visitors, presell_visitors_back, expected) => {
  // The cast is enough, since `changeOfLead` reads just these two members.
  const aggregate = { presell_visitors, presell_visitors_back } as CustomerAggregate;
  const change = changeOfLead(edited, { backId: 'new' }, aggregate, { visitor_no: 'x1' });
  expect(change.interested_customers).toEqual([{ opCode: 'NONE', object_id: 'c1' }]);
  expect(change.presell_visitors).toEqual([{ ...edited, opCode: 'UPDATE' }]);
  // Further members are allowed in each change, but the number and order of changes must match, so
  // a follow-up that is done must not appear.
  expect(change.presell_visitors_back).toEqual(expected.map((record) => expect.objectContaining(record)));
});
