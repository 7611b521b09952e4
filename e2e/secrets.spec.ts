import { expect, storedLogin, test } from './phone';

test('a look at another company tells it nothing, and the way back leads to the own one', async ({
  phone,
  page,
  north,
  south,
}) => {
  await phone.remember({
    'Api:LoginUser': storedLogin(north, '1001'),
    'Auth:currentCompany': north.company.record,
    'Company:companies': [north.company.record, south.company.record],
  });
  await phone.open('/#/gallery');
  north.faults.set({ kind: 'refusal', msg: '您没有登录或会话已超时' });
  await phone.tap('请求');
  await phone.tap('切换');
  await page.getByText(south.company.record.companyName).click();
  await expect(page.getByRole('heading', { name: south.company.record.companyName })).toBeVisible();
  await phone.fill('用户名', '1001');
  await phone.fill('密码', 'south1001');
  await expect(page.locator('ion-select:visible')).toContainText('武进展厅(默认)');

  north.faults.clear();
  await phone.pressBack();
  await expect(phone.title('认证公司')).toBeVisible();
  await phone.pressBack();
  await expect(phone.title('认证公司')).toBeHidden();
  await phone.pressBack();
  await expect(page.locator('page-login')).toHaveCount(0);
  await phone.tap('请求');
  await expect(page.getByText('已回答')).toBeVisible();
  const sent = (server: typeof north) => JSON.stringify(server.requests.map(({ headers }) => [...headers]));
  expect(sent(south)).not.toContain('truck1001');
  expect(sent(north)).not.toContain('south1001');
});

test('a password is kept only while that is wanted, and never in the clear', async ({
  phone,
  page,
  north,
}) => {
  north.company.admitsAll = true;
  await phone.remember({ 'Auth:currentCompany': north.company.record });
  await phone.open();
  const password = page.getByRole('textbox', { name: '密码' });
  const keep = page.getByRole('switch', { name: '记住密码' });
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
  await phone.tap('登录');
  await logOut();
  await expect(password).toHaveValue('');
  expect(
    await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }])),
  ).not.toContain('truck1001');
});
