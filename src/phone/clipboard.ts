/*
 * Copies text with the browser's clipboard API on the web and with Capacitor's plugin, loaded on
 * first use, on phones.
 */
import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

@Injectable({ providedIn: 'root' })
export class Clipboard {
  private readonly platform = inject(PhonePlatform);

  async copy(text: string): Promise<void> {
    if (!this.platform.isNative) return navigator.clipboard.writeText(text);
    const { Clipboard } = await import('@capacitor/clipboard');
    await Clipboard.write({ string: text });
  }
}
