import { inject, Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { Directory } from '@capacitor/filesystem';
import { PhonePlatform } from './phone-platform';

/**
 * A folder of downloaded files. Nothing else lies in it, so that it can be emptied. Files are asked for by name: after
 * an update of the application the folder may lie elsewhere.
 */
export class DownloadFolder {
  constructor(
    /** The folder's full address, without a closing slash. */
    readonly address: string,
    private readonly name: string,
    private readonly directory: Directory,
  ) {}

  async rename(from: string, to: string): Promise<void> {
    const { Filesystem } = await import('@capacitor/filesystem');
    const { directory } = this;
    await Filesystem.rename({ from: `${this.name}/${from}`, to: `${this.name}/${to}`, directory });
  }

  async remove(file: string): Promise<void> {
    const { Filesystem } = await import('@capacitor/filesystem');
    await Filesystem.deleteFile({ path: `${this.name}/${file}`, directory: this.directory });
  }

  /** The size of all files in it, in bytes, including those in inner folders. */
  async size(path = this.name): Promise<number> {
    const { Filesystem } = await import('@capacitor/filesystem');
    const { files } = await Filesystem.readdir({ path, directory: this.directory });
    const sizes = await Promise.all(
      files.map((file) => (file.type === 'directory' ? this.size(`${path}/${file.name}`) : file.size)),
    );
    return sizes.reduce((sum, size) => sum + size, 0);
  }

  /** Fails if anything can't be deleted. */
  async empty(): Promise<void> {
    const { Filesystem } = await import('@capacitor/filesystem');
    const { name, directory } = this;
    const { files } = await Filesystem.readdir({ path: name, directory });
    const removals = await Promise.allSettled(
      files.map((file) =>
        file.type === 'directory'
          ? Filesystem.rmdir({ path: `${name}/${file.name}`, directory, recursive: true })
          : Filesystem.deleteFile({ path: `${name}/${file.name}`, directory }),
      ),
    );
    if (removals.some(({ status }) => status === 'rejected'))
      throw new Error('Not everything could be removed');
  }

  /** The file's first bytes as text. */
  async readStart(file: string, length: number): Promise<string> {
    const { Filesystem } = await import('@capacitor/filesystem');
    const { data } = await Filesystem.readFile({
      path: `${this.name}/${file}`,
      directory: this.directory,
      length,
    });
    // The file is read as bytes, since some phones fail to read a file as text if it isn't one.
    const bytes = Uint8Array.from(atob(String(data)), (symbol) => symbol.charCodeAt(0));
    return new TextDecoder().decode(bytes);
  }
}

@Injectable({ providedIn: 'root' })
export class Files {
  private readonly platform = inject(PhonePlatform);

  /** The address by which a page can show a file of the phone. */
  addressOf(path: string): string {
    return Capacitor.convertFileSrc(path);
  }

  /** Other applications can only read the files that they are given to open. Gives null in a browser. */
  async openDownloadFolder(name: string): Promise<DownloadFolder | null> {
    if (!this.platform.isNative) return null;
    const { Filesystem, Directory } = await import('@capacitor/filesystem');
    const place = { path: name, directory: Directory.Data };
    // Fails when the folder exists already.
    await Filesystem.mkdir({ ...place, recursive: true }).catch(() => undefined);
    return new DownloadFolder((await Filesystem.getUri(place)).uri, name, place.directory);
  }
}
