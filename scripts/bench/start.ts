// Part of `npm run bench`: the built application compared with an empty page that is built and served the same way, on
// a slow phone.
import { execFileSync } from 'node:child_process';
import { chromium, type Browser, type CDPSession, type Page } from '@playwright/test';
import { storedLogin } from '../../e2e/phone';
import { seedUsers } from '../../server/seed/sales';
import { freePorts, startStandIn } from '../../server/stand-in';
import { servePages } from '../serve';
import { findChromium } from '../setup.mjs';

const runs = 5;
const slowness = 4;

/**
 * Sorts a copy, so the caller's list keeps its order. With 5 values it takes index 2, the middle
 * one, so one disturbed run barely moves the result.
 */
function median(values: number[]): number {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)];
}

interface Start {
  /** Milliseconds until the first control can be tapped. */
  time: number;
  /** Kilobytes of script that were loaded before that, in their compressed size. */
  script: number;
}

/** Starts the application on a phone that has used it before, with none of its code in memory. */
async function start(browser: Browser, address: string, control: string, records: object): Promise<Start> {
  // Each start gets a context of its own, so it shares neither storage nor cache with the runs
  // before it.
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, isMobile: true });
  const page = await context.newPage();
  // localStorage belongs to an origin, so the address has to be open before the records can be
  // written. The first reload then lets the page start with them, at full speed, until the network
  // is quiet. None of this is measured.
  await page.goto(address);
  await page.evaluate((records) => {
    for (const [key, value] of Object.entries(records)) localStorage.setItem(key, JSON.stringify(value));
  }, records);
  await page.reload({ waitUntil: 'networkidle' });

  const session = await context.newCDPSession(page);
  // Without this, the measured reload could take scripts from the cache that the loads above have
  // filled. The throttling is also set only now, so it doesn't slow the preparation.
  await session.send('Network.setCacheDisabled', { cacheDisabled: true });
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowness });
  // Returns as soon as the new document has begun, so the check below already runs while the page
  // loads. In the page, performance.now() counts from the start of this navigation, so no starting
  // time has to be kept.
  await page.reload({ waitUntil: 'commit' });
  const time = await page.waitForFunction(
    (control) => {
      const element = document.querySelector(control);
      // A control that isn't there yet gets width 0, which keeps the wait going. One that is there
      // must also be on top at its middle: at x 100, y 800, 50 wide and 40 high, the point (125,
      // 820) has to hit the control or something inside it. While something else covers it, the
      // next frame tries again.
      const { x = 0, y = 0, width = 0, height = 0 } = element?.getBoundingClientRect() ?? {};
      return width && element?.contains(document.elementFromPoint(x + width / 2, y + height / 2))
        ? performance.now()
        : undefined;
    },
    control,
    { polling: 'raf' },
  );
  // The entries belong to the reloaded document alone, so scripts of the preparation don't count.
  // encodedBodySize is the size before decompression, so the result depends on the server
  // compressing its answers.
  const bytes = await page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ name }) => name.endsWith('.js'))
      .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
  );
  const result = { time: (await time.jsonValue()) ?? NaN, script: bytes / 1000 };
  await context.close();
  return result;
}

/**
 * Times and sizes are sorted separately, so the two medians may come from different runs.
 */
function medianStart(starts: Start[]): Start {
  return { time: median(starts.map(({ time }) => time)), script: median(starts.map(({ script }) => script)) };
}

/** The page's metrics after another page was opened and closed some times. They grow if something is left over. */
async function countLeftovers(
  page: Page,
  session: CDPSession,
  times: number,
): Promise<Record<string, number>> {
  for (let time = 0; time < times; time++) {
    await page.getByRole('button', { name: '系统设置' }).click();
    await page.getByRole('button', { name: '返回' }).click();
    // The closed page must have left the document before the next round or the count, else its
    // nodes would be counted too.
    await page.locator('page-setting-system').waitFor({ state: 'detached' });
  }
  // Collected first, so that objects which nothing refers to any more don't look like leftovers.
  await session.send('HeapProfiler.collectGarbage');
  const { metrics } = await session.send('Performance.getMetrics');
  return Object.fromEntries(metrics.map(({ name, value }) => [name, value]));
}

// Both builds must be finished before their folders are served. A build that fails throws here and
// ends the benchmark.
for (const configuration of ['production', 'empty']) {
  execFileSync(process.execPath, ['scripts/build.mjs', '--configuration', configuration]);
}
const [builtPages, emptyPages] = [
  await servePages('dist/app', { isCompressed: true }),
  await servePages('dist/empty', { isCompressed: true }),
];
const standIn = await startStandIn(freePorts);
const browser = await chromium.launch({ executablePath: findChromium() });

const records = { 'Api:LoginUser': storedLogin(standIn.dealerships[0], '1001') };
const { company } = standIn.dealerships[0];
// Has to come before the calls of directoryOf, which cuts its lists from this table.
seedUsers(company, 3000);
const directoryOf = (count: number) => ({
  ...records,
  __SYS_CONTACTS_LIST_CACHE__: {
    companyNo: company.record.companyNo,
    list: company.tables.users.slice(0, count),
  },
});
const starts: Record<'application' | 'empty' | 'directory' | 'emptyDirectory', Start[]> = {
  application: [],
  empty: [],
  directory: [],
  emptyDirectory: [],
};
for (let run = 0; run < runs; run++) {
  // Both take turns, so that a machine that slows down slows both.
  starts.application.push(await start(browser, builtPages.address, '[role=tab]', records));
  starts.empty.push(await start(browser, emptyPages.address, 'ion-button', {}));
  const contacts = `${builtPages.address}/#/tab-contacts`;
  starts.directory.push(await start(browser, contacts, '[pick-row]', directoryOf(3000)));
  // An empty directory would be filled from the server, so the smallest one has one colleague.
  starts.emptyDirectory.push(await start(browser, contacts, '[pick-row]', directoryOf(1)));
}
const application = medianStart(starts.application);
const empty = medianStart(starts.empty);
const directory = medianStart(starts.directory);
const emptyDirectory = medianStart(starts.emptyDirectory);

const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
// Runs before the page's own scripts, so the login is there on the first load and no reload is
// needed. This page isn't throttled, since it serves for counting and not for timing.
await page.addInitScript(
  (user) => localStorage.setItem('Api:LoginUser', user),
  JSON.stringify(records['Api:LoginUser']),
);
const session = await page.context().newCDPSession(page);
// getMetrics in countLeftovers reports values only after this.
await session.send('Performance.enable');
await page.goto(builtPages.address);
await page.getByRole('tab', { name: '我的' }).click();
const few = await countLeftovers(page, session, 10);
/**
 * Goes on with the same page, so this count comes after 10 + 90 = 100 visits. If nothing is left
 * over, it stays close to the first.
 */
const many = await countLeftovers(page, session, 90);

const row = (name: string, ...values: string[]) =>
  console.log(name.padEnd(44), values.map((v) => v.padStart(12)).join(''));
row(`Median of ${runs}, ${slowness} times slower`, 'application', 'empty page', 'ratio');
row(
  'Cold start until it can be tapped, ms',
  application.time.toFixed(0),
  empty.time.toFixed(0),
  (application.time / empty.time).toFixed(2),
);
row(
  'Script before that, gzipped, kB',
  application.script.toFixed(0),
  empty.script.toFixed(0),
  (application.script / empty.script).toFixed(2),
);
console.log();
row('Cold start in the staff directory', '3000 people', '1 person', 'ratio');
row(
  'Until a person can be tapped, ms',
  directory.time.toFixed(0),
  emptyDirectory.time.toFixed(0),
  (directory.time / emptyDirectory.time).toFixed(2),
);
console.log();
row('A page opened and closed', '10 times', '100 times');
for (const name of ['Nodes', 'JSEventListeners']) row(name, String(few[name]), String(many[name]));

await browser.close();
// The servers close after the browser that uses them. Left open, they would keep this process
// running.
await standIn.close();
builtPages.close();
emptyPages.close();
