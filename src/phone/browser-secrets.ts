import { removeFromBrowser } from './key-value-backends';

const prefix = 'Secret:';

/**
 * Secrets in a browser, which has no keychain: encrypted with a key that scripts can use but not read out. Pages
 * that came over plain http have no Web Crypto; there a secret lives only as long as its tab.
 */
export class BrowserSecrets {
  constructor() {
    // Opens the key early, since the database is slow and the first secret is needed soon.
    if (globalThis.crypto?.subtle) openKey().catch(() => undefined);
  }

  async get(key: string): Promise<string | null> {
    if (!globalThis.crypto?.subtle) return sessionStorage.getItem(prefix + key);
    const stored = localStorage.getItem(prefix + key);
    if (!stored) return null;
    const { iv, data } = JSON.parse(stored) as { iv: string; data: string };
    const plain = await crypto.subtle.decrypt(
      { name: 'AES-GCM', iv: toBytes(iv) },
      await openKey(),
      toBytes(data),
    );
    return new TextDecoder().decode(plain);
  }

  async set(key: string, secret: string): Promise<void> {
    if (!globalThis.crypto?.subtle) return sessionStorage.setItem(prefix + key, secret);
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const data = await crypto.subtle.encrypt(
      { name: 'AES-GCM', iv },
      await openKey(),
      new TextEncoder().encode(secret),
    );
    localStorage.setItem(
      prefix + key,
      JSON.stringify({ iv: toText(iv), data: toText(new Uint8Array(data)) }),
    );
  }

  async remove(key: string): Promise<void> {
    removeFromBrowser(prefix + key);
  }
}

let key: Promise<CryptoKey> | undefined;

function openKey(): Promise<CryptoKey> {
  key ??= readOrMakeKey().catch((failure) => {
    key = undefined;
    throw failure;
  });
  return key;
}

async function readOrMakeKey(): Promise<CryptoKey> {
  const database = await settle(
    Object.assign(indexedDB.open('secrets', 1), {
      onupgradeneeded(this: IDBOpenDBRequest) {
        this.result.createObjectStore('keys');
      },
    }),
  );
  const keys = (mode: IDBTransactionMode) => database.transaction('keys', mode).objectStore('keys');
  const stored = (await settle(keys('readonly').get('key'))) as CryptoKey | undefined;
  if (stored) return stored;
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  await settle(keys('readwrite').put(made, 'key'));
  return made;
}

function settle<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function toText(bytes: Uint8Array): string {
  // The bytes are converted one by one, since a long secret has too many for the arguments of a single call.
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}

function toBytes(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
}
