/*
 * Tries out the filter bar and the industry tree on the gallery page, which prints what the
 * controls report to their owner. The first output shows the latest event of the bar as JSON and
 * the last one the code of the industry. A menu closed without a choice or a cancelled tree must
 * leave both as they were.
 */
import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
});

test('the filter bar reports what is chosen, and only that', async ({ phone, page }) => {
  const bar = page.locator('list-filter-bar');
  const said = page.locator('gallery-choices output').first();

  // A menu without a start value starts with its option that has no value.
  await phone.tap('全部');
  await phone.pressBack();
  await expect(bar.getByRole('list')).toBeHidden();
  await expect(said).toHaveText('尚未选择');

  await phone.tap('全部');
  await bar.getByRole('button', { name: '癸' }).click();
  await expect(said).toHaveText('["sort","癸",{"label":"癸","value":"癸"}]');
  await phone.tap('癸');
  await bar.getByRole('button', { name: '全部' }).click();
  // Going back to the option without a value is reported as well, so the owner learns that the
  // condition is gone.
  await expect(said).toHaveText('["sort",null,{}]');

  await phone.tap('站点到达');
  await page.locator('list-filter-bar').getByRole('button', { name: '站点' }).click();
  await page.locator('ion-picker-column-option', { hasText: '城东服务站' }).click();
  await phone.tap('完成');
  // Both columns are reported, although just the station was changed.
  await expect(said).toHaveText('["station",["城东服务站","配件部"]]');
  await expect(bar).toContainText('城东服务站 配件部');

  await phone.tap('日期回到元旦');
  await phone.tap('1月1日');
  // The anchors keep 15日 and 25日 from matching.
  await page.locator('ion-picker-column-option', { hasText: /^5日$/ }).click();
  await phone.tap('完成');
  // The reported parts are padded to two digits, while the bar shows 1月5日.
  await expect(said).toHaveText('["day",["2026","01","05"]]');
  await expect(bar).toContainText('1月5日');
});

test('an industry is chosen from its tree', async ({ phone, page }) => {
  const field = page.locator('base-other-select').first().getByRole('button');
  const code = page.locator('gallery-choices output').last();
  await expect(field).toHaveText('煤炭运输');

  await field.click();
  await expect(page.getByRole('treeitem', { name: '煤炭运输', selected: true })).toBeVisible();
  await page.getByRole('treeitem', { name: '工程建设' }).click();
  await page.getByRole('treeitem', { name: '渣土运输' }).click();
  await phone.tap('取消');
  await expect(field).toHaveText('煤炭运输');

  await field.click();
  // No branch is opened this time, so the tree has to show this entry as soon as it opens.
  await page.getByRole('treeitem', { name: '渣土运输' }).click();
  await phone.tap('确定');
  await expect(field).toHaveText('渣土运输');
  await expect(code).toHaveText('渣土运输');

  await field.click();
  await phone.tap('清除');
  await expect(field).toHaveText('请选择行业');
  await expect(code).toHaveText('');
});
