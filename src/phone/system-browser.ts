import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

/** Opens addresses outside the application. */
@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  private readonly platform = inject(PhonePlatform);

  /** Whether some application of the phone answers to this address or, on Android, has this package name. */
  async canOpen(address: string): Promise<boolean> {
    if (!this.platform.isNative) return false;
    const { AppLauncher } = await import('@capacitor/app-launcher');
    return (await AppLauncher.canOpenUrl({ url: address })).value;
  }

  async open(address: string): Promise<void> {
    if (!this.platform.isNative) {
      window.open(address, '_blank');
      return;
    }
    const { AppLauncher } = await import('@capacitor/app-launcher');
    const { completed } = await AppLauncher.openUrl({ url: address });
    if (!completed) throw '手机上没有可以打开它的应用';
  }
}
