import { inject, Injectable } from '@angular/core';
import { toShownName } from '@app/domain/files/stored-names';
import { PhonePlatform } from './phone-platform';

/** What a browser's window may show. A page or a drawing could run scripts there as this application. */
const shownTypes = /^(image\/(png|jpeg|gif|bmp|webp)|application\/pdf)$/;

/** Shows a file with whatever application the phone has for its type. */
@Injectable({ providedIn: 'root' })
export class FileOpener {
  private readonly platform = inject(PhonePlatform);

  async open(path: string, type: string | null, name = ''): Promise<void> {
    if (!this.platform.isNative) return this.show(await (await fetch(path)).blob(), type, name);
    const { FileOpener } = await import('@capacitor-community/file-opener');
    await FileOpener.open({ filePath: path, contentType: type ?? undefined });
  }

  /** Shows the file in a browser window of its own, or else downloads it. */
  show(file: Blob, type: string | null, name: string): void {
    const address = URL.createObjectURL(file.slice(0, file.size, type ?? 'application/octet-stream'));
    // A window is refused when the tap that asked for the file is too long ago.
    if (!shownTypes.test(type ?? '') || !window.open(address, '_blank')) {
      const link = document.createElement('a');
      link.href = address;
      link.download = toShownName(name);
      link.click();
    }
    setTimeout(() => URL.revokeObjectURL(address), 60_000);
  }
}
