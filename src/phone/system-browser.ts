import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

/** Opens addresses outside the application. */
@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  private readonly platform = inject(PhonePlatform);

  async open(address: string): Promise<void> {
    if (!this.platform.isNative) {
      window.open(address, '_blank');
      return;
    }
    const { Browser } = await import('@capacitor/browser');
    await Browser.open({ url: address });
  }
}
