import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { hasKeyword } from './customers';
import { isAllowed } from './company';
import { Refusal, type Call, type Endpoint } from './endpoint';
import { readRecord, textOf } from './json';
import { findOpenCustomer, isOpenTo } from './maintainers';
import { answerPage, makeFilter, readCondition } from './queries';
import type { Row } from './tables';

/**
 * The columns that a counterparty takes over from its customer. Contracts copy the whole counterparty, so it gets no
 * others.
 */
const sharedColumns = [
  'object_id',
  'object_no',
  'object_name',
  'mobile',
  'customer_phone',
  'certificate_type',
  'certificate_no',
  'profession',
  'province',
  'city',
  'area',
  'address',
  'customer_kind',
  'object_property',
];

/** Makes a counterparty of a customer. If there was one already, its bank account is kept. */
export function toCounterparty(customer: Row, before?: Row): Row {
  return {
    ...Object.fromEntries(sharedColumns.map((column) => [column, customer[column] ?? null])),
    account_bank: before?.['account_bank'] ?? null,
    account_no: before?.['account_no'] ?? null,
  };
}

/**
 * Makes a customer a counterparty, which may sign contracts. It has the customer's id, so a repeated request gives the
 * same one.
 */
function createCounterparty(call: Call): Row {
  const customer = findOpenCustomer(call, readRecord(call.params.get('jsonData'))['objectId']);
  const rows = call.company.tables.related_objects;
  const index = rows.findIndex((row) => row['object_id'] === customer['object_id']);
  const counterparty = toCounterparty(customer, rows[index]);
  if (index < 0) rows.unshift(counterparty);
  else rows[index] = counterparty;
  return counterparty;
}

function listCounterparties({ company, params, user }: Call) {
  if (!isAllowed(user, PopedomCodes.Finance.PaymentRequest) && !isOpenTo(user)({}))
    throw new Refusal('您没有此权限');
  const { keyword, ...condition } = readCondition(params.get('filter'));
  const matches = makeFilter(condition, ['object_id', 'object_name', 'mobile', 'account_bank']);
  const rows = company.tables.related_objects.filter(
    (row) => matches(row) && hasKeyword(row, typeof keyword === 'string' ? keyword : null),
  );
  return answerPage(rows, params);
}

export const counterpartyEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Crm.ListRelatedObjects, answer: listCounterparties },
  { path: ApiEndpoints.Crm.CreateRelatedObject, answer: createCounterparty },
  {
    path: ApiEndpoints.Crm.ExistsRelatedObject,
    answer: ({ company, params }) => {
      const objectId = textOf(readRecord(params.get('jsonData')), 'objectId');
      return { exists: company.tables.related_objects.some((row) => row['object_id'] === objectId) };
    },
  },
];
