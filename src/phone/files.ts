import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

/** The folder of downloaded files. Nothing else lies in it, so that it can be emptied. A browser has none. */
@Injectable({ providedIn: 'root' })
export class Files {
  private readonly platform = inject(PhonePlatform);

  /** The folder's full address, without a closing slash. */
  async getDownloadFolder(name: string): Promise<string | null> {
    if (!this.platform.isNative) return null;
    const { Filesystem, Directory } = await import('@capacitor/filesystem');
    const places = this.platform.name === 'android' ? [Directory.External, Directory.Data] : [Directory.Data];
    for (const directory of places) {
      try {
        await Filesystem.mkdir({ path: name, directory, recursive: true }).catch(() => undefined);
        await Filesystem.stat({ path: name, directory });
        return (await Filesystem.getUri({ path: name, directory })).uri;
      } catch {
        // A phone without external storage: the next place.
      }
    }
    return null;
  }

  async move(from: string, to: string): Promise<void> {
    const { Filesystem } = await import('@capacitor/filesystem');
    await Filesystem.rename({ from, to });
  }

  async remove(path: string): Promise<void> {
    const { Filesystem } = await import('@capacitor/filesystem');
    await Filesystem.deleteFile({ path });
  }
}
