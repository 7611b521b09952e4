/*
 * Checks that long lists stay steady and complete while their pages arrive late, fail, or bring
 * rows that belong among those already shown. The tests store a login, open a list, scroll its
 * content by script and compare what is in view before and after an answer. Delays and failures
 * come from the faults of `north`, which are set once the rows needed first are there, so that
 * they hit the later request. Where a test changes the tables, the rows have to be in place before
 * the list asks for them.
 */
import type { Page } from '@playwright/test';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { customerRows } from '../server/dealership/customers';
import { expect, storedLogin, test } from './phone';

/** The visible rows below the header, with their positions. */
const inView = (page: Page, rows: string) =>
  page
    .locator(rows)
    .evaluateAll((elements) =>
      elements
        .map((element) => ({ text: element.textContent, top: element.getBoundingClientRect().top }))
        .filter(({ top }) => top > 180 && top < innerHeight),
    );

/**
 * Moves the list by a distance in pixels, downwards if it is positive. 1e6 is more than a list is
 * long, so it leads to the end, where the next page is requested.
 */
const scroll = (page: Page, distance: number) =>
  page.locator('list-content ion-content').evaluate((content: HTMLIonContentElement, distance) => {
    // A duration of 0 jumps without animation. The promise is dropped, so `scroll` can return
    // before the position has settled, and callers wait for a sign or a moment themselves.
    void content.scrollByPoint(0, distance, 0);
  }, distance);

for (const { title, address, row, path } of [
  { title: '我的客户', address: '/#/customer-list', row: '.customer', path: 'getMyCustomers.action' },
  {
    title: '我的日程',
    address: '/#/customer-clue-back-list',
    row: 'customer-clue-back-item',
    path: 'getMyCalendar',
  },
]) {
  test(`${title}: a further page that is sorted in moves nothing in view`, async ({ phone, page, north }) => {
    await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
    await phone.open(address);
    // The first page has to be there before the fault is set, or the delay would hit that page
    // instead of the further one.
    await page.locator(row).first().waitFor();
    north.faults.set({ kind: 'slow', ms: 1500, path });
    // The wait for the answer begins before the scrolling that causes the request, so the answer
    // can't slip by unnoticed.
    const answer = page.waitForResponse((response) => response.url().includes(path));
    await Promise.all([page.waitForRequest((request) => request.url().includes(path)), scroll(page, 1e6)]);
    // Scrolls back a little from the end, so that rows of several levels or days are in view.
    await scroll(page, -300);
    // 300 ms let the scrolled rows settle and still lie well within the 1500 ms for which the
    // answer is held back, so `before` is measured ahead of the new page.
    await page.waitForTimeout(300);
    const before = await inView(page, row);
    // Guards the comparison below, which would pass without proving anything if no rows were in
    // view.
    expect(before.length).toBeGreaterThan(4);
    await answer;
    // The answer reaches the browser before its rows are drawn, so the positions are measured a
    // little later.
    await page.waitForTimeout(500);
    // A precision of -1 allows a difference of less than 5 pixels: a row at 400 may end up at 404
    // but not at 406. The texts have to be equal, and in the same order.
    expect(await inView(page, row)).toEqual(
      before.map(({ text, top }) => ({ text, top: expect.closeTo(top, -1) })),
    );
  });
}

test('at the end of a list, further pages load until the rows that belong there have come', async ({
  phone,
  page,
  north,
}) => {
  // The first page ends with two customers of a lower level. The only other one of this level is on the last page.
  const customers = customerRows(north.company).filter(
    (row) => row['maintainer_id'] && row['visit_result_meaning'] === '意向',
  );
  // Counted from 0, 18 and 19 are the last two of the first twenty rows. The third customer is the
  // very last one.
  const low = [customers[18], customers[19], customers[customers.length - 1]].map((row) => row['object_id']);
  // Sets the level of each lead, not just of the three customers, so that no other N can disturb
  // the count at the end.
  for (const lead of north.company.tables.presell_visitors) {
    lead['intent_level'] = low.includes(lead['visitor_id']) ? 'N' : 'H';
  }
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/customer-list');
  await expect(page.getByRole('img', { name: 'H级' }).first()).toBeVisible();
  await scroll(page, 1e6);
  // A single scroll has to bring the third N into the list, though it lies on the last page: the
  // list must go on loading by itself until the level is complete.
  await expect(page.getByRole('img', { name: 'N级' })).toHaveCount(3);
});

test('a search from further down shows its first results', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/tab-contacts');
  await phone.chooseFromMenu('总部展厅', '全部站点');
  const people = page.locator('[pick-row]');
  await people.first().waitFor();
  await scroll(page, 3000);
  // Makes sure that the list really has moved. Otherwise the first result would be in view anyway.
  await expect(people.first()).not.toBeInViewport();
  // Nearly every phone number contains a 4.
  await page.getByRole('searchbox', { name: '搜索' }).fill('4');
  // The headings go away when the results replace the full list. Waiting for that keeps the next
  // check from looking at the old rows.
  await expect(page.locator('page-tab-contacts h2')).toHaveCount(0);
  await expect(people.first()).toBeInViewport();
  await phone.tap('清除');
  await expect(page.getByRole('searchbox')).toHaveValue('');
});

test('a search from further down asks for the first page alone', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-list');
  await page.getByRole('tab', { name: '全部' }).click();
  await page.locator('.customer').first().waitFor();
  // Counts what has reached the server so far, so the figure grows from call to call.
  const asked = () => north.requests.filter(({ path }) => path.endsWith('getMyCustomers.action')).length;
  await scroll(page, 1e6);
  await expect.poll(asked).toBe(1);
  await page.getByRole('searchbox').fill('宿州伟工程');
  await page.getByRole('searchbox').press('Enter');
  await expect(page.locator('.customer')).toHaveCount(1);
  // Gives a surplus request time to arrive before the count is read.
  await page.waitForTimeout(500);
  // The search may add one request to the one counted before. If the old position further down
  // also made the app ask for the next page, the count would be 3.
  expect(asked()).toBe(2);
});

test('colleagues and stations that failed to load are requested again when their tab is opened', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open();
  // Set after the start, so that the app opens normally and the requests of the contacts tab are
  // the ones to fail. No path is given, so the fault isn't tied to one address.
  north.faults.set({ kind: 'refused' });
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(page.getByRole('button', { name: '加载失败' })).toBeVisible();
  // A failed load must not be shown as an empty list.
  await expect(page.getByText('暂无')).toBeHidden();
  north.faults.clear();
  // Leaving the tab and coming back is what triggers the new request. Nobody taps the button that
  // reports the failure.
  await page.getByRole('tab', { name: '日程' }).click();
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(page.getByRole('button', { name: '王强' })).toBeVisible();
  await expect(page.locator('page-tab-contacts ion-select').first()).toContainText('总部展厅');
});

test('the tabs can be used while the colleagues load', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open();
  let answer!: () => void;
  // The function given to a promise runs at once, so `answer` is already assigned when it is
  // called further down.
  const asked = new Promise<void>((resolve) => (answer = resolve));
  // Holds the query for the colleagues until `answer` is called. The route has to be in place
  // before the tab is opened for the first time.
  await page.route(`**${ApiEndpoints.Contact.Query}*`, async (route) => {
    await asked;
    await route.continue();
  });
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(page.getByText('正在载入联系人')).toBeVisible();
  await page.getByRole('tab', { name: '日程' }).click();
  // The query is released while another tab is in front, so the colleagues have to arrive in a
  // page that isn't being looked at.
  answer();
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(page.getByRole('button', { name: '王强' })).toBeVisible();
});

test('a tap anywhere beside a customer ticks its checkbox', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-list');
  await phone.tap('选择');
  const row = page.locator('.customer').nth(2);
  // Two pixels from the corner of the label is beside the name and the other contents, where a
  // careless tap would land.
  await row.locator('label').click({ position: { x: 2, y: 2 } });
  await expect(row.getByRole('checkbox')).toBeChecked();
  // While customers are being selected, a tap on the button in the row has to change the tick as
  // well, here taking it away.
  await row.getByRole('button').first().click();
  await expect(row.getByRole('checkbox')).not.toBeChecked();
});

test('whoever comes back to a list reads on while it is renewed, and finds there what has changed', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/customer-list');
  await page.getByRole('tab', { name: '潜在' }).click();
  const customers = page.locator('.customer');
  await customers.first().waitFor();
  await scroll(page, 600);
  await page.waitForTimeout(300);
  const names = (await inView(page, 'customer-card .name')).map(({ text }) => text);
  const { interested_customers } = north.company.tables;
  // The first visible name is left out, as its row may be cut off at the top. The space after the
  // name keeps a customer from matching whose name is just the beginning of a longer one.
  const place = interested_customers.findIndex(({ object_name }) =>
    names.slice(1).some((text) => text.includes(`${object_name} `) && text.includes('公司')),
  );
  const known = interested_customers[place];
  await customers.filter({ hasText: String(known['object_name']) }).click();

  const added = { ...known, object_id: 'new', object_name: '徐州永兴物流有限公司' };
  // The copy shares its other fields with the known customer and stands right behind it, so both
  // should appear close together once the list is renewed.
  interested_customers.splice(place + 1, 0, added);
  await phone.tap('新增');
  await phone.tap('保有车辆');
  await phone.fill('车辆名称', '远航 560');
  await phone.fill('数量', '1');
  await phone.fill('车龄', '2');
  await phone.choose('是否本店购买', '是');
  await phone.choose('是否Zeltrin车辆', '是');
  await phone.tap('保存');
  // The dialog has to be closed first, or the back button could act on it instead of leaving the
  // customer.
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Three seconds of delay leave time to look at the list before its renewal arrives.
  north.faults.set({ kind: 'slow', ms: 3000, path: ApiEndpoints.Crm.MyCustomers });
  const asked = page.waitForRequest((request) => request.url().includes(ApiEndpoints.Crm.MyCustomers));
  await phone.pressBack();
  await asked;
  const row = customers.filter({ hasText: String(known['object_name']) });
  await expect(row).toBeInViewport();
  // The count is read once, on purpose. An assertion that retries would wait until a cover had
  // gone and so miss one that hid the rows during loading.
  expect(await page.locator('.loading-cover').count()).toBe(0);
  await expect(customers.filter({ hasText: added.object_name })).toBeInViewport();
  // Checked a second time because the renewed rows are in place by now, and they must not have
  // pushed the customer out of view.
  await expect(row).toBeInViewport();
});
