// Part of `npm run bench`: a customer with whom a lot has happened, on a slow phone.
import type { Page } from '@playwright/test';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { daysFromNow } from '../../server/dealership/times';
import { close, longestFrameAfter, north, openPage, report, slowNetworkDown, timeOfRequest } from './gallery';

const runs = 5;
const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)];

const { interested_customers, presell_visitors_back } = north.company.tables;
/**
 * The customer is found by name, and its id is taken from the row for the requests below.
 */
const customer = interested_customers.find((row) => row['object_name'] === '济宁志强商贸有限公司')!;
const customerId = String(customer['object_id']);
// Copies one visit 500 times, each dated a day before the last. The copies have ids of their own,
// so `find` keeps returning the one they are made from.
for (let index = 0; index < 500; index++) {
  presell_visitors_back.push({
    ...presell_visitors_back.find((row) => row['back_id'] === 'b-visited'),
    back_id: `many-${index}`,
    real_back_time: daysFromNow(-index, '09:00:00'),
  });
}

/** Milliseconds from the tap on the customer until the newest entries are drawn. */
async function timeOfFeed(page: Page): Promise<number> {
  const card = page.getByRole('button', { name: String(customer['object_name']) });
  // The whole way is timed inside the page: the second tab is tapped in the first frame that has
  // it, then the wait goes on until the feed has a section. No detail page may be open at the
  // start, or its tab would be taken for the new one.
  const time = await card.evaluate(async (card: HTMLElement) => {
    const start = performance.now();
    card.click();
    let tab: HTMLElement | null;
    while (!(tab = document.querySelector('page-customer-detail [role=tab]:nth-child(2)'))) {
      await new Promise(requestAnimationFrame);
    }
    tab.click();
    while (!document.querySelector('customer-feed section')) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  await page.waitForTimeout(1000);
  return time;
}

/**
 * The pause lets the list of types finish opening, so that only the frames after the choice are
 * measured.
 */
async function longestFrameWhileFiltering(page: Page, type: string): Promise<number> {
  await page.getByRole('button', { name: '动态类型' }).click();
  await page.waitForTimeout(1000);
  return longestFrameAfter(page.getByRole('radio', { name: type }));
}

{
  const { page, session } = await openPage('#/customer-list');
  await slowNetworkDown(session);
  const feeds: number[] = [];
  const requests: number[] = [];
  // The first run is left out of the result, since it also loads code.
  for (let run = 0; run <= runs; run++) {
    feeds.push(await timeOfFeed(page));
    await page.getByRole('button', { name: '返回' }).click();
    // The next run looks for the same elements, so the old page has to be gone first.
    await page.locator('page-customer-detail').waitFor({ state: 'detached' });
    const { GetInterestedCustomerDetail, CustomerInformation } = ApiEndpoints.Crm;
    const jsonData = encodeURIComponent(JSON.stringify({ customerId, type: 0 }));
    // The two requests are made one after the other and added up, so a page that asks for both at
    // once may reach a ratio below 1.
    requests.push(
      (await timeOfRequest(page, `${GetInterestedCustomerDetail}?objectId=${customerId}`)) +
        (await timeOfRequest(page, CustomerInformation, `jsonData=${jsonData}`)),
    );
  }
  const [feed, request] = [median(feeds.slice(1)), median(requests.slice(1))];
  report(
    'A customer with 500 follow-ups, ms',
    feed.toFixed(),
    `its two requests ${request.toFixed()}`,
    `ratio ${(feed / request).toFixed(2)}`,
  );
  await page.close();
}

{
  const { page } = await openPage('#/customer-list');
  // Called only to get to the feed; its time isn't used.
  await timeOfFeed(page);
  // 全部 comes last, so that the next round starts from the full list and each choice changes what
  // is shown.
  const frames = new Map<string, number[]>(['报价', '跟进客户', '合同', '全部'].map((type) => [type, []]));
  for (let run = 0; run < runs; run++) {
    for (const [type, longest] of frames) longest.push(await longestFrameWhileFiltering(page, type));
  }
  // The median is taken for each type first, then the slowest type counts: medians of 30, 45, 40
  // and 80 give 80.
  const longest = Math.max(...[...frames.values()].map(median));
  report('Longest frame while filtering them, ms', longest.toFixed());
}
await close();
