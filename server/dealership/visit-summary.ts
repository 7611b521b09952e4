/*
 * Answers eight questions about the care of customers, such as who got a vehicle lately or hasn't
 * been contacted for months, and records short messages as follow-ups. `summarise` picks a
 * question by its type, checks the right that it may need, lets it build joined rows, and then
 * narrows these by the user and the sent condition. Times are compared as texts throughout, which
 * works because the server writes them with the largest unit first and a fixed width.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { isAllowed, type Company } from './company';
import { customerColumns, customerRows, mayBeSeenBy, decidingLead } from './customers';
import { Envelope, Refusal, type Call, type Endpoint } from './endpoint';
import { newFollowUp } from './follow-ups';
import { isRecord, malformed, readRecord, textOf, type JsonRecord } from './json';
import { answerPage, makeFilter } from './queries';
import { groupBy, newest, type Row } from './tables';
import { daysFromNow, isRetry, monthsAgo, now } from './times';

/**
 * A missing value becomes an empty text, which sorts before every time. The questions below rely
 * on this.
 */
const text = (row: Row, column: string) => String(row[column] ?? '');

/** Customers with the columns of their leads, follow-ups and deliveries that the questions need. */
function careRows(company: Company): Row[] {
  const { tables } = company;
  const backs = groupBy(tables.presell_visitors_back, 'object_id');
  const leads = groupBy(tables.presell_visitors, 'visitor_id');
  const contracts = groupBy(tables.vehicle_sale_contracts, 'customer_id');
  // Deliveries hang on contracts and not on customers, so they are found in two steps: the
  // customer's contracts, then the delivered vehicles of each.
  const deliveries = groupBy(
    tables.vehicle_sale_contract_detail.filter((vehicle) => vehicle['real_deliver_time']),
    'contract_no',
  );
  return customerRows(company).map((customer) => {
    // Follow-ups that are merely planned don't count as contact.
    const done = (backs.get(customer['object_id']) ?? []).filter((back) => back['real_back_time']);
    const last = newest(done, 'real_back_time');
    const ownLeads = leads.get(customer['object_id']) ?? [];
    const delivered = (contracts.get(customer['object_id']) ?? []).flatMap(
      (contract) => deliveries.get(contract['contract_no']) ?? [],
    );
    // Time, way and content come from the same follow-up, so they belong together. They are
    // undefined for a customer who hasn't been contacted, even if his own row had such columns.
    return {
      ...customer,
      real_back_time: last?.['real_back_time'],
      back_way: last?.['back_way'],
      back_content: last?.['back_content'],
      visit_result: decidingLead(ownLeads)?.['visit_result'],
      pending_visitor_count: ownLeads.filter((lead) => !lead['visit_result']).length,
      out_stock_time: newest(delivered, 'real_deliver_time')?.['real_deliver_time'],
      purchase_details: delivered.length
        ? JSON.stringify([{ vehicle_no: delivered[0]['vehicle_vno'], quantity: delivered.length }])
        : '',
    };
  });
}

/** New customers, each with what he wants to buy. */
function newCustomerRows(company: Company): Row[] {
  const leads = groupBy(company.tables.presell_visitors, 'visitor_id');
  return careRows(company)
    .filter((row) => text(row, 'create_time') >= daysFromNow(-30))
    .map((row) => {
      // The deciding lead is looked up again because `careRows` passes on only its result, not the
      // vehicle and the quantity.
      const lead = decidingLead(leads.get(row['object_id']) ?? []);
      // The customer's check is repeated as `object_check_result`, the name that `followUpRows`
      // uses too, so one condition serves both questions.
      return {
        ...row,
        vehicle_vno: lead?.['vehicle_vno'],
        visitor_count: lead?.['purpose_quantity'],
        object_check_result: row['check_result'],
        // A new customer has no follow-up yet.
        back_id: '',
      };
    });
}

/** Follow-ups that are done, with their customers. */
function followUpRows(company: Company): Row[] {
  const customers = new Map(customerRows(company).map((customer) => [customer['object_id'], customer]));
  // The follow-up is spread last, so its columns win over the customer's. Where it lacks one of
  // the cleared columns, that stays undefined instead of showing the customer's value.
  return company.tables.presell_visitors_back
    .filter((back) => back['real_back_time'])
    .map((back) => ({
      ...customers.get(back['object_id']),
      // These columns mean something else for the customer: his own check, and his own address rather than the place of
      // the visit.
      check_time: undefined,
      address: undefined,
      modify_time: undefined,
      check_result: undefined,
      ...back,
      object_check_result: back['check_result'],
    }));
}

/**
 * A customer without any contact is counted from his creation. If that was four months ago, he is
 * forgotten for 3 months but not for 6. The limit is computed once, so it is the same for all
 * rows.
 */
function isForgottenFor(months: number): (row: Row) => boolean {
  const limit = monthsAgo(months);
  return (row) => String(row['real_back_time'] || row['create_time']) < limit;
}

/** The rows that answer each of the eight questions. The last two are about everybody's customers, and need a right. */
const questions: Record<string, { popedom?: string; find: (company: Company) => Row[] }> = {
  1: {
    // Delivered more than three days ago and not contacted since. With a delivery 10 days ago, a
    // last contact 12 days ago is included and one 5 days ago isn't. The first check is needed
    // because an empty time would pass the second.
    find: (company) =>
      careRows(company).filter(
        (row) =>
          text(row, 'out_stock_time') &&
          text(row, 'out_stock_time') < daysFromNow(-3) &&
          text(row, 'real_back_time') < text(row, 'out_stock_time'),
      ),
  },
  2: {
    // Only the days are compared, so a plan for an earlier hour of today isn't overdue yet.
    find: (company) =>
      careRows(company).filter(
        (row) => text(row, 'plan_back_time') && text(row, 'plan_back_time').slice(0, 10) < now().slice(0, 10),
      ),
  },
  3: {
    // Customers without a delivery drop out by themselves, since an empty text is smaller than the
    // limit.
    find: (company) => careRows(company).filter((row) => text(row, 'out_stock_time') >= daysFromNow(-3)),
  },
  4: { find: (company) => careRows(company).filter(isForgottenFor(3)) },
  5: { find: (company) => careRows(company).filter(isForgottenFor(6)) },
  6: { find: (company) => careRows(company).filter(isForgottenFor(36)) },
  7: {
    popedom: PopedomCodes.Crm.NewCustomer.Check,
    find: newCustomerRows,
  },
  8: { popedom: PopedomCodes.Crm.CustomerFollowUp.Check, find: followUpRows },
};

/**
 * The columns that a condition may name, for all questions together. `back_id` and
 * `object_check_result` are filled in by the last two.
 */
const columns = [...customerColumns, 'check_time', 'object_check_result', 'back_id'];

function summarise({ company, params, user }: Call) {
  const sent = readRecord(params.get('jsonData'));
  const type = textOf(sent, 'type');
  // Without `Object.hasOwn`, a type such as "constructor" would find a member that every object
  // inherits.
  const question = Object.hasOwn(questions, type) && questions[type];
  if (!question) throw new Refusal('未知的查询类型');
  const condition = sent['condition'] ?? {};
  if (!isRecord(condition)) throw new Refusal(malformed);
  if (question.popedom && !isAllowed(user, question.popedom)) throw new Refusal('您没有此权限');
  const matches = makeFilter(condition, columns);
  // The right to a question replaces the check of each customer, so its holder sees the rows of
  // all colleagues.
  const maySee = question.popedom ? () => true : mayBeSeenBy(user);
  const rows = question.find(company).filter((row) => maySee(row) && matches(row));
  // Without a page number all rows are sent at once, with their count as the total.
  return params.has('pageNo')
    ? answerPage(rows, params)
    : new Envelope({ data: rows, totalSize: rows.length });
}

/** Adds a follow-up for each customer who got a short message. */
export function addVisits({ customers }: JsonRecord, { company, user }: Call): void {
  if (!Array.isArray(customers)) throw new Refusal('没有客户');
  const known = new Map(
    customerRows(company)
      .filter(mayBeSeenBy(user))
      .map((customer) => [customer['object_id'], customer]),
  );
  // One unknown customer refuses the whole request, before any follow-up is added.
  if (!customers.every((id) => known.has(id))) throw new Refusal('您不是所选客户的维系人');
  const { presell_visitors_back } = company.tables;
  // Messages that this user recorded in the last ten minutes count as already done. If a request
  // for A and B is repeated and only A was recorded, just B is added.
  const retries = presell_visitors_back.filter(
    (back) =>
      back['back_way'] === '短信' && back['owner_id'] === user!.extend.userId && isRetry(back['create_time']),
  );
  const counted = new Set(retries.map((back) => back['object_id']));
  // The set keeps a customer who was sent twice from getting two follow-ups.
  for (const object_id of new Set<string>(customers)) {
    if (counted.has(object_id)) continue;
    const message = { object_id, real_back_time: now(), back_way: '短信', back_purpose: '日常维系' };
    presell_visitors_back.push(newFollowUp(message, company, user!));
  }
}

export const visitEndpoints: Endpoint[] = [{ path: ApiEndpoints.Crm.VisitSummary, answer: summarise }];
