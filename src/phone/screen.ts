import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

/** Status bar, keyboard and splash screen. A browser has none of them. */
@Injectable({ providedIn: 'root' })
export class Screen {
  private readonly platform = inject(PhonePlatform);

  async prepare(): Promise<void> {
    if (!this.platform.isNative) return;
    const { StatusBar } = await import('@capacitor/status-bar');
    if (this.platform.name === 'android') await StatusBar.setBackgroundColor({ color: '#000000' });
    await this.setStatusBarText('light');
    if (this.platform.name === 'ios') {
      const { Keyboard } = await import('@capacitor/keyboard');
      await Keyboard.setAccessoryBarVisible({ isVisible: true });
    }
  }

  /** Pages that are light up to the phone's upper edge need dark text. */
  async setStatusBarText(colour: 'light' | 'dark'): Promise<void> {
    if (!this.platform.isNative) return;
    const { StatusBar, Style } = await import('@capacitor/status-bar');
    const isDark = colour === 'dark' && !(await this.hasBlackBar());
    // The style names the background, not the text.
    await StatusBar.setStyle({ style: isDark ? Style.Light : Style.Dark });
  }

  /** Before Android 15 the bar is a black strip of its own; since then pages reach beneath it, as on iOS. */
  private async hasBlackBar(): Promise<boolean> {
    const { Device } = await import('@capacitor/device');
    const { androidSDKVersion } = await Device.getInfo();
    return !!androidSDKVersion && androidSDKVersion < 35;
  }

  async hideSplash(): Promise<void> {
    if (!this.platform.isNative) return;
    const { SplashScreen } = await import('@capacitor/splash-screen');
    await SplashScreen.hide();
  }
}
