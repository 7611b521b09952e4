import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { isAllowed, type Company, type StaffMember } from './company';
import { Refusal, type Call, type Endpoint } from './endpoint';
import { findCustomer } from './find-customer';
import { readRecord, recordsOf, textOf, type JsonRecord } from './json';
import type { Row, Tables } from './tables';
import { now } from './times';

/** The ids of whoever looks after a customer. */
export function maintainersOf(customer: Row): string[] {
  return idsIn(String(customer['maintainer_id'] ?? ''));
}

function idsIn(text: string): string[] {
  return text.split(',').filter((id) => id);
}

export function colleagueNames({ users }: Tables): (id: string) => Row[string] {
  const names = new Map(users.map((user) => [user['user_id'], user['user_name']]));
  return (id) => names.get(id);
}

/** Colleagues who can be given customers. */
function assignableUsers({ users }: Tables): Row[] {
  return users.filter((user) => idsIn(String(user['role_type'])).includes('35'));
}

/**
 * The ids of those who look after a customer once it is saved. Pages send names with every record, mostly those that
 * they have read there, so only a different name is a change.
 */
export function maintainersWanted(
  before: Row | undefined,
  wanted: Row,
  { company: { tables }, user }: Call,
): Row[string] {
  if (wanted['optionValue'] === 'without_maintainer') return null;
  const { userId, userName } = user!.extend;
  const current = before ? maintainersOf(before) : [];
  const kept = before ? before['maintainer_id'] : userId;
  const name = wanted['maintenance_name'];
  if (!name || name === current.map(colleagueNames(tables)).join(',')) return kept;
  // Without the right, a user can neither give a customer to a colleague nor take one from his maintainers.
  const mayChoose = isAllowed(user, PopedomCodes.Crm.SkipLevel) || (!current.length && name === userName);
  if (!mayChoose) return kept;
  if (name === userName) return userId;
  const [person, ...namesakes] = assignableUsers(tables).filter((other) => other['user_name'] === name);
  if (!person) throw new Refusal(`没有名为${name}的维系人`);
  if (namesakes.length) throw new Refusal(`有多位维系人名为${name}，请改选他人`);
  return person['user_id'];
}

/**
 * Users who work with customers stand in for each other, so they may read and change all customers. Others may only
 * read and change those whom they look after.
 */
export function isOpenTo(user: StaffMember | null): (customer: Row) => boolean {
  const { Contract, Crm } = PopedomCodes;
  const codes = [Crm.MyCustomer, Crm.SkipLevel, Contract.ContractList];
  if (codes.some((code) => isAllowed(user, code))) return () => true;
  return (customer) => maintainersOf(customer).includes(String(user?.extend.userId));
}

export function findOpenCustomer({ company, user }: Call, id: unknown): Row {
  const customer = findCustomer(company, id);
  if (!isOpenTo(user)(customer)) throw new Refusal('您没有此权限');
  return customer;
}

/** The stored customers that a request names, all of them. */
function findCustomers({ company }: Call, sent: JsonRecord): Row[] {
  const asked = recordsOf(sent, 'interested_customers');
  if (!asked.length) throw new Refusal('没有选择客户');
  return asked.map(({ object_id }) => findCustomer(company, object_id));
}

function setMaintainers(customer: Row, ids: readonly string[]): void {
  customer['maintainer_id'] = [...new Set(ids)].join(',');
  customer['modify_time'] = now();
}

/** Takes the caller off each customer, or off none when one of them has changed or is somebody else's. */
function abandon(call: Call): void {
  const sent = readRecord(call.params.get('jsonData'));
  const ownId = String(call.user?.extend.userId);
  const customers = findCustomers(call, sent);
  recordsOf(sent, 'interested_customers').forEach(({ modify_time }, index) => {
    const customer = customers[index];
    if (!maintainersOf(customer).includes(ownId)) throw new Refusal('您不是所选客户的维系人');
    if (customer['modify_time'] !== modify_time)
      throw new Refusal(`客户${customer['object_name']}已被修改，请刷新后重试`);
  });
  for (const customer of customers) {
    setMaintainers(
      customer,
      maintainersOf(customer).filter((id) => id !== ownId),
    );
  }
}

/** Gives the caller customers whom nobody looks after, or none of them when one isn't free any more. */
function receive(call: Call): void {
  const ownId = String(call.user?.extend.userId);
  const customers = findCustomers(call, readRecord(call.params.get('jsonData')));
  // The caller may have received some of them already, if the answer to an earlier request was lost.
  const free = customers.filter((customer) => !maintainersOf(customer).includes(ownId));
  const taken = free.find((customer) => maintainersOf(customer).length);
  if (taken) throw new Refusal(`客户${taken['object_name']}已有维系人`);
  for (const customer of free) setMaintainers(customer, [ownId]);
}

/** Adds new maintainers and removes none, since a colleague may have joined after the caller has read the customer. */
function addMaintainers(call: Call): void {
  const sent = readRecord(call.params.get('jsonData'));
  const [customer] = findCustomers(call, sent);
  const ownId = call.user?.extend.userId;
  const current = maintainersOf(customer);
  const added = idsIn(textOf(sent, 'new_maintainer_id')).filter((id) => !current.includes(id));
  // A user who adds himself also sends the maintainers whom he has read, and one of them may have given the customer up
  // since.
  const mayAssign = isAllowed(call.user, PopedomCodes.Crm.EditMaintenance);
  const allowed = mayAssign ? added : added.filter((id) => id === ownId);
  if (added.length && !allowed.length) throw new Refusal('您没有此权限');
  const assignable = assignableUsers(call.company.tables).map((user) => user['user_id']);
  if (!allowed.every((id) => id === ownId || assignable.includes(id)))
    throw new Refusal('所选人员不能维系客户');
  setMaintainers(customer, [...allowed, ...current]);
}

/** Colleagues who can be given customers, or who have some. Their `unit_name` is the department here. */
function listMaintainers({ tables }: Company): Row[] {
  const assignable = new Set(assignableUsers(tables));
  const owners = new Set(tables.interested_customers.flatMap(maintainersOf));
  return tables.users
    .filter((user) => assignable.has(user) || owners.has(String(user['user_id'])))
    .map(({ user_id, user_name, department_name, avatar_url }) => ({
      user_id,
      user_name,
      unit_name: department_name,
      avatar_url,
    }));
}

export const maintainerEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Crm.BatchAbandonMaintainer, answer: abandon },
  { path: ApiEndpoints.Crm.BatchReceiveInterestedCustomers, answer: receive },
  { path: ApiEndpoints.Crm.BatchUpdateMaintainer, answer: addMaintainers },
  {
    path: ApiEndpoints.Crm.GetAllMaintenanceUser,
    // A bare list, without an envelope.
    answer: ({ company }) => Response.json(listMaintainers(company)),
  },
];
