import type { Page } from '@playwright/test';
import type { Dealership } from '../server/dealership/dealership';
import { expect, storedLogin, test, type Phone } from './phone';

async function openMap(phone: Phone, north: Dealership): Promise<void> {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-index');
  await phone.tap('客户地图');
}

const region = (page: Page, name: string) => page.locator('chart-view text', { hasText: `${name} : ` });
const places = (page: Page) => page.locator('.crumbs');

test('from the province where the phone is down to a customer, and up to the country', async ({
  phone,
  page,
  north,
}) => {
  await openMap(phone, north);
  await expect(places(page)).toHaveText(/中国\s*江苏省/);
  await region(page, '徐州市').click();
  // This city has no outlines in a release.
  await page.getByRole('button', { name: /^铜山区 \d+$/ }).click();
  const count = page.getByRole('button', { name: /该区域共有\d+位客户/ });
  const total = Number((await count.textContent())?.match(/\d+/));
  expect(total).toBeGreaterThan(5);

  // The list leads to the customer's place, where the marker stands in the middle of the map.
  await count.click();
  const customer = page.locator('county-customers .row', { hasText: '工业园' }).first();
  const name = (await customer.locator('b').textContent())!;
  await customer.getByRole('button').first().click();
  await expect(page.locator('county-customers')).toBeHidden();
  const card = page.locator('customer-summary');
  const map = (await page.locator('county-map').boundingBox())!;
  await expect(async () => {
    await page.mouse.click(map.x + map.width / 2, map.y + map.height / 2 - 12);
    await expect(card).toContainText(name, { timeout: 500 });
  }).toPass();
  await expect(card.getByRole('link', { name: '拨打电话' })).toHaveAttribute('href', /^tel:1\d+$/);

  for (const last of ['徐州市', '江苏省']) {
    await phone.pressBack();
    await expect(places(page).locator('.last')).toHaveText(last);
  }
  await phone.tap('返回上级');
  await expect(places(page)).toBeHidden();
  await phone.pressBack();
  await expect(phone.title('客户管理')).toBeVisible();
});

test('without the map script a county has its list and its figures', async ({ phone, page, north }) => {
  await page.route('**/map/script*', (route) => route.abort());
  await openMap(phone, north);
  await region(page, '江苏').click();
  await region(page, '徐州市').click();
  await page.getByRole('button', { name: /^铜山区 \d+$/ }).click();
  await expect(page.getByText('百度地图初始化失败')).toBeVisible();
  await expect(page.getByText(/客户数量：\d+/)).toBeVisible();
  await page.getByRole('button', { name: /该区域共有\d+位客户/ }).click();
  await phone.pressBack();
  await expect(page.locator('county-customers')).toBeHidden();
  await expect(places(page).locator('.last')).toHaveText('铜山区');
});
