import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import type { Company, StaffMember } from './company';
import { Envelope, Refusal, type Call, type Endpoint } from './endpoint';
import { readRecord, recordsOf } from './json';
import { answerPage, makeFilter, readCondition, sortRows } from './queries';
import { now } from './times';
import { groupBy, newest, type Row } from './tables';

/** What customers can be asked by; all of it is in their rows. */
export const customerColumns = [
  'object_id',
  'object_no',
  'object_name',
  'mobile',
  'linkman',
  'intent_level',
  'visit_result_meaning',
  'customer_kind',
  'object_property',
  'profession',
  'maintainer_id',
  'maintainer_name',
  'user_name',
  'province',
  'city',
  'area',
  'department',
  'create_time',
  'real_back_date',
  'plan_back_time',
  'last_sign_time',
  'sign_date',
  'visitor_count',
];

/** All customers as lists show them, with what their leads, follow-ups and contracts say about them. */
export function customerRows({ tables }: Company): Row[] {
  const leads = groupBy(tables.presell_visitors, 'visitor_id');
  const backs = groupBy(tables.presell_visitors_back, 'object_id');
  const contracts = groupBy(tables.vehicle_sale_contracts, 'customer_id');
  const names = new Map(tables.users.map((user) => [user['user_id'], user['user_name']]));
  return tables.interested_customers.map((customer) => {
    const own = leads.get(customer['object_id']) ?? [];
    const followUps = backs.get(customer['object_id']) ?? [];
    const done = followUps.filter((back) => back['real_back_time']);
    const plans = followUps
      .filter((back) => !back['real_back_time'] && back['plan_back_time'])
      .map((back) => String(back['plan_back_time']));
    const signed = contracts.get(customer['object_id']) ?? [];
    const maintainers = String(customer['maintainer_id'] ?? '')
      .split(',')
      .filter((id) => id);
    const maintainerNames = maintainers.map((id) => names.get(id)).join(',');
    return {
      ...customer,
      intent_level: decidingLead(own)?.['intent_level'],
      visit_result_meaning: customer['visit_result_meaning'] ?? resultOf(own),
      maintainer_name: maintainerNames,
      user_name: maintainerNames,
      real_back_date: newest(done, 'real_back_time')?.['real_back_time'],
      // The plan that is due first.
      plan_back_time: plans.sort()[0],
      last_sign_time: newest(signed, 'sign_time')?.['sign_time'],
      sign_date: newest(signed, 'sign_time')?.['sign_time'],
      contract_count: signed.length,
      visitor_count: own.length,
    };
  });
}

function openLead(leads: readonly Row[]): Row | undefined {
  return leads.find((lead) => !lead['visit_result']);
}

/** The lead by which a customer is judged: one that is open, else the newest. */
export function decidingLead(leads: readonly Row[]): Row | undefined {
  return openLead(leads) ?? newest(leads, 'create_time');
}

function resultOf(leads: readonly Row[]): string {
  if (!leads.length) return '潜在';
  if (openLead(leads)) return '意向';
  return leads.some((lead) => Number(lead['visit_result']) === 10) ? '成交' : '战败';
}

/** Whoever may not look over others' shoulders sees the own customers only, whatever is asked. */
export function mayBeSeenBy(user: StaffMember | null): (row: Row) => boolean {
  if (user?.extend.popedomIds?.includes(PopedomCodes.Crm.SkipLevel)) return (row) => !!row['maintainer_id'];
  return (row) =>
    String(row['maintainer_id'] ?? '')
      .split(',')
      .includes(String(user?.extend.userId));
}

function hasKeyword(row: Row, keyword: string | null): boolean {
  return !keyword || ['object_name', 'mobile'].some((column) => String(row[column] ?? '').includes(keyword));
}

/** Most of the client's lists put their conditions into `filter`, one sends them as parameters of their own. */
function conditionOf(params: URLSearchParams): Record<string, unknown> {
  if (params.has('filter')) return readCondition(params.get('filter'));
  return Object.fromEntries([...params].filter(([name]) => customerColumns.includes(name.split('__')[0])));
}

function findMyCustomers({ company, params, user }: Call): Row[] {
  const matches = makeFilter(conditionOf(params), customerColumns);
  return customerRows(company)
    .filter(mayBeSeenBy(user))
    .filter((row) => matches(row) && hasKeyword(row, params.get('keyword')));
}

/** The first page of every group of results. */
function myCustomersByAllVisitResult(call: Call) {
  const rows = findMyCustomers(call);
  const groups = { intent: '意向', latent: '潜在', deal: '成交', suspectedFail: '疑似战败', fail: '战败' };
  const pageOf = (group: Row[]) => answerPage(group, call.params).members;
  return new Envelope({
    all: pageOf(rows),
    ...Object.fromEntries(
      Object.entries(groups).map(([member, result]) => [
        member,
        pageOf(rows.filter((row) => row['visit_result_meaning'] === result)),
      ]),
    ),
  });
}

/** Customers whom nobody looks after. */
function publicCustomers({ company, params }: Call) {
  const matches = makeFilter(readCondition(params.get('filter')), customerColumns);
  const rows = customerRows(company).filter(
    (row) => !row['maintainer_id'] && matches(row) && hasKeyword(row, params.get('keyword')),
  );
  return answerPage(sortRows(rows, params.get('sort'), customerColumns), params);
}

/** Takes the caller off each customer, or off none when one of them has changed or is somebody else's. */
function abandon({ company, params, user }: Call): void {
  const asked = recordsOf(readRecord(params.get('jsonData')), 'interested_customers');
  if (!asked.length) throw new Refusal('没有选择客户');
  const ownId = String(user?.extend.userId);
  const customers = asked.map(({ object_id, modify_time }) => {
    const customer = company.tables.interested_customers.find((row) => row['object_id'] === object_id);
    const maintainers = String(customer?.['maintainer_id'] ?? '').split(',');
    if (!customer || !maintainers.includes(ownId)) throw new Refusal('您不是所选客户的维系人');
    if (customer['modify_time'] !== modify_time)
      throw new Refusal(`客户${customer['object_name']}已被修改，请刷新后重试`);
    return { customer, maintainers };
  });
  for (const { customer, maintainers } of customers) {
    customer['maintainer_id'] = maintainers.filter((id) => id !== ownId).join(',');
    customer['modify_time'] = now();
  }
}

/** Customers who may sign a contract: they have been made counterparties, which keep their ids. */
function signedCustomers(call: Call) {
  const counterparties = new Set(call.company.tables.related_objects.map((row) => row['object_id']));
  return answerPage(
    findMyCustomers(call).filter((row) => counterparties.has(row['object_id'])),
    call.params,
  );
}

function leadCustomers({ company, params, user }: Call) {
  const customers = new Map(
    customerRows(company)
      .filter(mayBeSeenBy(user))
      .map((customer) => [customer['object_id'], customer]),
  );
  const rows = company.tables.presell_visitors
    .filter((lead) => customers.has(lead['visitor_id']) && !lead['visit_result'])
    .map((lead) => {
      const { object_id, object_no, object_name, mobile, linkman } = customers.get(lead['visitor_id'])!;
      return { ...lead, object_id, object_no, object_name, mobile, linkman };
    });
  const matches = makeFilter(readCondition(params.get('filter')), ['object_id', 'intent_level']);
  return answerPage(
    rows.filter((row) => matches(row) && hasKeyword(row, params.get('keyword'))),
    params,
  );
}

function relatedObjects({ company, params }: Call) {
  const { keyword, ...condition } = readCondition(params.get('filter'));
  const matches = makeFilter(condition, ['object_id', 'object_name', 'mobile', 'account_bank']);
  const rows = company.tables.related_objects.filter(
    (row) => matches(row) && hasKeyword(row, typeof keyword === 'string' ? keyword : null),
  );
  return answerPage(rows, params);
}

export const customerEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Crm.MyCustomers, answer: (call) => answerPage(findMyCustomers(call), call.params) },
  {
    path: ApiEndpoints.Crm.MyCustomersByAllVisitResult,
    popedom: PopedomCodes.Crm.MyCustomer,
    answer: myCustomersByAllVisitResult,
  },
  {
    path: ApiEndpoints.Crm.GetPublicCustomers,
    popedom: PopedomCodes.Crm.PublicCustomer,
    answer: publicCustomers,
  },
  { path: ApiEndpoints.Crm.BatchAbandonMaintainer, answer: abandon },
  { path: ApiEndpoints.Contract.GetSignedCustomers, answer: signedCustomers },
  { path: ApiEndpoints.Contract.GetClueCustomers, answer: leadCustomers },
  { path: ApiEndpoints.Crm.ListRelatedObjects, answer: relatedObjects },
  {
    path: ApiEndpoints.Crm.GetAllMaintenanceUser,
    // A bare list, without an envelope.
    answer: ({ company }) =>
      Response.json(
        company.tables.users
          .filter((user) => String(user['role_type']).split(',').includes('35'))
          .map(({ user_id, user_name, unit_name, avatar_url }) => ({
            user_id,
            user_name,
            unit_name,
            avatar_url,
          })),
      ),
  },
];
