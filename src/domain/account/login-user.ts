import type { CompanyServer } from '../company/company-server';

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
