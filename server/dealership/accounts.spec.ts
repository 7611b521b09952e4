/*
 * Checks that a login covers the stations its header names among the user's own, and all of his
 * own, here 1 and 12, when the header is missing.
 */
import { expect, test } from 'vitest';
import { seedCompanies } from '../seed/companies';
import { loginStations } from './accounts';

test.each([
  ['those that it names', '12', ['12']],
  ['no station beyond his units', '12,3', ['12']],
  ['all of his if it names none', undefined, ['1', '12']],
])('a login is for the stations of the user: %s', (_, stationId, stations) => {
  const [{ staff }] = seedCompanies(['http://north', 'http://south']);
  const headers = new Headers(stationId ? { stationId } : {});
  expect(loginStations({ headers, user: staff[0] })).toEqual(stations);
});
