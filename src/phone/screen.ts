import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

/** Status bar, keyboard and splash screen. A browser has none of them. */
@Injectable({ providedIn: 'root' })
export class Screen {
  private readonly platform = inject(PhonePlatform);

  async prepare(): Promise<void> {
    if (!this.platform.isNative) return;
    if (this.platform.name === 'ios') {
      await this.setStatusBarText('light');
      const { Keyboard } = await import('@capacitor/keyboard');
      await Keyboard.setAccessoryBarVisible({ isVisible: true });
    } else {
      const { StatusBar, Style } = await import('@capacitor/status-bar');
      await StatusBar.setStyle({ style: Style.Dark });
      await StatusBar.setBackgroundColor({ color: '#000000' });
    }
  }

  /** For pages that reach up to the phone's edge. Android's bar is black whatever lies beneath. */
  async setStatusBarText(colour: 'light' | 'dark'): Promise<void> {
    if (this.platform.name !== 'ios') return;
    const { StatusBar, Style } = await import('@capacitor/status-bar');
    // The style names the background, not the text.
    await StatusBar.setStyle({ style: colour === 'light' ? Style.Dark : Style.Light });
  }

  async hideSplash(): Promise<void> {
    if (!this.platform.isNative) return;
    const { SplashScreen } = await import('@capacitor/splash-screen');
    await SplashScreen.hide();
  }
}
