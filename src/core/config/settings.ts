import { inject, Injectable } from '@angular/core';
import { mergeSettings } from '@app/domain/settings/merge-settings';
import { SettingDefaults } from '@app/domain/settings/setting-keys';
import { KeyValueStorage } from '../storage/key-value-storage';

const SETTINGS_KEY = 'SETTING:';

/** The user's own settings. They belong to the phone, whoever logs in on it. */
@Injectable({ providedIn: 'root' })
export class Settings {
  private readonly storage = inject(KeyValueStorage);

  set<Value>(key: string, value: Value): Promise<Value> {
    return this.storage.setItem(SETTINGS_KEY + key, value);
  }

  get<Value>(key: string): Promise<Value> {
    return this.storage.getItem<Value>(SETTINGS_KEY + key).catch(() => defaultOf<Value>(key));
  }

  /** The stored value, completed with what the defaults have gained since it was stored. */
  async getWithMerge<Value>(key: string, matchField = 'key'): Promise<Value> {
    const defaults = await defaultOf<Value>(key);
    try {
      return mergeSettings(await this.storage.getItem<Value>(SETTINGS_KEY + key), defaults, matchField);
    } catch {
      return defaults;
    }
  }
}

/** A copy each time: pages change what they are given. */
async function defaultOf<Value>(key: string): Promise<Value> {
  if (!(key in SettingDefaults)) return Promise.reject('没有找到设置:' + key);
  return structuredClone(SettingDefaults[key]) as Value;
}
