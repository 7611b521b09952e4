/*
 * Answers the requests by which users list, read, decide, submit, revoke and void documents. The
 * endpoints turn form parameters into a kind, a document and a user, check the user's rights, and
 * leave changes of steps and statuses to the approval store. Each list is the same search with
 * another function that picks the documents and gives the time to sort by. Kinds differ only
 * through their own functions, such as `find`, `describe` and an optional `guard`.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import {
  approvalRows,
  decide,
  decisionOf,
  findApproval,
  findRecord,
  isDoneBy,
  isWaitingFor,
  statuses,
  submissionOf,
  submit,
  takesPart,
  usersOf,
  withdraw,
  type Change,
} from './approval-store';
import type { ApprovalDocument, ApprovalKind, Company } from './company';
import { Refusal, type Call, type Endpoint } from './endpoint';
import { contractKind } from './contracts';
import { readRecord, textOf } from './json';
import { loanBudgetKind } from './loan-budget-documents';
import { officeKinds, purchaseOrderKind, referenceOf } from './office-documents';
import { paymentRequestKind } from './payment-requests';
import { answerPage, makeFilter, withoutBlank } from './queries';
import { stockTakingKind } from './stock-taking';

/** Every kind of document that can be submitted. */
export const approvalKinds: readonly ApprovalKind[] = [
  paymentRequestKind,
  contractKind,
  loanBudgetKind,
  stockTakingKind,
  ...officeKinds,
];

/**
 * The ids are compared as numbers. Text that isn't a number becomes NaN, which equals nothing, so
 * it is refused as unknown.
 */
function kindOf(params: URLSearchParams): ApprovalKind {
  const moduleId = Number(params.get('moduleId'));
  const kind = approvalKinds.find((other) => Number(other.moduleId) === moduleId);
  if (!kind) throw new Refusal('未知的单据类型');
  return kind;
}

/** Gives the time by which a list is sorted, or undefined for a document that isn't in the list. */
type TimeOf = (document: ApprovalDocument, userId: string, company: Company) => string | undefined;

/**
 * Only the last step can be waiting, so its time is when the document reached this user.
 */
const waitingForMe: TimeOf = (document, userId) =>
  isWaitingFor(document, userId) ? document.steps.at(-1)?.time : undefined;

const decidedByMe: TimeOf = ({ steps }, userId) => decisionOf(steps, userId)?.time;

const submittedByMe =
  (isFinished: boolean): TimeOf =>
  (document, userId, company) => {
    const { userId: submitter, time } = submissionOf(document);
    const status = Number(findRecord(company, document.kind, document.documentNo).status);
    // Statuses 20 and 30 are under way; 5, 50, 70 and 80 are finished. A draft (10) would count as
    // finished here, so the next line excludes it from both lists.
    const isUnderWay = status >= statuses.submitted && status < statuses.agreed;
    return submitter === userId && status !== statuses.draft && isUnderWay !== isFinished ? time : undefined;
  };

/** Lists documents, the latest first. */
function list(timeOf: TimeOf, { company, params, user }: Call) {
  const criteria = readRecord(params.get('searchCriteria'));
  const condition = withoutBlank({
    moduleId: textOf(criteria, 'moduleId'),
    documentNo__like: textOf(criteria, 'documentNo'),
    userName__like: textOf(criteria, 'submitUser'),
  });
  // Documents without a record must go first, because `findRecord` in `submittedByMe` would throw
  // and spoil the whole list. The sort keeps the order of equal times, so reversing beforehand
  // puts the later filed one on top. The company's own array isn't reversed, since `filter` and
  // `map` make new ones.
  const documents = company.approvals
    // A loan budget may have been deleted with its contract. Nobody has to decide on it any more.
    .filter(({ kind, documentNo }) => kind.find(company, documentNo))
    .map((document) => ({ document, time: timeOf(document, user!.extend.userId, company) ?? '' }))
    .filter(({ time }) => time)
    .reverse()
    .sort((a, b) => b.time.localeCompare(a.time))
    .map(({ document }) => document);
  // The filter comes after the rows are built because the submitter's name exists only there.
  return approvalRows(company, documents).filter(
    makeFilter(condition, ['moduleId', 'documentNo', 'userName']),
  );
}

function findById({ company, params }: Call): ApprovalDocument | undefined {
  return company.approvals.find(({ documentId }) => documentId === Number(params.get('documentId')));
}

function findByNumber({ company, params }: Call, kind: ApprovalKind): ApprovalDocument | undefined {
  return findApproval(company, kind, params.get('documentNo') ?? '');
}

/**
 * A missing document gets the same refusal as a forbidden one, so the answer doesn't tell whether
 * it exists.
 */
function readable(document: ApprovalDocument | undefined, { user }: Call): ApprovalDocument {
  if (!document || !takesPart(document, user)) throw new Refusal('您没有查看此单据的权限');
  return document;
}

function detail(call: Call) {
  const { company, params } = call;
  const document = readable(findByNumber(call, kindOf(params)), call);
  const content = document.kind.describe(findRecord(company, document.kind, document.documentNo));
  // Content with a `board` is answered as it is. Other content is laid over the list row and wins
  // where both have a field of the same name.
  if ('board' in content) return content;
  return { ...approvalRows(company, [document])[0], ...content };
}

function history(call: Call) {
  const { documentId, steps } = readable(findById(call), call);
  const users = usersOf(call.company);
  // The index can serve in `oadpId` because steps are only added, replaced or removed at the end,
  // so earlier ones keep their place.
  return steps.map(({ status, userId, time, remark, pics, fileUrls }, index) => {
    const isWaiting = status === statuses.waiting;
    return {
      status,
      approverNo: users.get(userId)?.['user_no'],
      approverName: users.get(userId)?.['user_name'],
      holdingTime: isWaiting ? describeSince(time) : null,
      approveTime: isWaiting ? null : time,
      remark,
      pics,
      fileUrls,
      oadpId: `${documentId}-${index}`,
    };
  });
}

/** "2天3小时" */
function describeSince(time: string): string {
  // With "T" for the space, the text is read as an ISO date in local time. A time in the future
  // counts as 0 minutes.
  const minutes = Math.max(0, Math.floor((Date.now() - new Date(time.replace(' ', 'T')).getTime()) / 60_000));
  const hours = Math.floor(minutes / 60);
  // For example, 3100 minutes are 51 hours, which gives "2天3小时"; the remaining 40 minutes are
  // dropped.
  if (hours >= 24) return `${Math.floor(hours / 24)}天${hours % 24}小时`;
  return hours ? `${hours}小时${minutes % 60}分钟` : `${minutes}分钟`;
}

function approve(call: Call): void {
  const { company, params, user } = call;
  const document = findById(call);
  const agree = params.get('agree') ?? '';
  if (!document) throw new Refusal('单据不存在');
  // Without this check, a missing answer would count as a refusal, since only "true" means yes
  // below.
  if (!['true', 'false'].includes(agree)) throw new Refusal('请选择同意或不同意');
  // Whether it is this user's turn is checked in `decide`. Missing fields become empty text, so
  // that a repeated request equals the stored decision field by field.
  decide(company, document, user!.extend.userId, {
    agree: agree === 'true',
    remark: params.get('comment') ?? '',
    pics: params.get('pics') ?? '',
    fileUrls: params.get('fileUrls') ?? '',
  });
}

/** Submits, revokes or voids the record that the request names. */
function changeTo(change: Change, call: Call): void {
  const { company, params, user } = call;
  const { userId } = user!.extend;
  const kind = kindOf(params);
  const documentNo = params.get('documentNo') ?? '';
  const record = findRecord(company, kind, documentNo);
  // This has to come before the guards: a revoked record has status 70, so they could refuse the
  // repetition of a request that succeeded.
  if (isDoneBy(company, kind, documentNo, change, userId)) return;
  // A kind's own guard replaces the common rule entirely, including the check of the submitter.
  if (kind.guard) kind.guard(record, change, call);
  else guardOwn(findByNumber(call, kind), Number(record.status), change, userId);
  // `submit` checks the status itself, but `withdraw` sets whatever it is given and relies on the
  // guard above.
  if (change === statuses.submitted) submit(company, kind, documentNo, userId);
  else withdraw(company, kind, documentNo, change, userId);
}

function guardOwn(
  document: ApprovalDocument | undefined,
  status: number,
  change: Change,
  userId: string,
): void {
  if (!document || submissionOf(document).userId !== userId) throw new Refusal('只有提交人可以进行此操作');
  // A record with status 30 can be revoked and one with 50 voided. Submitting fits neither case,
  // so it is possible only for kinds with their own guard.
  const isPossible =
    (change === statuses.revoked && status < statuses.agreed) ||
    (change === statuses.voided && status === statuses.agreed);
  if (!isPossible) throw new Refusal('单据当前状态不能进行此操作');
}

const { Approval } = ApiEndpoints.Office;

export const approvalEndpoints: Endpoint[] = [
  {
    path: Approval.Condition,
    answer: () => ({
      moduleList: approvalKinds.map(({ moduleId, moduleName }) => ({ id: moduleId, title: moduleName })),
    }),
  },
  { path: Approval.Approving, answer: (call) => list(waitingForMe, call) },
  { path: Approval.Approved, answer: (call) => answerPage(list(decidedByMe, call), call.params) },
  { path: Approval.MyApproving, answer: (call) => list(submittedByMe(false), call) },
  { path: Approval.MyApproved, answer: (call) => answerPage(list(submittedByMe(true), call), call.params) },
  { path: Approval.Detail, answer: detail },
  { path: Approval.History, answer: history },
  { path: Approval.Approve, answer: approve },
  { path: Approval.SubmitRecordByMobile, answer: (call) => changeTo(statuses.submitted, call) },
  { path: Approval.RevokeRecord, answer: (call) => changeTo(statuses.revoked, call) },
  { path: Approval.ForbidRecord, answer: (call) => changeTo(statuses.voided, call) },
  {
    path: ApiEndpoints.Purchase.GetOrderReference,
    // The request names no module, so the kind is fixed here. Whoever takes part in the order's
    // approval may read the reference.
    answer: (call) => referenceOf(call.company, readable(findByNumber(call, purchaseOrderKind), call)),
  },
];
