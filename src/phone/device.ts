import { inject, Injectable } from '@angular/core';
import { randomId } from '@app/domain/text/random-id';
import { PhonePlatform } from './phone-platform';

export interface DeviceInfo {
  /** What a dealership server knows this phone by. */
  id: string;
  model: string;
  platform: string;
}

const browserIdKey = 'Device:id';

@Injectable({ providedIn: 'root' })
export class Device {
  private readonly platform = inject(PhonePlatform);
  private info?: Promise<DeviceInfo>;

  getInfo(): Promise<DeviceInfo> {
    this.info ??= this.platform.isNative ? this.readPhone() : Promise.resolve(this.readBrowser());
    return this.info;
  }

  private async readPhone(): Promise<DeviceInfo> {
    const { Device } = await import('@capacitor/device');
    const [{ identifier }, { model, platform }] = await Promise.all([Device.getId(), Device.getInfo()]);
    return { id: identifier, model, platform };
  }

  /**
   * A random id instead of a fingerprint: two equal devices have the same fingerprint, and admitting one would
   * admit both.
   */
  private readBrowser(): DeviceInfo {
    let id = 'h5-' + randomId();
    try {
      id = localStorage.getItem(browserIdKey) ?? id;
      localStorage.setItem(browserIdKey, id);
    } catch {
      // A browser without storage is a new phone each time.
    }
    return { id, model: 'web', platform: 'web' };
  }
}
