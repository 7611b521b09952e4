import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
});

test('a page slides in whole, with the list further inside', async ({ phone, page }) => {
  await page.goto('/#/customer-index');
  const session = await page.context().newCDPSession(page);
  await session.send('Animation.enable');
  await session.send('Animation.setPlaybackRate', { playbackRate: 0 });
  await phone.tap('我的客户');
  await expect(page.locator('customer-card').first()).toBeVisible();

  const halfWay = 50;
  await page.evaluate((time) => {
    for (const animation of document.getAnimations()) animation.currentTime = time;
  }, halfWay);
  const placeOf = async (part: string) => (await page.locator(part).first().boundingBox())!.x;
  const place = await placeOf('page-customer-list ion-header');
  expect(place).toBeGreaterThan(50);
  expect(place).toBeLessThan(340);
  expect(await placeOf('page-customer-list ion-content')).toBe(place);
  expect(await placeOf('page-customer-index ion-header')).toBeLessThan(0);

  await session.send('Animation.setPlaybackRate', { playbackRate: 1 });
  await expect(phone.title('客户管理')).toBeHidden();
  expect(await placeOf('page-customer-list ion-content')).toBe(0);
});

test('a swipe from the edge goes back, unless it is given up', async ({ phone, page }) => {
  await page.goto('/');
  await page.getByRole('tab', { name: '我的' }).click();
  await phone.tap('系统设置');
  await expect(phone.title('我的')).toBeHidden();

  const session = await page.context().newCDPSession(page);
  const swipe = async (places: number[]) => {
    const touch = (
      type: 'touchStart' | 'touchMove' | 'touchEnd',
      ...touchPoints: { x: number; y: number }[]
    ) => session.send('Input.dispatchTouchEvent', { type, touchPoints });
    await touch('touchStart', { x: 5, y: 400 });
    for (const x of places) {
      // A slow finger: where it lets go decides, not its speed.
      await page.waitForTimeout(110);
      await touch('touchMove', { x, y: 400 });
    }
    await expect(phone.title('我的')).toBeVisible();
    await touch('touchEnd');
  };
  await swipe([30, 60, 120, 100]);
  await expect(phone.title('我的')).toBeHidden();
  await expect(phone.title('系统设置')).toBeVisible();
  await swipe([30, 100, 200, 300]);
  await expect(phone.title('系统设置')).toBeHidden();
  await expect(phone.title('我的')).toBeVisible();
});
