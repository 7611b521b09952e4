/*
 * Builds the rows that customer lists show and answers the list requests from them. `customerRows`
 * joins each customer with his leads, follow-ups and contracts; the rows are then narrowed by who
 * may see them, by the sent condition and by the keyword, and `answerPage` cuts the page last.
 * Filtering comes after the join because conditions may name joined columns, such as
 * `last_sign_time`. The order of leads set by `sortLeads` also decides which lead gives a customer
 * his intent level.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { isAllowed, type Company, type StaffMember } from './company';
import { Envelope, type Call, type Endpoint } from './endpoint';
import { colleagueNames, maintainersOf } from './maintainers';
import { answerPage, makeFilter, readCondition, sortRows } from './queries';
import { groupBy, newest, type Row } from './tables';

/** The columns of `customerRows` by which customers can be found. */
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

/** Customers as lists show them, with what their leads, follow-ups and contracts say about them. */
export function customerRows({ tables }: Company, customers = tables.interested_customers): Row[] {
  // Grouped once for all customers, so that each of them needs a lookup instead of a search
  // through whole tables. Vehicles take two steps: from the customer to his contracts, and from
  // the contract number to its groups.
  const leads = groupBy(tables.presell_visitors, 'visitor_id');
  const backs = groupBy(tables.presell_visitors_back, 'object_id');
  const contracts = groupBy(tables.vehicle_sale_contracts, 'customer_id');
  const vehicles = groupBy(tables.vehicle_sale_contract_detail_groups, 'contract_no');
  const nameOf = colleagueNames(tables);
  return customers.map((customer) => {
    const own = leads.get(customer['object_id']) ?? [];
    const followUps = backs.get(customer['object_id']) ?? [];
    const lastFollowUp = newest(
      followUps.filter((back) => back['real_back_time']),
      'real_back_time',
    );
    // Follow-ups already made don't count as plans, even if their planned day is still to come.
    // With open plans for 2024-03-09 and 2024-03-02 the row shows 2024-03-02; without any it shows
    // none.
    const plans = followUps
      .filter((back) => !back['real_back_time'] && back['plan_back_time'])
      .map((back) => String(back['plan_back_time']));
    // With two contracts, one with groups of 2 and 3 vehicles and one with a single group of 1,
    // the row counts 2 contracts and 6 vehicles. A group without a quantity adds nothing.
    const signed = contracts.get(customer['object_id']) ?? [];
    const maintainerNames = maintainersOf(customer).map(nameOf).join(',');
    // The joined columns follow the spread and so replace stored ones of the same name. This holds
    // even when they are undefined, as `intent_level` is for a customer without leads.
    return {
      ...customer,
      intent_level: decidingLead(own)?.['intent_level'],
      visit_result_meaning: resultOf(customer, own),
      maintainer_name: maintainerNames,
      maintenance_name: maintainerNames,
      user_name: maintainerNames,
      real_back_time: lastFollowUp?.['real_back_time'],
      real_back_date: lastFollowUp?.['real_back_time'],
      // The plan that is due first.
      plan_back_time: plans.sort()[0],
      last_sign_time: newest(signed, 'sign_time')?.['sign_time'],
      sign_date: newest(signed, 'sign_time')?.['sign_time'],
      contract_count: signed.length,
      contract_vehicle_count: signed
        .flatMap((contract) => vehicles.get(contract['contract_no']) ?? [])
        .reduce((total, group) => total + Number(group['vehicle_quantity'] ?? 0), 0),
      visitor_count: own.length,
    };
  });
}

/** Open leads first, the newest first among them, since pages go by the first lead. */
export function sortLeads(leads: readonly Row[]): Row[] {
  // A lead without a creation time counts as the oldest of its kind.
  const timeOf = (lead: Row) => String(lead['create_time'] ?? '');
  // Sorts a copy, since sorting in place would reorder the caller's list. A result of null or 0
  // counts as open: open against closed gives 0 - 1, which puts the open lead first, and the time
  // is compared only on a tie.
  return [...leads].sort(
    (a, b) => Number(!!a['visit_result']) - Number(!!b['visit_result']) || timeOf(b).localeCompare(timeOf(a)),
  );
}

/** The lead by which a customer is judged. */
export function decidingLead(leads: readonly Row[]): Row | undefined {
  // Undefined for a customer without leads, so callers have to allow for that.
  return sortLeads(leads)[0];
}

function resultOf(customer: Row, leads: readonly Row[]): string {
  // `Number(null)` is 0, so a lead whose result is null counts as 0 here. The checks go from the
  // most hopeful result down: leads with null, 10, 20 and 50 make the customer 意向, while 50 alone,
  // or no lead at all, leaves him 潜在.
  const hasResult = (result: number) => leads.some((lead) => Number(lead['visit_result']) === result);
  if (hasResult(0)) return '意向';
  if (hasResult(10)) return '成交';
  if (hasResult(20)) return customer['is_loss_doubted'] ? '疑似战败' : '战败';
  return '潜在';
}

/** Users who may not see their colleagues' customers only see their own, whatever the request asks for. */
export function mayBeSeenBy(user: StaffMember | null): (row: Row) => boolean {
  // Even with this right, customers without a maintainer are left out; `publicCustomers` lists
  // those.
  if (isAllowed(user, PopedomCodes.Crm.SkipLevel)) return (row) => !!row['maintainer_id'];
  // Compares whole ids from a list, so user 3 doesn't see a customer of user 13.
  return (row) => maintainersOf(row).includes(String(user?.extend.userId));
}

export function hasKeyword(row: Row, keyword: string | null): boolean {
  return !keyword || ['object_name', 'mobile'].some((column) => String(row[column] ?? '').includes(keyword));
}

/** Most of the client's lists put their conditions into `filter`, one sends them as parameters of their own. */
function conditionOf(params: URLSearchParams): Record<string, unknown> {
  if (params.has('filter')) return readCondition(params.get('filter'));
  // The part of a parameter's name before `__` has to be a known column. Others, such as
  // `keyword`, are dropped here, and the keyword is applied separately.
  return Object.fromEntries([...params].filter(([name]) => customerColumns.includes(name.split('__')[0])));
}

function findMyCustomers({ company, params, user }: Call): Row[] {
  const matches = makeFilter(conditionOf(params), customerColumns);
  // What the user may see is settled before the sent condition, which can therefore narrow the
  // result but not widen it.
  return customerRows(company)
    .filter(mayBeSeenBy(user))
    .filter((row) => matches(row) && hasKeyword(row, params.get('keyword')));
}

/** The first page of every group of results. */
function myCustomersByAllVisitResult(call: Call) {
  const rows = findMyCustomers(call);
  // These texts have to match those of `resultOf` exactly, or a group stays empty. A row has one
  // result, so it appears in one group besides `all`.
  const groups = { intent: '意向', latent: '潜在', deal: '成交', suspectedFail: '疑似战败', fail: '战败' };
  // Each group is cut with the same page parameters, and only the members of the page are kept, to
  // be put together into one answer.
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
  // Sorted before the page is cut, so that the order holds across pages.
  return answerPage(sortRows(rows, params.get('sort'), customerColumns), params);
}

/** Customers who may sign a contract: they have been made counterparties, which keep their ids. */
function signedCustomers(call: Call) {
  const counterparties = new Set(call.company.tables.related_objects.map((row) => row['object_id']));
  return answerPage(
    findMyCustomers(call).filter((row) => counterparties.has(row['object_id'])),
    call.params,
  );
}

/**
 * Gives a row for each open lead rather than for each customer, so a customer with two open leads
 * appears twice.
 */
function leadCustomers({ company, params, user }: Call) {
  const customers = new Map(
    customerRows(company)
      .filter(mayBeSeenBy(user))
      .map((customer) => [customer['object_id'], customer]),
  );
  const rows = company.tables.presell_visitors
    .filter((lead) => customers.has(lead['visitor_id']) && !lead['visit_result'])
    .map((lead) => {
      // The filter above has kept only leads whose customer is in the map, so the lookup can't
      // fail.
      const { object_id, object_no, object_name, mobile, linkman } = customers.get(lead['visitor_id'])!;
      // The customer's five columns replace those of the same name in the lead. `intent_level`
      // stays the lead's own, and the condition below goes by it.
      return { ...lead, object_id, object_no, object_name, mobile, linkman };
    });
  const matches = makeFilter(readCondition(params.get('filter')), ['object_id', 'intent_level']);
  return answerPage(
    rows.filter((row) => matches(row) && hasKeyword(row, params.get('keyword'))),
    params,
  );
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
  { path: ApiEndpoints.Contract.GetSignedCustomers, answer: signedCustomers },
  { path: ApiEndpoints.Contract.GetClueCustomers, answer: leadCustomers },
];
