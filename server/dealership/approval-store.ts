import { changedBy } from './changes';
import type {
  ApprovalDocument,
  ApprovalKind,
  ApprovalStep,
  BusinessRecord,
  Company,
  Decision,
  StaffMember,
} from './company';
import { Refusal } from './endpoint';
import { now } from './times';
import type { Row } from './tables';

/** The statuses that documents get here. Other programs of the dealership use the codes between them. */
export const statuses = {
  refused: 5,
  draft: 10,
  submitted: 20,
  waiting: 30,
  agreed: 50,
  revoked: 70,
  voided: 80,
} as const;

/** The status that a user wants to give a record. */
export type Change = typeof statuses.submitted | typeof statuses.revoked | typeof statuses.voided;

export function findRecord(company: Company, kind: ApprovalKind, documentNo: string): BusinessRecord {
  const record = kind.find(company, documentNo);
  if (!record) throw new Refusal('单据不存在');
  return record;
}

export function findApproval(company: Company, kind: ApprovalKind, documentNo: string) {
  return company.approvals.find((document) => document.kind === kind && document.documentNo === documentNo);
}

/** The latest submission. A refused document is submitted again, and its earlier steps stay. */
export function submissionOf({ steps }: ApprovalDocument): ApprovalStep {
  return steps.filter((step) => step.status === statuses.submitted).at(-1)!;
}

/**
 * Whether a user is the document's submitter or one of its approvers. They may read it, with the record behind it,
 * whatever other rights they have.
 */
export function takesPart(document: ApprovalDocument | undefined, user: StaffMember | null): boolean {
  return !!document?.steps.some((step) => step.userId === user?.extend.userId);
}

export function isWaitingFor({ steps }: ApprovalDocument, userId: string): boolean {
  const last = steps.at(-1);
  return last?.status === statuses.waiting && last.userId === userId;
}

function approversOf({ approvers }: Company, { moduleId }: ApprovalKind): readonly string[] {
  return approvers.get(Number(moduleId)) ?? [];
}

/** Changes the record's time too, so that nobody can save it from a form that was opened before. */
function setStatus(
  company: Company,
  kind: ApprovalKind,
  record: BusinessRecord,
  status: number,
  userId: string,
  time: string,
): void {
  record.status = status;
  if (record.modify_time) Object.assign(record, changedBy(userId, record, time));
  kind.settle?.(company);
}

/**
 * Whether the user himself has given the record this status already. He then only repeats a request whose answer was
 * lost.
 */
export function isDoneBy(
  company: Company,
  kind: ApprovalKind,
  documentNo: string,
  change: Change,
  userId: string,
): boolean {
  const record = findRecord(company, kind, documentNo);
  if (Number(record.status) !== change) return false;
  const known = findApproval(company, kind, documentNo);
  if (change === statuses.submitted) return !!known && submissionOf(known).userId === userId;
  return (known ? known.steps.at(-1)?.userId : record.modifier_id) === userId;
}

/** Submits a record to its first approver. Submitting it again before anybody has decided changes nothing. */
export function submit(
  company: Company,
  kind: ApprovalKind,
  documentNo: string,
  userId: string,
  time = now(),
): ApprovalDocument {
  const record = findRecord(company, kind, documentNo);
  const known = findApproval(company, kind, documentNo);
  const status = Number(record.status);
  if (known && status === statuses.submitted) return known;
  if (status !== statuses.draft && status !== statuses.refused) throw new Refusal('单据当前状态不能提交');
  const [approver] = approversOf(company, kind);
  if (!approver) throw new Refusal('此类单据没有设置审批人');

  const document = known ?? { documentId: 7001 + company.approvals.length, documentNo, kind, steps: [] };
  if (!known) company.approvals.push(document);
  setStatus(company, kind, record, statuses.submitted, userId, time);
  document.steps.push(
    { status: statuses.submitted, userId, time },
    { status: statuses.waiting, userId: approver, time },
  );
  return document;
}

/** Takes a decision from the approver whose turn it is. */
export function decide(
  company: Company,
  document: ApprovalDocument,
  userId: string,
  decision: Decision,
  time = now(),
): void {
  const { kind, steps } = document;
  if (!isWaitingFor(document, userId)) {
    if (isRepeated(steps, userId, decision)) return;
    throw new Refusal('此单据没有等待您审批');
  }
  const record = findRecord(company, kind, document.documentNo);
  const status = decision.agree ? statuses.agreed : statuses.refused;
  steps.splice(-1, 1, { ...decision, status, userId, time });

  const decided = steps.length - 1 - steps.indexOf(submissionOf(document));
  const next = decision.agree ? approversOf(company, kind)[decided] : undefined;
  if (next) steps.push({ status: statuses.waiting, userId: next, time });
  setStatus(company, kind, record, next ? statuses.waiting : status, userId, time);
}

/** The user's latest decision. */
export function decisionOf(steps: readonly ApprovalStep[], userId: string): ApprovalStep | undefined {
  return steps.filter((step) => step.userId === userId && step.agree !== undefined).at(-1);
}

/** Whether a user sends the same decision again, because its answer was lost. */
function isRepeated(steps: readonly ApprovalStep[], userId: string, decision: Decision): boolean {
  const own = decisionOf(steps, userId);
  return !!own && Object.entries(decision).every(([name, value]) => own[name as keyof Decision] === value);
}

/** Revokes or voids a record: nobody has to decide on it any more. */
export function withdraw(
  company: Company,
  kind: ApprovalKind,
  documentNo: string,
  status: number,
  userId: string,
): void {
  setStatus(company, kind, findRecord(company, kind, documentNo), status, userId, now());
  const steps = findApproval(company, kind, documentNo)?.steps;
  if (steps?.at(-1)?.status === statuses.waiting) steps.pop();
  steps?.push({ status, userId, time: now() });
}

/** Colleagues by their ids. */
export function usersOf({ tables }: Company): Map<Row[string], Row> {
  return new Map(tables.users.map((user) => [user['user_id'], user]));
}

/** Documents as lists show them. */
export function approvalRows(company: Company, documents: readonly ApprovalDocument[]): Row[] {
  const users = usersOf(company);
  return documents.map((document) => {
    const { documentId, documentNo, kind } = document;
    const { userId, time } = submissionOf(document);
    const submitter = users.get(userId);
    const record = findRecord(company, kind, documentNo);
    return {
      documentId,
      documentNo,
      moduleId: kind.moduleId,
      moduleName: kind.moduleName,
      status: record.status,
      userName: submitter?.['user_name'],
      submitStationName: submitter?.['unit_name'],
      departmentName: submitter?.['department_name'],
      submitTime: time,
      ...kind.summarise?.(record),
    };
  });
}
