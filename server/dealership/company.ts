import type { UserExtend } from '../../src/domain/account/login-user';
import type { UserUnits } from '../../src/domain/account/login-units';
import type { CompanyServer } from '../../src/domain/company/company-server';
import type { DeviceApplication } from '../../src/domain/company/device-application';
import type { DepartmentRecord, StationRecord } from '../../src/domain/company/organisation';
import type { AvatarStorage } from '../avatars';
import type { ApprovalDocument } from './approval-store';
import type { OfficeDocument } from './office-documents';
import type { PaymentRequest } from './payment-requests';
import { Refusal } from './endpoint';
import type { Row, Tables } from './tables';

/** A member of staff who may log in, with the units that a login may be for. */
export interface StaffMember {
  userNo: string;
  password: string;
  extend: UserExtend;
  units: UserUnits;
}

export interface StoredFile {
  name: string;
  type: string;
  bytes: Uint8Array<ArrayBuffer>;
  modified: string;
}

/** All that one company's server keeps. It lives in memory and begins anew from the seed. */
export interface Company {
  record: CompanyServer;
  stations: StationRecord[];
  departments: DepartmentRecord[];
  staff: StaffMember[];
  /** Phones by their key: null once admitted, before that what they applied with. */
  devices: Map<string, DeviceApplication | null>;
  /** For development: no phone needs to be admitted. */
  admitsAll: boolean;
  /** Users by the id in their session cookie. */
  sessions: Map<string, StaffMember>;
  /** Users by the push registration id of their phone: an id belongs to its last user only. */
  subscriptions: Map<string, string>;
  files: Map<string, StoredFile>;
  tables: Tables;
  /** Whatever was submitted, of every kind. */
  approvals: ApprovalDocument[];
  /** Who decides on a kind, given by its module id: users by their ids, one after the other. */
  approvers: Map<number, string[]>;
  officeDocuments: OfficeDocument[];
  paymentRequests: PaymentRequest[];
  /** By contract, what was saved last: the same again is a retry. */
  lastSaves: Map<string, { jsonData: string; isNew: boolean }>;
  avatars: AvatarStorage;
}

export function findStaff(company: Company, userNo: string | null): StaffMember | undefined {
  return company.staff.find((member) => member.userNo === userNo);
}

export function findCustomer({ tables }: Company, id: unknown): Row {
  const customer = tables.interested_customers.find((row) => row['object_id'] === id);
  if (!customer) throw new Refusal('客户不存在，请刷新后重试');
  return customer;
}

/** Whether somebody holds the permission code. */
export function isAllowed(user: StaffMember | null, popedom: string): boolean {
  return !!user?.extend.popedomIds?.includes(popedom);
}
