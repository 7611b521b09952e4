// Part of `npm run bench`: long lists on a slow phone.
import type { CDPSession, Page } from '@playwright/test';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedCustomers, seedUsers } from '../../server/seed/sales';
import { close, north, openPage, report, workOf } from './gallery';

/** Far rows are not in the page, but their places are. */
const countRows = async (page: Page) => 10 * (await page.locator('ion-modal row-chunk').count());

/** Milliseconds that the page works until a further page of rows stands. */
async function costOfPage(page: Page, session: CDPSession): Promise<number> {
  const [before, count] = [await workOf(session), await countRows(page)];
  await scroll(page, 1e6);
  while ((await countRows(page)) === count) await page.waitForTimeout(50);
  await page.waitForTimeout(300);
  return (await workOf(session)) - before;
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

/** Milliseconds until the first own customers stand, beside those of their request alone. Both on a slow network. */
async function timeOfFirstRows(page: Page, serverUrl: string): Promise<{ list: number; request: number }> {
  const request = await page.evaluate(async (url) => {
    const start = performance.now();
    const body = new URLSearchParams({ filter: '{}', pageNo: '1', pageSize: '20' });
    const headers = { userNo: '1001', password: 'truck1001' };
    await (await fetch(url, { method: 'POST', headers, body })).json();
    return performance.now() - start;
  }, `${serverUrl}${ApiEndpoints.Crm.MyCustomersByAllVisitResult}`);
  const list = await page.getByRole('button', { name: '我的客户' }).evaluate(async (button: HTMLElement) => {
    const start = performance.now();
    button.click();
    while (!document.querySelector('customer-card')) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  await page.waitForTimeout(1000);
  await page.getByRole('button', { name: '返回' }).click();
  await page.locator('page-customer-list').waitFor({ state: 'detached' });
  return { list, request };
}

/** What Chromium's developer tools call "Slow 4G". */
const slowNetwork = {
  offline: false,
  latency: 562,
  downloadThroughput: 180_000,
  uploadThroughput: 84_000,
};

const average = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

seedCustomers(north.company, 5000);
seedUsers(north.company, 3000);

{
  const { page, session } = await openPage('#/customer-index');
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', slowNetwork);
  // The home's counters would share the line.
  await page.route('**/*visitSummary*', (route) => route.abort());
  const times: { list: number; request: number }[] = [];
  for (let run = 0; run < 6; run++) times.push(await timeOfFirstRows(page, north.company.record.serverUrl));
  // The first time also brings code.
  const [list, request] = (['list', 'request'] as const).map((key) =>
    average(times.slice(1).map((t) => t[key])),
  );
  report(
    'First of 5000 customers, ms',
    list.toFixed(0),
    `its request ${request.toFixed(0)}`,
    `ratio ${(list / request).toFixed(2)}`,
  );
  await page.close();
}

{
  const { page, session } = await openPage('#/gallery');
  await page.getByRole('button', { name: '我的客户' }).click();
  await page.locator('ion-modal row-chunk').first().waitFor();
  const costs: number[] = [];
  while ((await countRows(page)) < 2100) costs.push(await costOfPage(page, session));
  const [few, many] = [average(costs.slice(2, 7)), average(costs.slice(-5))];
  report(
    'A further page of a picker at 2000 rows, ms of work',
    many.toFixed(0),
    `at 100 rows ${few.toFixed(0)}`,
    `ratio ${(many / few).toFixed(2)}`,
  );
  report('Longest frame while scrolling 2000 rows, ms', (await longestFrame(page)).toFixed(0));
}

{
  const { page } = await openPage('#/tab-contacts');
  await page.locator('[pick-row]').first().waitFor();
  const longest = page.evaluate(async () => {
    let longest = 0;
    let last = performance.now();
    while (!document.querySelector('empty-list-view')) {
      const now = await new Promise<number>(requestAnimationFrame);
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  });
  await page.getByRole('searchbox').pressSequentially('建国abc', { delay: 150 });
  report('Longest frame while searching 3000 colleagues, ms', (await longest).toFixed(0));
}

await close();
