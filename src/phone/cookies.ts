import { inject, Injectable } from '@angular/core';
import { CapacitorCookies } from '@capacitor/core';
import { PhonePlatform } from './phone-platform';

/** The cookies of the phone's own HTTP service. Those of a browser are out of a page's reach. */
@Injectable({ providedIn: 'root' })
export class Cookies {
  private readonly platform = inject(PhonePlatform);

  async clear(): Promise<void> {
    if (this.platform.isNative) await CapacitorCookies.clearAllCookies();
  }
}
