/*
 * Checks the rules that apply when a customer is saved and looked after: what a new name changes,
 * which part of an address was typed, what the sent document contains, which follow-ups go with it
 * and which actions a user is offered. The follow-up tests share one base plan and vary the day,
 * the checkers and the stored records around it. Their far-off and long-past days keep the results
 * independent of the date on which they run.
 */
import { customerDocument, rename, typedAddress, withIntroducer } from './customer-document';
import type { CustomerAggregate, InterestedCustomer } from './customer-aggregate';
import { customerActions } from './customer-actions';
import { planFollowUps } from '../follow-up/planned-follow-ups';

describe('a new name of a customer', () => {
  // Each case holds the customer before, the new name and the expected columns. A column follows
  // the name only while it is empty or still holds what the earlier name gave: 河北运输 as short name
  // is replaced, but the contact 王强 differs from that name and stays.
  const cases: [string, Partial<InterestedCustomer>, string, Partial<InterestedCustomer>][] = [
    ['fills empty columns', {}, '王强', { linkman: '王强', short_name: '王强', certificate_type: '身份证' }],
    [
      'replaces what the earlier name gave',
      { object_name: '河北运输', linkman: '王强', short_name: '河北运输', certificate_type: '身份证' },
      '河北运输公司',
      { linkman: '王强', short_name: '河北运输公司', certificate_type: '统一社会信用代码' },
    ],
    [
      'leaves other values alone',
      { object_name: '河北运输公司', linkman: '李', short_name: '冀运', certificate_type: '营业执照' },
      '王强',
      { linkman: '李', short_name: '冀运', certificate_type: '营业执照' },
    ],
  ];
  test.each(cases)('%s', (_, before, name, after) => {
    expect(rename(before, name)).toEqual({ ...after, object_name: name });
  });
});

// The location is cut off only where it ends the stored address. In the second case it doesn't
// occur there, so the whole text counts as typed; a null address gives an empty text.
test.each([
  [{ address: '幸福路 12号 中山路 3号', location_address: '中山路 3号' }, '幸福路 12号'],
  [{ address: '幸福路 12号', location_address: '中山路 3号' }, '幸福路 12号'],
  [{ address: '幸福路 12号', location_address: null }, '幸福路 12号'],
  [{ address: null }, ''],
])('the typed part of the address in %o', (customer, typed) => {
  expect(typedAddress(customer)).toBe(typed);
});

test('a saved customer is sent without undefined columns and without a removed introducer', () => {
  const customer = withIntroducer({
    object_id: 'c1',
    object_name: '王强',
    introducer_id: 'c2',
    remark: '',
    birthday: null,
  });
  // Comparing the text instead of the object also fixes the order of the columns and shows that
  // null and empty values are still sent, while the introducer's id is gone.
  expect(JSON.stringify(customerDocument(customer, 'UPDATE'))).toBe(
    '{"object_id":"c1","object_name":"王强","birthday":null,"remark":"","longitude":0,"latitude":0,"location_address":"","certificate_no":"","certificate_type":"","object_kind":1,"customer_type":30,"opCode":"UPDATE"}',
  );
});

describe('the planned follow-ups of a customer', () => {
  const checkers = {
    checker: [],
    defaultChecker: [
      { user_id: '7', user_name: '李敏' },
      { user_id: '9', user_name: '王' },
    ],
  };
  // With `isNew` set, open follow-ups move to `day` and get the default checkers; the tests below
  // switch this off to see them stay.
  const plan = { customerId: 'c1', day: '2099-12-24', isNew: true, backId: 'new', checkers };
  const open = { back_id: 'b1', back_status: '待跟进', checker: '原' };
  const done = { back_id: 'b2', back_status: '已跟进' };
  // Only the first lead decides the purpose. Without a result, Number(undefined) is NaN and not
  // 20, which gives 线索跟进; the result "20" gives 日常维系.
  const leads = (visit_result?: string) => [{ visitor_no: 'v1', visit_result }, { visitor_no: 'v2' }];
  const cases: [
    string,
    Pick<CustomerAggregate, 'presell_visitors' | 'presell_visitors_back'> | undefined,
    string[],
  ][] = [
    ['begin with a new one for a new customer', undefined, ['CREATE new 日常维系 7,9']],
    [
      'begin with a new one if there was none before',
      { presell_visitors: leads(), presell_visitors_back: [] },
      ['CREATE new 线索跟进 7,9'],
    ],
    [
      'are all moved to the new day',
      { presell_visitors: leads('20'), presell_visitors_back: [open, done, { ...open, back_id: 'b3' }] },
      ['UPDATE b1 日常维系 7,9', 'UPDATE b3 日常维系 7,9'],
    ],
    [
      'keep a purpose that was chosen',
      { presell_visitors: leads(), presell_visitors_back: [{ ...open, back_purpose: '送样车' }] },
      ['UPDATE b1 送样车 7,9'],
    ],
    ['stay as they are if all are done', { presell_visitors: leads(), presell_visitors_back: [done] }, []],
  ];
  test.each(cases)('%s', (_, aggregate, expected) => {
    const sent = planFollowUps(plan, aggregate);
    expect(sent.map((row) => `${row.opCode} ${row.back_id} ${row.back_purpose} ${row.checker_id}`)).toEqual(
      expected,
    );
    // This also holds for an empty list, so the case with only done follow-ups rests on the
    // comparison above.
    expect(sent.every((row) => row.plan_back_time === plan.day && row.is_continue_back)).toBe(true);
  });

  test('stay where they are while the day is left alone', () => {
    const aggregate = {
      presell_visitors: [],
      presell_visitors_back: [{ ...open, plan_back_time: '2099-12-31' }],
    };
    // The stored day differs from the plan's day and wins, because neither day nor checkers are
    // written over a follow-up that isn't moved.
    expect(planFollowUps({ ...plan, isNew: false }, aggregate)).toMatchObject([
      { opCode: 'UPDATE', plan_back_time: '2099-12-31', checker: '原' },
    ]);
  });

  test('are refused for a day that has passed since it was chosen, but stay on one that was stored', () => {
    const late = { ...plan, day: '2020-01-01' };
    expect(() => planFollowUps(late)).toThrow('计划跟进日期已过');
    // The check for a past day applies only to a new one. No records are passed here, so one
    // follow-up is created on the stored day even though it is over.
    expect(planFollowUps({ ...late, isNew: false })).toHaveLength(1);
  });

  test('keep their checkers while the default ones are unknown', () => {
    const aggregate = { presell_visitors: [], presell_visitors_back: [open] };
    expect(planFollowUps({ ...plan, checkers: undefined }, aggregate)[0].checker).toBe('原');
    // The key must be absent, not merely undefined or empty, because the server then sets the
    // default checkers itself.
    expect(planFollowUps({ ...plan, checkers: undefined })[0]).not.toHaveProperty('checker');
  });
});

// Ids are compared whole: user 3 isn't found in "13", even though the name matches, and may claim
// the customer. One of two maintainers may give up, but the only one may not, and a trailing comma
// doesn't count as a second.
test.each([
  ['13', '王强', ['领取客户']],
  ['13,3', '李敏,王强', ['放弃维系']],
  ['3,', '李敏', []],
  [null, null, ['领取客户']],
])('what user 3 can do with a customer whom %s look after', (maintainer_id, maintainer_name, offered) => {
  const customer = { object_id: 'c1', maintainer_id, maintainer_name };
  expect(customerActions(customer, { userId: '3', userName: '王强' }, false)).toEqual([
    '编辑详情',
    ...offered,
  ]);
});
