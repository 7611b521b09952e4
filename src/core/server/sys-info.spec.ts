/*
 * Checks when SysInfo asks the server again and when it answers from memory. The fake Api hands
 * out a fixed list of replies in order, so each expected value also shows how many requests were
 * made before it.
 */
import { computed, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Session } from '../session/session';
import { Api } from './api';
import { SysInfo } from './sys-info';

test('each login asks once, and again after a failure or a reply without data', async () => {
  const companyServer = signal({ companyNo: '1' });
  const replies: unknown[] = [{ data: [{ stationId: '1' }] }, { data: [] }, 'offline', {}, { data: [{}] }];
  const get = vi.fn(async () => {
    const reply = replies.shift();
    return typeof reply === 'string' ? Promise.reject(reply) : reply;
  });
  // The owner follows the company number, so setting another company acts as a new login with its
  // own cache entry.
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { get } },
      { provide: Session, useValue: { companyServer, owner: computed(() => companyServer().companyNo) } },
    ],
  });
  const sysInfo = TestBed.inject(SysInfo);

  const [first, second] = await Promise.all([sysInfo.getStations(), sysInfo.getStations()]);
  // Changing one caller's list must not reach the other's or the remembered one.
  first.push({ stationId: 'own', stationName: '' });
  expect(second).toEqual([{ stationId: '1' }]);
  expect(await sysInfo.getStations()).toEqual(second);
  expect(get).toHaveBeenCalledTimes(1);

  companyServer.set({ companyNo: '2' });
  expect([await sysInfo.getStations(), await sysInfo.getStations()]).toEqual([[], []]);
  expect(get).toHaveBeenCalledTimes(2);

  companyServer.set({ companyNo: '3' });
  await expect(sysInfo.getStations()).rejects.toBe('offline');
  // This empty list is the fallback for the reply `{}`, which isn't remembered, so the next call
  // gets `[{}]`.
  expect(await sysInfo.getStations()).toEqual([]);
  expect(await sysInfo.getStations()).toEqual([{}]);
});
