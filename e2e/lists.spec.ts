import type { Page } from '@playwright/test';
import { expect, storedLogin, test } from './phone';

/** The rows below the header, and where they stand. */
const inView = (page: Page, rows: string) =>
  page
    .locator(rows)
    .evaluateAll((elements) =>
      elements
        .map((element) => ({ text: element.textContent, top: element.getBoundingClientRect().top }))
        .filter(({ top }) => top > 180 && top < innerHeight),
    );

const scroll = (page: Page, distance: number) =>
  page.locator('list-content ion-content').evaluate((content: HTMLIonContentElement, distance) => {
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
    await page.locator(row).first().waitFor();
    const chunks = await page.locator('row-chunk').count();
    north.faults.set({ kind: 'slow', ms: 1500, path });
    // To the end, and a little back: rows of several levels, or days, are in view.
    await scroll(page, 1e6);
    await scroll(page, -300);
    await page.waitForTimeout(300);
    const before = await inView(page, row);
    expect(before.length).toBeGreaterThan(4);
    await expect.poll(() => page.locator('row-chunk').count()).toBeGreaterThan(chunks);
    expect(await inView(page, row)).toEqual(
      before.map(({ text, top }) => ({ text, top: expect.closeTo(top, -1) })),
    );
  });
}

test('a search begun further down shows the first who are found', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/tab-contacts');
  await phone.chooseFromMenu('总部展厅', '全部站点');
  const people = page.locator('[pick-row]');
  await people.first().waitFor();
  await scroll(page, 3000);
  await expect(people.first()).not.toBeInViewport();
  await page.getByRole('searchbox').fill('00');
  await expect(people.first()).toBeInViewport();
  await expect(people.first()).toHaveText(/王强/);
});

test('a search from further down asks for the first page alone', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-list');
  await page.getByRole('tab', { name: '全部' }).click();
  await page.locator('.customer').first().waitFor();
  const asked = () => north.requests.filter(({ path }) => path.endsWith('getMyCustomers.action')).length;
  await scroll(page, 1e6);
  await expect.poll(asked).toBe(1);
  await page.getByRole('searchbox').fill('宿州伟工程');
  await page.getByRole('searchbox').press('Enter');
  await expect(page.locator('.customer')).toHaveCount(1);
  await page.waitForTimeout(500);
  expect(asked()).toBe(2);
});

test('colleagues and stations that did not come are asked for when they are looked at again', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open();
  north.faults.set({ kind: 'refused' });
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(page.getByRole('button', { name: '加载失败' })).toBeVisible();
  await expect(page.getByText('暂无')).toBeHidden();
  north.faults.clear();
  await page.getByRole('tab', { name: '日程' }).click();
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(page.getByRole('button', { name: '王强' })).toBeVisible();
  await expect(page.locator('page-tab-contacts ion-select').first()).toContainText('总部展厅');
});

test('all the space beside a customer ticks it', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-list');
  await phone.tap('选择');
  const row = page.locator('.customer').nth(2);
  await row.locator('label').click({ position: { x: 2, y: 2 } });
  await expect(row.getByRole('checkbox')).toBeChecked();
  await row.getByRole('button').first().click();
  await expect(row.getByRole('checkbox')).not.toBeChecked();
});
