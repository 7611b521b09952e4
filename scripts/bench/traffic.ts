// Part of `npm run bench`: how much the first pages fetch, at a small dealership and at a very large one.
import type { Page, Request } from '@playwright/test';
import { enlarge } from '../../server/seed/large';
import { close, north, openPage, report } from './gallery';

/** The day's first pages by their titles, and the taps that lead there. */
const taps: Record<string, (page: Page) => Promise<void>> = {
  工作: async () => undefined,
  我的客户: (page) => page.getByRole('button', { name: '意向客户' }).click(),
  日程: async (page) => {
    await page.getByRole('button', { name: '返回' }).click();
    await page.getByRole('tab', { name: '日程' }).click();
  },
  客户管理: async (page) => {
    await page.getByRole('tab', { name: '工作' }).click();
    await page.getByRole('button', { name: '客户', exact: true }).click();
  },
  超过3个月: (page) => page.getByRole('button', { name: '超过3个月' }).click(),
};

/** Kilobytes that the server sends for each page. */
async function measure(): Promise<Record<string, number>> {
  let [bytes, underWay, last] = [0, 0, Date.now()];
  const isAnswer = (request: Request) => request.url().startsWith(north.company.record.serverUrl);
  const watch = (page: Page) => {
    page.on('request', (request) => isAnswer(request) && underWay++);
    page.on('requestfailed', (request) => {
      if (isAnswer(request)) throw new Error(`No answer from ${request.url()}`);
    });
    page.on('requestfinished', async (request) => {
      if (!isAnswer(request)) return;
      bytes += (await request.sizes()).responseBodySize;
      underWay--;
      last = Date.now();
    });
  };
  const { page } = await openPage('', { slowness: 1, userNo: '2001', watch });

  const sizes: Record<string, number> = {};
  for (const [title, tap] of Object.entries(taps)) {
    await tap(page);
    last = Date.now();
    // Data that is only loaded for later comes a second after everything else.
    while (underWay || Date.now() - last < 3000) await page.waitForTimeout(100);
    sizes[title] = bytes / 1000;
    bytes = 0;
  }
  await page.close();
  return sizes;
}

const { interested_customers: customers } = north.company.tables;
const few = customers.length;
const small = await measure();
enlarge(north.company);
const large = await measure();
report('Fetched by the first pages, kB', `${few} customers`, `${customers.length} customers`);
for (const title in taps) report(`  ${title}`, small[title].toFixed(), large[title].toFixed());
await close();
