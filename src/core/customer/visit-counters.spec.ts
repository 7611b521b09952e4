import { TestBed } from '@angular/core/testing';
import type { ListPage } from '../lists/list-page';
import { Api } from '../server/api';
import { Popedoms } from '../session/popedoms';
import { Session } from '../session/session';
import { Customers } from './customers';
import { VisitCounters } from './visit-counters';

test('customers are fetched to be counted only where the server tells no number', async () => {
  const toVisit = vi.fn(async (type: number, _: unknown, page?: object): Promise<ListPage<object>> => {
    if (type === 1) return { rows: [{}], total: 57_000 };
    return { rows: page ? [{}] : [{}, {}, {}] };
  });
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: {} },
      { provide: Customers, useValue: { toVisit } },
      { provide: Popedoms, useValue: { isHasPopedom: () => false } },
      {
        provide: Session,
        useValue: { init: async () => undefined, owner: () => 'u1', watchLogin: () => () => undefined },
      },
    ],
  });
  const counters = await TestBed.inject(VisitCounters).load();
  expect([counters[1].total, counters[2].total]).toEqual([57_000, 3]);
  expect(toVisit.mock.calls.filter(([type]) => type === 1)).toEqual([[1, {}, { pageNo: 1, pageSize: 1 }]]);
});
