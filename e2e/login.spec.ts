/*
 * Tests how a user gets into the application and back into his work: at a first login, after a
 * session has expired, and on a phone whose storage or web view fails him. A test usually seeds
 * the phone's storage with `phone.remember`, which has to come before `phone.open`, and then acts
 * through the form. The server's side is steered through `north`, by its company's data and its
 * faults. Results are read from the page, from the requests that the server recorded, or from
 * localStorage.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import type { Fault } from '../server/faults';
import { expect, storedLogin, test } from './phone';

/**
 * The server's text for a session that has ended. Further down, a refusal with these words brings
 * up the login page; as the answer to a login itself it is just the reason to show.
 */
const expired = '您没有登录或会话已超时';

test.describe('whoever has never logged in', () => {
  test.beforeEach(async ({ phone, north }) => {
    north.company.admitsAll = true;
    await phone.remember({
      'Auth:currentCompany': north.company.record,
      'Company:companies': [north.company.record],
    });
    await phone.open();
  });

  test('is let in and stays in while the units can not be had, and gets them later', async ({
    phone,
    page,
    north,
  }) => {
    // Only the query of the units fails, the login itself succeeds. So the login has to be stored
    // without a station, while department and unit name are there.
    north.faults.set({ kind: 'status', status: 500, path: ApiEndpoints.User.QueryDepartments });
    await phone.logIn('1001', 'truck1001');
    await expect(phone.title('销量月报')).toBeVisible();
    // Reads localStorage anew at each call, so the same function serves for one look here and for
    // polling after the restart.
    const stored = () => page.evaluate(() => JSON.parse(localStorage.getItem('Api:LoginUser')!));
    expect(await stored()).toMatchObject({ stationId: null, departmentId: '101', unitName: '总部展厅' });

    north.faults.clear();
    // Starts again with the stored login. The missing stations come in while the page is already
    // in use, hence the poll: `stationId` goes from null to '1,12'.
    await phone.open();
    await expect.poll(stored).toMatchObject({ stationId: '1,12', departmentId: '101' });
  });

  test('logs in with the number that the form had at the tap, and for one of its units', async ({
    phone,
    page,
    north,
  }) => {
    // The delay of 1.5 s leaves time to type into the number field while the login is still under
    // way. The request must carry 1001 all the same, not what the field holds by then.
    north.faults.set({ kind: 'slow', ms: 1500, path: ApiEndpoints.User.QueryDepartments });
    await phone.logIn('1001', 'truck1001');
    await page.getByRole('textbox', { name: '用户名' }).pressSequentially('2');
    await expect(phone.title('销量月报')).toBeVisible();
    const login = north.requests.find(({ path }) => path === ApiEndpoints.User.Login)!;
    expect([login.params.get('userNo'), login.params.get('departmentId')]).toEqual(['1001', '101']);
  });

  test('comes by the return key from the number to the password, and in', async ({ phone, page }) => {
    await phone.fill('用户名', '1001');
    await page.keyboard.press('Enter');
    // Keys go to whatever has the focus, so without this wait the password could end up in the
    // number field.
    await expect(page.getByRole('textbox', { name: '密码' })).toBeFocused();
    await page.keyboard.type('truck1001');
    await page.keyboard.press('Enter');
    await expect(phone.title('销量月报')).toBeVisible();
  });

  test('reads why a login failed, also when the server calls it expired', async ({ phone, north }) => {
    north.faults.set({ kind: 'refusal', msg: expired, path: ApiEndpoints.User.Login });
    await phone.logIn('1001', 'truck1001');
    await phone.sees(expired);
  });

  test('finds nothing of a company in the form once it is deleted', async ({ phone, page }) => {
    await phone.fill('用户名', '1001');
    await phone.fill('密码', 'truck1001');
    // Going to the list and back without deleting anything must keep the password. That shows that
    // the empty fields at the end come from the deletion, not from leaving the page.
    await phone.tap('切换');
    await phone.tap('返回');
    await expect(page.getByRole('textbox', { name: '密码' })).toHaveValue('truck1001');

    await phone.tap('切换');
    // Uncovers the delete button by the row's own method instead of a swipe. The locator accepts
    // just one match, so the list must hold a single company.
    await page.locator('ion-item-sliding').evaluate((row: HTMLIonItemSlidingElement) => row.open('end'));
    await phone.tap('删除');
    await expect(phone.title('申请认证')).toBeVisible();
    await phone.tap('返回');
    await phone.tap('返回');
    await expect(page.getByRole('textbox', { name: '用户名' })).toHaveValue('');
    await expect(page.getByRole('textbox', { name: '密码' })).toHaveValue('');
  });
});

test.describe('after an expired login', () => {
  // Leaves each test at the login page with unsaved work beneath it: a note in the gallery. The
  // refusal has no path, so it isn't limited to one request, and it is cleared only after the
  // login page has appeared; otherwise the next login would be refused too.
  test.beforeEach(async ({ phone, page, north }) => {
    north.company.admitsAll = true;
    await phone.remember({
      'Api:LoginUser': storedLogin(north, '1001'),
      'Auth:currentCompany': north.company.record,
      'Company:companies': [north.company.record],
    });
    await phone.open('/#/gallery');
    await phone.fill('备注', '周五交车');
    north.faults.set({ kind: 'refusal', msg: expired });
    await phone.tap('请求');
    await expect(page.locator('page-login')).toBeVisible();
    north.faults.clear();
  });

  test('the way by the list of companies leads back to the work too', async ({ phone, page, north }) => {
    await phone.tap('切换');
    // The double click hits the row twice in quick succession, and the way back to the work has to
    // survive that.
    await page.locator('page-apply-list ion-item', { hasText: north.company.record.companyName }).dblclick();
    // The blank after the number is deliberate: '1001 ' must still count as the user who left, or
    // his note would be dropped as it is for somebody else.
    await phone.logIn('1001 ', 'truck1001');
    await expect(page.locator('page-login')).toHaveCount(0);
    await expect(page.getByRole('textbox', { name: '备注' })).toHaveValue('周五交车');
  });

  // Each case alters one thing that must stay the same for the work to be kept: the rights, the
  // unit or the user. The change happens on the server between the two logins; the last case needs
  // none, since another number logs in.
  const others: [string, (north: Parameters<typeof storedLogin>[0]) => void, string][] = [
    ['with fewer rights', ({ company }) => void (company.staff[0].extend.popedomIds = []), '1001'],
    ['for another unit', ({ company }) => void (company.staff[0].units.major!.department_id = '102'), '1001'],
    ['as somebody else', () => undefined, '2001'],
  ];
  for (const [how, change, userNo] of others) {
    test(`whoever comes back ${how} begins with the tabs`, async ({ phone, page, north }) => {
      change(north);
      await phone.logIn(userNo, `truck${userNo}`);
      await expect(phone.title('销量月报')).toBeVisible();
      // Counts elements instead of asking for visibility, so a gallery page that still lay hidden
      // beneath the tabs would fail the test.
      await expect(page.getByRole('textbox', { name: '备注' })).toHaveCount(0);
    });
  }

  test('a phone without free storage does not bring the former user back', async ({ phone, page }) => {
    // Only writing fails; the login of 1001 can still be read and removed. As that of 2001 can't
    // be stored, the next start has to ask for a login instead of continuing as 1001.
    await page.evaluate(() => {
      Storage.prototype.setItem = () => {
        throw new DOMException('full', 'QuotaExceededError');
      };
    });
    await phone.logIn('2001', 'truck2001');
    await expect(phone.title('销量月报')).toBeVisible();
    await phone.open();
    await expect(page.locator('page-login')).toBeVisible();
  });
});

for (const [how, ...faults] of [
  ['comes back into the one that he left'],
  ['does so while the units can not be had', { kind: 'refused', path: ApiEndpoints.User.QueryDepartments }],
] satisfies [string, ...Fault[]][]) {
  test(`whoever has two departments at one station ${how}`, async ({ phone, page, north }) => {
    const { company } = north;
    company.admitsAll = true;
    const { units } = company.staff.find(({ userNo }) => userNo === '1001')!;
    // The second unit differs from the major one in its department only, so the station can't tell
    // them apart. The stored login names 102, and the new one has to return there for the note to
    // survive.
    units.secondary = [{ ...units.major!, department_id: '102' }];
    const login = { ...storedLogin(north, '1001'), departmentId: '102' };
    await phone.remember({ 'Api:LoginUser': login, [`user${company.record.companyName}`]: login });
    await phone.open('/#/gallery');
    await phone.fill('备注', '周五交车');
    north.faults.set({ kind: 'refusal', msg: expired });
    await phone.tap('请求');
    await expect(page.locator('page-login')).toBeVisible();
    // Replaces the general refusal. In the first case the list is empty and everything answers
    // again; in the second just the query of the units fails.
    north.faults.set(...faults);
    await phone.logIn('1001', 'truck1001');
    await expect(page.locator('page-login')).toHaveCount(0);
    await expect(page.getByRole('textbox', { name: '备注' })).toHaveValue('周五交车');
  });
}

test('the login page is free while a page beneath still waits for an answer', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open();
  await expect(phone.title('销量月报')).toBeVisible();
  await page.getByRole('tab', { name: '我的' }).click();
  // The report answers after 3 s, the contacts after 12 s. The password changes once both are
  // under way, so the login page can appear while the contacts still have about 9 s to go.
  north.faults.set(
    { kind: 'slow', ms: 3000, path: ApiEndpoints.Office.Report.Home.SaleReport },
    { kind: 'slow', ms: 12_000, path: ApiEndpoints.Contact.Query },
  );
  await page.getByRole('tab', { name: '工作' }).click();
  await page.getByRole('tab', { name: '通讯录' }).click();
  await expect(page.getByText('正在载入联系人')).toBeVisible();
  north.company.staff[0].password = 'changed';
  await expect(page.locator('page-login')).toBeVisible();
  // With a limit of 2 s, the late answer of the contacts can't be what removes the loading text.
  await expect(page.getByText('正在载入联系人')).toBeHidden({ timeout: 2000 });
});

test('a phone that denies its storage says so in plain words', async ({ phone, page, north, south }) => {
  north.company.admitsAll = true;
  south.company.admitsAll = true;
  await phone.remember({
    'Auth:currentCompany': north.company.record,
    'Company:companies': [north.company.record, south.company.record],
  });
  await phone.open();
  await phone.tap('切换');
  const branch = page.getByText(south.company.record.companyName);
  await expect(branch).toBeVisible();
  await page.evaluate(() => {
    const denied = () => {
      throw new DOMException('Access is denied for this document', 'SecurityError');
    };
    // Already the access to the property throws here, not just a call of `setItem`. It is done
    // after the list has been shown, because the application needs its storage to get that far.
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, { get: denied, configurable: true });
  });
  await branch.click();
  await phone.sees('手机存储空间不足');
  await phone.logIn('1001', 'south1001');
  await expect(phone.title('销量月报')).toBeVisible();
});

test('a web view that is too old says so', async ({ phone, page }) => {
  // An init script runs before the page's own scripts, so it must be registered before `open` for
  // the application to find `inert` missing.
  await page.addInitScript(() => Reflect.deleteProperty(HTMLElement.prototype, 'inert'));
  await phone.open();
  await expect(page.getByText('版本过低')).toBeVisible();
});
