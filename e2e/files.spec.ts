import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/gallery');
});

const logo = readFileSync('public/assets/imgs/logo.png');

async function addPicture(page: Page, name: string, size = logo.length): Promise<void> {
  await page.getByRole('button', { name: '添加图片' }).first().click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: '相册' }).click();
  const buffer = Buffer.concat([logo, Buffer.alloc(size - logo.length)]);
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer });
}

const formOf = (page: Page) => page.locator('gallery-files section').first();

test('pictures are uploaded at once, tried again, and found under their stored names', async ({
  phone,
  page,
  north,
}) => {
  const form = formOf(page);
  const name = '看车 A&B #1 (徐州).png';
  north.faults.set({ kind: 'slow', ms: 300, path: 'uploadImg', times: 2 });
  await addPicture(page, '五兆;正面.png', 5_000_000);
  await expect(form).toContainText('尚未完成');
  await addPicture(page, name);
  await expect(form).toContainText('全部上传');

  north.faults.set({ kind: 'cut off', path: 'uploadImg', times: 1 });
  await addPicture(page, 'third.png');
  await phone.sees('上传图片失败');
  await expect(form).toContainText('尚未完成');
  await form.getByRole('button', { name: '重试third.png' }).click();
  await expect(form).toContainText('全部上传');
  const third = form.getByRole('button', { name: '删除third.png' });
  await third.click();
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  await expect(third).toBeHidden();

  await phone.tap('保存');
  const stored = [...north.company.files.keys()].slice(-4);
  expect(stored.map((file) => file.slice(18))).toEqual(['五兆_正面.png', name, 'third.png', 'third.png']);
  await expect(form.locator('output').last()).toHaveText(stored.slice(0, 2).join(';'));
  // The saved record shows the pictures. They can only be loaded with a login.
  await page.locator('list-attachment').first().scrollIntoViewIfNeeded();
  const pictures = page.locator('list-attachment img');
  await expect(pictures).toHaveCount(2);
  await expect
    .poll(() => pictures.last().evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBe(288);
});

test('an unfinished upload that is deleted holds nothing up', async ({ page, north }) => {
  const form = formOf(page);
  north.faults.set({ kind: 'refused', path: 'uploadImg' });
  await addPicture(page, 'a.png');
  await form.getByRole('button', { name: '重试a.png' }).waitFor();
  await form.getByRole('button', { name: '删除a.png' }).click();
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  await expect(form).toContainText('全部上传');
});

test('a picture waits for the next login when the last one has expired', async ({ phone, page, north }) => {
  north.company.admitsAll = true;
  north.faults.set({ kind: 'refusal', msg: '您没有登录或会话已超时', path: 'uploadImg', times: 1 });
  await addPicture(page, 'a.png');
  await phone.logIn('1001', 'truck1001');
  await page.getByRole('button', { name: '重试a.png' }).click();
  await expect(formOf(page)).toContainText('全部上传');
});

test('pictures stay while the form changes between looking and editing, and after it was saved', async ({
  phone,
  page,
  north,
}) => {
  const form = formOf(page);
  const pictures = form.getByRole('button', { name: /^(a|b|c)\.png$/ });
  await addPicture(page, 'a.png');
  await addPicture(page, 'b.png');
  await expect(form).toContainText('全部上传');
  north.faults.set({ kind: 'slow', ms: 500, path: 'uploadImg' });
  await addPicture(page, 'c.png');
  // The saved record has the first two pictures, while the third is still being uploaded.
  await phone.tap('保存');
  await phone.tap('查看');
  await expect(form.getByRole('button', { name: /^(添加|删除)/ })).toHaveCount(0);
  await expect(pictures).toHaveCount(3);
  await expect(form).toContainText('全部上传');
  await phone.tap('编辑');
  await expect(form.getByRole('button', { name: /^删除/ })).toHaveCount(3);
});

test('a stored file opens with the login, also when the session has ended', async ({
  phone,
  page,
  context,
}) => {
  await addPicture(page, 'a.png');
  await addPicture(page, 'b.svg');
  await expect(formOf(page)).toContainText('全部上传');
  await phone.tap('保存');
  await context.clearCookies();
  const record = page.locator('list-attachment');
  const shown = page.waitForEvent('popup');
  await record.getByRole('button', { name: 'a.png' }).click();
  const size = () => (document.images[0] as HTMLImageElement | undefined)?.naturalWidth;
  await expect.poll(async () => (await shown).evaluate(size)).toBe(288);
  // An SVG could run scripts in a window, so it is downloaded instead.
  const saved = page.waitForEvent('download');
  await record.getByRole('button', { name: 'b.svg' }).click();
  expect((await saved).suggestedFilename()).toBe('b.svg');
});
