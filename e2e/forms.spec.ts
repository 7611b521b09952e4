import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
  await phone.tap('填写');
  await expect(phone.title('未保存的表单')).toBeVisible();
  await expect(page.locator('text-field').first()).toBeVisible();
});

test('a tap on a row goes to its field, and what is chosen stands beside what was typed', async ({
  phone,
  page,
}) => {
  await page.locator('form-panel').getByText('客户名称').click();
  await page.keyboard.type('徐州永福物流');
  await page.locator('form-panel').getByText('行业').click();
  await page.getByRole('treeitem', { name: '公路运输' }).click();
  await page.getByRole('treeitem', { name: '冷链运输' }).click();
  await phone.tap('确定');
  await page.locator('form-panel').getByText('介绍人').click();
  await page.locator('ion-modal').getByText('李建国').click();
  await page.getByText('统计月份').click();
  await phone.tap('完成');
  await expect(page.getByRole('textbox', { name: '客户名称' })).toHaveValue('徐州永福物流');
  for (const text of ['行业 冷链运输', '介绍人 李建国', /^统计月份 \d{4}-\d\d$/, '购车方式 按揭消贷'])
    await expect(page.getByRole('button', { name: text })).toBeVisible();

  await phone.tap('查看');
  await expect(page.getByRole('textbox')).toHaveCount(0);
  await expect(page.getByText('冷链运输')).toBeVisible();
  await expect(page.getByText('点击选择')).toHaveCount(0);
});

test('a long text can be read in its own field', async ({ phone, page }) => {
  const name = page.getByRole('textbox', { name: '客户名称' });
  await phone.fill('客户名称', '内蒙古自治区鄂尔多斯市准格尔旗薛家湾镇兴隆矿区大宗货物道路运输有限责任公司');
  await expect.poll(() => name.evaluate((field) => field.scrollHeight - field.clientHeight)).toBe(0);
});

test('an amount is the number that was meant, or stays to be corrected', async ({ phone, page }) => {
  const price = page.getByRole('textbox', { name: '单车售价' });
  for (const [typed, kept] of [
    ['１２，０００', '12000'],
    ['¥3,000元', '3000'],
    ['19.3万', '19.3万'],
  ]) {
    await price.fill(typed);
    await phone.fill('客户名称', '张三');
    await expect(price).toHaveValue(kept);
  }
  await phone.sees('“19.3万”不是数字');

  // The caret stays where the user corrects something, also when a character is left out.
  await price.fill('1234');
  await price.press('Home');
  await price.press('ArrowRight');
  await price.pressSequentially(',5');
  await expect(price).toHaveValue('15234');
});

test('options that are late, or have failed, leave the value alone', async ({ phone, page }) => {
  const place = page.getByRole('button', { name: '省市区' });
  await page.route('**/cities.json', (route) => route.abort(), { times: 1 });
  await place.click();
  await page.getByRole('button', { name: '加载失败' }).waitFor();
  await phone.tap('完成');
  await expect(place).toContainText('点击选择');

  await page.route('**/cities.json', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 500));
    await route.continue();
  });
  await place.click();
  await expect(page.locator('ion-modal').getByText('请稍候...')).toBeVisible();
  await expect(page.locator('ion-picker')).toBeVisible();
  await phone.tap('完成');
  await expect(place).toContainText('北京市 北京市 东城区');
});

test('a long list that comes late can be searched', async ({ phone, page }) => {
  const children = Array.from({ length: 400 }, (_, index) => ({ name: `第${index}市` }));
  await page.route('**/cities.json', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 500));
    await route.fulfill({ json: [{ name: '江苏省', children }] });
  });
  const place = page.getByRole('button', { name: '省市区' });
  await place.click();
  await expect(page.locator('ion-modal').getByText('请稍候...')).toBeVisible();
  await phone.tap('江苏省');
  const rows = page.locator('columns-list [pick-row]');
  await expect(rows.nth(20)).toBeAttached();
  await rows.nth(20).scrollIntoViewIfNeeded();
  await page.getByRole('searchbox').fill('9');
  await page.getByRole('searchbox').press('Enter');
  await expect(rows.first()).toHaveText('第9市');
  await expect(rows.first()).toBeInViewport();
  await phone.tap('第9市');
  await expect(place).toContainText('江苏省 第9市');
});

test('a form is saved once, however often the user taps and goes back, and then it closes', async ({
  phone,
  page,
  north,
}) => {
  await phone.tap('保存');
  await phone.sees('客户名称,联系电话,省市区 是必填项');
  const refused = page.locator('form-row.refused');
  await expect(refused).toHaveText([/客户名称/, /联系电话/, /省市区/]);
  await phone.fill('客户名称', '张三');
  await expect(refused).toHaveCount(2);
  await phone.fill('联系电话', '13900000000');
  await page.locator('form-panel').getByText('省市区').click();
  await phone.tap('完成');
  await expect(page.getByRole('button', { name: '省市区' })).toContainText('北京市 北京市 东城区');

  north.faults.set({ kind: 'slow', ms: 1500, path: ApiEndpoints.Crm.Init });
  const saves = () => north.requests.filter(({ path }) => path.endsWith(ApiEndpoints.Crm.Init)).length;
  const before = saves();
  await phone.fill('单车售价', '19.3万');
  await phone.tap('保存');
  await phone.sees('不是数字');
  await expect(refused).toHaveText([/单车售价/]);
  expect(saves()).toBe(before);
  await phone.fill('单车售价', '193000');
  await phone.tap('保存');
  await phone.pressBack();
  await phone.tap('保存');
  await phone.pressBack();
  // The form is locked during the save, since text typed now would be lost.
  await page.locator('form-panel').getByText('客户名称').click({ force: true });
  await page.keyboard.type('丰');
  await expect(page.getByRole('textbox', { name: '客户名称' })).toHaveValue('张三');
  // A running save can't be discarded, so the back key asks no question.
  await phone.pressBack();
  await expect(page.getByText('请稍候...')).toBeVisible();
  await expect(page.getByText(/^放弃/)).toHaveCount(0);
  await phone.sees('保存成功');
  expect(saves()).toBe(before + 1);
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await expect(phone.title('组件')).toBeVisible();
});
