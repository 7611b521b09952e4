import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import type { Company, StaffMember } from './company';
import { customerRows, mayBeSeenBy } from './customers';
import { Envelope, Refusal, type Call, type Endpoint } from './endpoint';
import { readCondition } from './queries';
import type { Row } from './tables';
import { now } from './times';
import { addVisits } from './visit-summary';

/** The tables of one customer, by the column that names a record. */
const keys = {
  interested_customers: 'object_id',
  presell_visitors: 'visitor_no',
  presell_visitors_back: 'back_id',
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
  if (anchor['opCode'] !== 'CREATE') mayChange(company, anchor['object_id'], user!);

  for (const [table, key] of Object.entries(keys) as [keyof typeof keys, string][]) {
    const rows = company.tables[table];
    for (const { opCode, ...row } of (document[table] ?? []) as Row[]) {
      const index = rows.findIndex((other) => other[key] === row[key]);
      if (opCode === 'DELETE') rows.splice(index, index < 0 ? 0 : 1);
      if (opCode !== 'CREATE' && opCode !== 'UPDATE') continue;
      const saved = complete(table, { ...rows[index], ...row }, rows[index], user!);
      if (index < 0) rows.unshift(saved);
      else rows[index] = saved;
    }
  }
  const stored = company.tables.interested_customers.find((row) => row['object_id'] === anchor['object_id']);
  return new Envelope({ data: { interested_customers: [stored] } });
}

function mayChange(company: Company, id: unknown, user: StaffMember): void {
  const customer = customerRows(company).find((row) => row['object_id'] === id);
  if (!customer || !mayBeSeenBy(user)(customer)) throw new Refusal('您不是该客户的维系人');
}

export const saveEndpoints: Endpoint[] = [{ path: ApiEndpoints.Crm.SaveInterestedCustomer, answer: save }];
