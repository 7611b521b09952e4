import { TestBed } from '@angular/core/testing';
import { Api } from '../server/api';
import { Session } from '../session/session';
import { KeyValueStorage } from '../storage/key-value-storage';
import { StaffDirectory } from './staff-directory';

test('a reply without data isn’t taken for the end of the directory', async () => {
  const setItem = vi.fn(async () => undefined);
  const pages: object[] = [{ data: [{ user_id: 'u1' }] }, {}, { data: [{ user_id: 'u1' }] }, { data: [] }];
  const session = {
    owner: () => '1001',
    init: async () => ({ companyServer: {} }),
    companyServer: () => null,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: { forThisLogin: () => ({ get: async () => pages.shift() }) } },
      { provide: Session, useValue: session },
      { provide: KeyValueStorage, useValue: { getRecord: async () => undefined, setItem } },
    ],
  });
  const directory = TestBed.inject(StaffDirectory);
  await expect(directory.find()).rejects.toThrow();
  expect(setItem).not.toHaveBeenCalled();
  expect(await directory.find()).toHaveLength(1);
});
