/*
 * Keeps secrets by key and hands each call to one of two stores with the same three methods. The
 * choice is made once, when the service is created, so every later call reaches the same store.
 */
import { inject, Injectable } from '@angular/core';
import { BrowserSecrets } from './browser-secrets';
import { PhonePlatform } from './phone-platform';

/** Keeps passwords and other secrets: in the phone's keychain, or encrypted in a browser. */
@Injectable({ providedIn: 'root' })
export class SecureStorage {
  private readonly secrets = inject(PhonePlatform).isNative ? new PhoneSecrets() : new BrowserSecrets();

  get(key: string): Promise<string | null> {
    return this.secrets.get(key);
  }

  set(key: string, secret: string): Promise<void> {
    return this.secrets.set(key, secret);
  }

  remove(key: string): Promise<void> {
    return this.secrets.remove(key);
  }
}

/**
 * The plugin's export is also called SecureStorage; importing it inside each method keeps the
 * names apart and loads the plugin only when used.
 */
class PhoneSecrets {
  async get(key: string): Promise<string | null> {
    const { SecureStorage } = await import('@aparajita/capacitor-secure-storage');
    return SecureStorage.getItem(key);
  }

  async set(key: string, secret: string): Promise<void> {
    const { SecureStorage } = await import('@aparajita/capacitor-secure-storage');
    await SecureStorage.setItem(key, secret);
  }

  async remove(key: string): Promise<void> {
    const { SecureStorage } = await import('@aparajita/capacitor-secure-storage');
    await SecureStorage.removeItem(key);
  }
}
