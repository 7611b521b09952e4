import { inject, Injectable } from '@angular/core';
import { Application } from './application';
import { PhonePlatform } from './phone-platform';

/** What the update address tells about the newest page code. */
interface CodeManifest {
  version: string;
  /** Version code of the installed application that this page code was made for. */
  build: string;
  url: string;
  /** SHA-256 of the package, in hexadecimal digits. */
  checksum: string;
}

/** A package that waits for the next start. */
const waitingKey = 'Update:waiting';

/**
 * Newer page code for the installed application. Only packages that came over https and have the checksum that the
 * manifest names are taken.
 */
@Injectable({ providedIn: 'root' })
export class CodeUpdate {
  private readonly platform = inject(PhonePlatform);
  private readonly application = inject(Application);
  private confirmed?: Promise<unknown>;

  /**
   * Starts the application again with a package that was fetched earlier, if there is one, and in that case never
   * resolves. When the new code does not get as far as `confirm`, the phone goes back to the old one by itself.
   */
  async install(announce: () => void): Promise<void> {
    const waiting = localStorage.getItem(waitingKey);
    if (!this.platform.isNative || !waiting) return;
    // Each package is tried once: one that fails must not come back at every start.
    localStorage.removeItem(waitingKey);
    const { version, build } = JSON.parse(waiting) as CodeManifest;
    if (build !== (await this.application.getVersionCode())) return;
    const { LiveUpdate } = await import('@capawesome/capacitor-live-update');
    await LiveUpdate.setNextBundle({ bundleId: version });
    announce();
    await LiveUpdate.reload();
    await new Promise(() => undefined);
  }

  /** The version of the running page code, or null if it is the installed application's own. */
  async getVersion(): Promise<string | null> {
    if (!this.platform.isNative) return null;
    const { LiveUpdate } = await import('@capawesome/capacitor-live-update');
    return (await LiveUpdate.getCurrentBundle()).bundleId;
  }

  /** Whether a newer package waits to be installed. */
  isWaiting(): boolean {
    return this.platform.isNative && !!localStorage.getItem(waitingKey);
  }

  /**
   * Tells the phone that the running code works. The phone then deletes all unused packages, so it is told only once:
   * later, one of them may wait for the next start.
   */
  async confirm(): Promise<void> {
    if (!this.platform.isNative) return;
    const { LiveUpdate } = await import('@capawesome/capacitor-live-update');
    await (this.confirmed ??= LiveUpdate.ready());
  }

  /**
   * Downloads the package that the manifest names, for the next start. It may also be older than the running code,
   * which is how a bad version is withdrawn.
   */
  async fetch(manifestUrl: string): Promise<void> {
    if (!this.platform.isNative || !isSecure(manifestUrl)) return;
    const manifest = (await (await fetch(manifestUrl)).json()) as CodeManifest;
    const { version, build, url, checksum } = manifest;
    if (!version || !isSecure(url) || !/^[0-9a-f]{64}$/i.test(checksum)) return;
    if (String(build) !== (await this.application.getVersionCode())) return;
    const { LiveUpdate } = await import('@capawesome/capacitor-live-update');
    const [current, downloaded, blocked] = await Promise.all([
      LiveUpdate.getCurrentBundle(),
      LiveUpdate.getDownloadedBundles(),
      LiveUpdate.getBlockedBundles(),
    ]);
    // The package that waits may have been withdrawn.
    localStorage.removeItem(waitingKey);
    if (version === current.bundleId || blocked.bundleIds.includes(version)) return;
    if (!downloaded.bundleIds.includes(version))
      await LiveUpdate.downloadBundle({ bundleId: version, url, checksum: checksum.toLowerCase() });
    localStorage.setItem(waitingKey, JSON.stringify({ version, build: String(build) }));
  }
}

function isSecure(address: string | undefined): boolean {
  return !!address?.startsWith('https://');
}
