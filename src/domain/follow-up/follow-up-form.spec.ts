/*
 * Checks how a follow-up form becomes the change that is sent: which open plan a report completes,
 * which stored record a save may touch, and whether the next follow-up is created, moved, deleted
 * or left alone. The cases differ mainly in what the server holds by the time of the save. In them
 * `new` is the id of the user's own report and `next` the id set aside for the follow-up after it.
 */
import type { FollowUpRecord } from '../customer/customer-aggregate';
import { changeOfFollowUp, followUpToChange, openPlanOf, toForm, withPlace } from './follow-up-form';

const open = (back_id: string): FollowUpRecord => ({ back_id, back_status: '待跟进' });

test('the plan that was tapped is completed, or the last one if it is no longer open', () => {
  const followUps = [open('a'), { back_id: 'b', back_status: '已跟进' }, open('c')];
  // "b" is already done, so it falls back to the last open plan, just as a missing id does.
  expect(['a', 'b', undefined].map((id) => openPlanOf(followUps, id)?.back_id)).toEqual(['a', 'c', 'c']);
});

test('another address line keeps the region', () => {
  const followUp = { back_id: 'a', province: '江苏省', city: '徐州市', area: null, address: '旧' };
  // The full address is built anew from its parts, so the old text goes, and the null area adds
  // nothing.
  expect(withPlace(followUp, { location_address: '三环路1号' }).address).toBe('江苏省徐州市三环路1号');
});

describe('what a report changes', () => {
  // The plan "a" once a colleague has completed it. It names no `backer`, which tells it apart
  // from the report in `own`.
  const kept = { ...open('a'), back_status: '已跟进', real_back_time: '2026-03-05', back_content: '已回访' };
  const own = { back_id: 'new', back_content: '客户要两台', backer: '王强' };
  const cases: [string, FollowUpRecord[], FollowUpRecord | undefined, string | undefined][] = [
    ['the plan that it completes', [open('a')], undefined, 'a'],
    ['no stored record when a colleague has reported on the plan', [kept], undefined, undefined],
    ["not the colleague's report either after a save without an answer", [kept], own, undefined],
    [
      'its own record, if a save without an answer has stored it',
      [{ ...kept, ...own, back_id: 'a' }],
      own,
      'a',
    ],
    ["its own record beside the colleague's", [kept, own], own, 'new'],
    ['no stored record when the plan was deleted', [], undefined, undefined],
  ];
  test.each(cases)('%s', (_, followUps, unanswered, expected) => {
    // The plan that the user knows is still open, so a `real_back_time` in the stored "a" means
    // that it was completed in the meantime.
    expect(followUpToChange(followUps, 'new', open('a'), unanswered)?.back_id).toBe(expected);
  });

  test('fails for a report that has been deleted', () => {
    // Here the known record is itself a finished report. Its loss must be an error, since a save
    // would otherwise bring the deleted report back as a new one.
    expect(() => followUpToChange([], 'new', kept)).toThrow('已被删除');
  });
});

test('a day that the user left alone keeps its stored time', () => {
  const stored = {
    back_id: 'a',
    plan_back_time: '2026-03-05 09:00:00',
    real_back_time: '2026-03-05 15:20:00',
  };
  // `toForm` has cut the times off both days. The planned day now differs from the stored one and
  // is sent bare, while the actual day is the same and gets its 15:20:00 back.
  const sent = changeOfFollowUp({
    customerId: 'c1',
    nextId: 'next',
    followUp: { ...toForm(stored), plan_back_time: '2026-03-06', back_content: '已回访' },
    customer: { presell_visitors: [], presell_visitors_back: [stored] },
    stored,
  }).presell_visitors_back;
  expect(sent).toMatchObject([{ plan_back_time: '2026-03-06', real_back_time: '2026-03-05 15:20:00' }]);
});

describe('the next follow-up', () => {
  // Meets every condition for a next follow-up, so that each case below can take away just one.
  const done = {
    back_id: 'a',
    real_back_time: '2026-03-05',
    back_content: '已回访',
    is_continue_back: true,
    next_back_time: '2026-03-12',
  };
  const cases: [string, Partial<FollowUpRecord>, FollowUpRecord[], boolean][] = [
    ['is planned', {}, [], true],
    ['is not, without a content', { back_content: '' }, [], false],
    ['is not, without a day on which this one was done', { real_back_time: undefined }, [], false],
    ['is not, when it is not to be continued', { is_continue_back: 'false' }, [], false],
    ['is planned with the plan that it completes', {}, [open('a')], true],
    ['is not, while another one is open', {}, [open('b'), open('a')], false],
  ];
  const plannedAfter = (change: object, followUps: FollowUpRecord[], stored?: FollowUpRecord) => {
    const { presell_visitors_back: sent } = changeOfFollowUp({
      customerId: 'c1',
      nextId: 'next',
      followUp: toForm({ ...done, back_purpose: '成交回访', ...change }),
      customer: {
        presell_visitors: [{ visitor_no: 'x1', visit_result: '20' }],
        presell_visitors_back: followUps,
      },
      stored,
    });
    // The first record sent is the follow-up itself; what remains concerns the next one.
    return sent?.slice(1);
  };
  test.each(cases)('%s', (_, change, followUps, isPlanned) => {
    // The purpose follows from the customer's leads through `purposeOf`; the 成交回访 of the finished
    // follow-up is not carried over.
    const next = {
      opCode: 'CREATE',
      back_id: 'next',
      object_id: 'c1',
      plan_back_time: '2026-03-12',
      is_continue_back: true,
      back_purpose: '日常维系',
    };
    expect(plannedAfter(change, followUps)).toEqual(isPlanned ? [next] : []);
  });

  test('is moved or deleted when a save without an answer has already planned it', () => {
    // The earlier save planned the 10th and the form now asks for the 12th, so the plan counts as
    // outdated. The record with the id "next" is then updated in place, which keeps its checker.
    const stored = { ...done, next_back_time: '2026-03-10' };
    const planned = { ...open('next'), plan_back_time: '2026-03-10', checker: '李敏' };
    expect(plannedAfter({}, [planned], stored)).toMatchObject([
      { opCode: 'UPDATE', back_id: 'next', plan_back_time: '2026-03-12', checker: '李敏' },
    ]);
    // Without a wish to continue there is no next day, which again differs from the stored 10th,
    // so the plan is deleted.
    expect(plannedAfter({ is_continue_back: 'false' }, [planned], stored)).toEqual([
      { opCode: 'DELETE', back_id: 'next' },
    ]);
  });

  test('is planned once, and again when its day changes', () => {
    const planned = (next_back_time: string) => plannedAfter({}, [], { ...done, next_back_time });
    // Only the days are compared: the stored midnight of the 12th equals the form's "2026-03-12",
    // so nothing more is planned. The 10th differs and leads to a new plan.
    expect(planned('2026-03-12 00:00:00')).toHaveLength(0);
    expect(planned('2026-03-10')).toHaveLength(1);
  });
});
