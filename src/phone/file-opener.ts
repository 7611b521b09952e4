import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';
import { SystemBrowser } from './system-browser';

/** Shows a file of the phone with whatever application the phone has for its type. */
@Injectable({ providedIn: 'root' })
export class FileOpener {
  private readonly platform = inject(PhonePlatform);
  private readonly browser = inject(SystemBrowser);

  async open(path: string, type: string | null): Promise<void> {
    if (!this.platform.isNative) return this.browser.open(path);
    const { FileOpener } = await import('@capacitor-community/file-opener');
    await FileOpener.open({ filePath: path, contentType: type ?? undefined });
  }
}
