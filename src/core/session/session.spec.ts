/*
 * Checks whom `Session` takes over from stored records, and what a logout leaves behind. The real
 * `Auth` runs beneath it, so the tests write the records that it reads into `localStorage`, while
 * a map replaces the keychain.
 */
import { TestBed } from '@angular/core/testing';
import type { LoginUser } from '@app/domain/account/login-user';
import { SecureStorage } from '@app/phone/secure-storage';
import { ApiSignal } from '../server/api-signal';
import { Auth } from './auth';
import { Session } from './session';

const north = { companyName: '北方', companyNo: '1', serverUrl: 'http://north' };
const south = { companyName: '南方', companyNo: '2', serverUrl: 'http://south' };
const user = {
  userNo: '1001',
  stationId: '1',
  departmentId: '7',
  companyServer: north,
  extend: { userId: 'u' },
};

beforeEach(() => {
  localStorage.clear();
  const secrets = new Map<string, string>();
  const keychain = {
    get: async (key: string) => secrets.get(key) ?? null,
    set: async (key: string, secret: string) => void secrets.set(key, secret),
    remove: async (key: string) => void secrets.delete(key),
  };
  TestBed.configureTestingModule({ providers: [{ provide: SecureStorage, useValue: keychain }] });
});

// The server sends a single station and the company's number as numbers.
const asSent = { ...user, password: 'secret', stationId: 1, companyServer: { ...north, companyNo: 1 } };

// Each row gives the stored user, the company stored beside him, and the user and company number
// expected. A usable user brings his own company, 1, which wins over the stored 2; otherwise 2
// remains.
test.each([
  ['a user with a password inside', { ...user, password: 'secret' }, south, '1001', '1'],
  ['a user as a server sent it', asSent, south, '1001', '1'],
  ['a user without a password', user, south, null, '2'],
  ['a user of no company', { ...user, password: 'secret', companyServer: undefined }, south, null, '2'],
  ['a user without the data of a login', { ...user, password: 'secret', extend: null }, south, null, '2'],
  ['something unreadable', 'text', null, null, undefined],
])('who is logged in, and where, after storing %s', async (_, stored, current, userNo, companyNo) => {
  localStorage.setItem('Api:LoginUser', JSON.stringify(stored));
  if (current) localStorage.setItem('Auth:currentCompany', JSON.stringify(current));
  const session = TestBed.inject(Session);
  // A rejection becomes the result, so that one test can check both outcomes.
  const found = await session.init().catch((failure) => failure);
  expect(found.userNo ?? null).toBe(userNo);
  if (userNo) expect(found.stationId).toBe('1');
  else expect(found).toBe(ApiSignal.NEED_LOGIN);
  expect(session.companyServer()?.companyNo).toBe(companyNo);
  // Reading moves the password to the keychain, even if the user then turns out to be unusable.
  expect(localStorage.getItem('Api:LoginUser')).not.toContain('secret');
});

test('a logout forgets the user, but not the company', async () => {
  const session = TestBed.inject(Session);
  await session.enter({ ...user, password: 'secret' } as LoginUser);
  await session.leave();
  expect(session.companyServer()).toEqual(north);
  expect(session.user()).toBeNull();
  // Asks the storage too, since `user()` shows only the memory, and a record left there would log
  // him in at the next start.
  expect(await TestBed.inject(Auth).getCurrentUser()).toBeNull();
});
