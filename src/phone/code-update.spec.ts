/*
 * Runs `CodeUpdate` through whole update cycles against an in-memory phone. Calls to the live
 * update plugin are routed to the `phone` object, and `fetch` answers with whatever `announced`
 * holds. `start` plays one cycle of fetching, installing and confirming, and the tests compare the
 * version that runs afterwards. Each test begins with version 1 running and nothing waiting.
 */
import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { Application } from './application';
import { CodeUpdate } from './code-update';
import { PhonePlatform } from './phone-platform';

/** The phone's side of an update: the packages that it holds, the one that runs, and the one for the next start. */
const phone = {
  running: null as string | null,
  next: null as string | null,
  packages: [] as string[],
  rolledBack: [] as string[],

  getCurrentBundle: () => ({ bundleId: phone.running }),
  getDownloadedBundles: () => ({ bundleIds: phone.packages }),
  getBlockedBundles: () => ({ bundleIds: phone.rolledBack }),
  downloadBundle: ({ bundleId }: { bundleId: string }) => void phone.packages.push(bundleId),
  setNextBundle: ({ bundleId }: { bundleId: string }) => void (phone.next = bundleId),
  // Returns at once, so `install` goes on to its endless wait, as `start` expects.
  reload: () => void (phone.running = phone.next),
  /** Deletes what is no longer used. */
  ready: () => void (phone.packages = phone.packages.filter((name) => name === phone.running)),
};

beforeAll(() => {
  const methods = Object.keys(phone).map((name) => ({ name, rtype: 'promise' }));
  // Capacitor finds a native plugin's methods in these headers and passes their calls to
  // `nativePromise`, so the real plugin wrapper runs unchanged.
  Object.assign(Capacitor, {
    PluginHeaders: [{ name: 'LiveUpdate', methods }],
    nativePromise: async (_: string, method: keyof typeof phone, options: never) =>
      (phone[method] as (options: never) => unknown)(options),
  });
});

const manifestUrl = 'https://updates/manifest.json';
/**
 * Passes every check: the build equals the stubbed version code 22, and the checksum has 64
 * hexadecimal digits. The refused cases each change one field.
 */
const good = { version: '2', build: '22', url: 'https://updates/2.zip', checksum: 'a'.repeat(64) };
let announced: object;

beforeEach(() => {
  localStorage.clear();
  // Changes the object in place, because its methods read `phone` itself. The list must be new,
  // since downloads push into it.
  Object.assign(phone, { running: '1', next: null, packages: ['1'], rolledBack: [] });
  // Reads `announced` at each call, so one test can announce several manifests in turn.
  vi.stubGlobal('fetch', async () => Response.json(announced));
  TestBed.configureTestingModule({
    providers: [
      { provide: PhonePlatform, useValue: { name: 'android', isNative: true } },
      { provide: Application, useValue: { getVersionCode: async () => '22' } },
    ],
  });
});

afterEach(() => vi.unstubAllGlobals());

/** The version that runs after the next start. */
async function start(manifest: object, address = manifestUrl): Promise<string | null> {
  announced = manifest;
  const updates = TestBed.inject(CodeUpdate);
  await updates.fetch(address);
  // `install` never resolves if it has installed a package.
  await Promise.race([updates.install(() => undefined), new Promise((resolve) => setTimeout(resolve, 50))]);
  // Within a test the service is the same instance, so only the first call reaches `ready`.
  await updates.confirm();
  return phone.running;
}

test.each([
  ['a newer version', good, '2'],
  ['a package over plain http', { ...good, url: 'http://updates/2.zip' }, '1'],
  ['a package without a checksum', { ...good, checksum: undefined }, '1'],
  ['a package with half a checksum', { ...good, checksum: 'a'.repeat(32) }, '1'],
  ['a package for another build', { ...good, build: '23' }, '1'],
])('the version that runs after the manifest announces %s', async (_, manifest, running) => {
  expect(await start(manifest)).toBe(running);
});

test('a manifest at a plain http address is not used', async () => {
  expect(await start(good, 'http://updates/manifest.json')).toBe('1');
});

test('a bad version is withdrawn by announcing the one before it', async () => {
  expect(await start(good)).toBe('2');
  // Confirming version 2 deleted package 1, so this start downloads it again.
  expect(await start({ ...good, version: '1' })).toBe('1');
});

test('a version that was withdrawn before the next start is never installed', async () => {
  announced = good;
  await TestBed.inject(CodeUpdate).fetch(manifestUrl);
  // The second fetch drops the waiting version 2, then stops because version 1 already runs.
  expect(await start({ ...good, version: '1' })).toBe('1');
});

test('a version that the phone has rolled back is not installed again', async () => {
  phone.rolledBack = ['2'];
  expect(await start(good)).toBe('1');
});
