// Used by the parts of `npm run bench`: the built gallery with its servers, and phones to open it on.
import { execFileSync } from 'node:child_process';
import { chromium, type CDPSession, type Locator, type Page } from '@playwright/test';
import { storedLogin } from '../../e2e/phone';
import { freePorts, startStandIn } from '../../server/stand-in';
import { servePages } from '../serve';
import { findChromium } from '../setup.mjs';

execFileSync(process.execPath, ['scripts/build.mjs', '--configuration', 'gallery']);
const pages = await servePages('dist/gallery', { isCompressed: true });
const standIn = await startStandIn(freePorts);
const browser = await chromium.launch({ executablePath: findChromium() });

export const [north] = standIn.dealerships;

export async function openPage(
  address: string,
  { slowness = 4, userNo = '1001', watch = (_: Page): void => undefined } = {},
): Promise<{ page: Page; session: CDPSession }> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, isMobile: true });
  await page.addInitScript(
    (user) => localStorage.setItem('Api:LoginUser', user),
    JSON.stringify(storedLogin(north, userNo)),
  );
  // The built pages ask the development gateway, which also has the map's script.
  await page.route('http://localhost:8088/**', (route) =>
    route.continue({ url: route.request().url().replace('http://localhost:8088', standIn.gatewayUrl) }),
  );
  watch(page);
  await page.goto(`${pages.address}/${address}`);
  const session = await page.context().newCDPSession(page);
  // Counts only the page's own work, however busy the machine is with other things.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  await page.waitForTimeout(2000);
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowness });
  return { page, session };
}

/** Gives the network the speed of "Slow 4G" in Chromium's developer tools. */
export async function slowNetworkDown(session: CDPSession): Promise<void> {
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 562,
    downloadThroughput: 180_000,
    uploadThroughput: 84_000,
  });
}

/** Milliseconds that a request takes on its own. With a body, it is a POST. */
export function timeOfRequest(page: Page, endpoint: string, body?: string): Promise<number> {
  return page.evaluate(
    async ({ url, body }) => {
      const start = performance.now();
      const headers = {
        userNo: '1001',
        password: 'truck1001',
        'Content-Type': 'application/x-www-form-urlencoded',
      };
      await (await fetch(url, { method: body ? 'POST' : 'GET', headers, body })).json();
      return performance.now() - start;
    },
    { url: `${north.company.record.serverUrl}${endpoint}`, body },
  );
}

/** Milliseconds that a page has worked so far. */
export async function workOf(session: CDPSession): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
}

/** The longest frame within the second and a half after a tap. */
export function longestFrameAfter(button: Locator): Promise<number> {
  return button.evaluate(async (button: HTMLElement) => {
    button.click();
    let longest = 0;
    const start = await new Promise<number>(requestAnimationFrame);
    for (let last = start; last < start + 1500;) {
      const now = await new Promise<number>(requestAnimationFrame);
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  });
}

export function report(name: string, ...values: string[]): void {
  console.log(name.padEnd(52), values.join('   '));
}

export async function close(): Promise<void> {
  await browser.close();
  await standIn.close();
  pages.close();
}
