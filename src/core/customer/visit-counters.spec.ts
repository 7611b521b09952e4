/*
 * Checks `load` and `prepare` with a stubbed `toVisit`, the only stub that varies between the
 * tests. The other stubs deny the rights that types 7 and 8 need, so only types 1 to 6 are asked
 * for, and the owner stays the same, so stored counters remain visible.
 */
import { TestBed } from '@angular/core/testing';
import type { ListPage } from '../lists/list-page';
import { Api } from '../server/api';
import { Popedoms } from '../session/popedoms';
import { Session } from '../session/session';
import { Customers } from './customers';
import { VisitCounters } from './visit-counters';

type Ask = (type: number, condition: unknown, page?: object) => Promise<ListPage<object>>;

function makeCounters(toVisit: Ask): VisitCounters {
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { whenQuiet: async () => undefined } },
      { provide: Customers, useValue: { toVisit } },
      { provide: Popedoms, useValue: { isHasPopedom: () => false } },
      {
        provide: Session,
        useValue: { init: async () => undefined, owner: () => 'u1', watchLogin: () => () => undefined },
      },
    ],
  });
  return TestBed.inject(VisitCounters);
}

test('customers are loaded for counting only where the server gives no total', async () => {
  const toVisit = vi.fn<Ask>(async (type, _, page) => {
    if (type === 1) return { rows: [{}], total: 57_000 };
    // A page without a total forces a second request without paging, whose three rows are then
    // counted.
    return { rows: page ? [{}] : [{}, {}, {}] };
  });
  const counters = await makeCounters(toVisit).load();
  expect([counters[1].total, counters[2].total]).toEqual([57_000, 3]);
  expect(toVisit.mock.calls.filter(([type]) => type === 1)).toEqual([[1, {}, { pageNo: 1, pageSize: 1 }]]);
});

test('a counter without an answer doesn’t delay the others, and only it is asked for again', async () => {
  // Type 3 never settles, so `load` never does either; the test must not await it.
  const toVisit = vi.fn<Ask>((type) =>
    type === 3 ? new Promise(() => undefined) : Promise.resolve({ rows: [{}], total: type }),
  );
  const counters = makeCounters(toVisit);
  void counters.load();
  await vi.waitFor(() => expect(Object.keys(counters.counters())).toEqual(['1', '2', '4', '5', '6']));
  toVisit.mockClear();
  // Types 1 and 2 are skipped because they have counters, and the loop then waits at 3.
  void counters.prepare();
  await vi.waitFor(() => expect(toVisit.mock.calls.map(([type]) => type)).toEqual([3]));
});
