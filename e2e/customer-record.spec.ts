/*
 * Works on one customer's record page, which is opened from 我的客户 before each test as user 1001.
 * The tests change the customer there, or let a colleague change his data in the server's tables,
 * and then look at the page, the list beneath or the requests that the server has logged. Since
 * the record is already open when a test begins, a test that needs a fresh load goes back first.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

const name = '济宁志强商贸有限公司';

test.beforeEach(async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-index');
  await phone.tap('我的客户');
  await page.getByText(name).click();
  await expect(phone.title('客户详情')).toBeVisible();
});

test('a customer’s page shows the whole history, and the list beneath reloads only after changes', async ({
  phone,
  page,
  north,
}) => {
  // A function, so that the count is taken anew at each call and can be polled.
  const reloads = () =>
    north.requests.filter(({ path }) => path.endsWith(ApiEndpoints.Crm.MyCustomers)).length;
  const before = reloads();
  const record = page.locator('page-customer-detail');
  await expect(record.getByText('1次,共1辆')).toBeVisible();
  await page.getByRole('tab', { name: '跟进动态' }).click();
  const entries = record.locator('section');
  await expect(entries.first()).toContainText('计划');
  const days = await entries.locator('time').allTextContents();
  // Newest first is checked on the text, so the dates must sort as text. The copy is needed
  // because sort and reverse change the array itself.
  expect(days).toEqual([...days].sort().reverse());
  await phone.choose('动态类型', '报价');
  await expect(entries).toHaveCount(1);
  await phone.pressBack();
  await expect(phone.title('客户详情')).toBeHidden();
  expect(reloads()).toBe(before);

  await page.getByText(name).click();
  await page.getByRole('tab', { name: '跟进动态' }).click();
  // entries is looked up again at each use, so it also finds the sections of the page opened the
  // second time.
  const overdue = entries.filter({ hasText: '逾期未跟进' });
  await overdue.getByRole('button', { name: '删除' }).click();
  await page.locator('ion-alert').getByRole('button', { name: '删除' }).click();
  await expect(overdue).toHaveCount(0);
  // While the loading indicator is visible, the back key would close only that.
  await expect(page.getByText('请稍候...')).toBeHidden();
  await phone.pressBack();
  // The list asks again after the way back, so the count is polled. The deletion must cost exactly
  // one request more.
  await expect.poll(reloads).toBe(before + 1);
});

test('a plan that a colleague has completed meanwhile isn’t deleted', async ({ phone, page, north }) => {
  const { tables } = north.company;
  const plan = tables.presell_visitors_back.find((row) => row['back_id'] === 'p1003')!;
  await page.getByRole('tab', { name: '跟进动态' }).click();
  const overdue = page.locator('section', { hasText: '逾期未跟进' });
  await overdue.getByRole('button', { name: '删除' }).click();
  // plan is the table's own row: the colleague finishes it while the question about deleting is
  // still open on the phone.
  Object.assign(plan, { back_status: '已跟进', real_back_time: plan['plan_back_time'] });
  await page.locator('ion-alert').getByRole('button', { name: '删除' }).click();
  await phone.sees('该计划已完成跟进');
  // toContain compares by identity, so this very row must still be in the table.
  expect(tables.presell_visitors_back).toContain(plan);
});

test('after a vehicle is deleted, no other row shows its delete button', async ({ phone, page }) => {
  await page.getByRole('tab', { name: '保有车辆' }).click();
  const rows = page.locator('customer-vehicles ion-item-sliding');
  await rows.first().evaluate((row: HTMLIonItemSlidingElement) => row.open('end'));
  await phone.tap('删除');
  await expect(rows).toHaveCount(2);
  await expect(page.getByRole('button', { name: '删除' })).toBeHidden();
});

test('a customer is given up, found among the free ones, and claimed again', async ({ phone, page }) => {
  const choose = async (action: string) => {
    await page.getByRole('button', { name: '更多' }).click();
    await page.locator('ion-action-sheet').getByRole('button', { name: action }).click();
    await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  };
  await choose('放弃维系');
  await phone.sees('放弃成功');
  await expect(page.getByText(name)).toHaveCount(0);

  await phone.pressBack();
  await phone.tap('公海客户');
  await page.getByRole('searchbox').fill(name);
  await page.getByRole('searchbox').press('Enter');
  await page.locator('customer-item').getByText(name).click();
  // 新增 is absent while the customer is free and appears once he is claimed.
  await expect(page.getByRole('button', { name: '新增' })).toHaveCount(0);
  await choose('领取客户');
  await phone.sees('领取成功');
  await expect(page.getByRole('button', { name: '新增' })).toBeVisible();
});

test('a record that fails to load can be requested again', async ({ phone, page, north }) => {
  await phone.pressBack();
  await expect(phone.title('客户详情')).toHaveCount(0);
  // Stays in force until cleared, so the first load and the one started by 新增 both fail.
  north.faults.set({ kind: 'refused', path: ApiEndpoints.Crm.GetInterestedCustomerDetail });
  await page.getByText(name).click();
  await expect(page.getByText('加载失败，点击重试')).toBeVisible();
  const failure = page.waitForEvent('requestfailed');
  await page.getByRole('button', { name: '新增' }).click();
  await failure;
  await expect(page.getByRole('status')).toHaveCount(0);
  await expect(page.locator('customer-detail-add')).toHaveCount(0);
  north.faults.clear();
  // With the fault gone, 更多 loads the record too, which makes the failure notice vanish.
  await page.getByRole('button', { name: '更多' }).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: '取消' }).click();
  await expect(page.getByText('加载失败，点击重试')).toHaveCount(0);
  await page.getByRole('button', { name: '新增' }).click();
  await expect(page.locator('customer-detail-add')).toBeVisible();
});
