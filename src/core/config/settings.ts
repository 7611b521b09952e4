import { inject, Injectable } from '@angular/core';
import { mergeSettings } from './merge-settings';
import { SettingDefaults } from './setting-keys';
import { KeyValueStorage } from '../storage/key-value-storage';

const SETTINGS_KEY = 'SETTING:';

/** The user's own settings. They belong to the phone, whoever logs in on it. */
@Injectable({ providedIn: 'root' })
export class Settings {
  private readonly storage = inject(KeyValueStorage);

  set<Value>(key: string, value: Value): Promise<Value> {
    return this.storage.setItem(SETTINGS_KEY + key, value);
  }

  async get<Value>(key: string): Promise<Value> {
    const stored = await this.storage.getItem<Value>(SETTINGS_KEY + key).catch(() => undefined);
    return stored !== undefined && fits(stored, SettingDefaults[key]) ? stored : defaultOf<Value>(key);
  }

  /** The stored value, completed with what the defaults contain now and didn't when it was stored. */
  async getWithMerge<Value>(key: string, matchField = 'key'): Promise<Value> {
    return mergeSettings(await this.get<Value>(key), await defaultOf<Value>(key), matchField);
  }
}

/** Whether a stored value has the same type as the default, as pages expect. */
function fits(stored: unknown, byDefault: unknown): boolean {
  if (byDefault === undefined) return true;
  if (!Array.isArray(byDefault)) return typeof stored === typeof byDefault && stored !== null;
  return Array.isArray(stored) && stored.every((element) => fits(element, byDefault[0]));
}

/** Gives a copy each time, since pages change the value. */
async function defaultOf<Value>(key: string): Promise<Value> {
  if (!(key in SettingDefaults)) return Promise.reject('没有找到设置:' + key);
  return structuredClone(SettingDefaults[key]) as Value;
}
