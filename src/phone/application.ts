import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

/** The installed application as the phone sees it. */
@Injectable({ providedIn: 'root' })
export class Application {
  private readonly platform = inject(PhonePlatform);

  async getVersionCode(): Promise<string> {
    const { App } = await import('@capacitor/app');
    return (await App.getInfo()).build;
  }

  /** Does nothing in a browser, where a page can't close itself. */
  async exit(): Promise<void> {
    if (!this.platform.isNative) return;
    const { App } = await import('@capacitor/app');
    await App.exitApp();
  }

  /** Without a listener, Android handles the back key itself and doesn't tell the page. */
  async claimBackKey(): Promise<void> {
    if (this.platform.name !== 'android') return;
    const { App } = await import('@capacitor/app');
    await App.addListener('backButton', () => undefined);
  }

  async onResume(listener: () => void): Promise<void> {
    if (!this.platform.isNative) return;
    const { App } = await import('@capacitor/app');
    await App.addListener('resume', listener);
  }
}
