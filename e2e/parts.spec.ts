/*
 * Checks the stock of parts from the list to a part's costs and history, with its filter, its
 * search, the retry after a failed page and the choice of parts for a vehicle group. What the
 * pages show is compared with the questions recorded in `north`, because a list can look right
 * although it was asked for at the wrong time or with other criteria.
 */
import type { Page } from '@playwright/test';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, lastQuestion, storedLogin, test } from './phone';

const { Query, Summary } = ApiEndpoints.StockBrowse.Part;

/**
 * Pages beneath the current one stay in the document with their items, so only visible ones are
 * taken.
 */
const parts = (page: Page) => page.locator('part-item:visible');

test.beforeEach(({ phone, north }) => phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') }));

test('a part is found at a station, with its costs, its history, and what was looked at last', async ({
  phone,
  page,
  north,
}) => {
  await phone.open('/#/part-list');
  // The parts that came in last are sold out, so the list has to load further pages by itself.
  await expect(parts(page).first()).toBeVisible();
  // Kept as text to tell the filtered total from this one. Waiting for it to change also ensures
  // that the answer to the filter has arrived.
  const all = await page.getByText(/^库存数/).textContent();

  await phone.tap('筛选');
  await page.getByRole('button', { name: '仓库' }).click();
  await page.locator('ion-picker-column-option', { hasText: '总部展厅' }).click();
  await page.locator('ion-picker-column-option', { hasText: '精品仓' }).click();
  await phone.tap('完成');
  await phone.tap('查询');
  await expect(page.getByText(/^库存数/)).not.toHaveText(all!);
  await expect(parts(page).first()).toContainText('精品仓');

  const search = page.getByRole('searchbox');
  await search.fill('离合器');
  await search.press('Enter');
  // An empty list would pass this as well, but the click on the first part below would then fail.
  await expect(parts(page).filter({ hasNotText: '离合器从动盘' })).toHaveCount(0);
  // The total and the list come from separate requests. With different criteria the total would
  // belong to other parts than those listed.
  expect(lastQuestion(north, Summary)).toEqual(lastQuestion(north, Query));
  await parts(page).first().click();
  await expect(page.getByText('￥685')).toBeVisible();
  await expect(page.getByText('26%')).toBeVisible();

  await phone.tap('出入库');
  await expect(page.locator('page-part-stock b').first()).toBeVisible();
  await phone.tap('全部');
  await phone.tap('出库');
  await expect(page.locator('page-part-stock b', { hasText: '入库' })).toHaveCount(0);
  // Rules out that no 入库 was found merely because the history is empty.
  await expect(page.locator('page-part-stock b').first()).toHaveText('出库');

  // Back from the history to the part, then to the list. Only one part was opened, so one is
  // expected among the last viewed.
  await phone.pressBack();
  await phone.pressBack();
  await phone.tap('最近查看');
  await expect(parts(page)).toHaveCount(1);
  await parts(page).click();
  await expect(phone.title('配件详情')).toBeVisible();
});

test('parts behind a page of empty stock can be asked for again', async ({ phone, page }) => {
  const further = /getPartStockV2.*pageNo=2/;
  // Only the second page fails. The first arrives but holds nothing to show, so the button is all
  // the user has to go on.
  await page.route(further, (route) => route.abort());
  await phone.open('/#/part-list');
  const again = page.getByRole('button', { name: '加载失败，点击重试' });
  await expect(again).toBeVisible();
  await page.unroute(further);
  await again.click();
  await expect(parts(page).first()).toBeVisible();
});

test('a filter applies only after 查询', async ({ phone, page, north }) => {
  await phone.open('/#/part-list');
  await expect(parts(page).first()).toBeVisible();
  // Counts first pages only. Those are fetched for a new question, while further pages may load at
  // any time and would blur the count.
  const asked = () =>
    north.requests.filter(
      ({ path, params }) => path.includes('getPartStockV2') && params.get('pageNo') === '1',
    );
  const { length } = asked();

  await phone.tap('筛选');
  await page.getByRole('switch', { name: '隐藏零库存' }).click();
  // The back key leaves the filter without applying it, so the switch must have no effect and no
  // new question may be sent.
  await phone.pressBack();
  await expect(page.locator('part-list-filter')).toHaveCount(0);
  await expect(parts(page).first()).not.toContainText(/ 0 /);
  expect(asked()).toHaveLength(length);

  // The same switch again, this time confirmed: now a part with quantity 0 comes first.
  await phone.tap('筛选');
  await page.getByRole('switch', { name: '隐藏零库存' }).click();
  await phone.tap('查询');
  await expect(parts(page).first().locator('.quantity')).toHaveText('0');

  await phone.tap('筛选');
  await phone.tap('重置');
  await phone.tap('查询');
  await expect(parts(page).first().locator('.quantity')).not.toHaveText('0');
  // Compared as text, so the nulls, the empty name and the order of the keys all count.
  expect(asked().at(-1)!.params.get('searchCriteria')).toBe(
    '{"stationIds":null,"warehouseId":null,"partName":""}',
  );
});

// Both pages show a part chosen beforehand. Opened by address there is none, so the list takes
// their place.
for (const address of ['/#/part-detail', '/#/part-stock']) {
  test(`${address} alone leads to the parts`, async ({ phone }) => {
    await phone.open(address);
    await expect(phone.title('配件库存')).toBeVisible();
  });
}

test('a vehicle group is given each part once', async ({ phone, page }) => {
  await phone.open('/#/gallery');
  await phone.tap('精品');
  await parts(page).filter({ hasText: '雨刮片' }).first().click();
  // The refused part leaves the picker open, so another can be chosen right after it.
  await phone.sees('该精品已添加，请勿重复选择');
  await parts(page).filter({ hasText: '空气滤芯' }).first().click();
  await expect(page.getByLabel('选择结果')).toContainText('"part_name":"空气滤芯"');
});
