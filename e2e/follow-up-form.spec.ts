import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test, type Phone } from './phone';

const name = '济宁志强商贸有限公司';

test('a visit is written down with a photo, and completes what was planned', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-index');
  await phone.tap('我的客户');
  await page.getByText(name).click();
  const { tables } = north.company;
  const { object_id } = tables.interested_customers.find((row) => row['object_name'] === name)!;
  const own = () => tables.presell_visitors_back.filter((row) => row['object_id'] === object_id);
  const before = own().length;
  await expect(page.getByText('1次,共1辆')).toBeVisible();

  // The customer's record is already loaded, so the form must open even if it can't be requested again.
  north.faults.set({ kind: 'refused', path: ApiEndpoints.Crm.GetInterestedCustomerDetail });
  await phone.tap('新增');
  await phone.tap('跟进');
  await expect(phone.title('新建跟进')).toBeVisible();
  await phone.fill('跟进内容', '客户下周来看车');
  north.faults.clear();
  await phone.addPicture('现场.png');
  await phone.choose('继续跟进', '是');
  await phone.tap('保存');
  await phone.sees('请填写下次跟进时间');
  await phone.choose('继续跟进', '否');

  north.faults.set({ kind: 'refusal', msg: '请稍后再试', path: ApiEndpoints.Crm.SaveInterestedCustomer });
  await phone.tap('保存');
  await phone.sees('请稍后再试');
  north.faults.clear();
  await phone.tap('保存');
  await phone.sees('保存成功');
  await expect(phone.title('新建跟进')).toBeHidden();
  expect(own()).toHaveLength(before);
  const saved = own().find((row) => row['back_content'] === '客户下周来看车');
  expect(saved).toMatchObject({ back_status: '已跟进', img_urls: expect.stringContaining('现场.png') });
});

test('a photo whose upload hangs can be taken out again', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-list');
  await page.getByText(name).click();
  await phone.tap('新增');
  await phone.tap('跟进');
  await phone.fill('跟进内容', '客户下周来看车');
  await phone.choose('继续跟进', '否');
  north.faults.set({ kind: 'slow', ms: 600_000, path: ApiEndpoints.File.UploadImg });
  await phone.tap('添加图片');
  const chooser = page.waitForEvent('filechooser');
  await phone.tap('相册');
  await (await chooser).setFiles('public/assets/imgs/logo.png');
  await phone.tap('保存');
  await expect(page.getByText('正在上传图片...')).toBeVisible();
  await phone.pressBack();
  await phone.tap('删除logo.png');
  await phone.tap('确定');
  await phone.tap('保存');
  await phone.sees('保存成功');
});

test("a lead's plan is carried out, leads to the next one, and is closed by its check", async ({
  phone,
  page,
  north,
}) => {
  const { tables } = north.company;
  const { object_name } = tables.interested_customers.find((row) => row['object_id'] === 'c1009')!;
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-clue-list');
  await page.getByRole('searchbox').fill(String(object_name));
  await page.getByRole('searchbox').press('Enter');
  await page.locator('customer-clue-item').first().click();
  await page.getByRole('tab', { name: '跟进信息' }).click();
  await page.locator('customer-clue-back-item', { hasText: '待跟进' }).first().click();
  await phone.tap('开始跟进');
  await phone.fill('跟进内容', '已报价，等答复');
  await phone.addPicture('报价单.png');
  await phone.choose('继续跟进', '是');
  await page.getByRole('button', { name: '下次跟进' }).click();
  await phone.tap('完成');
  await phone.tap('保存');
  await expect(page.getByText('已报价，等答复')).toBeVisible();
  await expect(page.getByRole('button', { name: '照片1' })).toBeVisible();

  const done = tables.presell_visitors_back.find((row) => row['back_content'] === '已报价，等答复')!;
  const open = tables.presell_visitors_back.filter(
    (row) => row['visitor_no'] === done['visitor_no'] && !row['real_back_time'],
  );
  expect(open).toHaveLength(1);
  await expect(page.getByRole('button', { name: '继续跟进' })).toHaveCount(0);

  Object.assign(done, { check_status: '已检查', check_result: '异常' });
  await page.getByText(String(object_name)).last().click();
  await page.getByRole('tab', { name: '跟进动态' }).click();
  await page.getByRole('button', { name: '已报价，等答复' }).click();
  await expect(page.getByText('检查结果')).toBeVisible();
  await expect(page.getByText('异常', { exact: true })).toBeVisible();
  await phone.tap('修改');
  await expect(page.getByRole('button', { name: '修改' })).toBeVisible();
});

test.describe('a follow-up in hand', () => {
  /** From the customer's page, which has loaded him, or by the call to him, which hasn't. */
  const open = async ({ page }: Phone, byCall = false) => {
    if (byCall) return page.getByRole('link', { name: `拨打${name}` }).click();
    await page.getByRole('button', { name: '新增' }).click();
    await page.getByRole('button', { name: '跟进', exact: true }).click();
  };
  const write = async (phone: Phone, text: string) => {
    await phone.fill('跟进内容', text);
    await phone.choose('继续跟进', '否');
  };
  /** The phone puts the application away, and ends it. */
  const restart = async (phone: Phone) => {
    const { page } = phone;
    await page.evaluate(() => {
      Object.defineProperty(document, 'hidden', { value: true });
      document.dispatchEvent(new Event('visibilitychange'));
    });
    await expect.poll(() => page.evaluate(() => localStorage.getItem('Secret:followUp:open'))).toBeTruthy();
    await phone.open('/#/customer-list');
    await page.getByText(name).click();
    await expect(phone.title('客户详情')).toBeVisible();
  };

  test.beforeEach(async ({ phone, page, north }) => {
    await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
    await phone.open('/#/customer-list');
    await page.getByText(name).click();
  });

  test('is never written over the one that an unanswered save has stored', async ({ phone, page, north }) => {
    const texts = () => north.company.tables.presell_visitors_back.map((row) => row['back_content']);
    const content = page.getByRole('textbox', { name: '跟进内容' });
    const saveInVain = async (text: string) => {
      await write(phone, text);
      north.faults.set({ kind: 'cut off', path: ApiEndpoints.Crm.SaveInterestedCustomer, times: 1 });
      await phone.tap('保存');
      await phone.sees('连接服务器出现问题');
    };
    await open(phone);
    await saveInVain('第一次拜访');
    await restart(phone);
    await open(phone);
    await phone.sees('上次的跟进已保存');
    await expect(content).toHaveValue('');

    await test.step('also if the customer fails to load', async () => {
      await saveInVain('第二次拜访');
      await restart(phone);
      north.faults.set({ kind: 'refused', path: ApiEndpoints.Crm.GetInterestedCustomerDetail, times: 1 });
      await open(phone, true);
      await phone.tap('新建');
      await write(phone, '第三次拜访');
      await phone.tap('保存');
      await phone.sees('保存成功');
      expect(texts()).toEqual(expect.arrayContaining(['第一次拜访', '第二次拜访', '第三次拜访']));
    });

    await test.step('unless the user goes on with it', async () => {
      await open(phone);
      await saveInVain('第四次拜访');
      await phone.addPicture('现场.png');
      await restart(phone);
      await open(phone);
      await phone.tap('继续修改');
      await expect(page.getByRole('button', { name: /^删除.*现场.png/ })).toBeVisible();
      await content.fill('第四次拜访，已付定金');
      await phone.tap('保存');
      await phone.sees('保存成功');
      expect(texts()).toContain('第四次拜访，已付定金');
      expect(texts()).not.toContain('第四次拜访');
    });
  });

  test('waits for the next time if the user leaves before he has decided', async ({ phone, page, north }) => {
    await open(phone);
    await write(phone, '第一次拜访');
    north.faults.set({ kind: 'cut off', path: ApiEndpoints.Crm.SaveInterestedCustomer, times: 1 });
    await phone.tap('保存');
    await phone.sees('连接服务器出现问题');
    await phone.fill('跟进内容', '第一次拜访，已付定金');
    await restart(phone);
    north.faults.set({ kind: 'slow', ms: 2000, path: ApiEndpoints.Crm.GetInterestedCustomerDetail });
    await open(phone, true);
    await phone.tap('返回');
    await expect(phone.title('客户详情')).toBeVisible();
    north.faults.clear();
    await open(phone, true);
    await phone.tap('继续修改');
    await expect(page.getByRole('textbox', { name: '跟进内容' })).toHaveValue('第一次拜访，已付定金');
  });

  test('leaves the report that has completed its plan meanwhile', async ({ phone, north }) => {
    const { tables } = north.company;
    const plan = tables.presell_visitors_back.find((row) => row['back_id'] === 'p1003')!;
    await open(phone);
    await write(phone, '客户下周来看车');
    await restart(phone);
    Object.assign(plan, {
      back_status: '已跟进',
      real_back_time: plan['plan_back_time'],
      back_content: '已回访',
    });
    north.faults.set({ kind: 'slow', ms: 300, path: ApiEndpoints.Crm.GetInterestedCustomerDetail });
    await open(phone, true);
    await phone.sees('已恢复上次未保存的内容');
    await phone.tap('保存');
    await phone.sees('保存成功');
    const texts = tables.presell_visitors_back.map((row) => row['back_content']);
    expect(texts).toEqual(expect.arrayContaining(['已回访', '客户下周来看车']));
  });
});
