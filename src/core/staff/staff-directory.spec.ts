/*
 * Runs the directory against a scripted server to show that a reply without content makes the
 * whole load fail, so that an incomplete list is neither returned nor stored.
 */
import { TestBed } from '@angular/core/testing';
import { Api } from '../server/api';
import { Reply } from '../server/reply';
import { Session } from '../session/session';
import { KeyValueStorage } from '../storage/key-value-storage';
import { StaffDirectory } from './staff-directory';

test('an empty answer isn’t taken for the end of the directory', async () => {
  const setItem = vi.fn(async () => undefined);
  // The first `find` uses up two answers, a row and then null. The second starts again with an
  // empty list and takes the other two, so the length is 1.
  const pages = [{ data: [{ user_id: 'u1' }] }, null, { data: [{ user_id: 'u1' }] }, { data: [] }];
  const session = {
    owner: () => '1001',
    init: async () => ({ companyServer: {} }),
    companyServer: () => null,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { forThisLogin: () => ({ get: async () => new Reply(pages.shift()!) }) } },
      { provide: Session, useValue: session },
      { provide: KeyValueStorage, useValue: { getRecord: async () => undefined, setItem } },
    ],
  });
  const directory = TestBed.inject(StaffDirectory);
  await expect(directory.find()).rejects.toThrow();
  expect(setItem).not.toHaveBeenCalled();
  expect(await directory.find()).toHaveLength(1);
});
