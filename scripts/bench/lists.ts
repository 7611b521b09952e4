// Part of `npm run bench`: long lists on a slow phone.
import type { CDPSession, Locator, Page } from '@playwright/test';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { seedInbox } from '../../server/seed/approvals';
import { seedPurchase, seedCustomers, seedUsers } from '../../server/seed/sales';
import {
  close,
  longestFrameAfter,
  north,
  openPage,
  report,
  slowNetworkDown,
  timeOfRequest,
  workOf,
} from './gallery';

/** Rows that are far from the screen aren't in the page, but the chunks of five that hold their places are. */
const countRows = async (list: Locator) => 5 * (await list.locator('row-chunk').count());

/** Milliseconds that the page works until a further page of rows is drawn. */
async function costOfPage(list: Locator, session: CDPSession): Promise<number> {
  // Both are read before the scroll, since the loop below takes any change in the count as the
  // arrival of the page.
  const [before, count] = [await workOf(session), await countRows(list)];
  // Far more than any list is high, so the scroll stops at the end, where further rows are asked
  // for.
  await scroll(list, 1e6);
  // Ends only when rows are added, so the list must have more to load.
  while ((await countRows(list)) === count) await list.page().waitForTimeout(50);
  // Work that follows the drawing belongs to the cost too.
  await list.page().waitForTimeout(300);
  return (await workOf(session)) - before;
}

/**
 * Starts the scroll without waiting for its end. The distance is handed over as an argument,
 * because the inner function runs in the page and can't see variables out here.
 */
async function scroll(list: Locator, distance: number): Promise<void> {
  await list.locator('ion-content').evaluate((content: HTMLIonContentElement, distance) => {
    void content.scrollByPoint(0, distance, 0);
  }, distance);
}

/** The longest frame while a finger flings the list up and down. */
async function longestFrame(list: Locator): Promise<number> {
  return list.locator('ion-content').evaluate(async (content: HTMLIonContentElement) => {
    const element = await content.getScrollElement();
    let longest = 0;
    let last = await new Promise<number>(requestAnimationFrame);
    // 120 frames of 400 pixels up make 48,000, then 120 frames of 300 down make 36,000. It begins
    // where the list stands, so it has to be scrolled down before, or the first half stays at the
    // top.
    for (let frame = 0; frame < 240; frame++) {
      element.scrollTop += frame < 120 ? -400 : 300;
      const now = await new Promise<number>(requestAnimationFrame);
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  });
}

/** A page's list: the button that opens it, its first row, and what it asks the server. */
interface ListPage {
  /** The section of the gallery that has the button. */
  section?: string;
  /**
   * The accessible name of the button, as a user reads it.
   */
  button: string;
  /**
   * A CSS selector that `document.querySelector` understands, since it is also used inside the
   * page.
   */
  row: string;
  /**
   * The path after the server's address, with its query if the request is a GET.
   */
  endpoint: string;
  /** The body, if the request is a POST. */
  body?: string;
}

/** Milliseconds until the first rows are drawn, and those that their request takes alone. */
async function timeOfFirstRows(page: Page, { button, row, endpoint, body }: ListPage) {
  // The request is timed before the list opens, so the two don't share the slow network.
  const request = await timeOfRequest(page, endpoint, body);
  const list = await page.getByRole('button', { name: button }).evaluate(async (button: HTMLElement, row) => {
    const start = performance.now();
    button.click();
    // Looks once in each frame, so the result is exact to about a frame. It needs a page without
    // such rows at the start, which the wait for `detached` below provides for the next run.
    while (!document.querySelector(row)) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  }, row);
  await page.waitForTimeout(1000);
  await page.getByRole('button', { name: '返回' }).click();
  await page.locator(row).first().waitFor({ state: 'detached' });
  return { list, request };
}

const average = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

/** Compares a list's first rows with their request alone, on a slow network. */
async function compareFirstRows(name: string, address: string, list: ListPage): Promise<void> {
  const { page, session } = await openPage(address);
  // Comes after the page has opened, so that only the measured steps are slow and not the start.
  await slowNetworkDown(session);
  // The customer home's counters are stopped, since they would share the slow network.
  await page.route('**/*visitSummary*', (route) => route.abort());
  if (list.section) await page.getByRole('button', { name: list.section }).click();
  const times: { list: number; request: number }[] = [];
  // One run after another on the same page, each ending where it began, as the next needs the
  // button again.
  for (let run = 0; run < 6; run++) times.push(await timeOfFirstRows(page, list));
  // The first run is left out, since it also loads code.
  const [rows, request] = (['list', 'request'] as const).map((key) =>
    average(times.slice(1).map((t) => t[key])),
  );
  // A list drawn in 1500 ms whose request takes 1200 gives a ratio of 1.25: the quarter is what
  // the application adds.
  report(name, rows.toFixed(0), `its request ${request.toFixed(0)}`, `ratio ${(rows / request).toFixed(2)}`);
  await page.close();
}

/**
 * Fills a list page by page and compares early pages with late ones; a ratio near 1 means that a
 * page costs the same however long the list is. It leaves the list filled and scrolled down, which
 * later measurements of the same list use.
 */
async function measureScrolling(rows: string, list: Locator, session: CDPSession): Promise<void> {
  await list.locator('row-chunk').first().waitFor();
  const costs: number[] = [];
  while ((await countRows(list)) < 2100) costs.push(await costOfPage(list, session));
  // The first two pages are left out. If a page has 100 rows, going from 100 to 2100 gives 20
  // costs, and numbers 2 to 6 are set against 15 to 19.
  const [few, many] = [average(costs.slice(2, 7)), average(costs.slice(-5))];
  report(
    `A further page at 2000 ${rows}, ms of work`,
    many.toFixed(0),
    `at first ${few.toFixed(0)}`,
    `ratio ${(many / few).toFixed(2)}`,
  );
  report(`Longest frame while scrolling 2000 ${rows}, ms`, (await longestFrame(list)).toFixed(0));
}

// The tables are filled before the first page opens. Lists that are scrolled need more than the
// 2100 rows at which `measureScrolling` stops.
seedCustomers(north.company, 5000);
seedUsers(north.company, 3000);
seedInbox(north.company, 'u1001', 500);

// The endpoint and body here must ask for what the page itself asks for, or the ratio would
// compare two different answers.
await compareFirstRows('First of 5000 customers, ms', '#/customer-index', {
  button: '我的客户',
  row: 'customer-card',
  endpoint: ApiEndpoints.Crm.MyCustomersByAllVisitResult,
  body: 'filter={}&pageNo=1&pageSize=20',
});
await compareFirstRows('First of 500 documents that wait, ms', '#/approval-main', {
  button: '待我审批的',
  row: 'approval-item',
  endpoint: `${ApiEndpoints.Office.Approval.Approving}?searchCriteria={}`,
});

const { interested_customers, vehicle_sale_contracts } = north.company.tables;
// Ends by the length of the table, since it has contracts already. The remainder deals the new
// ones out to the customers in turn.
for (let index = 10_000; vehicle_sale_contracts.length < 5000; index++)
  seedPurchase(north.company, interested_customers[index % interested_customers.length], index, '');
await compareFirstRows('First of 5000 contracts, ms', '', {
  button: '合同',
  row: 'contract-list-item',
  endpoint: ApiEndpoints.Contract.ContractList,
  body: 'jsonData={"status__lt":"70"}&keyword=&pageNo=1&pageSize=20&orderBy=',
});

const { part_stocks } = north.company.tables;
/**
 * Only parts that are in stock serve as patterns for the copies.
 */
const inStock = part_stocks.filter((part) => part['quantity']);
for (let index = 0; part_stocks.length < 5000; index++) {
  // The page sorts by this time in descending order, so a date far ahead puts the copies first.
  const last_pis_time = `2099-01-01 00:00:00`;
  part_stocks.push({ ...inStock[index % inStock.length], stock_id: 20_000 + index, last_pis_time });
}
await compareFirstRows('First of 5000 parts, ms', '#/gallery', {
  section: '页面',
  button: '配件库存',
  row: 'part-item',
  endpoint: `${ApiEndpoints.StockBrowse.Part.Query}?searchCriteria={"partName":""}&pageNo=1&pageSize=100&orderBy=last_pis_time%20desc`,
});
{
  const { page, session } = await openPage('#/part-list');
  await measureScrolling('parts', page.locator('page-part-list'), session);
}

{
  const { page, session } = await openPage('#/gallery');
  await page.getByRole('button', { name: '我的客户' }).click();
  await measureScrolling('customers to pick', page.locator('ion-modal'), session);
}

{
  const { page, session } = await openPage('#/customer-clue-list');
  const list = page.locator('page-customer-clue-list');
  await list.locator('row-chunk').first().waitFor();
  // The placeholder of the search field tells how many leads there are, and so serves as the sign
  // that a new answer has come.
  const total = () => list.getByRole('searchbox').getAttribute('placeholder');
  const [before, open] = [await workOf(session), await total()];
  await page.getByRole('button', { name: '跟进中', exact: true }).click();
  await page.getByRole('button', { name: '全部状态', exact: true }).click();
  // Waits for another total, so the two conditions must match different numbers of leads.
  while ((await total()) === open) await page.waitForTimeout(50);
  report('Leads by another condition, ms of work', ((await workOf(session)) - before).toFixed(0));
  await measureScrolling('leads', list, session);
}

{
  const { page, session } = await openPage('#/customer-check-list', { userNo: '2001' });
  const list = page.locator('page-customer-check-list');
  await page.locator('ion-select').click();
  // The pause keeps the opening of the choices out of the frames measured next.
  await page.waitForTimeout(1000);
  const kind = await longestFrameAfter(page.getByRole('radio', { name: '检查客户跟进' }));
  report('Longest frame while choosing what is checked, ms', kind.toFixed(0));
  await measureScrolling('follow-ups to check', list, session);
  // Must come after the scrolling, which has loaded the 2000 rows that are now ticked at once.
  const all = await longestFrameAfter(page.getByRole('button', { name: '全选' }));
  report('Longest frame while ticking 2000 follow-ups, ms', all.toFixed(0));
}

{
  const { page } = await openPage('#/report-sell-year');
  const leads = page.getByRole('button', { name: '意向台数' });
  // The list is opened once before, since the first time also loads code.
  await leads.click();
  const list = page.locator('page-report-sell-detail');
  await list.getByRole('cell').first().waitFor();
  await page.waitForTimeout(1000);
  // The page underneath may have a back button too; the last one belongs to the page on top.
  await page.getByRole('button', { name: '返回' }).last().click();
  await list.waitFor({ state: 'detached' });
  const opening = await longestFrameAfter(leads);
  // Takes the first number in the footer as the count of leads, for the name of the result.
  const count = (await list.locator('ion-footer').innerText()).match(/\d+/)![0];
  report(`Longest frame while a table of ${count} leads opens, ms`, opening.toFixed(0));
  report('Longest frame while it scrolls, ms', (await longestFrame(list)).toFixed(0));
}

{
  const { page } = await openPage('#/tab-contacts');
  await page.locator('[pick-row]').first().waitFor();
  // Not awaited here, so that the page watches its frames while the typing below goes on. The
  // promise is awaited only in the report.
  const longest = page.evaluate(async () => {
    let longest = 0;
    let last = performance.now();
    // The letters after 建国 leave no colleague that matches, and the empty list then ends the loop.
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

// Comes last, since it shuts down the browser and the servers that all the blocks above share.
await close();
