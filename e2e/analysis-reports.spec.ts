/*
 * Plays three report pages against a simulated dealership: the delivery log, a report that the
 * user may not see, and the repair report with its station picker. The tests store a login first
 * and then open the page by its hash address, so no login form is involved. The first test edits
 * the dealership's tables directly and checks both what the page shows and which parameters its
 * requests carried.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { daysFromNow } from '../server/dealership/times';
import { expect, lastQuestion, storedLogin, test } from './phone';

const { DeliveryLog, DeliveryLogSummary } = ApiEndpoints.Office.Report.Sales;

test('a delivered vehicle comes first in the log, and a filter applies only after 查询', async ({
  phone,
  page,
  north,
  standIn,
}) => {
  standIn.keepRequests();
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '9001') });
  await phone.open('/#/report-delivery');
  const log = page.locator('page-report-delivery');
  // The label before the number is three characters long, so slice(3) leaves the digits: 总数：12
  // gives 12.
  const count = async () => Number((await log.getByText(/总数：\d+/).textContent())!.slice(3));
  const before = await count();

  const { tables } = north.company;
  // The row must still be without a delivery time, or setting one below would not raise the total
  // by one.
  const vehicle = tables.vehicle_sale_contract_detail.find(
    (row) => row['contract_no'] === 'HT19004' && !row['real_deliver_time'],
  )!;
  const contract = tables.vehicle_sale_contracts.find((row) => row['contract_no'] === 'HT19004')!;
  vehicle['real_deliver_time'] = daysFromNow(0);
  await phone.tap('筛选');
  await phone.tap('查询');
  await expect(log.getByText(`总数：${before + 1}`)).toBeVisible();
  const rows = log.locator('list-content button');
  await expect(rows.first()).toContainText(String(contract['customer_name']));

  const asked = () =>
    north.requests.filter(({ path }) => path.endsWith(DeliveryLog)).map(({ params }) => params);
  // The typed name is dropped by the back key: page 2, which scrolling requests, is still asked
  // for without customerName.
  await phone.tap('筛选');
  await phone.fill('客户名称', '没有这位客户');
  await phone.pressBack();
  await rows.last().scrollIntoViewIfNeeded();
  await expect.poll(() => asked().at(-1)!.get('pageNo')).toBe('2');
  expect(asked().at(-1)!.has('customerName')).toBe(false);

  await phone.tap('筛选');
  await phone.fill('客户名称', '没有这位客户');
  await phone.tap('查询');
  await expect(log.getByText('暂无符合条件的数据')).toBeVisible();
  await expect(log.locator('ion-button', { hasText: '筛选' })).toHaveClass(/chosen/);
  // List and summary must be asked with the same criteria, or the total would describe other rows
  // than those shown.
  expect(lastQuestion(north, DeliveryLogSummary)).toEqual(lastQuestion(north, DeliveryLog));
  await phone.tap('筛选');
  await phone.tap('重置');
  await phone.tap('查询');
  await rows.first().click();
  await expect(page.locator('page-report-delivery-detail')).toContainText('HT19004');
});

test('a user without the right to a report is told so', async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '9001') });
  await phone.open('/#/report-part-out');
  await phone.sees('您没有此权限');
});

test('a report on repairs is about the station that was chosen', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  // Three seconds leave room for the table to load and the picker to open while the station list
  // is still outstanding.
  north.faults.set({ kind: 'slow', ms: 3000, path: ApiEndpoints.Base.Stations });
  await phone.open('/#/report-part-fix');
  const table = page.locator('data-table');
  await expect(table).toContainText('城东服务站');
  // The picker is opened before the stations have loaded.
  await phone.tap('全部站点 全部部门');
  await page.locator('ion-picker-column-option', { hasText: '总部展厅' }).click();
  await phone.tap('完成');
  await expect(table).not.toContainText('城东服务站');
  await expect(table).toContainText('总部展厅');
});
