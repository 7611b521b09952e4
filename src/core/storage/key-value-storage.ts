import { Injectable, signal } from '@angular/core';
import { readRows } from '@app/domain/server/records';
import { openKeyValueBackend, type KeyValueBackend } from '@app/phone/key-value-backends';

export type StorageBackendName = KeyValueBackend['name'] | 'Unknown';

/** The application's only local store: JSON values under text keys. */
@Injectable({ providedIn: 'root' })
export class KeyValueStorage {
  private readonly name = signal<StorageBackendName>('Unknown');
  private backend?: Promise<KeyValueBackend>;

  readonly backendName = this.name.asReadonly();

  /** Chooses where values are kept, once. Every operation waits for the choice. */
  initDb(): Promise<KeyValueBackend> {
    this.backend ??= openKeyValueBackend().then((backend) => {
      this.name.set(backend.name);
      return backend;
    });
    return this.backend;
  }

  setItem<T>(key: string, value: T): Promise<T> {
    if (value === undefined) throw new Error('Set undefined to Storage');
    const text = JSON.stringify(value);
    return this.initDb()
      .then((backend) => backend.set(key, text))
      .then(
        () => value,
        () => Promise.reject('手机存储空间不足，未能保存'),
      );
  }

  /** Rejects with null when there is no such value, or none that can be read. */
  async getItem<T>(key: string): Promise<T> {
    const text = await this.initDb()
      .then((backend) => backend.get(key))
      .catch(() => null);
    if (!text) return Promise.reject(null);
    try {
      return JSON.parse(text) as T;
    } catch {
      return Promise.reject(null);
    }
  }

  /** Gives a record that came from a server, read with the same care as a new reply. Null if there is none. */
  async getRecord<T>(key: string): Promise<T | null> {
    return readRows<T>([await this.getItem(key).catch(() => null)])[0] ?? null;
  }

  remove(key: string): Promise<void> {
    return this.initDb().then((backend) => backend.remove(key));
  }

  clear(): Promise<void> {
    return this.initDb().then((backend) => backend.clear());
  }
}
