import { readFileSync } from 'node:fs';
import type { APIResponse, Page } from '@playwright/test';
import { test as base } from './phone';

const bridge = 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js';
export const photo = readFileSync('public/assets/imgs/logo.png');
const inAlbum = 'content://media/33';

interface Options extends Record<string, string> {
  headers: never;
}

const nothing = () => undefined;

/**
 * Runs the application in a browser as on an Android phone: with the phone's own bridge script, and answers to the
 * calls of its plugins. Plugins that aren't in the table are missing on this phone.
 */
export class NativePhone {
  /** The files on the phone, by address. */
  readonly files = new Map<string, Buffer>([[inAlbum, photo]]);
  /** The contents of files that were opened in other applications. */
  readonly opened: (Buffer | undefined)[] = [];
  /** Plugin methods that fail, with their error codes. */
  readonly failures = new Map<string, string>();
  isCodeConfirmed = false;
  /** Set if the phone ends the application while its camera is open. */
  isShortOfMemory = false;
  /** The picture that its camera has taken then. The next start hands it over. */
  leftPicture?: object;
  readonly stored = new Map<string, string>();

  constructor(
    private readonly page: Page,
    private readonly gatewayUrl: string,
  ) {}

  private readonly plugins: Record<string, Record<string, (options: Options) => unknown>> = {
    App: { addListener: nothing, getInfo: () => ({ build: '1' }) },
    Camera: {
      getPhoto: () => {
        const path = 'file:///cache/PIC_1.jpg';
        this.files.set(path, photo);
        if (!this.isShortOfMemory) return { path };
        this.leftPicture = { path };
        return new Promise(nothing);
      },
    },
    CapacitorCookies: { clearAllCookies: () => this.page.context().clearCookies() },
    CapacitorHttp: {
      request: async ({ url, method, headers, data }) => {
        const answer = await this.send(url, { method, headers, data });
        const isJson = answer.headers()['content-type']?.startsWith('application/json');
        const content = isJson ? await answer.json() : await answer.text();
        return { status: answer.status(), headers: answer.headers(), data: content };
      },
    },
    Device: { getId: () => ({ identifier: 'phone' }), getInfo: () => ({ platform: 'android' }) },
    FileOpener: { open: ({ filePath }) => void this.opened.push(this.files.get(filePath)) },
    FilePicker: {
      pickImages: () => ({ files: [{ path: inAlbum, name: '看车 50%+1.png' }] }),
      pickFiles: () => ({ files: [{ path: inAlbum, name: '报价单.pdf' }] }),
      copyFile: ({ from, to }) => void this.files.set(to, this.files.get(from)!),
    },
    Filesystem: {
      mkdir: nothing,
      rmdir: nothing,
      getUri: ({ directory, path }) => ({ uri: addressOf(directory, path) }),
      readFile: ({ directory, path }) => ({
        data: this.files.get(addressOf(directory, path))!.toString('base64'),
      }),
      rename: ({ directory, from, to }) => {
        const former = addressOf(directory, from);
        this.files.set(addressOf(directory, to), this.files.get(former)!);
        this.files.delete(former);
      },
      readdir: ({ directory, path }) => {
        const folder = `${addressOf(directory, path)}/`;
        const found = [...this.files.keys()].filter((address) => address.startsWith(folder));
        return { files: found.map((address) => ({ name: address.slice(folder.length), type: 'file' })) };
      },
      deleteFile: ({ directory, path }) => void this.files.delete(addressOf(directory, path)),
    },
    FileTransfer: {
      addListener: nothing,
      removeListener: nothing,
      // The real plugin accepts further form parameters, but never sends them. So they are ignored here.
      uploadFile: async ({ url, path, fileKey, mimeType, headers }) => {
        const name = decodeURIComponent(path.split('/').at(-1)!);
        const file = { name, mimeType, buffer: this.files.get(path)! };
        const answer = await this.send(url, { method: 'POST', headers, multipart: { [fileKey]: file } });
        return { responseCode: String(answer.status()), response: await answer.text() };
      },
      downloadFile: async ({ url, path, headers }) =>
        void this.files.set(path, await (await this.send(url, { headers })).body()),
    },
    LiveUpdate: { ready: () => void (this.isCodeConfirmed = true) },
    Preferences: {
      get: ({ key }) => ({ value: this.stored.get(key) ?? null }),
      set: ({ key, value }) => void this.stored.set(key, value),
      remove: ({ key }) => void this.stored.delete(key),
    },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }) => ({ data: this.stored.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }) => void this.stored.set(prefixedKey, data),
      internalRemoveItem: ({ prefixedKey }) => ({ success: this.stored.delete(prefixedKey) }),
    },
    SplashScreen: { hide: nothing },
    StatusBar: { setBackgroundColor: nothing, setStyle: nothing },
  };

  async prepare(): Promise<void> {
    const { page } = this;
    await page.exposeFunction('callPhone', (call: string) => this.answer(JSON.parse(call)));
    const headers = Object.entries(this.plugins).map(([name, methods]) => ({
      name,
      methods: Object.keys(methods).map((name) => ({
        name,
        rtype: isListener(name) ? 'callback' : 'promise',
      })),
    }));
    await page.addInitScript(`
      window.androidBridge = {
        async postMessage(call) {
          const data = await callPhone(call);
          if (data) this.onmessage({ data });
        },
      };
      window.CapacitorHttpAndroidInterface = { isEnabled: () => true };
      window.WEBVIEW_SERVER_URL = location.origin;
      window.Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(headers)} };
      ${readFileSync(bridge, 'utf8')}
    `);
    // The servers don't allow requests from other origins, so the phone sends them natively.
    await page.route(/_capacitor_http_interceptor_/, async (route) => {
      const url = new URL(route.request().url()).searchParams.get('u')!;
      await route.fulfill({ response: await this.send(url, { headers: route.request().headers() }) });
    });
    await page.route(/_capacitor_file_/, (route) => {
      const { pathname } = new URL(route.request().url());
      return route.fulfill({ body: this.files.get(pathname.replace('/_capacitor_file_', 'file://')) });
    });
  }

  private async answer({ callbackId, pluginId, methodName, options }: Record<string, string>) {
    // Listeners get no answer, except for the picture after a restart, the only event on this phone.
    if (isListener(methodName)) {
      const { eventName } = options as unknown as Options;
      if (eventName !== 'appRestoredResult' || !this.leftPicture) return undefined;
      const data = { pluginId: 'Camera', methodName: 'getPhoto', success: true, data: this.leftPicture };
      this.leftPicture = undefined;
      return JSON.stringify({ success: true, save: true, data, callbackId });
    }
    const code = this.failures.get(methodName);
    const reply = code
      ? { success: false, error: { message: code, code } }
      : { success: true, data: await this.plugins[pluginId][methodName](options as unknown as Options) };
    return JSON.stringify({ ...reply, callbackId });
  }

  private send(url: string, request: Parameters<Page['request']['fetch']>[1]): Promise<APIResponse> {
    // The development build contains the address of the development gateway.
    return this.page.request.fetch(url.replace('http://localhost:8088', this.gatewayUrl), request);
  }
}

function isListener(method: string): boolean {
  return method.endsWith('Listener');
}

function addressOf(directory: string, path: string): string {
  return `file:///${directory}/${path.split('/').map(encodeURIComponent).join('/')}`;
}

export const test = base.extend<{ native: NativePhone }>({
  native: async ({ page, standIn }, use) => {
    const native = new NativePhone(page, standIn.gatewayUrl);
    await native.prepare();
    await use(native);
    // Requests that are still running when the test ends fail, and must not fail the test.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
  },
});
