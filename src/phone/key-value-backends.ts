/*
 * Gives callers one asynchronous way to keep texts by key, whatever storage lies beneath.
 * openKeyValueBackend picks the storage; on a phone it tries two plugins in turn and otherwise
 * falls back to the browser's localStorage. Plugins are imported only once chosen, and the SQLite
 * database is opened and its table created before the backend is handed out.
 */
import { Capacitor } from '@capacitor/core';

/** A place that keeps texts under keys. */
export interface KeyValueBackend {
  readonly name: 'Preferences' | 'SQLite' | 'LocalStorage';
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
  clear(): Promise<void>;
}

/** Opens the first storage that this device offers. */
export async function openKeyValueBackend(): Promise<KeyValueBackend> {
  if (Capacitor.isNativePlatform()) {
    // The order matters: with both plugins present, swapping these lines would look for existing
    // texts in the other storage.
    if (Capacitor.isPluginAvailable('Preferences')) return openPreferences();
    if (Capacitor.isPluginAvailable('CapacitorSQLite')) return openSqlite();
  }
  return webStorage;
}

async function openPreferences(): Promise<KeyValueBackend> {
  const { Preferences } = await import('@capacitor/preferences');
  return {
    name: 'Preferences',
    get: async (key) => (await Preferences.get({ key })).value,
    set: (key, value) => Preferences.set({ key, value }),
    remove: (key) => Preferences.remove({ key }),
    clear: () => Preferences.clear(),
  };
}

async function openSqlite(): Promise<KeyValueBackend> {
  const { CapacitorSQLite, SQLiteConnection } = await import('@capacitor-community/sqlite');
  const database = await new SQLiteConnection(CapacitorSQLite).createConnection(
    'storage_default',
    false,
    'no-encryption',
    1,
    false,
  );
  await database.open();
  await database.execute(
    'CREATE TABLE IF NOT EXISTS storage_default(key TEXT, value TEXT, PRIMARY KEY(key))',
  );
  return {
    name: 'SQLite',
    get: async (key) => {
      const { values } = await database.query('SELECT value FROM storage_default WHERE key = ?', [key]);
      // A missing row gives null, as localStorage does, while a stored empty text stays ''.
      return values?.[0]?.value ?? null;
    },
    set: async (key, text) => {
      // Since key is the primary key, setting 'a' to '1' and then '2' leaves one row, holding '2'.
      await database.run('INSERT OR REPLACE INTO storage_default (key, value) values (?, ?)', [key, text]);
    },
    remove: async (key) => {
      await database.run('DELETE FROM storage_default WHERE key = ?', [key]);
    },
    clear: async () => {
      await database.run('DELETE FROM storage_default');
    },
  };
}

/** A browser that denies its storage holds nothing that could be removed. */
export function removeFromBrowser(key: string): void {
  // Merely reading localStorage can throw where storage is denied, so the access itself must stay
  // inside the try.
  try {
    localStorage.removeItem(key);
    sessionStorage.removeItem(key);
  } catch {
    // Denied.
  }
}

/**
 * The async wrappers turn a synchronous throw, such as a full storage on set, into a rejected
 * promise.
 */
const webStorage: KeyValueBackend = {
  name: 'LocalStorage',
  get: async (key) => localStorage.getItem(key),
  set: async (key, text) => localStorage.setItem(key, text),
  remove: async (key) => removeFromBrowser(key),
  clear: async () => localStorage.clear(),
};
