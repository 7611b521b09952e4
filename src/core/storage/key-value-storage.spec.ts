import { TestBed } from '@angular/core/testing';
import { KeyValueStorage } from './key-value-storage';

test('values come back as they were, missing and unreadable ones as null', async () => {
  const storage = TestBed.inject(KeyValueStorage);
  for (const value of [null, false, 0, '', { list: [1, '二'] }]) {
    await storage.setItem('value', value);
    expect(await storage.getItem('value')).toEqual(value);
  }
  localStorage.setItem('broken', '{"half":');
  await expect(storage.getItem('broken')).rejects.toBeNull();
  await expect(storage.getItem('missing')).rejects.toBeNull();
  expect(() => storage.setItem('value', undefined)).toThrow('Set undefined to Storage');
});

test('a full storage is reported as full', async () => {
  const write = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  await expect(TestBed.inject(KeyValueStorage).setItem('value', 1)).rejects.toContain('手机存储空间不足');
  write.mockRestore();
});
