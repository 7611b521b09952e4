import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import type { Company, StaffMember } from './company';
import { customerRows, mayBeSeenBy } from './customers';
import { Envelope, Refusal, type Call, type Endpoint } from './endpoint';
import { readCondition } from './queries';
import type { Row } from './tables';
import { now } from './times';
import { addVisits } from './visit-summary';

/** The tables of one customer: the columns that name a record, and whose it is. */
const keys = {
  interested_customers: ['object_id', 'object_id'],
  presell_visitors: ['visitor_no', 'visitor_id'],
  presell_visitors_back: ['back_id', 'object_id'],
} as const;

/** What the server itself keeps in a record, whatever was sent. */
function complete(table: keyof typeof keys, row: Row, before: Row | undefined, user: StaffMember): Row {
  const { extend } = user;
  const times = { create_time: before?.['create_time'] ?? now(), modify_time: now() };
  if (table === 'interested_customers') {
    const maintainer_id = before ? before['maintainer_id'] : extend.userId;
    return { ...row, ...times, maintainer_id };
  }
  if (table === 'presell_visitors_back') {
    return { ...row, ...times, owner_id: before?.['owner_id'] ?? extend.userId };
  }
  const isLost = Number(row['visit_result']) === 20;
  return { ...row, ...times, finish_date: isLost ? (before?.['finish_date'] ?? now()) : null };
}

/** Saves what has changed of one customer: each element says by its `opCode` what to do with it. */
function save(call: Call): Envelope | void {
  const { company, params, user } = call;
  const document = readCondition(params.get('jsonData'));
  if ('customers' in document) return addVisits(call);
  const [anchor] = (document['interested_customers'] ?? []) as Row[];
  if (!anchor?.['object_id']) throw new Refusal('没有客户');
  mayChange(company, anchor['object_id'], user!);

  for (const [table, [key, owner]] of Object.entries(keys) as [keyof typeof keys, [string, string]][]) {
    const rows = company.tables[table];
    for (const { opCode, ...row } of (document[table] ?? []) as Row[]) {
      const index = rows.findIndex((other) => other[key] === row[key]);
      if (index >= 0 && rows[index][owner] !== anchor['object_id']) throw new Refusal('记录属于其他客户');
      if (opCode === 'DELETE') rows.splice(index, index < 0 ? 0 : 1);
      if (opCode !== 'CREATE' && opCode !== 'UPDATE') continue;
      const changed = { ...rows[index], ...row, [owner]: anchor['object_id'] };
      const saved = withTimes(complete(table, changed, rows[index], user!));
      if (index < 0) rows.unshift(saved);
      else rows[index] = saved;
    }
  }
  const stored = company.tables.interested_customers.find((row) => row['object_id'] === anchor['object_id']);
  return new Envelope({ data: { interested_customers: [stored] } });
}

/** Planned and real times are sent as days, and kept as times. */
function withTimes(row: Row): Row {
  return Object.fromEntries(
    Object.entries(row).map(([column, value]) => [
      column,
      column.endsWith('_time') && /^\d{4}-\d\d-\d\d$/.test(String(value)) ? `${value} 00:00:00` : value,
    ]),
  );
}

/** A customer who is not known yet is anybody's. */
function mayChange(company: Company, id: unknown, user: StaffMember): void {
  const customer = customerRows(company).find((row) => row['object_id'] === id);
  if (customer && !mayBeSeenBy(user)(customer)) throw new Refusal('您不是该客户的维系人');
}

export const saveEndpoints: Endpoint[] = [{ path: ApiEndpoints.Crm.SaveInterestedCustomer, answer: save }];
