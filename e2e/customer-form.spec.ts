/*
 * Fills in and saves the customer form as a user would, then compares the rows in the dealership's
 * tables with what was entered. The login of user 1001 is put on the phone before a page is
 * opened. Faults on the dealership's server or on the gateway cause a lost answer, a slow address
 * or a refused map. The tables are read after the form has left the page, since that is the sign
 * that the save was answered.
 */
import type { Dealership } from '../server/dealership/dealership';
import { introduce } from './fill';
import { expect, storedLogin, test } from './phone';

const form = 'page-customer-edit';

test.beforeEach(({ phone, north }) => phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') }));

/**
 * Gives an array and not the first match, since toMatchObject also compares array lengths: a
 * customer stored twice fails the test.
 */
const customersNamed = ({ company }: Dealership, name: string) =>
  company.tables.interested_customers.filter((row) => row['object_name'] === name);

test('a new customer and the planned visit are stored only once, even if the first answer is lost', async ({
  phone,
  page,
  north,
}) => {
  await phone.open('/#/customer-list');
  await page.waitForFunction(() => 'BMap' in window);
  await phone.tap('新建客户');
  await expect(page.getByRole('button', { name: '定位信息' })).toContainText('江苏省 徐州市 泉山区');
  await introduce(phone, '徐州永兴物流有限公司');
  await page.getByRole('button', { name: '计划跟进' }).click();
  await expect(page.getByRole('slider', { name: '日' })).toBeVisible();
  await phone.tap('完成');

  // With times at 1 the first save loses its answer and the second gets through, so the form must
  // stay open in between.
  north.faults.set({ kind: 'cut off', path: 'saveInterestedCustomer', times: 1 });
  await phone.tap('保存');
  await phone.sees('连接服务器出现问题');
  await phone.tap('保存');
  await expect(page.locator(form)).toHaveCount(0);
  await expect(phone.title('客户详情')).toBeVisible();

  const customers = customersNamed(north, '徐州永兴物流有限公司');
  expect(customers).toMatchObject([
    {
      linkman: '徐州永兴物流有限公司',
      short_name: '徐州永兴物流有限公司',
      certificate_type: '统一社会信用代码',
      mobile: '13900001234',
      city: '徐州市',
      longitude: 117.184,
      profession: '冷链运输',
      object_property: '大客户',
      maintainer_id: 'u1001',
    },
  ]);
  const plans = north.company.tables.presell_visitors_back.filter(
    (row) => row['object_id'] === customers[0]['object_id'],
  );
  expect(plans).toMatchObject([{ back_status: '待跟进', back_purpose: '日常维系', checker: '李敏' }]);
});

test('the form names its missing fields, and keeps a place that the user chose', async ({
  phone,
  page,
  standIn,
}) => {
  // The address answer takes 2 seconds, so the user confirms a place in the picker before it
  // arrives.
  standIn.gateway.faults.set({ kind: 'slow', ms: 2000, path: 'address' });
  await phone.open();
  await phone.tap('新建');
  await phone.tap('新建客户');
  const place = page.getByRole('button', { name: '定位信息' });
  // Listening begins before the tap, and the answer is awaited after the choice is shown. The
  // second look at the place then proves that the late address didn't replace it.
  const answer = page.waitForResponse(/address/);
  await place.click();
  await phone.tap('完成');
  await expect(place).toContainText('北京市 北京市 东城区');
  await answer;
  await phone.tap('保存');
  await phone.sees('客户名称,联系电话,客户来源,客户类别,客户标签内客户地位,客户标签内客户行业 是必填项');
  await expect(place).toContainText('北京市 北京市 东城区');
});

test('without a map, a customer is placed by hand', async ({ phone, page, standIn, north }) => {
  standIn.gateway.faults.set({ kind: 'refused', path: 'map' });
  await phone.open('/#/customer-list');
  await phone.tap('新建客户');
  await phone.sees('百度地图初始化失败');
  await introduce(phone, '王二');
  await page.getByRole('button', { name: '定位信息' }).click();
  await phone.tap('完成');
  await phone.tap('保存');
  await expect(page.locator(form)).toHaveCount(0);
  // Confirming the picker unchanged gives 北京市, and without a map the coordinates are stored as 0.
  expect(customersNamed(north, '王二')).toMatchObject([{ city: '北京市', longitude: 0, latitude: 0 }]);
});

test('a known customer keeps what the user does not touch', async ({ phone, page, north }) => {
  const stored = () => north.company.tables.interested_customers.find((row) => row['object_id'] === 'c1003')!;
  await phone.open('/#/customer-list');
  await page.getByRole('searchbox').fill('济宁志强商贸');
  await page.getByRole('searchbox').press('Enter');
  await page.getByText('济宁志强商贸有限公司').click();
  await expect(page.getByText('幸福路')).toBeVisible();
  // A colleague changes the customer before the form is opened.
  Object.assign(stored(), { linkman: '赵六', certificate_no: '370800' });
  // A copy, because a later change to the row itself would change the expectation with it.
  const before = { ...stored() };
  await phone.tap('更多');
  await phone.tap('编辑详情');
  await expect(page.getByRole('textbox', { name: '详细地址' })).toHaveValue('幸福路 12号院');
  await phone.fill('客户名称', '济宁志强运输');
  await phone.tap('保存');
  await expect(page.locator(form)).toHaveCount(0);
  // The colleague's linkman and 370800 must still be there after the save. The short name follows
  // the new name.
  expect(stored()).toMatchObject({
    ...before,
    object_name: '济宁志强运输',
    short_name: '济宁志强运输',
    modify_time: expect.any(String),
  });
});
