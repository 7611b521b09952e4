import type { Page } from '@playwright/test';
import type { Dealership } from '../server/dealership/dealership';
import { expect, storedLogin, test, type Phone } from './phone';

// The phone stands in 石家庄市.
test.use({ geolocation: { longitude: 114.5, latitude: 38.04 }, permissions: ['geolocation'] });

async function openMap(phone: Phone, north: Dealership): Promise<void> {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-index');
  await phone.tap('客户地图');
}

const region = (page: Page, name: string) => page.locator('chart-view text', { hasText: `${name} : ` });
const places = (page: Page) => page.locator('.crumbs');

/** There are no outlines for this city, so its counties are shown as a list. */
async function enterCounty(page: Page): Promise<void> {
  await region(page, '石家庄市').click();
  await page.getByRole('button', { name: /^长安区 \d+$/ }).click();
  await expect(places(page)).toHaveText(/中国\s*河北省\s*石家庄市\s*长安区/);
}

test('the map leads from the phone’s province down to a customer, and back up to the country', async ({
  phone,
  page,
  north,
}) => {
  await openMap(phone, north);
  await enterCounty(page);

  // From the list to the customer's place, where the marker stands in the middle of the map.
  await page.getByRole('button', { name: /该区域共有\d+位客户/ }).click();
  const customer = page.locator('county-customers button', { hasText: '工业园' }).first();
  const name = (await customer.locator('b').textContent())!;
  await customer.click();
  await expect(page.locator('county-customers')).toBeHidden();
  const card = page.locator('customer-summary');
  const map = (await page.locator('county-map').boundingBox())!;
  await expect(async () => {
    await page.mouse.click(map.x + map.width / 2, map.y + map.height / 2 - 12);
    await expect(card).toContainText(name, { timeout: 500 });
  }).toPass();
  await expect(card.getByRole('link', { name: '拨打电话' })).toHaveAttribute('href', /^tel:1\d+$/);

  await card.getByRole('button', { name }).click();
  await expect(phone.title('客户详情')).toBeVisible();
  await phone.pressBack();
  await expect(places(page).locator('.last')).toHaveText('长安区');
  await expect(card).toBeHidden();
  for (const last of ['石家庄市', '河北省']) {
    await phone.pressBack();
    await expect(places(page).locator('.last')).toHaveText(last);
  }
  await phone.tap('返回上级');
  await expect(places(page)).toBeHidden();
  // Of provinces whose numbers would overlap, only the one with the most customers shows its number.
  await expect(region(page, '江苏')).toBeVisible();
  await phone.pressBack();
  await expect(phone.title('客户管理')).toBeVisible();
});

test('without the map script a county has its list and its figures', async ({ phone, page, north }) => {
  await page.route('**/map/script*', (route) => route.abort());
  await openMap(phone, north);
  await region(page, '河北').click();
  await enterCounty(page);
  await expect(page.getByText('百度地图初始化失败')).toBeVisible();
  await expect(page.getByText(/客户数量：\d+/)).toBeVisible();
  const opener = page.getByRole('button', { name: /该区域共有\d+位客户/ });
  // On a busy phone, the tap and the back key arrive at the same time.
  await opener.evaluate((button: HTMLElement) => {
    button.click();
    document.dispatchEvent(new Event('backbutton'));
  });
  await opener.click();
  await expect(page.locator('county-customers')).toBeVisible();
  await phone.pressBack();
  await expect(page.locator('county-customers')).toBeHidden();
  await expect(places(page).locator('.last')).toHaveText('长安区');
});
