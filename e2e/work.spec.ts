import { readFileSync } from 'node:fs';
import { expect, storedLogin, test } from './phone';

test('the work tab counts what happens, and asks once for each entry', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open();
  const lost = page.locator('.counters span', { hasText: '月战败' }).locator('b');
  // The targets are there with the figures, which may be nought on the first of a month.
  await expect(page.locator('progress-gauge').first()).toContainText(/\/[1-9]/);
  const before = Number(await lost.textContent());
  const asked = () =>
    north.requests.filter(({ path }) => path.endsWith('getSaleReportForHome.action')).length;
  expect(asked()).toBe(1);

  // A salesperson gives a lead up.
  const lead = north.company.tables.presell_visitors.find((row) => row['visitor_no'] === 'x1000')!;
  const jsonData = JSON.stringify({
    interested_customers: [{ opCode: 'NONE', object_id: lead['visitor_id'] }],
    presell_visitors: [{ ...lead, opCode: 'UPDATE', visit_result: 20 }],
  });
  await page.request.post(
    `${north.company.record.serverUrl}/Customer/Customer_saveInterestedCustomer.action`,
    {
      headers: { userNo: '2001', password: 'truck2001' },
      form: { jsonData },
    },
  );
  await page.getByRole('tab', { name: '我的' }).click();
  await page.getByRole('tab', { name: '工作' }).click();
  await expect(lost).toHaveText(String(before + Number(lead['purpose_quantity'])));
  expect(asked()).toBe(2);
});

test('whoever may do little is offered little, in the order that was chosen', async ({
  phone,
  page,
  north,
}) => {
  const user = storedLogin(north, '1001');
  user.extend = { ...user.extend, popedomIds: ['80107010'] };
  await phone.remember({ 'Api:LoginUser': user });
  await phone.open();
  const apps = page.locator('page-tab-work nav button');
  await expect(apps).toHaveText(['报表', '审批']);
  await expect(page.getByText('暂无待审批')).toBeVisible();

  await phone.tap('个性化');
  const approval = page.locator('ion-item', { hasText: '审批' }).first();
  await approval.locator('ion-reorder').hover();
  await page.mouse.down();
  await page.mouse.move(200, 60, { steps: 10 });
  await page.mouse.up();
  await expect(page.locator('ion-item').first()).toContainText('审批');
  await page.getByRole('switch', { name: '日程' }).click();
  await phone.pressBack();
  await expect(apps).toHaveText(['审批', '报表']);
  await expect(page.getByText('当前日程')).toBeHidden();
});

test('offline, the tabs show what they had and say so once', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open();
  await expect(page.getByText('待审批 5项')).toBeVisible();
  await page.getByRole('tab', { name: '日程' }).click();
  await expect(page.getByText('我的日程 2项')).toBeVisible();
  north.faults.set({ kind: 'refused' });
  await page.getByRole('tab', { name: '工作' }).click();
  await expect(phone.message('连接服务器出现问题')).toHaveCount(1);
  await expect(page.getByText('待审批 5项')).toBeVisible();
});

test('the calendar shows the chosen day, whichever answer comes last', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open();
  await page.getByRole('tab', { name: '日程' }).click();
  await expect(page.getByText('我的日程 2项')).toBeVisible();
  north.faults.set({ kind: 'slow', ms: 800, path: 'getMyCalendar.action', times: 1 });
  await page.locator('calendar .sheet button:not(.outside, [aria-pressed=true])').first().click();
  await phone.pressBack();
  await page.locator('calendar button', { hasText: '今' }).click();
  await expect(page.getByText('请稍候...')).toBeHidden();
  await page.waitForTimeout(1000);
  await expect(page.getByText('我的日程 2项')).toBeVisible();
});

test('a colleague is found by department, name or number', async ({ phone, page, north }) => {
  const user = storedLogin(north, '1001');
  user.extend = { ...user.extend, departmentName: '销售一部' };
  await phone.remember({ 'Api:LoginUser': user });
  await phone.open();
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(phone.title('联系人-销售一部')).toBeVisible();
  await expect(page.getByRole('button', { name: '王强' })).toBeVisible();
  await expect(page.getByRole('button', { name: '李敏' })).toBeHidden();

  await phone.chooseFromMenu('总部展厅', '全部站点');
  await expect(page.locator('page-tab-contacts h2').first()).toHaveText('C');
  await page.getByRole('searchbox').fill('2001');
  await page.getByRole('button', { name: '李敏' }).click();
  await expect(page.getByText('总部展厅 - 销售二部')).toBeVisible();

  // 130 people come in two pages, and the next start asks for nobody.
  const asked = () => north.requests.filter(({ path }) => path.endsWith('getContacts.action')).length;
  expect(asked()).toBe(3);
  await page.reload();
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(page.getByRole('button', { name: '王强' })).toBeVisible();
  expect(asked()).toBe(3);
});

test('a new picture shows once the server has agreed', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open();
  await page.getByRole('tab', { name: '我的' }).click();
  const file = page.getByLabel('更换头像');
  const picture = page.locator('page-tab-me auto-avatar img');
  await file.setInputFiles({ name: 'big.png', mimeType: 'image/png', buffer: Buffer.alloc(1024 * 1024 + 1) });
  await expect(phone.message('图片不能超过1M')).toBeVisible();

  const logo = { name: 'me.png', mimeType: 'image/png', buffer: readFileSync('public/assets/imgs/logo.png') };
  north.faults.set({ kind: 'refusal', msg: '头像审核中', path: 'updateAvatar' });
  await file.setInputFiles(logo);
  await expect(phone.message('头像上传失败')).toBeVisible();
  await expect(picture).toBeHidden();

  north.faults.clear();
  await file.setInputFiles(logo);
  await expect(phone.message('头像上传成功')).toBeVisible();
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
  await page.reload();
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible();
});

test('a person is found in the address book by any reading of the name', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/gallery');
  const result = page.getByLabel('选择结果');
  await phone.tap('通讯录');
  await expect(page.locator('contacts [pick-row]')).toHaveCount(4);
  await page.getByRole('searchbox').fill('sxx');
  await page.getByRole('searchbox').press('Enter');
  await page.getByRole('button', { name: '单雄信' }).click();
  await page.getByRole('radio', { name: '0516-1234567' }).click();
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  await expect(result).toHaveText('{"displayName":"单雄信","phoneNumber":"05161234567"}');
});
