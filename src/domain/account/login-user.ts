import { isSameCompany, type CompanyServer } from '../company/company-server';
import { readRecord } from '../server/records';

/** What the login form sends: who, and for which unit of the company. */
export interface Account {
  userNo: string | null;
  password: string | null;
  /** Station ids of the unit, joined by ",". */
  stationId: string | null;
  departmentId: string | number | null;
  unitName?: string;
}

/** The data of the login reply. The server sends more columns than these, and all of them are stored. */
export interface UserExtend {
  userId: string;
  userName: string;
  departmentId?: string;
  departmentNo?: string;
  departmentName?: string;
  stationName?: string;
  avatarUrl?: string;
  popedomIds?: string[];
  moduleIds?: string[];
  moduleStations?: Record<string, string>;
  sysStations?: { stationId: string }[];
}

export interface LoginUser extends Account {
  userNo: string;
  password: string;
  companyServer: CompanyServer;
  extend: UserExtend;
}

/** The user number without blanks, which people type into it and the server doesn't accept. */
export function userNumberOf({ userNo }: Pick<Account, 'userNo'>): string {
  return (userNo ?? '').replace(/\s/g, '');
}

/**
 * The units of a user can't always be loaded before the login; the login's reply then names what is missing. A
 * stored record may hold numbers for texts, such as `{ stationId: 1, companyServer: { companyNo: 1 } }`.
 */
export function completeLogin(user: LoginUser): LoginUser {
  const extend = readRecord<UserExtend>(user.extend);
  return {
    ...readRecord<LoginUser>(user),
    companyServer: user.companyServer && readRecord(user.companyServer),
    extend,
    departmentId: user.departmentId ?? extend.departmentId ?? null,
    unitName: user.unitName || extend.stationName || extend.departmentName,
  };
}

/** The same person for the same unit and with the same rights, so that open pages can stay. */
export function isSameLogin(before: LoginUser | null, now: LoginUser): boolean {
  return (
    !!before && isSameCompany(before.companyServer, now.companyServer) && describe(before) === describe(now)
  );
}

function describe(user: LoginUser): string {
  const { popedomIds, moduleIds, moduleStations, sysStations } = user.extend;
  const rights: (readonly unknown[] | undefined)[] = [
    popedomIds,
    moduleIds,
    Object.entries(moduleStations ?? {}),
    sysStations?.map(({ stationId }) => stationId),
  ];
  return JSON.stringify([
    userNumberOf(user),
    String(user.stationId ?? ''),
    String(user.departmentId ?? ''),
    ...rights.map((list) => [list ?? []].flat().map(String).sort()),
  ]);
}
