/*
 * Follows a customer from the stored record through the form to the change that is sent. The tests
 * check that untouched values survive, that planned follow-ups go along only when a day is set,
 * and that a colleague's edits made meanwhile aren't overwritten.
 */
import type { CustomerAggregate, InterestedCustomer } from './customer-aggregate';
import { changeOfCustomer, newCustomer, toEdited } from './edited-customer';

const stored: InterestedCustomer = {
  object_id: 'c1',
  object_name: '王强',
  address: '幸福路 12号 人民路 8号',
  location_address: '人民路 8号',
  longitude: 117,
  latitude: 34,
  introducer_id: 'c2',
  plan_back_time: '2099-12-24 00:00:00',
  modify_time: '2026-12-01 08:00:00',
};
const open = { back_id: 'b1', back_status: '待跟进', back_content: '原', checker_id: '5' };

function aggregate(...presell_visitors_back: CustomerAggregate['presell_visitors_back']): CustomerAggregate {
  return {
    interested_customers: [stored],
    presell_visitors: [],
    presell_visitors_back,
    customer_retain_vehicle_overview: [],
  };
}

test('a stored customer keeps his values, and his open plan moves to the day in the form', () => {
  const known = aggregate(open, { back_id: 'b2', back_status: '已跟进' });
  const before = structuredClone(known);
  // The form holds only 幸福路 12号 as the address. Since it is left alone, the full stored address is
  // sent again.
  const moved = { ...toEdited(stored), plan_back_time: '2099-12-27' };
  const plan = { backId: 'new' };
  const [sent, withoutPlans, withoutDay] = [
    changeOfCustomer(moved, plan, known),
    changeOfCustomer(moved, plan, aggregate({ back_id: 'b2', back_status: '已跟进' })),
    changeOfCustomer({ ...moved, plan_back_time: '' }, plan, known),
  ];
  expect(sent.interested_customers[0]).toMatchObject({
    opCode: 'UPDATE',
    address: stored.address,
    plan_back_time: '2099-12-27',
    introducer_id: 'c2',
  });
  expect(sent.interested_customers[0]).not.toHaveProperty('modify_time');
  // No checkers are passed in the plan, so the stored one, "5", stays. The done follow-up b2 isn't
  // sent.
  expect(sent.presell_visitors_back).toEqual([
    {
      ...open,
      opCode: 'UPDATE',
      plan_back_time: '2099-12-27',
      is_continue_back: true,
      back_purpose: '日常维系',
    },
  ]);
  // An empty list means that only done follow-ups exist and the server plans the next one. Without
  // a day, the key itself is missing.
  expect(withoutPlans.presell_visitors_back).toEqual([]);
  expect(withoutDay).not.toHaveProperty('presell_visitors_back');
  expect(known).toEqual(before);
});

test('the first follow-up of a new customer carries his id', () => {
  const customer = { ...newCustomer('c9'), object_name: '李敏', plan_back_time: '2099-12-24' };
  const sent = changeOfCustomer(customer, { backId: 'b9' });
  expect(sent.interested_customers).toMatchObject([{ object_id: 'c9', longitude: 0, location_address: '' }]);
  expect(sent.presell_visitors_back).toMatchObject([{ opCode: 'CREATE', back_id: 'b9', object_id: 'c9' }]);
});

// The columns are the contact when the form was opened, the contact stored now and the one
// expected. All cases type 李强 as name and contact. If that contact is what the rename alone would
// give, the stored record's own rename decides, so 赵六 stays. With 张三 at the start, the rename
// wouldn't have touched it, so 李强 was typed on purpose and is sent.
test.each([
  ['also changes a contact that was the former name', '王强', '王强', '李强'],
  ['leaves alone the contact that a colleague has entered meanwhile', '王强', '赵六', '赵六'],
  ['is saved with the contact that was typed along with it', '张三', '张三', '李强'],
])('a new name %s', (_, begun, linkman, saved) => {
  const known = aggregate();
  known.interested_customers = [{ ...stored, linkman }];
  const typed = { ...toEdited(stored), object_name: '李强', linkman: '李强' };
  const sent = changeOfCustomer(typed, { backId: 'new' }, known, { ...stored, linkman: begun });
  expect(sent.interested_customers).toMatchObject([{ object_name: '李强', linkman: saved }]);
});
