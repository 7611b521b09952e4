import type { UserExtend } from '../../src/domain/account/login-user';
import type { UserUnits } from '../../src/domain/account/login-units';
import type { CompanyServer } from '../../src/domain/company/company-server';
import type { DeviceApplication } from '../../src/domain/company/device-application';
import type { DepartmentRecord, StationRecord } from '../../src/domain/company/organisation';
import type { AvatarStorage } from '../avatars';
import type { Changed } from './changes';
import type { Row, Tables } from './tables';

/** A member of staff who may log in, with the units that a login may be for. */
export interface StaffMember {
  userNo: string;
  password: string;
  /** His job, which the server prints at its start beside each login. */
  post: string;
  extend: UserExtend;
  units: UserUnits;
}

export interface StoredFile {
  name: string;
  type: string;
  bytes: Uint8Array<ArrayBuffer>;
  modified: string;
}

/** Everything that one company's server stores. It is kept in memory, and begins with the seed at each start. */
export interface Company {
  record: CompanyServer;
  stations: StationRecord[];
  departments: DepartmentRecord[];
  staff: StaffMember[];
  /** Phones by their key, each with its application, or with null once it has been admitted. */
  devices: Map<string, DeviceApplication | null>;
  /** For development: no phone needs to be admitted. */
  admitsAll: boolean;
  /** Users by the id in their session cookie. */
  sessions: Map<string, StaffMember>;
  /** Users by the push registration id of their phone: an id belongs to its last user only. */
  subscriptions: Map<string, string>;
  files: Map<string, StoredFile>;
  tables: Tables;
  /** All documents that were submitted, of every kind. */
  approvals: ApprovalDocument[];
  /**
   * The approvers of each kind of document, by the kind's module id: ids of users, in the order in which they decide.
   */
  approvers: Map<number, string[]>;
  officeDocuments: OfficeDocument[];
  paymentRequests: PaymentRequest[];
  stockTakings: StockTaking[];
  /** The texts of saved contracts and loan budgets, each with the document's number. The same text again is a retry. */
  saves: Map<string, string>;
  avatars: AvatarStorage;
}

/** One request. Its parameters may have come in the address or in the body. */
export interface Call {
  company: Company;
  /** A parameter with several values comes several times. */
  params: URLSearchParams;
  headers: Headers;
  /** The user who sends the request. He can only be null at endpoints that are open to everybody. */
  user: StaffMember | null;
  /** Answers with a cookie that stands for this user from now on. */
  startSession(member: StaffMember): void;
  /** The one file of an upload. */
  file?: File;
}

/**
 * A record that approvers decide on, whichever module keeps it. Its status is also the status of the document in
 * approval.
 */
export interface BusinessRecord extends Changed {
  status?: Row[string];
}

/** What the approvals need from the module that keeps the records of a kind. */
export interface ApprovalKind<Kept extends BusinessRecord = BusinessRecord> {
  moduleId: string | number;
  moduleName: string;
  find(company: Company, documentNo: string): Kept | undefined;
  /** What lists show of a record beside its number and who submitted it. */
  summarise?(record: Kept): {
    amountTotal?: Row[string];
    documentAmount?: Row[string];
    loanObjectName?: Row[string];
  };
  /** What approvers read: fields under the names that clients know for the kind, or a board. */
  describe(record: Kept): object;
  /**
   * Refuses users who may not change the status like this. Without a guard, submitters may revoke open documents and
   * void approved ones.
   */
  guard?(record: Kept, change: number, call: Call): void;
  /** Changes other records that depend on the new status. */
  settle?(company: Company): void;
}

export interface Decision {
  agree: boolean;
  remark: string;
  /** Stored names, joined by ";". */
  pics: string;
  fileUrls: string;
}

export interface ApprovalStep extends Partial<Decision> {
  status: number;
  userId: string;
  time: string;
}

/** A business record's way through its approvers. */
export interface ApprovalDocument {
  documentId: number;
  documentNo: string;
  kind: ApprovalKind;
  /**
   * Begins with the first submission. The last step names the approver who has to decide, or how the approval has
   * ended.
   */
  steps: ApprovalStep[];
}

/** A document that other programs of the dealership make; this application reads it and decides on it. */
export interface OfficeDocument {
  moduleId: number;
  documentNo: string;
  status: number;
  amountTotal?: number | null;
  documentAmount?: number | null;
  loanObjectName?: string;
  /** Fields under the names that clients know for the kind, or a board that lays itself out. */
  content: Record<string, unknown>;
  /** Only for vehicle purchase orders: the whole order, and what its approver compares it with. */
  reference?: {
    order: Record<string, unknown>;
    conversions: Record<string, unknown>[];
    stations: Record<string, unknown>[];
  };
}

/** One part of a payment: what it pays of an open business document. */
interface PaidEntry {
  entryId: Row[string];
  documentType: Row[string];
  documentNoEntry: Row[string];
  requestAmount: number;
  summary: Row[string];
}

export interface PaymentRequest {
  documentNo: string;
  status: number;
  content: Record<string, unknown> & { requestAmount: number; chargeDetail: PaidEntry[] };
}

/** One entry of the part store, to be counted. */
export interface StockTakingLine {
  pcsDetailId: string;
  stockId: string;
  depositPosition: string;
  /** The stock that the count was compared with. */
  quantityStock: number;
  cost: number;
  quantityFact?: number;
  checkStatus?: number;
  checkTime?: string;
  checkUserNo?: string;
  checkUserName?: string;
  remark?: string | null;
  flag?: number;
}

export interface StockTaking extends Changed {
  documentNo: string;
  status: number;
  stationId: string;
  stationName?: string;
  creator: string;
  userId: string;
  createTime: string;
  departmentId?: string;
  departmentName?: string;
  remark?: string;
  lines: StockTakingLine[];
}

export function findStaff(company: Company, userNo: string | null): StaffMember | undefined {
  return company.staff.find((member) => member.userNo === userNo);
}

/** Whether somebody holds the permission code. */
export function isAllowed(user: StaffMember | null, popedom: string): boolean {
  return !!user?.extend.popedomIds?.includes(popedom);
}
