/*
 * Follows passwords and stored records through logging in, logging out and switching from the
 * north to the south dealership. The tests read the headers that both servers received and the
 * browser's stores, to see where a secret ends up.
 */
import { expect, storedLogin, test } from './phone';

test('a user who switches to another company is first logged out of his own', async ({
  phone,
  page,
  north,
  south,
}) => {
  const records = { baseData: { profession: ['煤炭运输'] }, __SYS_CONTACTS_LIST_CACHE__: ['王强'] };
  // These are written before the first start and not on later loads, so a record that the
  // application removes doesn't come back.
  await phone.remember({
    'Api:LoginUser': storedLogin(north, '1001'),
    'Auth:currentCompany': north.company.record,
    'Company:companies': [north.company.record, south.company.record],
    ...records,
  });
  await phone.open('/#/gallery');
  north.faults.set({ kind: 'refusal', msg: '您没有登录或会话已超时' });
  await phone.tap('请求');
  await expect(page.locator('page-login')).toBeVisible();
  north.faults.clear();
  await phone.tap('切换');
  await page.getByText(south.company.record.companyName).click();
  await expect(page.getByRole('heading', { name: south.company.record.companyName })).toBeVisible();
  await expect(page.getByRole('button', { name: '返回' })).toHaveCount(0);

  await phone.fill('用户名', '1001');
  await phone.fill('密码', 'south1001');
  await expect(page.getByRole('button', { name: '单位 武进展厅(默认)' })).toBeVisible();
  expect(north.requests.map(({ params }) => params.get('subscribed'))).toContain('false');
  // The number 1001 is used in both companies with different passwords, so the headers show which
  // password went where.
  const sent = (server: typeof north) => JSON.stringify(server.requests.map(({ headers }) => [...headers]));
  expect(sent(south)).not.toContain('truck1001');
  expect(sent(north)).not.toContain('south1001');
  const stored = await page.evaluate(() => Object.keys(localStorage));
  for (const key of ['Api:LoginUser', ...Object.keys(records)]) expect(stored).not.toContain(key);
});

test('a password is kept only while the user wants it, and never in plain text', async ({
  phone,
  page,
  north,
}) => {
  north.company.admitsAll = true;
  await phone.remember({ 'Auth:currentCompany': north.company.record });
  await phone.open();
  const password = page.getByRole('textbox', { name: '密码' });
  const keep = page.getByRole('switch', { name: '记住密码' });
  // Ends when the login page shows the user number again, so the password field read next is the
  // one on that page.
  const logOut = async () => {
    await page.getByRole('tab', { name: '我的' }).click();
    await phone.tap('系统设置');
    await phone.tap('退出账号');
    await expect(page.getByRole('textbox', { name: '用户名' })).toHaveValue('1001');
  };

  await keep.click();
  await phone.logIn('1001', 'truck1001');
  await logOut();
  await expect(password).toHaveValue('truck1001');
  await keep.click();
  // One tap is enough, because the user number and the kept password are still filled in.
  await phone.tap('登录');
  await logOut();
  await expect(password).toHaveValue('');
  // Both stores are joined into one text, so the password is looked for under whatever key it may
  // lie.
  expect(
    await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }])),
  ).not.toContain('truck1001');
});
