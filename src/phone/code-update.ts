import { inject, Injectable } from '@angular/core';
import { PhonePlatform } from './phone-platform';

/** What the update address tells about the newest page code. */
export interface CodeManifest {
  version: string;
  url: string;
  /** SHA-256 of the package, in hexadecimal digits. */
  checksum: string;
}

/**
 * Newer page code for the installed application. Only packages that came over https and have the checksum that the
 * manifest names are taken.
 */
@Injectable({ providedIn: 'root' })
export class CodeUpdate {
  private readonly platform = inject(PhonePlatform);

  /**
   * Starts the application again with a package that was fetched earlier, if there is one. Until `confirm`, the phone
   * goes back to the old code by itself when the new one does not get that far.
   */
  async install(announce: () => Promise<void>): Promise<void> {
    if (!this.platform.isNative) return;
    const { LiveUpdate } = await import('@capawesome/capacitor-live-update');
    const [{ bundleIds }, current, blocked] = await Promise.all([
      LiveUpdate.getDownloadedBundles(),
      LiveUpdate.getCurrentBundle(),
      LiveUpdate.getBlockedBundles(),
    ]);
    const bundleId = bundleIds.find((id) => id !== current.bundleId && !blocked.bundleIds.includes(id));
    if (!bundleId) return;
    await LiveUpdate.setNextBundle({ bundleId });
    await announce();
    await LiveUpdate.reload();
  }

  /** Tells the phone that the running code works; packages that are no longer used are deleted. */
  async confirm(): Promise<void> {
    if (!this.platform.isNative) return;
    const { LiveUpdate } = await import('@capawesome/capacitor-live-update');
    await LiveUpdate.ready();
  }

  /** Brings the newest package, if it is not here yet, for the next start. */
  async fetch(manifestUrl: string): Promise<void> {
    if (!this.platform.isNative || !isSecure(manifestUrl)) return;
    const { LiveUpdate } = await import('@capawesome/capacitor-live-update');
    const { version, url, checksum } = (await (await fetch(manifestUrl)).json()) as Partial<CodeManifest>;
    if (!version || !url || !isSecure(url) || !/^[0-9a-f]{64}$/i.test(checksum ?? '')) return;
    const [{ bundleIds }, blocked] = await Promise.all([
      LiveUpdate.getDownloadedBundles(),
      LiveUpdate.getBlockedBundles(),
    ]);
    if (bundleIds.includes(version) || blocked.bundleIds.includes(version)) return;
    await LiveUpdate.downloadBundle({ bundleId: version, url, checksum });
  }
}

function isSecure(address: string): boolean {
  return address.startsWith('https://');
}
