/*
 * Covers what happens to pages and lists after something was changed, or was not: discarding a
 * form, losing a lead, and saving from a form that was opened through a menu. The tests log in as
 * the same seller and go back through real pages, as stale lists and leftover overlays show up
 * only there.
 */
import { expect, storedLogin, test } from './phone';

const name = '济宁志强商贸有限公司';

test.beforeEach(({ phone, north }) => phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') }));

test('typed text is discarded only after a question, and an untouched form closes at once', async ({
  phone,
  page,
}) => {
  await phone.open('/#/customer-list');
  // The form takes its location from the map library, so the library has to be there before the
  // form opens.
  await page.waitForFunction(() => 'BMap' in window);
  await phone.tap('新建客户');
  // The form has filled in the location by itself. That must not count as the user's change, so 返回
  // closes it without a question.
  await expect(page.getByRole('button', { name: '定位信息' })).toContainText('徐州市');
  await phone.tap('返回');
  await expect(phone.title('新建客户')).toHaveCount(0);

  await phone.tap('新建客户');
  await phone.fill('客户名称', '徐州永兴物流有限公司');
  await phone.tap('返回');
  await phone.tap('取消');
  await expect(page.getByRole('textbox', { name: '客户名称' })).toHaveValue('徐州永兴物流有限公司');
  await phone.pressBack();
  await phone.tap('放弃');
  await expect(phone.title('新建客户')).toHaveCount(0);
});

test('a lead that is marked as lost two pages further on disappears from its list', async ({
  phone,
  page,
}) => {
  await phone.open('/#/customer-clue-list');
  await page.getByRole('searchbox').fill(name);
  await page.getByRole('searchbox').press('Enter');
  const lead = page.locator('customer-clue-item', { hasText: name });
  await lead.first().click();
  await phone.tap(`客户名称 ${name}`);
  await page.getByRole('tab', { name: '意向线索' }).click();
  await page.locator('customer-leads button.card').first().click();
  await phone.tap('战败');
  await phone.fill('战败原因', '价格');
  await phone.fill('总结', '竞品便宜两万');
  await phone.tap('确定');
  // Each title is awaited before the next 返回, so that the tap meets the page it is meant for.
  await expect(phone.title('客户详情')).toBeVisible();
  await phone.tap('返回');
  await expect(phone.title('线索详情')).toBeVisible();
  await phone.tap('返回');
  await expect(phone.title('客户线索')).toBeVisible();
  await expect(lead).toHaveCount(0);
});

test('after a form and its menu have closed together, screen readers find the pages again', async ({
  phone,
  page,
}) => {
  await phone.open('/#/customer-list');
  await page.getByText(name).click();
  await phone.tap('新增');
  await phone.tap('保有车辆');
  await phone.fill('车辆名称', '远航 560');
  await phone.fill('数量', '1');
  await phone.fill('车龄', '2');
  await phone.choose('是否本店购买', '是');
  await phone.choose('是否Zeltrin车辆', '是');
  await phone.tap('保存');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // These taps find buttons by role, and elements that are hidden from screen readers have none.
  await phone.tap('新增');
  await phone.tap('成交');
  await expect(phone.title('新建合同')).toBeVisible();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // An overlay hides the page beneath from screen readers while it is open; with two closing at
  // once, this mark must not be left behind.
  await expect(page.locator('ion-nav[aria-hidden=true]')).toHaveCount(0);
});
