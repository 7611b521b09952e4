import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
});

test('a page slides in whole, with the list further inside', async ({ phone, page }) => {
  await phone.hurry();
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
      // Moves slowly, so that the place where the finger lets go decides, not its speed.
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
  // The page that is still leaving doesn't count any more.
  await phone.pressBack();
  await phone.sees('再按一次退出应用');
  await expect(phone.title('系统设置')).toBeHidden();
  await expect(phone.title('我的')).toBeVisible();
});

test('going back during a save closes the form after the save, and no other page', async ({
  phone,
  page,
  north,
}) => {
  await phone.hurry();
  await page.goto('/#/gallery');
  await phone.tap('填写');
  await phone.fill('客户名称', '张三');
  await phone.fill('联系电话', '13900000000');
  // Uses the keyboard, since a tap so soon would count as part of a double tap.
  await page.getByRole('button', { name: '省市区' }).press('Enter');
  await phone.tap('完成');
  const session = await page.context().newCDPSession(page);
  await session.send('Animation.enable');
  north.faults.set({ kind: 'slow', ms: 2500, path: ApiEndpoints.Crm.Init });
  await phone.tap('保存');
  await expect(page.getByText('保存中...')).toBeVisible();
  await phone.pressBack();
  await phone.pressBack();
  await session.send('Animation.setPlaybackRate', { playbackRate: 0.05 });
  await phone.sees('保存成功');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await session.send('Animation.setPlaybackRate', { playbackRate: 1 });
  await expect(phone.title('未保存的表单')).toHaveCount(0);
  await expect(phone.title('组件')).toBeVisible();
});

test('a second tap in the same place decides nothing on the page that has slid in', async ({
  phone,
  page,
  north,
}) => {
  await page.goto('/#/approval-main');
  await phone.tap('待我审批的');
  await page.locator('approval-item', { hasText: '资产采购计划' }).click();
  const disagree = page.getByRole('button', { name: '不同意', exact: true });
  await expect(disagree).toBeInViewport();
  await disagree.evaluate(async (button) => {
    const { x, y, width, height } = button.getBoundingClientRect();
    const [clientX, clientY] = [x + width / 2, y + height / 2];
    const tap = () =>
      document
        .elementFromPoint(clientX, clientY)!
        .dispatchEvent(
          new MouseEvent('click', { clientX, clientY, detail: 1, bubbles: true, composed: true }),
        );
    tap();
    const isOpen = () => document.querySelector('page-approval-comment') && document.body.ariaBusy !== 'true';
    while (!isOpen()) await new Promise(requestAnimationFrame);
    tap();
  });
  await phone.fill('请输入不同意理由', '超出预算');
  expect(north.requests.filter(({ path }) => path.includes('approve'))).toEqual([]);
});
