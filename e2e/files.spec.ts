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

test('pictures are uploaded at once, tried again, and found under their stored names', async ({
  phone,
  page,
  north,
}) => {
  const form = page.locator('gallery-files section').first();
  const name = '看车 A&B #1 (徐州).png';
  north.faults.set({ kind: 'slow', ms: 300, path: 'uploadImg', times: 2 });
  await addPicture(page, '五兆.png', 5_000_000);
  await expect(form).toContainText('尚未完成');
  await addPicture(page, name);
  await expect(form).toContainText('全部上传');

  north.faults.set({ kind: 'cut off', path: 'uploadImg', times: 1 });
  await addPicture(page, 'third.png');
  await expect(phone.message('上传图片失败')).toBeVisible();
  await expect(form).toContainText('尚未完成');
  await form.getByRole('button', { name: '重试' }).click();
  await expect(form).toContainText('全部上传');
  const third = form.getByRole('button', { name: /^删除.*third/ });
  await third.click();
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  await expect(third).toBeHidden();

  await phone.tap('保存');
  const stored = [...north.company.files.keys()];
  expect(stored.map((file) => file.slice(18))).toEqual(['五兆.png', name, 'third.png', 'third.png']);
  await expect(form.locator('output').last()).toHaveText(stored.slice(0, 2).join(';'));
  // The record shows them, with the login that pictures need.
  const pictures = page.locator('list-attachment img');
  await expect(pictures).toHaveCount(2);
  await expect
    .poll(() => pictures.last().evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBe(288);
});

test('an unfinished upload that is deleted holds nothing up', async ({ page, north }) => {
  const form = page.locator('gallery-files section').first();
  north.faults.set({ kind: 'refused', path: 'uploadImg' });
  await addPicture(page, 'a.png');
  await form.getByRole('button', { name: '重试' }).waitFor();
  await form.getByRole('button', { name: '删除a.png' }).click();
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  await expect(form).toContainText('全部上传');
});
