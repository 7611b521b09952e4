import { readFileSync } from 'node:fs';
import type { Request, Route } from '@playwright/test';
import { PopedomCodes } from '../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

test('the work tab counts what happens, and asks once for each entry', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open();
  const lost = page.locator('.counters span', { hasText: '月战败' }).locator('b');
  // The targets load together with the figures. Figures may be 0 on the first of a month, but targets aren't.
  await expect(page.locator('progress-gauge').first()).toContainText(/\/[1-9]/);
  const before = Number(await lost.textContent());
  // Counts anew at each call, from the start of the test, so the expected number is a running
  // total.
  const asked = () =>
    north.requests.filter(({ path }) => path.endsWith('getSaleReportForHome.action')).length;
  expect(asked()).toBe(1);

  // A salesperson marks a lead as lost.
  const lead = north.company.tables.presell_visitors.find((row) => row['visitor_no'] === 'x1000')!;
  const jsonData = JSON.stringify({
    interested_customers: [{ opCode: 'NONE', object_id: lead['visitor_id'] }],
    presell_visitors: [{ ...lead, opCode: 'UPDATE', visit_result: 20 }],
  });
  // This goes straight to the server, past the application, which can learn of the lost lead only
  // by asking again.
  await page.request.post(
    `${north.company.record.serverUrl}/Customer/Customer_saveInterestedCustomer.action`,
    {
      headers: { userNo: '2001', password: 'truck2001' },
      form: { jsonData },
    },
  );
  // Leaving the tab and coming back is what makes it ask a second time.
  await page.getByRole('tab', { name: '我的' }).click();
  await page.getByRole('tab', { name: '工作' }).click();
  // The counter grows by the vehicles that the lead is about, not by one lead: 3 before and a
  // quantity of 2 would give 5.
  await expect(lost).toHaveText(String(before + Number(lead['purpose_quantity'])));
  expect(asked()).toBe(2);
});

test('the work tab offers only what the user may do, in the order that he has chosen', async ({
  phone,
  page,
  north,
}) => {
  const user = storedLogin(north, '1001');
  // Replaces all the user's rights with a single one, so that the two buttons below are what
  // remains.
  user.extend = { ...user.extend, popedomIds: ['80107010'] };
  await phone.remember({ 'Api:LoginUser': user });
  await phone.open();
  const apps = page.locator('page-tab-work nav button');
  await expect(apps).toHaveText(['报表', '审批']);
  await expect(page.getByText('暂无待审批')).toBeVisible();

  await phone.tap('个性化');
  const approval = page.locator('ion-item', { hasText: '审批' }).first();
  // Measured before the drag begins, while the rows still lie in their places. The pointer is let
  // go 5 pixels below the top edge of this first row, which puts the dragged one before it.
  const top = (await page.locator('ion-item').first().boundingBox())!;
  await approval.locator('ion-reorder').hover();
  await page.mouse.down();
  // Letting the mouse go above a row must not toggle its switch.
  await page.mouse.move(top.x + top.width / 2, top.y + 5, { steps: 10 });
  await page.mouse.up();
  await expect(page.locator('ion-item').first()).toContainText('审批');
  await expect(page.getByRole('switch', { checked: false })).toHaveCount(0);
  await page.getByRole('switch', { name: '日程' }).click();
  await phone.pressBack();
  await expect(apps).toHaveText(['审批', '报表']);
  await expect(page.getByText('当前日程')).toBeHidden();
});

test('the work tab shows no figure before it has loaded', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  const work = page.locator('page-tab-work');
  // Set before the application opens, so that no figure has ever been loaded or kept.
  north.faults.set({ kind: 'refused' });
  await phone.open();
  await expect(work.getByText('加载失败，点击重试')).toHaveCount(3);
  // 暂无 is looked for as well as numbers, since "nothing there" is also a claim that can't be made
  // before an answer. Hidden elements don't count.
  await expect(work.getByText(/\d项|暂无|\d%/).filter({ visible: true })).toHaveCount(0);
  // Five counters, each a dash in place of its number and then a label of three characters, as in
  // –月战败.
  await expect(work.locator('.counters')).toHaveText(/^(–月..){5}$/);

  north.faults.set({ kind: 'slow', ms: 1500 });
  // A tapped message gives way to 请稍候..., so `first()` finds the next one each time. The delay of
  // 1500 ms keeps all three waiting long enough to be seen together.
  for (let failed = 3; failed; failed--) await work.getByText('加载失败，点击重试').first().click();
  await expect(work.getByText('请稍候...')).toHaveCount(3);
  await expect(work.getByText('待审批 11项')).toBeVisible();
  await expect(work.getByText(/^完成量/).first()).toBeVisible();
});

test('the tab in sight loads before the others', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  const heard: string[] = [];
  // Makes a listener that notes the bare action name: an address ending in
  // `Customer_saveInterestedCustomer.action` becomes `saveInterestedCustomer`.
  const hear = (what: string) => (request: Request) => {
    heard.push(`${what} ${request.url().replace(/.*_|\.action.*/g, '')}`);
  };
  page.on('request', hear('question'));
  page.on('requestfinished', hear('answer'));
  // With the visible tab's own request slowed down, a request of another tab that didn't wait for
  // it would be heard before its answer.
  north.faults.set({ kind: 'slow', ms: 1500, path: 'getSaleReportForHome' });
  await phone.open();
  await expect.poll(() => heard).toContain('question visitSummary');
  expect(heard.slice(0, heard.indexOf('question visitSummary'))).toContain('answer getSaleReportForHome');
});

test('offline, the tabs show what they had and say so once', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open();
  await expect(page.getByText('待审批 11项')).toBeVisible();
  await page.getByRole('tab', { name: '日程' }).click();
  await expect(page.getByText('我的日程 2项')).toBeVisible();
  // Both tabs have loaded by now, so only the refresh on returning fails, and the figure below
  // must be the one from before.
  north.faults.set({ kind: 'refused' });
  await page.getByRole('tab', { name: '工作' }).click();
  await phone.sees('连接服务器出现问题');
  await expect(page.getByText('待审批 11项')).toBeVisible();
});

test('the calendar shows the chosen day, whichever answer comes last', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open();
  await page.getByRole('tab', { name: '日程' }).click();
  const today = page.locator('calendar button', { hasText: '今' });
  // A day of the month in view that isn't the chosen one. The locator is resolved again at each
  // use, so it depends on which day is pressed then.
  const otherDay = page.locator('calendar .sheet button:not(.outside, [aria-pressed=true])').first();
  await expect(page.getByText('我的日程 2项')).toBeVisible();

  // Only the other day's answer is held back, by 800 ms, so the answer for today, asked later,
  // comes first.
  north.faults.set({ kind: 'slow', ms: 800, path: 'getMyCalendar.action', times: 1 });
  await otherDay.click();
  await expect(page.getByText('请稍候...')).toBeVisible();
  await today.click();
  await expect(page.getByText('请稍候...')).toBeHidden();
  // Longer than the 800 ms of the delay, so that the late answer has arrived and could have
  // replaced today's entries.
  await page.waitForTimeout(1000);
  await expect(page.getByText('我的日程 2项')).toBeVisible();

  // When a day fails to load, the entries of the day before aren't shown instead.
  north.faults.set({ kind: 'refused' });
  await otherDay.click();
  const failure = page.getByText('加载失败，点击重试');
  await expect(failure).toBeVisible();
  await expect(page.getByText('我的日程 2项')).toBeHidden();
  north.faults.clear();
  await failure.click();
  await expect(failure).toBeHidden();
});

test('the calendar offers the months that it has', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/tab-calendar');
  await page.locator('calendar .title').click();
  const years = page.locator('ion-picker-column-option', { hasText: '年' });
  await expect(years.first()).toHaveText('2010年');
});

test('a colleague is found by department, name or number', async ({ phone, page, north }) => {
  const user = storedLogin(north, '1001');
  user.extend = { ...user.extend, departmentName: '销售一部' };
  await phone.remember({ 'Api:LoginUser': user });
  await phone.open();
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(phone.title('联系人-销售一部')).toBeVisible();
  await expect(page.getByRole('button', { name: '王强' })).toBeVisible();
  // 李敏 belongs to 销售二部, so she is missing as long as the list keeps to the user's own department.
  await expect(page.getByRole('button', { name: '李敏' })).toBeHidden();

  await phone.chooseFromMenu('总部展厅', '全部站点');
  await expect(page.locator('page-tab-contacts h2').first()).toHaveText('C');
  await page.getByRole('searchbox').fill('2001');
  await page.getByRole('button', { name: '李敏' }).click();
  await expect(page.getByText('总部展厅 - 销售二部')).toBeVisible();

  // 130 colleagues are loaded in two pages. The next start of the application loads none of them again.
  const asked = () => north.requests.filter(({ path }) => path.endsWith('getContacts.action')).length;
  // The recorded requests outlive the reload, so the same 3 further down means that nothing was
  // asked again.
  expect(asked()).toBe(3);
  // The handler keeps each request without answering it, so the departments stay away until the
  // loop below lets them go. It must be in place before the reload that asks for them.
  const held: Route[] = [];
  await page.route(`**${ApiEndpoints.Base.Departments}*`, (route) => void held.push(route));
  await page.reload();
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(page.locator('page-tab-contacts h2').first()).toHaveText('C');
  expect(asked()).toBe(3);

  // When the departments arrive late, a search that has begun isn't reset to the user's own department.
  await page.getByRole('searchbox').fill('2001');
  for (const route of held) await route.continue();
  // More than the single option shows that the departments have arrived. Without this wait, the
  // next check could pass before anything had a chance to reset the search.
  await expect(page.locator('page-tab-contacts ion-select-option')).not.toHaveCount(1);
  await expect(page.getByRole('button', { name: '李敏' })).toBeVisible();
});

test('a picture that is missing leaves the initial', async ({ phone, page, north }) => {
  const user = storedLogin(north, '2001');
  user.extend = { ...user.extend, avatarUrl: `${north.company.record.serverUrl}/none.png` };
  await phone.remember({ 'Api:LoginUser': user });
  await phone.open('/#/tab-me');
  await expect(page.locator('auto-avatar')).toHaveText('敏');
});

test('a new picture shows once the server has agreed', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open();
  await page.getByRole('tab', { name: '我的' }).click();
  const file = page.getByLabel('更换头像');
  const picture = page.locator('page-tab-me auto-avatar img');
  // One byte more than 1M, the smallest file that must be turned down.
  await file.setInputFiles({ name: 'big.png', mimeType: 'image/png', buffer: Buffer.alloc(1024 * 1024 + 1) });
  await phone.sees('图片不能超过1M');

  const logo = { name: 'me.png', mimeType: 'image/png', buffer: readFileSync('public/assets/imgs/logo.png') };
  const path = 'updateAvatar';
  // The server saying no and the server not being reached must look the same to the user: an error
  // and no picture.
  for (const fault of [
    { kind: 'refusal', msg: '头像审核中', path },
    { kind: 'refused', path },
  ] as const) {
    north.faults.set(fault);
    await file.setInputFiles(logo);
    await phone.sees('头像上传失败');
    await expect(picture).toBeHidden();
  }

  north.faults.clear();
  await file.setInputFiles(logo);
  await phone.sees('头像上传成功');
  // An image that hasn't loaded has a natural width of 0, so 288 proves that the picture is really
  // drawn and not just linked.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(288);
  expect(north.company.staff[0].extend.avatarUrl).toMatch(/-avatar$/);
});

test('a logout works without the server', async ({ phone, page, north }) => {
  await phone.remember({
    'Api:LoginUser': storedLogin(north, '1001'),
    'Auth:currentCompany': north.company.record,
  });
  await phone.open('/#/setting-system');
  north.faults.set({ kind: 'refused' });
  await phone.tap('退出账号');
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible();
  // Shows that the stored login is gone as well, and not only the page changed.
  await page.reload();
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible();
});

test('a person is found in the address book by any reading of the name', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/gallery');
  const result = page.getByLabel('选择结果');
  await phone.tap('通讯录');
  await expect(page.locator('contacts [pick-row]')).toHaveCount(4);
  // 单 is commonly read dan but shan as a surname, so the initials sxx find 单雄信 only if the other
  // reading is known.
  await page.getByRole('searchbox').fill('sxx');
  await page.getByRole('searchbox').press('Enter');
  await page.getByRole('button', { name: '单雄信' }).click();
  await page.getByRole('radio', { name: '0516-1234567' }).click();
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  // The number comes back without its dash.
  await expect(result).toHaveText('{"displayName":"单雄信","phoneNumber":"05161234567"}');
});

test('whoever may make no contracts learns it at once', async ({ phone, page, north }) => {
  const user = storedLogin(north, '1001');
  // Takes away one right and leaves the others, so that the refusal can come only from this one.
  const popedomIds = user.extend.popedomIds!.filter((id) => id !== PopedomCodes.Contract.NewDocuments);
  await phone.remember({ 'Api:LoginUser': { ...user, extend: { ...user.extend, popedomIds } } });
  await phone.open('/#/customer-list');
  await page.locator('page-customer-list customer-card').first().click();
  await phone.tap('新增');
  await phone.tap('成交');
  await phone.sees('您没有新建合同的权限');
});
