/*
 * Drives the sample pages for items and the tutorial, and tries the application without a network.
 * The tests share a stored login and company of the north dealership. The last one depends on its
 * order: write the worker, show that a normal start registers none, register it, load the page
 * again with it and then go offline.
 */
import { writeServiceWorker } from '../scripts/service-worker.mjs';
import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({
    'Api:LoginUser': storedLogin(north, '1001'),
    'Auth:currentCompany': north.company.record,
    'Company:companies': [north.company.record],
  });
});

test('an item is made with a picture, opened and deleted', async ({ phone, page }) => {
  await phone.open('/#/list-master');
  await phone.tap('新建项目');
  await phone.fill('名称', '放弃的项目');
  // Going back with a name typed in opens a question, and 放弃 must leave no item behind.
  await phone.pressBack();
  await phone.tap('放弃');
  await expect(phone.title('新建项目')).toBeHidden();
  await expect(page.getByText('放弃的项目')).toHaveCount(0);

  await phone.tap('新建项目');
  await expect(page.getByRole('button', { name: '完成' })).toBeDisabled();
  // The wait starts before the tap, since the event could otherwise pass unnoticed.
  const chooser = page.waitForEvent('filechooser');
  await phone.tap('选择图片');
  await (await chooser).setFiles('public/assets/imgs/logo.png');
  await phone.fill('名称', '挂车');
  await phone.tap('完成');
  const row = page.locator('page-list-master ion-item', { hasText: '挂车' });
  await expect(row.locator('img')).toHaveAttribute('src', /^data:image\/png/);

  await row.click();
  await expect(phone.title('挂车')).toBeVisible();
  await phone.pressBack();
  // The row is opened through the Ionic element's own method, in place of a swipe, to bring 删除
  // into reach.
  await page
    .locator('ion-item-sliding', { hasText: '挂车' })
    .evaluate((sliding) => (sliding as HTMLIonItemSlidingElement).open('end'));
  await phone.tap('删除');
  await expect(row).toHaveCount(0);
});

test('the tutorial ends on the welcome page, whose form sends nothing', async ({ phone, page }) => {
  await phone.open('/#/tutorial');
  await page.getByText('准备好了吗？').scrollIntoViewIfNeeded();
  await expect(page.getByRole('button', { name: '跳过' })).toBeHidden();
  await phone.tap('继续');
  await phone.tap('注册');
  await page.getByRole('textbox', { name: '姓名' }).press('Enter');
  await phone.tap('注册');
  await expect(page.getByRole('textbox', { name: '姓名' })).toHaveValue('示例用户');
  // A form sent by the browser itself would by default put its fields into the address, where 示例用户
  // turns into percent codes.
  expect(page.url()).not.toContain('%');
});

test('only a page that registers the worker opens without a network, and no answer of a server is kept', async ({
  phone,
  page,
  context,
}) => {
  writeServiceWorker('dist/development');
  await phone.open('/#/customer-list');
  await expect(phone.title('我的客户')).toBeVisible();
  expect(await page.evaluate(async () => (await navigator.serviceWorker.getRegistrations()).length)).toBe(0);

  await page.evaluate(async () => {
    await navigator.serviceWorker.register('service-worker.js');
    await navigator.serviceWorker.ready;
  });
  // The page was loaded before the worker was registered. From the reload on, its requests can
  // pass through the worker.
  await page.reload();
  await expect(page.getByText('维系人').first()).toBeVisible();
  // The prefix self is needed because the local caches hides the global one, even within its own
  // initial value.
  const kept = await page.evaluate(async () => {
    const caches = await Promise.all((await self.caches.keys()).map((name) => self.caches.open(name)));
    return (await Promise.all(caches.map((cache) => cache.keys()))).flat().map(({ url }) => url);
  });
  expect(kept.filter((url) => url.includes('.action'))).toEqual([]);

  await context.setOffline(true);
  await page.reload();
  await expect(page.locator('app-root ion-app')).toBeVisible();
});
