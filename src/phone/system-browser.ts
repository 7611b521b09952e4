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
    const { AppLauncher } = await import('@capacitor/app-launcher');
    await AppLauncher.openUrl({ url: address });
  }
}
