/*
 * Turns a lead's record into the state of its form, and that state back into the change to send.
 * On the way in, times are cut to days; on the way out, each day that is set passes through
 * `withStoredTime` together with the stored value. The planned day also goes to `planFollowUps`,
 * which makes the changes of the follow-ups from it.
 */
import {
  changeOf,
  type CustomerAggregate,
  type CustomerChange,
  type IntentionClue,
  type InterestedCustomer,
} from '../customer/customer-aggregate';
import { planFollowUps, type Plan } from '../follow-up/planned-follow-ups';
import type { MemberNames } from '../form/form-field';
import { dayOf, today, withStoredTime } from '../time/days';
import type { VehicleModelRow } from '../vehicle/vehicle-choices';

/** A lead in its form. A new one has no number before it is saved. */
export type EditedLead = Partial<IntentionClue>;

export function toEditedLead(
  clue: EditedLead,
  customer?: Partial<InterestedCustomer>,
  isNew = false,
): EditedLead {
  // The customer's members are spread last, so his name and id win over those in the lead. A new
  // lead starts with today's date, whatever `clue` holds.
  return {
    ...clue,
    visit_time: isNew ? today() : clue.visit_time?.slice(0, 10),
    plan_purchase_time: clue.plan_purchase_time?.slice(0, 10),
    plan_back_time: clue.plan_back_time?.slice(0, 10) ?? '',
    ...(customer && {
      object_name: customer.object_name,
      object_id: customer.object_id,
      visitor_id: customer.object_id,
    }),
  };
}

export function withModel(lead: EditedLead, model: VehicleModelRow): EditedLead {
  // Missing values of the model become "", so that these columns keep nothing of a vehicle chosen
  // before.
  return {
    ...lead,
    vehicle_vno: model.vehicle_vno,
    vehicle_kind: model.vehicle_kind ?? '',
    vehicle_strain: model.vehicleStrain ?? '',
    short_name: model.short_name ?? '',
    short_name_vno: model.short_name ?? '',
    vno_id: model.vno_id ?? '',
    vehicle_name: model.vehicle_name ?? '',
  };
}

/** Required fields, with the labels that the user sees. */
export const requiredOfLead: MemberNames<EditedLead> = {
  object_name: '客户名称',
  visit_time: '线索日期',
  intent_level: '意向级别',
  vehicle_color: '意向颜色',
  visitor_level: '成交概率',
  vehicle_vno: '意向车型',
  purpose_quantity: '意向台数',
  buy_type: '购车方式',
  plan_back_time: '计划跟进日期',
};

/** What the form sends: the lead, and the follow-ups that hold its plan. Without `stored`, the lead is new. */
export function changeOfLead(
  lead: IntentionClue,
  plan: Pick<Plan, 'backId' | 'checkers'>,
  { presell_visitors, presell_visitors_back }: CustomerAggregate,
  stored?: IntentionClue,
): CustomerChange {
  const customerId = lead.object_id ?? '';
  const day = lead.plan_back_time ?? '';
  // The purpose of a follow-up depends on the first lead, so the edited state has to replace the
  // stored one here. If the first lead is saved with result 20, the purpose becomes "日常维系". A lead
  // whose number matches no entry isn't added.
  const leads = presell_visitors.map((other) => (other.visitor_no === lead.visitor_no ? lead : other));
  // Empty days are left out, so the lead's own empty value is sent for them.
  const times = (['visit_time', 'plan_purchase_time', 'plan_back_time'] as const)
    .filter((column) => lead[column])
    .map((column) => [column, withStoredTime(lead[column], stored?.[column])]);
  // With an unchanged day, `isNew` is false: open follow-ups keep their days, and a day in the
  // past is accepted. A changed day that is over makes `planFollowUps` throw its message, and no
  // change is returned.
  return changeOf(customerId, {
    presell_visitors: [{ ...lead, ...Object.fromEntries(times), opCode: stored ? 'UPDATE' : 'CREATE' }],
    presell_visitors_back: planFollowUps(
      { customerId, day, isNew: day !== dayOf(stored?.plan_back_time), ...plan },
      { presell_visitors: leads, presell_visitors_back },
    ),
  });
}
