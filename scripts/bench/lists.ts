// Part of `npm run bench`: how a picker bears two thousand rows, on a slow phone.
import { execFileSync, spawn } from 'node:child_process';
import { chromium, type CDPSession, type Page } from '@playwright/test';
import { storedLogin } from '../../e2e/phone';
import { seedCustomers } from '../../server/seed/sales';
import { startStandIn } from '../../server/stand-in';
import { findChromium } from '../setup.mjs';

const slowness = 4;
/** Far rows are not in the page, but their places are. */
const countRows = async (page: Page) => 20 * (await page.locator('ion-modal row-chunk').count());

/** Milliseconds that the page works until a further page of rows stands. */
async function costOfPage(page: Page, session: CDPSession): Promise<number> {
  const work = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
  };
  const [before, count] = [await work(), await countRows(page)];
  await scroll(page, 1e6);
  while ((await countRows(page)) === count) await page.waitForTimeout(50);
  await page.waitForTimeout(300);
  return (await work()) - before;
}

async function scroll(page: Page, distance: number): Promise<void> {
  await page.locator('ion-modal ion-content').evaluate((content: HTMLIonContentElement, distance) => {
    void content.scrollByPoint(0, distance, 0);
  }, distance);
}

/** The longest frame while a finger flings the list up and down. */
async function longestFrame(page: Page): Promise<number> {
  return page.locator('ion-modal ion-content').evaluate(async (content: HTMLIonContentElement) => {
    const element = await content.getScrollElement();
    let longest = 0;
    let last = await new Promise<number>(requestAnimationFrame);
    for (let frame = 0; frame < 240; frame++) {
      element.scrollTop += frame < 120 ? -400 : 300;
      const now = await new Promise<number>(requestAnimationFrame);
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  });
}

execFileSync(process.execPath, ['scripts/build.mjs', '--configuration', 'gallery']);
const server = spawn(process.execPath, [
  'node_modules/tsx/dist/cli.mjs',
  'scripts/serve.ts',
  'dist/gallery',
  '8112',
]);
const standIn = await startStandIn([9910, 9911, 9912]);
const [north] = standIn.dealerships;
seedCustomers(north.company, 4000);
const browser = await chromium.launch({ executablePath: findChromium() });
await new Promise((resolve) => setTimeout(resolve, 2000));

const page = await browser.newPage({ viewport: { width: 390, height: 844 }, isMobile: true });
await page.addInitScript(
  (user) => localStorage.setItem('Api:LoginUser', user),
  JSON.stringify(storedLogin(north, '1001')),
);
const session = await page.context().newCDPSession(page);
await session.send('Performance.enable');
await page.goto('http://localhost:8112/#/gallery');
await page.getByRole('button', { name: '我的客户' }).click();
await page.locator('ion-modal row-chunk').first().waitFor();
await session.send('Emulation.setCPUThrottlingRate', { rate: slowness });

const costs: number[] = [];
while ((await countRows(page)) < 2100) costs.push(await costOfPage(page, session));
const average = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;
const [few, many] = [average(costs.slice(2, 7)), average(costs.slice(-5))];
console.log(
  `A further page of a picker, work in ms   at 100 rows ${few.toFixed(0)}, at 2000 rows ${many.toFixed(0)}, ratio ${(many / few).toFixed(2)}`,
);
console.log(`Longest frame while scrolling 2000 rows, ms   ${(await longestFrame(page)).toFixed(0)}`);

await browser.close();
await standIn.close();
server.kill();
