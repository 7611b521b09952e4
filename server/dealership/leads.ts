import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { isAllowed, type Company } from './company';
import { hasKeyword } from './customers';
import { Envelope, goneText, Refusal, type Call, type Endpoint } from './endpoint';
import { pictureAddresses } from './files';
import { findCustomer } from './find-customer';
import { newFollowUp } from './follow-ups';
import { readRecord, recordsOf, textOf, type JsonRecord } from './json';
import { colleagueNames, maintainersOf } from './maintainers';
import { answerPage, makeFilter, readCondition, sortRows } from './queries';
import { groupBy, newest, type Row, type Tables } from './tables';
import { now, readTime } from './times';

const conditionColumns = [
  'object_id',
  'user_name',
  'visit_result',
  'visitor_level',
  'intent_level',
  'real_back_date',
  'object_property',
  'profession',
];
const sortColumns = ['intent_level', 'purpose_quantity', 'create_time', 'real_back_date', 'plan_back_time'];

/** Leads with what their customers and follow-ups say about them. */
export function leadRows({ tables }: Company, leads = tables.presell_visitors): Row[] {
  const customers = new Map(tables.interested_customers.map((customer) => [customer['object_id'], customer]));
  const followUps = groupBy(
    tables.presell_visitors_back.filter((back) => back['visitor_no'] && back['real_back_time']),
    'visitor_no',
  );
  return leads.map((lead) => {
    const { object_name, mobile, object_property, profession, maintainer_id } =
      customers.get(lead['visitor_id']) ?? {};
    const last = newest(followUps.get(lead['visitor_no']) ?? [], 'real_back_time');
    return {
      ...lead,
      object_id: lead['visitor_id'],
      object_name,
      visitor_name: object_name,
      mobile,
      object_property,
      profession,
      maintainer_id,
      real_back_date: last?.['real_back_time'],
    };
  });
}

/** A lead may be followed by its seller and by those who look after the customer. */
function mayFollow(user: Call['user']): (lead: Row) => boolean {
  const userId = user!.extend.userId;
  const seesAll = isAllowed(user, PopedomCodes.Crm.SkipLevel);
  return (lead) => seesAll || lead['seller_id'] === userId || maintainersOf(lead).includes(userId);
}

function findLeads({ company, params, user }: Call): Envelope {
  const matches = makeFilter(readCondition(params.get('filter')), conditionColumns);
  const found = leadRows(company)
    .filter(mayFollow(user))
    .filter((lead) => matches(lead) && hasKeyword(lead, params.get('keyword')));
  const rows = sortRows(found, params.get('sort'), sortColumns);
  return params.has('page') ? answerPage(rows, params) : new Envelope({ data: rows, totalSize: rows.length });
}

/** The other form of a record: `visit_result` becomes `visitResult`. */
export function toCamelCase(row: Row): Row {
  const renamed = (column: string) =>
    column.replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase());
  return Object.fromEntries(Object.entries(row).map(([column, value]) => [renamed(column), value]));
}

function findLead({ tables }: Company, params: URLSearchParams): Row | undefined {
  const visitorNo = params.get('saleClueId');
  return tables.presell_visitors.find((lead) => lead['visitor_no'] === visitorNo);
}

/** The customer's data under the names that leads and follow-ups have for it. */
function contactOf({ tables }: Company, lead: Row): Row {
  const customer = tables.interested_customers.find((row) => row['object_id'] === lead['visitor_id']);
  return {
    visitorName: customer?.['object_name'],
    visitorPhone: customer?.['customer_phone'],
    visitorMobile: customer?.['mobile'],
    visitorAddress: customer?.['address'],
    knowWay: customer?.['customer_source'],
  };
}

function describeLead({ company, params }: Call): Row | undefined {
  const lead = findLead(company, params);
  return lead && { ...toCamelCase(leadRows(company, [lead])[0]), ...contactOf(company, lead) };
}

function describeFollowUps({ company, params }: Call): Row[] {
  const lead = findLead(company, params);
  if (!lead) return [];
  const contact = contactOf(company, lead);
  const nameOf = colleagueNames(company.tables);
  return company.tables.presell_visitors_back
    .filter((back) => back['visitor_no'] === lead['visitor_no'])
    .map((back) => ({
      ...toCamelCase(back),
      ...contact,
      backer: back['backer'] || nameOf(String(back['owner_id'])),
      backIntentLevel: back['back_intent_level'] ?? back['before_back_intent_level'],
      backVisitorLevel: back['back_visitor_level'] ?? back['before_back_visitor_level'],
      pics: pictureAddresses(company, back['img_urls']),
    }));
}

function isOpen(lead: Row | undefined): boolean {
  return !!lead && [0, 30].includes(Number(lead['visit_result']));
}

/**
 * Colleagues may add leads and follow-ups to each other's customers. Only their owner and those who look after the
 * customer may delete them.
 */
export function guardRemoval(
  sent: JsonRecord,
  ownerId: Row[string],
  customerId: Row[string],
  { company, user }: Call,
): void {
  if (sent['opCode'] !== 'DELETE') return;
  const { maintainer_id } = findCustomer(company, customerId);
  if (!mayFollow(user)({ seller_id: ownerId, maintainer_id })) throw new Refusal('您没有此权限');
}

function findOwnLead({ company, params, user }: Call): Row {
  const lead = findLead(company, params);
  if (!lead) throw new Refusal(goneText);
  if (!leadRows(company, [lead]).every(mayFollow(user))) throw new Refusal('您没有此权限');
  return lead;
}

function endLead(call: Call): void {
  const { params } = call;
  const lead = findOwnLead(call);
  const [result, reason] = [Number(params.get('visitResult')), params.get('reason')];
  // The same request may come again if its answer was lost.
  if (result && lead['visit_result'] === result && (result === 50 || lead['reason'] === reason)) return;
  if (!isOpen(lead)) throw new Refusal('该线索已经结束');
  if (result !== 50 && !(result === 20 && reason)) throw new Refusal('请选择失败原因');
  Object.assign(lead, { visit_result: result, modify_time: now() });
  if (result === 20) Object.assign(lead, { reason, finish_date: now() });
}

function planFollowUp(call: Call): Row {
  const { company, params, user } = call;
  const lead = findOwnLead(call);
  const sent = readRecord(params.get('jsonData'));
  if (sent['visitorNo'] !== lead['visitor_no']) throw new Refusal(goneText);
  const plan_back_time = readTime(textOf(sent, 'planBackTime'));
  if (!plan_back_time) throw new Refusal('计划跟进日期格式错误');
  const plan: Row = {
    object_id: lead['visitor_id'],
    visitor_no: lead['visitor_no'],
    plan_back_time,
    back_purpose: textOf(sent, 'backPurpose') || null,
    back_way: textOf(sent, 'backWay') || null,
    remark: textOf(sent, 'remark') || null,
  };
  const { presell_visitors_back } = company.tables;
  const levels = {
    before_back_intent_level:
      textOf(sent, 'beforeBackIntentLevel') || textOf(sent, 'BackIntentLevel') || null,
    before_back_visitor_level:
      textOf(sent, 'beforeBackVisitorLevel') || textOf(sent, 'BackVisitorLevel') || null,
  };
  const followUp = newFollowUp({ ...plan, ...levels, is_continue_back: true }, company, user!);
  presell_visitors_back.unshift(followUp);
  followNextPlan(company.tables, lead['visitor_id']);
  return toCamelCase(followUp);
}

/** Won and lost leads can't be changed. The same loss may come again if its answer was lost, and is then ignored. */
export function takesLeadChange(sent: JsonRecord, before: Row): boolean {
  const result = Number(before['visit_result']);
  if (sent['opCode'] === 'DELETE' && result === 10) throw new Refusal('已成交的线索不能删除');
  if (sent['opCode'] === 'DELETE' || (result !== 10 && result !== 20)) return true;
  const isSameLoss = ['visit_result', 'reason', 'self_opinion'].every(
    (column) => textOf(sent, column) === String(before[column] ?? ''),
  );
  if (result === 20 && isSameLoss) return false;
  throw new Refusal('成交和战败的线索不能修改');
}

/** Sets the columns of a lead that clients can't choose. Only a contract marks a lead as won. */
export function completeLead(lead: Row, before: Row | undefined, { user }: Call): Row {
  const sent = Number(lead['visit_result']);
  const visit_result = (sent === 10 ? before?.['visit_result'] : sent) || null;
  return {
    ...lead,
    visit_result,
    seller_id: before?.['seller_id'] ?? user!.extend.userId,
    seller: before?.['seller'] ?? user!.extend.userName,
    user_name: before?.['user_name'] ?? user!.extend.userName,
    finish_date: visit_result === 20 ? (before?.['finish_date'] ?? now()) : null,
  };
}

/**
 * Links follow-ups to the lead that was saved with them, or else to the lead of the follow-up that has just taken
 * place. Each keeps the lead's levels from when it was planned and from when it was done.
 */
export function linkToLeads(sent: JsonRecord, { presell_visitors, presell_visitors_back }: Tables): void {
  const ids = new Set(recordsOf(sent, 'presell_visitors_back').map(({ back_id }) => back_id));
  const saved = presell_visitors_back.filter((back) => ids.has(back['back_id']));
  const visitorNo =
    leadOf(sent) ?? saved.find((back) => back['real_back_time'] && back['visitor_no'])?.['visitor_no'];
  const leadWith = (visitorNo: Row[string]) =>
    presell_visitors.find((row) => row['visitor_no'] === visitorNo);
  for (const back of saved) {
    // An open plan whose lead has ended can move to another lead.
    const isFree = !back['real_back_time'] && !isOpen(leadWith(back['visitor_no']));
    back['visitor_no'] = (isFree && visitorNo) || (back['visitor_no'] ?? visitorNo);
    const lead = leadWith(back['visitor_no']);
    if (!lead) continue;
    const { intent_level, visitor_level } = lead;
    back['before_back_intent_level'] ??= intent_level;
    back['before_back_visitor_level'] ??= visitor_level;
    if (!back['real_back_time']) continue;
    back['back_intent_level'] ??= intent_level;
    back['back_visitor_level'] ??= visitor_level;
  }
}

/** The lead that a save is about. */
export function leadOf(sent: JsonRecord): string | undefined {
  const lead = recordsOf(sent, 'presell_visitors').find(({ opCode }) => opCode !== 'DELETE');
  return lead && textOf(lead, 'visitor_no');
}

/** Writes the day of the customer's next plan into his open leads. Without a plan, they keep the last day. */
export function followNextPlan(tables: Tables, customerId: Row[string]): void {
  const [next] = tables.presell_visitors_back
    .filter((back) => back['object_id'] === customerId && !back['real_back_time'] && back['plan_back_time'])
    .map((back) => String(back['plan_back_time']))
    .sort();
  if (!next) return;
  for (const lead of tables.presell_visitors) {
    if (lead['visitor_id'] === customerId && !lead['visit_result']) lead['plan_back_time'] = next;
  }
}

/** A lead is won while a contract about it is under way or agreed. */
export function settleLeads({ tables }: Company): void {
  const won = new Set(
    tables.vehicle_sale_contracts
      .filter(({ status }) => Number(status) >= 20 && Number(status) <= 60)
      .map((contract) => contract['visitor_no']),
  );
  for (const lead of tables.presell_visitors) {
    if (won.has(lead['visitor_no'])) lead['visit_result'] = 10;
    else if (lead['visit_result'] === 10) lead['visit_result'] = null;
  }
}

const { Crm } = ApiEndpoints;

export const leadEndpoints: Endpoint[] = [
  { path: Crm.Clues, answer: findLeads },
  { path: Crm.Clue, answer: describeLead },
  { path: Crm.SaleClueBackByCule, answer: describeFollowUps },
  { path: Crm.UpdateClueResult, answer: endLead },
  { path: Crm.AddClueBack, answer: planFollowUp },
];
