/*
 * Describes what a customer document may contain and answers the endpoint that saves one. `save`
 * first checks the access to a customer that exists, then hands the document and its description
 * to `saveDocument`. The description names four tables, each with its key, the column that points
 * to the customer and the columns that are accepted or ignored. Its hooks decide about single
 * records: `takes` whether a stored one accepts a change, `complete` what the server fills in.
 * `conclude` deals with the customer as a whole, planning a visit where one is due and tying
 * follow-ups to leads.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { crmBaseData, crmConstants, intentLevels } from '../seed/code-lists';
import { customerRows, decidingLead } from './customers';
import { saveDocument, type DocumentKind } from './documents';
import type { Call, Endpoint } from './endpoint';
import { completeFollowUp, findDayToPlan, newFollowUp, takesChange } from './follow-ups';
import { readRecord, recordsOf } from './json';
import { completeLead, followNextPlan, guardRemoval, leadOf, linkToLeads, takesLeadChange } from './leads';
import { findOpenCustomer, maintainersWanted } from './maintainers';
import type { Row } from './tables';
import { addVisits } from './visit-summary';

/** A customer with its leads, its follow-ups and the vehicles that it runs. Colleagues may save each other's. */
const customerDocument: DocumentKind = {
  tables: [
    {
      name: 'interested_customers',
      key: 'object_id',
      owner: 'object_id',
      columns: {
        text: [
          'object_name',
          'short_name',
          'linkman',
          'mobile',
          'certificate_type',
          'certificate_no',
          'province',
          'city',
          'area',
          'address',
          'location_address',
          'customer_kind',
          'object_property',
          'object_kind',
          'object_nature',
          'profession',
          'customer_source',
          'introducer_id',
          'introducer_no',
          'introducer_name',
          'customer_group_id',
          'customer_group_name',
          'remark',
          // These two columns choose the customer's maintainers, and aren't stored.
          'maintenance_name',
          'optionValue',
        ],
        number: ['longitude', 'latitude', 'customer_type'],
        flag: ['is_leader'],
        day: ['birthday'],
      },
      ignored: [
        'object_no',
        'customer_phone',
        'maintainer_id',
        'creator',
        'department',
        'create_time',
        'modify_time',
        'is_loss_doubted',
        'intent_level',
        'visit_result_meaning',
        'maintainer_name',
        'user_name',
        'real_back_time',
        'real_back_date',
        'plan_back_time',
        'last_sign_time',
        'sign_date',
        'contract_count',
        'contract_vehicle_count',
        'visitor_count',
      ],
      codes: {
        customer_kind: crmConstants['customer_kind'].map(({ code }) => code),
        object_property: crmConstants['object_property'].map(({ code }) => code),
      },
      required: { object_name: '客户名称' },
      clearedByAbsence: ['introducer_id', 'introducer_no', 'introducer_name'],
      // Takes out the two columns that only choose the maintainers, so that they aren't stored,
      // and passes them to `maintainersWanted`. The server's values come after the spread and
      // therefore win. A known customer keeps its creator and its number; a new one gets 10000
      // plus the number of customers so far, so with 25 in the table it becomes KH10025.
      complete: ({ maintenance_name, optionValue, ...customer }, before, call) => ({
        ...customer,
        creator: before ? before['creator'] : call.user?.extend.userName,
        object_no: before?.['object_no'] ?? `KH${10_000 + call.company.tables.interested_customers.length}`,
        maintainer_id: maintainersWanted(before, { maintenance_name, optionValue }, call),
      }),
    },
    {
      name: 'presell_visitors',
      key: 'visitor_no',
      owner: 'visitor_id',
      columns: {
        text: [
          'intent_level',
          'visitor_level',
          'vehicle_vno',
          'vno_id',
          'vehicle_kind',
          'vehicle_strain',
          'vehicle_name',
          'short_name',
          'short_name_vno',
          'horsepower',
          'vehicle_color',
          'subject_matter',
          'transport_routes',
          'distance',
          'working_condition',
          'visit_way',
          'remark',
          'reason',
          'self_opinion',
        ],
        number: ['buy_type', 'visit_result'],
        quantity: ['purpose_quantity', 'vehicle_price'],
        time: ['visit_time', 'plan_purchase_time', 'plan_back_time'],
      },
      ignored: [
        'create_time',
        'finish_date',
        'seller_id',
        'seller',
        'user_name',
        'visit_addr',
        'delivery_locus',
        'first_talk_comment',
        'try_drive_flag',
        'service_flag',
        'object_id',
        'object_name',
        'visitor_name',
        'mobile',
        'object_property',
        'profession',
        'maintainer_id',
        'real_back_date',
        'modify_time',
      ],
      codes: {
        intent_level: intentLevels,
        visitor_level: crmBaseData.visitorLevel!,
        buy_type: Object.values(crmBaseData.buyType!).map(Number),
        // Open, won, lost, put off, ended.
        visit_result: [0, 10, 20, 30, 50],
      },
      // `guardRemoval` gets the seller and the customer of the stored lead, so what the document
      // says about them doesn't count. Its result isn't used: it can stop a change only by
      // throwing, and has to run before the lead's own rule is asked.
      takes(sent, before, call) {
        guardRemoval(sent, before['seller_id'], before['visitor_id'], call);
        return takesLeadChange(sent, before);
      },
      complete: completeLead,
    },
    {
      name: 'presell_visitors_back',
      key: 'back_id',
      owner: 'object_id',
      columns: {
        text: [
          'back_purpose',
          'back_way',
          'back_content',
          'backer',
          'checker',
          'checker_id',
          'img_urls',
          'province',
          'city',
          'area',
          'location_address',
          'address',
          'remark',
        ],
        number: ['longitude', 'latitude'],
        flag: ['is_continue_back'],
        time: ['plan_back_time', 'real_back_time', 'next_back_time'],
      },
      ignored: [
        'visitor_no',
        'before_back_intent_level',
        'back_intent_level',
        'before_back_visitor_level',
        'back_visitor_level',
        'owner_id',
        'back_status',
        'check_status',
        'check_result',
        'check_time',
        'create_time',
        'modify_time',
        'type',
        'time',
      ],
      clearedByAbsence: ['next_back_time'],
      // Works as for leads, with the planner of the follow-up in place of the seller.
      // `takesChange` then tells an outdated copy, which is dropped, from a change to a checked
      // follow-up, which refuses the document.
      takes(sent, before, call) {
        guardRemoval(sent, before['owner_id'], before['object_id'], call);
        return takesChange(sent, before);
      },
      complete: (followUp, _, { company, user }) => completeFollowUp(followUp, company, user!),
    },
    {
      name: 'customer_retain_vehicle_overview',
      key: 'self_id',
      owner: 'customer_id',
      columns: {
        text: ['vehicle_name'],
        quantity: ['vehicle_count', 'vehicle_age', 'vehicle_purchase_year'],
        flag: ['is_our_purchase', 'is_zel_vehicle'],
      },
      ignored: ['create_time', 'modify_time', 'real_age'],
      required: { vehicle_name: '车辆名称' },
    },
  ],
  // The order counts: a new plan must be among the follow-ups before `linkToLeads` and
  // `followNextPlan` run, as both work on the same `tables`.
  conclude({ object_id }, tables, sent, { company, user }) {
    // Gives no day if, for instance, the sent date is empty or past, or if the document has no
    // list of follow-ups.
    const plan_back_time = findDayToPlan(sent, company.tables);
    // A follow-up is open until it has the time of the actual visit; null and an empty text both
    // count as open.
    const isOpen = (back: Row) => back['object_id'] === object_id && !back['real_back_time'];
    if (plan_back_time && !tables.presell_visitors_back.some(isOpen)) {
      const lead = decidingLead(tables.presell_visitors.filter((row) => row['visitor_id'] === object_id));
      // The purpose depends on the lead that decides the customer's state. With a lost one (20),
      // or without a lead, the visit is for keeping in touch; with any other result, such as 0 for
      // open, it is for following up the lead.
      const back_purpose = lead && lead['visit_result'] !== 20 ? '线索跟进' : '日常维系';
      const plan = {
        object_id,
        plan_back_time,
        is_continue_back: true,
        back_purpose,
        visitor_no: leadOf(sent),
      };
      tables.presell_visitors_back.unshift(newFollowUp(plan, company, user!));
    }
    linkToLeads(sent, tables);
    followNextPlan(tables, object_id);
  },
};

/** Saves the changes of one customer, or records a short message that was sent to several. */
function save(call: Call): unknown {
  const sent = readRecord(call.params.get('jsonData'));
  // This has to come first, as such a message takes a path of its own and isn't checked against
  // the tables above. The key alone decides, whatever its value.
  if ('customers' in sent) return addVisits(sent, call);
  // The default keeps an empty list from failing here. `object_id` is then undefined, and the
  // document goes on to `saveDocument` without the check of access.
  const [{ object_id } = {}] = recordsOf(sent, 'interested_customers');
  const isKnown = call.company.tables.interested_customers.some((row) => row['object_id'] === object_id);
  // A new customer isn't in the table yet, so looking it up would refuse it. For a known one the
  // result isn't needed; the call is there to throw if the user may not open the customer.
  if (isKnown) findOpenCustomer(call, object_id);
  const saved = saveDocument(customerDocument, sent, call);
  // Replaces the stored rows by those that the lists show, with derived columns such as
  // `maintainer_name` and `contract_count`.
  return { ...saved, interested_customers: customerRows(call.company, saved.interested_customers) };
}

export const customerDocumentEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Crm.SaveInterestedCustomer, answer: save },
];
