import { isSameCompany, type CompanyServer } from '../company/company-server';

/** What the login form sends: who, and for which unit of the company. */
export interface Account {
  userNo: string | null;
  password: string | null;
  /** Station ids of the unit, joined by ",". */
  stationId: string | null;
  departmentId: string | number | null;
  unitName?: string;
}

/** The data of the login reply. The server sends more than is named here, and all of it is kept. */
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

/** The same person for the same unit and with the same rights: whatever lies on the screen still holds. */
export function isSameLogin(before: LoginUser | null, now: LoginUser): boolean {
  if (!before || !isSameCompany(before.companyServer, now.companyServer)) return false;
  const described = ({ userNo, stationId, departmentId, extend }: LoginUser) => {
    const { popedomIds = [], moduleIds = [], moduleStations = {} } = extend ?? {};
    const rights = [...(popedomIds ?? []), '/', ...(moduleIds ?? [])].map(String).sort();
    return JSON.stringify([userNo, String(stationId), String(departmentId), rights, moduleStations]);
  };
  return described(before) === described(now);
}
