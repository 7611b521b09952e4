/*
 * Checks how the app copes with failing servers, late answers, an ended session and full storage,
 * mostly on the gallery page, whose 请求 button sends a request. Before each test the login and the
 * company are stored on the phone. Typically a fault is set, a request made and its message
 * awaited; clearing the fault lets the same work go on. Text typed into a field beforehand shows
 * whether the page was kept.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import type { Fault } from '../server/faults';
import { expect, storedLogin, test } from './phone';

const general = '连接服务器出现问题，请稍后再试';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({
    'Api:LoginUser': storedLogin(north, '1001'),
    'Auth:currentCompany': north.company.record,
  });
});

/**
 * Each fault stands with the message it must lead to. The server's own words are shown when the
 * reply carries them, as in a plain body or a refusal; otherwise the general text appears.
 */
const faults: [Fault, string][] = [
  [{ kind: 'refused' }, general],
  [{ kind: 'cut off' }, general],
  [{ kind: 'not json' }, general],
  [{ kind: 'not json', body: '系统维护中' }, '系统维护中'],
  [{ kind: 'status', status: 500 }, general],
  [{ kind: 'refusal', msg: '库存已被锁定' }, '库存已被锁定'],
];

for (const [fault, message] of faults) {
  test(`a server that answers with ${JSON.stringify(fault)} gets one message and loses nothing`, async ({
    phone,
    page,
    north,
  }) => {
    await phone.open('/#/gallery');
    await phone.fill('备注', '周五交车');
    north.faults.set(fault);
    await phone.tap('请求');
    await phone.sees(message);
    await expect(page.getByText('请稍候...')).toBeHidden();
    await expect(page.getByRole('textbox', { name: '备注' })).toHaveValue('周五交车');

    north.faults.clear();
    await phone.tap('请求');
    await expect(page.getByText('已回答')).toBeVisible();
  });
}

test('an expired session asks for the login once, and then the work goes on where it lay', async ({
  phone,
  page,
  north,
}) => {
  await phone.open('/#/gallery');
  await phone.fill('备注', '周五交车');
  north.faults.set({ kind: 'refusal', msg: '您没有登录或会话已超时' });
  await phone.tap('请求');
  await phone.sees('您没有登录或会话已超时');
  // The count also rules out a second login page over the first.
  await expect(page.locator('page-login')).toHaveCount(1);

  north.faults.clear();
  north.company.admitsAll = true;
  await phone.logIn('1001', 'wrong');
  await phone.sees('用户名或密码错误');
  await expect(page.getByRole('textbox', { name: '用户名' })).toHaveValue('1001');
  await phone.logIn('1001', 'truck1001');
  await expect(page.locator('page-login')).toHaveCount(0);
  await expect(page.getByRole('textbox', { name: '备注' })).toHaveValue('周五交车');
});

test('a late refusal doesn’t ask for the login again', async ({ phone, page, north }) => {
  north.company.admitsAll = true;
  await phone.open('/#/gallery');
  // A promise runs its function at once, so letGo is set before it is called; the ! tells the
  // compiler so.
  let letGo!: () => void;
  const isHeld = new Promise<void>((resolve) => (letGo = resolve));
  // Holds back the first matching request until letGo is called; with times at 1, later ones pass.
  await page.route(`**${ApiEndpoints.Crm.Init}*`, (route) => isHeld.then(() => route.continue()), {
    times: 1,
  });
  await phone.tap('选择');
  await expect(page.getByText('第5运输有限公司')).toBeVisible();
  await phone.tap('保存');
  const expired = { kind: 'refusal', msg: '您没有登录或会话已超时' } as const;
  north.faults.set(expired);
  await phone.tap('保存');
  await phone.sees(expired.msg);
  north.faults.clear();
  await phone.logIn('1001', 'truck1001');
  await expect(page.locator('page-login')).toHaveCount(0);
  // The first message must have gone before the held request is released, or it could be taken for
  // a second one.
  await expect(phone.message(expired.msg)).toHaveCount(0);

  north.faults.set(expired);
  const refusal = page.waitForResponse(`**${ApiEndpoints.Crm.Init}*`);
  letGo();
  await (await refusal).finished();
  // finished marks the end of the answer, not the app's reaction to it. Nothing is expected to
  // happen, so there is nothing to wait for but time.
  await page.waitForTimeout(300);
  await expect(page.locator('page-login')).toHaveCount(0);
  await expect(phone.message(expired.msg)).toHaveCount(0);
});

test('an expired session leaves a form in a modal where it is', async ({ phone, page, north }) => {
  north.company.admitsAll = true;
  await phone.open('/#/gallery');
  await phone.tap('选择');
  await expect(page.getByText('第5运输有限公司')).toBeVisible();
  await page.getByRole('searchbox').fill('第5');
  north.faults.set({ kind: 'refusal', msg: '您没有登录或会话已超时' });
  await phone.tap('保存');
  await expect(page.locator('page-login')).toBeVisible();
  north.faults.clear();
  await phone.logIn('1001', 'truck1001');
  await expect(page.locator('page-login')).toHaveCount(0);
  // The text was typed into the modal, so finding it shows that the modal outlived the login.
  await expect(page.getByRole('searchbox')).toHaveValue('第5');
});

test('an empty reply is no failure when nothing is read from it', async ({ phone, page, north }) => {
  await phone.open('/#/gallery');
  north.faults.set({ kind: 'empty' });
  await phone.tap('请求');
  await expect(page.getByText('已回答')).toBeVisible();
  await expect(page.locator('.toast')).toHaveCount(0);
});

test('a late answer to a login doesn’t close the page that the user has gone to', async ({
  phone,
  page,
  north,
}) => {
  north.company.admitsAll = true;
  await phone.open();
  await page.getByRole('tab', { name: '我的' }).click();
  await phone.tap('系统设置');
  await phone.tap('退出账号');
  north.faults.set({ kind: 'slow', ms: 1500, path: ApiEndpoints.User.Login });
  await phone.logIn('1001', 'truck1001');
  await phone.tap('切换');
  await phone.fill('公司名称', '北方');
  // Outlasts the delay of 1500 ms, so the login has been answered when the page is checked.
  await page.waitForTimeout(2000);
  await expect(page.getByRole('textbox', { name: '公司名称' })).toHaveValue('北方');
  // The late login must not be stored either.
  expect(await page.evaluate(() => localStorage.getItem('Api:LoginUser'))).toBeNull();
});

test('a phone without free storage lets its user in, and says what that means', async ({
  phone,
  page,
  north,
}) => {
  north.company.admitsAll = true;
  await phone.open();
  await page.getByRole('tab', { name: '我的' }).click();
  await phone.tap('系统设置');
  await phone.tap('退出账号');
  await page.evaluate(() => {
    // Replacing the method on the prototype makes localStorage and sessionStorage alike refuse to
    // store, with the error that a browser gives when its storage is full.
    Storage.prototype.setItem = () => {
      throw new DOMException('full', 'QuotaExceededError');
    };
  });
  await phone.logIn('1001', 'truck1001');
  await phone.sees('手机存储空间不足');
  await expect(phone.title('销量月报')).toBeVisible();
});
