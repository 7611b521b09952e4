/*
 * Checks what can be seen and touched while one page gives way to another: the slide itself, the
 * swipe from the edge, the back key during a save, and the second of two quick taps. Such moments
 * are too short for ordinary steps, so the tests hold or slow the animations and send touches
 * through a DevTools session, or stop the page's own clock as `tapTwice` does. Where a tap must
 * have no effect, the requests recorded in `north` show whether anything was sent.
 */
import type { Locator } from '@playwright/test';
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
  // At rate 0 the animations of the coming transition don't advance by themselves, so the page can
  // be measured in the middle of it.
  await session.send('Animation.setPlaybackRate', { playbackRate: 0 });
  await phone.tap('我的客户');
  await expect(page.locator('customer-card').first()).toBeVisible();

  const halfWay = 50;
  // Puts every animation at 50 ms, where it stays. The boxes measured below, one after the other,
  // thus belong to the same moment.
  await page.evaluate((time) => {
    for (const animation of document.getAnimations()) animation.currentTime = time;
  }, halfWay);
  const placeOf = async (part: string) => (await page.locator(part).first().boundingBox())!.x;
  const place = await placeOf('page-customer-list ion-header');
  // The bounds only demand that the page has neither arrived nor stayed outside. The content must
  // then have exactly the header's x, which fails if one part moves ahead of the other.
  expect(place).toBeGreaterThan(50);
  expect(place).toBeLessThan(340);
  expect(await placeOf('page-customer-list ion-content')).toBe(place);
  // The page that leaves moves to the left, so its x is negative.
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
  // Starts 5 pixels from the left edge and lets go at the last of `places`. Before that, the page
  // beneath must already be visible, which proves that the finger drags the page and doesn't just
  // trigger a change at the end.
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
  // Turns back from 120 to 100 before letting go, so the page stays. The second swipe runs on to
  // 300 and leaves it.
  await swipe([30, 60, 120, 100]);
  await expect(phone.title('我的')).toBeHidden();
  await expect(phone.title('系统设置')).toBeVisible();
  await swipe([30, 100, 200, 300]);
  // The page that is still leaving doesn't count any more.
  await phone.pressBack();
  // This is the answer at the root of a tab. Had the back key still met the settings page, it
  // would have closed that instead.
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
  await page.getByRole('button', { name: '省市区' }).click();
  await phone.tap('完成');
  const session = await page.context().newCDPSession(page);
  await session.send('Animation.enable');
  // Holds the save for 2.5 seconds, so that both presses of the back key fall into it.
  north.faults.set({ kind: 'slow', ms: 2500, path: ApiEndpoints.Crm.Init });
  await phone.tap('保存');
  await expect(page.getByText('保存中...')).toBeVisible();
  await phone.pressBack();
  await phone.pressBack();
  // Transitions now take twenty times as long, so the alert is looked for while the form is still
  // on its way out.
  await session.send('Animation.setPlaybackRate', { playbackRate: 0.05 });
  await phone.sees('保存成功');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await session.send('Animation.setPlaybackRate', { playbackRate: 1 });
  await expect(phone.title('未保存的表单')).toHaveCount(0);
  // Two presses and a finished save, yet only the form has closed: the page that opened it is
  // still there.
  await expect(phone.title('组件')).toBeVisible();
});

/**
 * Taps twice in the same place, where `next` can be tapped by then, but hasn't been read. For the page, exactly this many
 * milliseconds pass in between, however busy the machine is.
 */
async function tapTwice(control: Locator, next: Locator, gap = 0): Promise<void> {
  const page = control.page();
  // Hovering waits until the control stands still and can be hit, so the box read next is its
  // final place. It has to be read before the first click, which may remove the control.
  await control.hover();
  const { x, y, width, height } = (await control.boundingBox())!;
  // From the first click on, `performance.now()` answers with one fixed time. If the click comes
  // at 10000 and the gap is 550, each later reading is 10550. The listener sits on the window, so
  // handlers nearer to the control still see the real time of that click.
  await page.evaluate((gap) => {
    const stopClock = () => {
      const time = performance.now() + gap;
      performance.now = () => time;
    };
    addEventListener('click', stopClock, { once: true });
  }, gap);
  await control.click();
  // Waits until `next` can be hit, then the pointer returns to the first place. The second tap
  // goes to whatever lies there now.
  await next.hover();
  await page.mouse.move(x + width / 2, y + height / 2);
  // A click count of 2 marks this as the second click of a pair, as a browser does for quick taps.
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  // The replacement is the object's own property and hides the inherited method. Deleting it
  // brings the real clock back.
  await page.evaluate(() => Reflect.deleteProperty(performance, 'now'));
}

test.describe('the second of two quick taps', () => {
  test('decides nothing on a page that has slid in', async ({ phone, page, north }) => {
    await page.goto('/#/approval-main');
    await phone.tap('待我审批的');
    await page.locator('approval-item', { hasText: '资产采购计划' }).click();
    const disagreement = page.getByPlaceholder('请输入不同意理由');
    await tapTwice(page.getByRole('button', { name: '不同意', exact: true }), disagreement, 550);
    await disagreement.fill('超出预算');
    expect(north.requests.filter(({ path }) => path.includes('approve'))).toEqual([]);
  });

  test('submits no contract where the form of its loan has closed', async ({ phone, page, north }) => {
    await page.goto('/#/contract-list');
    await page.getByText('HT19000').click();
    await phone.tap('消贷预算单');
    const submit = (form: string) => page.locator(form).getByRole('button', { name: '提交' });
    await tapTwice(submit('budget-detail'), submit('page-contract-detail'), 550);
    await phone.tap('返回');
    await expect(phone.title('合同')).toBeVisible();
    // The one request is the budget's. Had the second tap counted, the contract's would be here
    // too.
    expect(north.requests.filter(({ path }) => /submit/i.test(path))).toHaveLength(1);
  });

  // Each row holds the test's name, the taps that lead there from the gallery, the button tapped
  // twice, and what can be hit after the first tap. An empty way means the button is in the
  // gallery itself.
  for (const [what, way, tapped, next] of [
    ['chooses nothing from a picker that has opened', [], '线索客户', '[pick-row] >> nth=4'],
    ['takes away no row that has moved up', ['途中地点'], '删除途中城市1', 'form-row:has-text("鼓楼区")'],
    [
      'saves nothing that was only opened for changes',
      ['保有车辆'],
      '修改',
      'ion-modal ion-button:has-text("保存")',
    ],
  ] as const) {
    test(what, async ({ phone, page, north }) => {
      await page.goto('/#/gallery');
      for (const step of way) await phone.tap(step);
      await tapTwice(page.getByRole('button', { name: tapped, exact: true }), page.locator(next));
      await expect(page.locator(next)).toBeVisible();
      await phone.tap('关闭');
      // Closing must report no change. If the second tap had chosen, deleted or saved something,
      // the result would differ.
      await expect(page.getByLabel('选择结果')).toHaveText('没有改变');
      expect(north.requests.filter(({ path }) => /save/i.test(path))).toEqual([]);
    });
  }

  test('counts on the same control, and on the way back', async ({ phone, page }) => {
    await page.goto('/#/customer-index');
    await phone.tap('我的客户');
    const groups = page.getByRole('button', { name: '我的客户' });
    // Both taps must count here: the first opens the groups and the second closes them again.
    await tapTwice(groups, groups);
    await expect(groups).toHaveAttribute('aria-expanded', 'false');
    await page.locator('customer-card').first().click();
    const back = page.getByRole('button', { name: '返回' });
    // Two pages back, from the customer over the list to 客户管理. With only one tap counted, the list
    // would remain.
    await tapTwice(back, back);
    await expect(phone.title('客户管理')).toBeVisible();
  });

  test('counts when a form was closed and its opener is left', async ({ phone, page }) => {
    await page.goto('/#/contract-list');
    await page.getByText('HT19000').click();
    await phone.tap('消贷预算单');
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    await tapTwice(button('关闭'), button('返回'));
    await expect(phone.title('销售合同')).toBeVisible();
  });

  test('chooses from a sheet that lies over the row since half a second', async ({ phone, page }) => {
    // The low window makes the sheet reach over the row, so that the second tap in the same place
    // lands on it.
    await page.setViewportSize({ width: 390, height: 400 });
    await page.goto('/#/gallery');
    await phone.tap('填写');
    const row = page.getByRole('button', { name: '购车方式' });
    await expect(row).toContainText('按揭消贷');
    await tapTwice(row, page.getByRole('radio', { name: '融资消贷' }), 550);
    await expect(row).toContainText('融资消贷');
  });
});
