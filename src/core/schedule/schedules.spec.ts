/*
 * Checks that a plan is sent again after a lost connection when the only plans to be found are
 * others.
 */
import { TestBed } from '@angular/core/testing';
import { Api } from '../server/api';
import { TransportFailure } from '../server/transport';
import { Schedules } from './schedules';

test('an older plan of a lead isn’t taken for one whose answer was lost', async () => {
  const schedule: object[] = [];
  const post = async () => ({ ret: 0, data: schedule });
  TestBed.configureTestingModule({ providers: [{ provide: Api, useValue: { post } }] });
  const plan = { customerId: 'c1', planBackTime: '2026-12-24' };
  // Fails on the first call only; the second save gets the plan back.
  const send = vi.fn(async () => plan).mockRejectedValueOnce(new TransportFailure('连接服务器出现问题'));
  const older = { ...plan, backId: 'older' };
  const form = TestBed.inject(Schedules).newPlan(send, async () => [older]);
  await expect(form.save(plan)).rejects.toThrow();
  // Same customer but another lead, so it mustn't pass for the lost plan.
  schedule.push({ back_id: 'for another lead', object_id: 'c1' });
  await form.save(plan);
  expect(send).toHaveBeenCalledTimes(2);
});
