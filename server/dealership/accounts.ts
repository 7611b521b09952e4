import type { UserExtend } from '../../src/domain/account/login-user';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { findStaff, type Company, type StaffMember } from './company';
import { isAdmitted } from './devices';
import { Refusal, type Call, type Endpoint } from './endpoint';

/** Finds the user who sends a request: by the headers, or by the session cookie if the headers name no user. */
export function findCaller(
  company: Company,
  headers: Headers,
  sessionId: string | undefined,
): StaffMember | null {
  const userNo = headers.get('userNo');
  if (!userNo) return company.sessions.get(sessionId ?? '') ?? null;
  const member = readHeader(userNo, (value) => findStaff(company, value));
  return (
    (member && readHeader(headers.get('password') ?? '', (value) => value === member.password) && member) ||
    null
  );
}

/** Clients percent-encode what a header can't carry, so a value is tried as it came and then decoded. */
function readHeader<Result>(value: string, accept: (value: string) => Result): Result {
  const result = accept(value);
  if (result || !value.includes('%')) return result;
  try {
    return accept(decodeURIComponent(value));
  } catch {
    return result;
  }
}

/**
 * The stations for which the user has logged in, without those that don't belong to his units. If the login names none,
 * these are all stations of his units.
 */
export function loginStations({ headers, user }: Pick<Call, 'headers' | 'user'>): string[] {
  const { major, secondary = [] } = user!.units;
  const own = [major, ...secondary].flatMap((unit) => unit?.station_id.split(',') ?? []);
  const named = (headers.get('stationId') ?? '').split(',');
  const meant = own.filter((id) => named.includes(id));
  return [...new Set(named.some((id) => id) ? meant : own)];
}

/** The stations that a report covers: one of the login's stations, or all of them. */
export function coveredStations(call: Pick<Call, 'headers' | 'user'>, stationId: string | null): string[] {
  const own = loginStations(call);
  if (!stationId) return own;
  if (!own.includes(stationId)) throw new Refusal('您没有查看此站点的权限');
  return [stationId];
}

export const accountEndpoints: Endpoint[] = [
  {
    path: ApiEndpoints.User.QueryDepartments,
    isOpen: true,
    answer: ({ company, params }) => findStaff(company, params.get('userNo'))?.units ?? {},
  },
  { path: ApiEndpoints.User.Login, isOpen: true, answer: logIn },
  {
    path: ApiEndpoints.OA.RegisterJPushId,
    answer: ({ company, params, headers, user }) => {
      const id = headers.get('jpushId');
      if (!id || !user) return;
      if (params.get('subscribed') === 'true') company.subscriptions.set(id, user.userNo);
      else if (company.subscriptions.get(id) === user.userNo) company.subscriptions.delete(id);
    },
  },
];

/** Only the sent form counts here, and not the user whom the phone's headers may still name. */
function logIn({ company, params, startSession }: Call): UserExtend {
  if (!isAdmitted(company, params.get('token'))) throw new Refusal('此手机尚未通过认证，请联系管理员');
  const member = findStaff(company, params.get('userNo')?.trim() ?? null);
  if (!member || member.password !== params.get('password')) throw new Refusal('用户名或密码错误');
  const unit = chosenUnit(member, params);
  const department = company.departments.find((other) => other.unit_id === String(unit.department_id));
  startSession(member);
  return {
    ...member.extend,
    departmentId: department?.unit_id,
    departmentName: department?.unit_name,
    stationName: unit.unit_name,
  };
}

/** The first of the user's units that fits the chosen station and department. His main unit stands first. */
function chosenUnit({ units }: StaffMember, params: URLSearchParams) {
  const isMeant = (name: string, id: string | number) =>
    ['', 'null', String(id)].includes(params.get(name) ?? '');
  const unit = [units.major, ...(units.secondary ?? [])].find(
    (unit) => unit && isMeant('departmentId', unit.department_id) && isMeant('stationId', unit.station_id),
  );
  if (!unit) throw new Refusal('您不属于所选单位，请重新选择');
  return unit;
}
