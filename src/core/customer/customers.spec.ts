/*
 * Checks that `mineByResult` gives a page even for a result group that the reply lacks, with a
 * fake `Api` that answers with the group `all` only.
 */
import { TestBed } from '@angular/core/testing';
import { Api } from '../server/api';
import { Reply } from '../server/reply';
import { Session } from '../session/session';
import { Customers } from './customers';

test('a group that the server leaves out is empty, and the other groups are shown', async () => {
  const post = async () => new Reply({ ret: 0, all: { data: [{ object_id: 'c1' }], totalSize: 1 } });
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { post } },
      { provide: Session, useValue: {} },
    ],
  });
  const groups = await TestBed.inject(Customers).mineByResult({ pageNo: 1 });
  expect(groups.get('all')).toEqual({ rows: [{ object_id: 'c1' }], total: 1 });
  // Spreading the missing group adds nothing, so the preset `data: []` remains and gives no rows.
  expect(groups.get('defeated')?.rows).toEqual([]);
});
