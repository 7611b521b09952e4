/*
 * Lets users request payments, either for open business documents or freely with a type of their
 * choice. What is left to pay on a document is never stored: it is worked out from the document's
 * own amount and the claims of all living requests, both for the list on offer and again when a
 * request is sent. A request that passes the checks is stored as a draft and submitted for
 * approval at once.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { paymentDetailTypes, paymentRequestTypes } from '../seed/code-lists';
import { approvalRows, statuses, submit } from './approval-store';
import type { ApprovalKind, Company, PaymentRequest } from './company';
import { Refusal, type Call, type Endpoint } from './endpoint';
import { readRecord, recordsOf, textOf, type JsonRecord } from './json';
import { answerPage, makeFilter, withoutBlank } from './queries';
import type { Row } from './tables';
import { now, readTime } from './times';

export const paymentRequestKind: ApprovalKind<PaymentRequest> = {
  moduleId: 401010,
  moduleName: '业务请款业务',
  find: ({ paymentRequests }, documentNo) =>
    paymentRequests.find((request) => request.documentNo === documentNo),
  summarise: ({ content }) => ({ amountTotal: content.requestAmount }),
  describe: ({ content }) => content,
};

/** Whether a request is under way or approved, so that its amounts can't be requested again. */
function isAlive(status: number): boolean {
  // Relies on the numeric order of the statuses: `submitted` itself counts, `revoked` and
  // everything above it doesn't. A request that leaves this range frees its amounts without any
  // further step.
  return status >= statuses.submitted && status < statuses.revoked;
}

/**
 * Amounts are added and compared in whole cents, because decimals drift: 0.1 + 0.2 isn't 0.3, but
 * 10 + 20 is 30. Text that isn't a number gives NaN, which callers have to catch.
 */
const toCents = (amount: unknown) => Math.round(Number(amount) * 100);

/** Business documents, each with the amount that no payment request has claimed yet. */
function openEntries({ tables, paymentRequests }: Company): Row[] {
  const held = new Map<Row[string], number>();
  for (const { entryId, requestAmount } of paymentRequests
    .filter(({ status }) => isAlive(status))
    .flatMap((request) => request.content.chargeDetail)) {
    // Several requests may each claim a part of the same entry, so their amounts add up.
    held.set(entryId, (held.get(entryId) ?? 0) + toCents(requestAmount));
  }
  return tables.finance_document_entries
    .map((entry) => {
      // An entry of 100 with living claims of 30 and 20.5 has 10000 - 5050 = 4950 cents left,
      // shown as 49.5. An entry that is fully claimed falls out below.
      const left = toCents(entry['left_real']) - (held.get(entry['entry_id']) ?? 0);
      return { ...entry, left_real: left / 100 };
    })
    .filter((entry) => entry.left_real > 0);
}

function listEntries({ company, params }: Call) {
  const filter = readRecord(params.get('filter'));
  const keyword = textOf(filter, 'keyword');
  const matches = makeFilter(
    withoutBlank({ station_id: textOf(filter, 'stationId'), amount_type: textOf(filter, 'amountType') }),
    ['station_id', 'amount_type'],
  );
  // The payee has to match exactly. The keyword may occur in either the type or the number of the
  // document, and an empty one matches every entry.
  const rows = openEntries(company).filter(
    (entry) =>
      entry['object_id'] === textOf(filter, 'objectId') &&
      matches(entry) &&
      ['document_type', 'document_no'].some((column) => String(entry[column]).includes(keyword)),
  );
  return answerPage(rows, params);
}

function readEntries(company: Company, sent: JsonRecord): { entry: Row; amount: number }[] {
  // This list is built anew for each call, so removing entries from it below doesn't touch the
  // company's data.
  const open = openEntries(company);
  return recordsOf(sent, 'chargeDetail').map((record) => {
    // An entry that is unknown, fully claimed, of another payee or named twice in the request
    // isn't found. The index must then be checked, since `splice(-1, 1)` would take the last
    // entry.
    const index = open.findIndex(
      (entry) =>
        entry['entry_id'] === textOf(record, 'entry_id') && entry['object_id'] === textOf(sent, 'objectId'),
    );
    // The entry is removed from the list, so that it can't be paid twice.
    const [entry] = index < 0 ? [] : open.splice(index, 1);
    // Rounded to cents before the comparison, so 49.504 counts as 49.5. `!(amount >= 0)` also
    // refuses NaN, which `amount < 0` would let through.
    const amount = toCents(record['left_real']) / 100;
    if (!entry || !(amount >= 0) || amount > Number(entry['left_real']))
      throw new Refusal(`业务单据${textOf(record, 'document_no')}的请款金额超出未付金额，请重新选择`);
    return { entry, amount };
  });
}

/** A request for business documents has their type. Any other has the type that the user has chosen. */
function readType(sent: JsonRecord, entries: readonly { entry: Row }[]) {
  // The last entry decides when there are several. Without entries, `at(-1)` gives undefined and
  // the type sent by the user is used.
  const type = entries.at(-1)?.entry['amount_type'] ?? textOf(sent, 'requestType');
  if (!paymentRequestTypes.some(({ code }) => code === Number(type))) throw new Refusal('请选择请款类型');
  // A detail type only counts for requests without entries, and it must belong to the chosen type.
  // Leaving it out is allowed and gives no meaning.
  const detailType = entries.length ? '' : textOf(sent, 'detailType');
  const detail = paymentDetailTypes.find(
    ({ type_id, settle_type }) => String(type_id) === detailType && settle_type === Number(type),
  );
  if (detailType && !detail) throw new Refusal('请款类型与明细类型不符');
  return { requestType: Number(type), detailTypeMeaning: detail?.type_name };
}

function readRequest(company: Company, jsonData: string): PaymentRequest['content'] {
  const sent = readRecord(jsonData);
  const payee = company.tables.related_objects.find((row) => row['object_id'] === textOf(sent, 'objectId'));
  if (!payee) throw new Refusal('请选择收款方');
  const arapTime = readTime(textOf(sent, 'arapTime'));
  const remark = textOf(sent, 'remark').trim();
  if (!arapTime || !remark) throw new Refusal('应付日期和请款事由不能为空');
  const entries = readEntries(company, sent);
  // Rounding comes first, so 0.004 becomes 0 and is refused, as is anything that isn't a number.
  const requestAmount = toCents(sent['requestAmount']) / 100;
  if (!(requestAmount > 0)) throw new Refusal('请款金额必须大于0');
  // A user may request less than the chosen entries add up to, but not more. Without entries there
  // is no such limit.
  const asked = entries.reduce((sum, entry) => sum + toCents(entry.amount), 0);
  if (entries.length && toCents(requestAmount) > asked) throw new Refusal('请款金额不能超出业务单据的金额');
  return {
    ...readType(sent, entries),
    payer: company.record.companyName,
    objectName: payee['object_name'],
    requestAmount,
    arapTime,
    remark,
    accountBank: textOf(sent, 'accountBank'),
    accountNo: textOf(sent, 'accountNo'),
    fileUrls: textOf(sent, 'fileUrls'),
    chargeDetail: entries.map(({ entry, amount }) => ({
      entryId: entry['entry_id'],
      documentType: entry['document_type'],
      documentNoEntry: entry['document_no'],
      requestAmount: amount,
      summary: entry['summary'],
    })),
  };
}

/**
 * Stores a payment request and submits it to its first approver. If the same request arrives again, it is another
 * payment.
 */
export function submitPaymentRequest(company: Company, jsonData: string, userId: string, time = now()) {
  const { paymentRequests } = company;
  // Drops the century and the dashes, which leaves six digits for year, month and day.
  const day = time.slice(2, 10).replaceAll('-', '');
  // The counter runs over all requests and doesn't restart each day: with 41 stored, the next ends
  // in 0042. It relies on requests staying in the list.
  const documentNo = `QK${day}${String(paymentRequests.length + 1).padStart(4, '0')}`;
  // The content is read before `push` runs, so a refused request leaves no draft behind and uses
  // up no number. The draft must be in the list before submitting, which gets only its number.
  paymentRequests.push({ documentNo, status: statuses.draft, content: readRequest(company, jsonData) });
  return submit(company, paymentRequestKind, documentNo, userId, time);
}

const { GetInitData, ListDocumentEntry, SubmitRequest } = ApiEndpoints.Finance.PaymentRequest;
const popedom = PopedomCodes.Finance.PaymentRequest;

export const paymentRequestEndpoints: Endpoint[] = [
  {
    path: GetInitData,
    popedom,
    answer: ({ company }) => ({
      payer: company.record.companyName,
      requestTypes: paymentRequestTypes,
      detailTypes: paymentDetailTypes,
    }),
  },
  { path: ListDocumentEntry, popedom, answer: listEntries },
  {
    path: SubmitRequest,
    popedom,
    answer: ({ company, params, user }) =>
      approvalRows(company, [
        submitPaymentRequest(company, params.get('jsonData') ?? '', user!.extend.userId),
      ]),
  },
];
