/*
 * Opens the gallery page before each test and works its picker, filter popover and tables as a
 * user would. What a control hands back is read from text on the page, such as the chosen company
 * or the last figure tapped, so the checks cover the way from the tap to the receiver. Within a
 * test the steps build on each other: a later step starts from the state that the earlier one
 * left.
 */
import { expect, test } from './phone';

test.beforeEach(({ phone }) => phone.open('/#/gallery'));

test('a picker gives the chosen row, and nothing if it is closed without a choice', async ({
  phone,
  page,
}) => {
  const picked = page.getByLabel('选择的公司');
  await phone.tap('选择');
  await expect(page.getByText('第5运输有限公司')).toBeVisible();
  await page.getByRole('searchbox').pressSequentially('第4');
  // Typing alone must not search: row 5 doesn't match 第4 but stays until Enter is pressed. Row 41
  // matches, so it can be chosen afterwards.
  await expect(page.getByText('第5运输有限公司')).toBeVisible();
  await page.getByRole('searchbox').press('Enter');
  await expect(page.getByText('第5运输有限公司')).toBeHidden();
  await page.getByText('第41运输有限公司').click();
  await expect(picked).toHaveText('第41运输有限公司');

  await phone.tap('选择');
  await expect(page.getByText('第5运输有限公司')).toBeVisible();
  await expect(page.getByText('请稍候...')).toBeHidden();
  await phone.pressBack();
  await expect(picked).toHaveText('没有改变');
});

test('scrolling to the end brings further pages', async ({ phone, page }) => {
  await phone.tap('选择');
  // These are the last rows of pages of 20, 20 and 5. The call below waits for its row to exist,
  // and reaching one row is what makes the next page load.
  for (const last of ['第20运输有限公司', '第40运输有限公司', '第45运输有限公司']) {
    await page.getByText(last).scrollIntoViewIfNeeded();
  }
});

test('a filter changes nothing until it is applied', async ({ phone, page }) => {
  const filter = page.locator('filter-popover');
  await phone.tap('筛选');
  await filter.getByRole('button', { name: 'C级' }).click();
  await phone.pressBack();
  await expect(page.getByText('意向级别：H级')).toBeVisible();

  await phone.tap('筛选');
  await filter.getByRole('button', { name: 'C级' }).click();
  await phone.tap('查询');
  await expect(page.getByText('意向级别：H级、C级')).toBeVisible();

  await phone.tap('筛选');
  await phone.tap('重置');
  await expect(filter.getByRole('button', { pressed: true })).toHaveCount(0);
  await phone.tap('查询');
  await expect(page.getByText('意向级别：全部')).toBeVisible();
});

test('a long table draws what is in sight, under its titles', async ({ phone, page }) => {
  await phone.tap('页面');
  await phone.tap('表格');
  const [table, content] = [page.locator('app-tables data-table'), page.locator('app-tables ion-content')];
  await expect(table.getByText('1 YH-4250560', { exact: false }).first()).toBeVisible();
  await content.evaluate(async (content: HTMLIonContentElement) => content.scrollToPoint(200, 1e6));
  const last = table.getByRole('row').last();
  await expect(last).toContainText('3000 YH-1180');
  await expect(last).toBeInViewport({ ratio: 0.3 });
  await expect(table.getByRole('columnheader', { name: '车型' })).toBeInViewport({ ratio: 0.9 });
  // With 3000 rows in the table, fewer than 400 in the document shows that rows out of sight
  // aren't drawn.
  expect(await table.getByRole('row').count()).toBeLessThan(400);
});

test('a table folds its sections, and a tap on a figure reports its column and row', async ({
  phone,
  page,
}) => {
  await phone.tap('页面');
  await phone.tap('表格');
  await page.getByRole('tab', { name: '分组' }).click();
  const rows = page.locator('app-tables tbody').getByRole('row');
  await expect(rows).toHaveCount(19);
  await phone.tap('目标达成');
  // 19 rows less 14 leaves five hidden by folding this section.
  await expect(rows).toHaveCount(14);
  const told = page.getByLabel('最近点击');
  await phone.tap('订车');
  await expect(told).toHaveText('订车：全部');
  await rows.filter({ hasText: '6 YH-1180' }).getByRole('button').click();
  await expect(told).toHaveText('订车：6 YH-1180');
  await rows.last().getByRole('button').click();
  await expect(told).toHaveText('订车：全部');
});
