import { expect, mobileKey, test } from './phone';

/** Milliseconds before the application first requests the list of companies. */
const directoryPause = 5000;

test('from an unknown phone to the tabs, another company, and out', async ({ phone, page, north, south }) => {
  const sales = north.company.record.companyName;
  const branch = south.company.record.companyName;

  await test.step('the company is found and asked for admission', async () => {
    await page.clock.install();
    await phone.open();
    await expect(phone.title('申请认证')).toBeVisible();
    await page.clock.fastForward(directoryPause);
    await phone.fill('公司名称', '北方');
    await page.getByText(sales).click();
    await phone.choose('站点', '总部展厅');
    await phone.choose('部门', '销售一部');
    await phone.tap('完成');
    await phone.sees('点击录入申请人');
    await phone.fill('申请人', '王强');
    await phone.tap('完成');
    await expect(page.getByRole('heading', { name: sales })).toBeVisible();
  });

  await test.step('the phone is let in once somebody has admitted it', async () => {
    await phone.logIn('1001', 'truck1001');
    await phone.sees('此手机尚未通过认证');
    expect(north.company.devices.get(mobileKey)).toMatchObject({ applyUser: '王强', applyDept: '销售一部' });
    north.company.devices.set(mobileKey, null);
    await phone.choose('单位', '城东服务站');
    await phone.tap('登录');
    await expect(phone.title('销量月报')).toBeVisible();
  });

  await test.step('tomorrow it opens there at once', async () => {
    await phone.open();
    await expect(phone.title('销量月报')).toBeVisible();
    await expect.poll(() => north.requests.at(-1)?.headers.get('stationId')).toBe('12');
  });

  await test.step('the server is down: logging out works all the same', async () => {
    north.faults.set({ kind: 'refused' });
    await page.getByRole('tab', { name: '我的' }).click();
    await phone.tap('系统设置');
    await phone.tap('退出账号');
    await expect(page.getByRole('heading', { name: sales })).toBeVisible();
    await phone.open();
    await expect(page.getByRole('heading', { name: sales })).toBeVisible();
    await expect(phone.title('销量月报')).toBeHidden();
    north.faults.clear();
  });

  await test.step('another company, which admitted this phone already', async () => {
    south.company.devices.set(mobileKey, null);
    await phone.tap('切换');
    await phone.tap('添加');
    await expect(phone.title('申请认证')).toBeVisible();
    await page.clock.fastForward(directoryPause);
    await phone.fill('公司名称', 'hd002');
    await page.getByText(branch).click();
    await expect(page.getByRole('heading', { name: branch })).toBeVisible();
    await phone.logIn('1001', 'south1001');
    await expect(phone.title('销量月报')).toBeVisible();
  });

  await test.step('neither company ever heard the password of the other', async () => {
    const heard = (server: typeof north) =>
      server.requests.flatMap(({ headers, params }) => [headers.get('password'), params.get('password')]);
    expect(heard(north)).not.toContain('south1001');
    expect(heard(south)).not.toContain('truck1001');
  });
});
