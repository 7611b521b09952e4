import { expect, storedLogin, test } from './phone';

test('tabs learn when they are shown and when the shell is entered again', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await page.addInitScript(() => {
    const heard: string[] = Object.assign(window, { heard: [] as string[] }).heard;
    for (const event of ['ionViewDidEnter', 'ionViewDidLeave', 'tabViewDidEnter']) {
      document.addEventListener(
        event,
        ({ target }) => {
          const name = (target as Element).localName;
          if (name.startsWith('page-tab-')) heard.push(`${name} ${event}`);
        },
        { capture: true },
      );
    }
  });
  const heard = () => page.evaluate(() => (window as unknown as { heard: string[] }).heard.splice(0));

  await phone.open();
  await expect(phone.title('工作')).toBeVisible();
  await page.getByRole('tab', { name: '我的' }).click();
  await expect(phone.title('我的')).toBeVisible();
  await heard();
  await page.getByRole('tab', { name: '工作' }).click();
  await expect.poll(heard).toEqual(['page-tab-me ionViewDidLeave', 'page-tab-work ionViewDidEnter']);

  await page.getByRole('tab', { name: '我的' }).click();
  await phone.tap('系统设置');
  await expect(phone.title('系统设置')).toBeVisible();
  await heard();
  await phone.tap('返回');
  await expect.poll(heard).toEqual(['page-tab-work tabViewDidEnter', 'page-tab-me tabViewDidEnter']);
});
