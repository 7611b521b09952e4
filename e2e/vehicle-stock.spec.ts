/*
 * Follows vehicles through the stock list: filtering, searching, opening one, and the state that
 * its contract gives it. What a filter does is checked in the request that the list sends, not
 * just in the rows it shows, because `north` keeps the requests. The expected vehicles come from
 * the dealership's own tables, and the last test changes such a row directly to see the list
 * follow.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, lastQuestion, storedLogin, test } from './phone';

const { Condition, Query, QueryOnWay, SummaryOnWay } = ApiEndpoints.StockBrowse.Vehicle;

test('a free vehicle is found, with what was converted on it, and found again', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/vehicle-list');
  const rows = page.locator('page-vehicle-list vehicle-item');
  await expect(rows.first()).toContainText('未订购');
  // Gives the criteria of the newest request for this path. At least one such request must have
  // been sent, which the wait for the first row above makes sure of.
  const asked = (path = Query) => {
    const { params } = north.requests.filter((request) => request.path.endsWith(path)).at(-1)!;
    return JSON.parse(params.get('searchCriteria')!) as Record<string, unknown>;
  };

  // A filter that is closed without "查询" changes nothing.
  const filter = page.locator('vehicle-list-filter');
  const choose = (name: string) => filter.getByRole('button', { name, exact: true }).click();
  await phone.tap('筛选');
  await choose('已订购');
  await choose('重置');
  await phone.pressBack();
  await phone.tap('筛选');
  // Closing the filter has thrown away both the choice and the reset, so these four presets are
  // still pressed. An array here checks the number of buttons and their order as well.
  await expect(filter.getByRole('button', { pressed: true })).toHaveText(
    ['未订购', '牵引车', '自卸车', '载货车'].map((text) => new RegExp(text)),
  );
  await choose('未订购');
  await filter.getByRole('button', { name: '车型型号' }).click();
  await page.getByRole('button', { name: 'YH-4250560' }).click();
  await phone.tap('确定');
  await filter.getByRole('button', { name: '车型型号' }).click();
  await page.getByRole('button', { name: 'SY-3310430' }).click();
  // 关闭 discards the second model, while 确定 kept the first, so just YH-4250560 is asked for below.
  await phone.tap('关闭');
  // A lower limit of 0 is a real limit and must reach the server as '0' instead of being taken for
  // an empty field.
  await phone.fill('距监控到期(天) 下限', '0');
  await phone.choose('颜色', '中国红');
  await filter.getByRole('button', { name: '仓库' }).click();
  await page.locator('ion-picker-column-option', { hasText: '总部展厅' }).click();
  await phone.tap('完成');
  await choose('查询');
  await expect
    .poll(asked)
    .toMatchObject({ vehicleVnos: ['YH-4250560'], payDayMin: '0', vehicleColor: '中国红' });
  // 未订购 was released above, and with no state chosen the property is left out altogether.
  expect(asked()).not.toHaveProperty('vehicleStatus');

  await phone.tap('筛选');
  await expect(filter.getByRole('button', { name: '仓库' })).toContainText('总部展厅');
  await choose('重置');
  await choose('查询');
  const { vehicles, vehicle_conversions } = north.company.tables;
  // If a vehicle has several conversions, the last one in the table stays in the map.
  const converted = new Map(vehicle_conversions.map((item) => [item['vehicle_id'], item]));
  // The first vehicles belong to contracts, so the search starts at the end.
  const { vehicle_id, vehicle_vin } = [...vehicles]
    .reverse()
    .find(
      (vehicle) =>
        vehicle['entity_status'] === 30 &&
        vehicle['vehicle_kind'] !== 2 &&
        converted.has(vehicle['vehicle_id']),
    )!;
  const item = converted.get(vehicle_id)!;
  await page.getByRole('searchbox').fill(String(vehicle_vin));
  await page.keyboard.press('Enter');
  await expect(rows).toHaveCount(1);
  await rows.click();
  await page.getByRole('button', { name: '改装信息' }).click();
  await page.getByRole('button', { name: String(item['item_name']) }).click();
  await expect(page.getByText(String(item['conversion_no']))).toBeVisible();
  await phone.pressBack();
  await phone.pressBack();
  await phone.tap('最近查看');
  await page.locator('page-vehicle-history vehicle-item').click();
  await expect(page.getByText(String(vehicle_vin), { exact: true })).toBeVisible();
});

test('a filter that loads slowly doesn’t open above another page', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  north.faults.set({ kind: 'slow', ms: 3000, path: Condition });
  // The first rows also wait for this slow answer.
  const rows = page.waitForResponse((response) => response.url().includes(Query));
  await phone.open('/#/vehicle-list');
  await phone.tap('筛选');
  await phone.pressBack();
  await phone.tap('最近查看');
  await expect(page.locator('page-vehicle-history')).toBeVisible();
  // The check that no filter opens means something only once the slow answer is in. The rows
  // waited for it, so their arrival marks that moment.
  await rows;
  await phone.pressBack();
  await expect(phone.title('车辆信息')).toBeVisible();
  await expect(page.locator('vehicle-list-filter')).toHaveCount(0);
});

test('the stock shows a vehicle as ordered or delivered, as its contract says', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '9001') });
  await phone.open('/#/contract-list');
  await page.getByText('HT19001').click();
  await page.getByRole('button', { name: '更多' }).click();
  await phone.tap('修改合同');
  await page.locator('page-contract-detail').getByRole('button', { name: '配车' }).first().click();
  await page.locator('select-car').getByRole('checkbox', { disabled: false }).first().click();
  await phone.tap('确认');
  await phone.tap('保存');
  await phone.sees('保存成功');
  const promise = north.company.tables.vehicle_sale_contract_detail.find(
    (row) => row['contract_no'] === 'HT19001' && row['vehicle_vin'],
  )!;

  await phone.open('/#/vehicle-list');
  await phone.tap('筛选');
  // Releases the preset 未订购, which would keep out the vehicle that was just ordered.
  await page.locator('vehicle-list-filter').getByRole('button', { name: '未订购' }).click();
  await page.locator('vehicle-list-filter').getByRole('button', { name: '查询' }).click();
  const search = async () => {
    await page.getByRole('searchbox').fill(String(promise['vehicle_vin']));
    await page.keyboard.press('Enter');
  };
  await search();
  const row = page.locator('page-vehicle-list vehicle-item');
  await expect(row).toHaveCount(1);
  await expect(row).toContainText('已订购');
  await expect(page.getByText('订购台数：1')).toBeVisible();

  // `promise` is the row in the dealership's table, so this write makes the vehicle a delivered
  // one. The same search must now give 已出库, and the vehicle leaves the count of ordered ones: 1
  // becomes 0.
  promise['real_deliver_time'] = '2026-12-01 10:00:00';
  await search();
  await expect(row).toContainText('已出库');
  await expect(page.getByText('订购台数：0')).toBeVisible();

  await phone.tap('在库车辆');
  await page.getByRole('list').getByRole('button', { name: '在途车辆' }).click();
  await expect(page.getByText(/^在途台数：\d/)).toBeVisible();
  // Total and rows must be asked for with the same criteria, or the figure wouldn't belong to the
  // list under it.
  expect(lastQuestion(north, SummaryOnWay)).toEqual(lastQuestion(north, QueryOnWay));
});
