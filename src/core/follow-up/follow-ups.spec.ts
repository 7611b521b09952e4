/*
 * Runs the saving of a lead's plan against a stubbed server that loses the first answer. The
 * second save must send again although an equal older plan exists.
 */
import { TestBed } from '@angular/core/testing';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Api } from '../server/api';
import { Reply } from '../server/reply';
import { TransportFailure } from '../server/transport';
import { FollowUps } from './follow-ups';

test('an older plan of a lead isn’t taken for one whose answer was lost', async () => {
  const schedule: object[] = [];
  const plan = { visitorNo: 'v1', lead: {}, customerId: 'c1', planBackTime: '2026-12-24' };
  const send = vi
    .fn(async () => new Reply({ data: {} }))
    .mockRejectedValueOnce(new TransportFailure('连接中断'));
  const api = {
    post: async (path: string) => (path === ApiEndpoints.Crm.AddClueBack ? send() : { data: schedule }),
    get: async () => ({ data: [{ ...plan, backId: 'older' }] }),
  };
  TestBed.configureTestingModule({ providers: [{ provide: Api, useValue: api }] });
  const form = TestBed.inject(FollowUps).newLeadPlan();
  await expect(form.save(plan)).rejects.toThrow();
  // It passes the filter by customer, but its id differs from 'older', so the lead's equal plan
  // isn't accepted as the lost one.
  schedule.push({ back_id: 'for another lead', object_id: 'c1' });
  await form.save(plan);
  expect(send).toHaveBeenCalledTimes(2);
});
