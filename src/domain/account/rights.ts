import type { LoginUser } from './login-user';
import { PopedomCodes } from './popedom-codes';

/** With a list, the user needs every code in it; without a code, no right is needed. */
export function holdsPopedom(
  user: LoginUser | null,
  codes: string | readonly string[] | null | undefined,
): boolean {
  const needed = !codes ? [] : typeof codes === 'string' ? [codes] : codes;
  return needed.every((code) => user?.extend.popedomIds?.includes(code) ?? false);
}

/** The stations of the unit that the user logged in with. */
export function ownStationIds(user: LoginUser | null): string[] | null {
  return user?.stationId ? user.stationId.split(',') : null;
}

/**
 * The stations for which the user may use a module, or null without a right to it. A module without a list of its own
 * is open for all stations.
 */
export function moduleStationIds(
  user: LoginUser | null,
  moduleCode: string = PopedomCodes.StockBrowse.Vehicle,
): string[] | null {
  const { moduleIds, moduleStations, sysStations } = user?.extend ?? {};
  if (!moduleIds?.includes(moduleCode)) return null;
  const own = moduleStations?.[moduleCode];
  return own ? String(own).split(',') : (sysStations ?? []).map(({ stationId }) => String(stationId));
}
