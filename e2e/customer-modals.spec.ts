/*
 * Opens the customer dialogs from the gallery page as user 2001 and checks what they refuse,
 * return and store. A dialog's result is read as text under 选择结果; what was saved is read from the
 * dealership's tables. Failures are made in two ways: by a fault on the server, or by a route in
 * the browser that lets the request reach the server and then drops or replaces the reply.
 */
import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
});

test('a customer is classified by industry and standing', async ({ phone, page }) => {
  const result = page.getByLabel('选择结果');
  const chip = (name: string) => page.locator('customer-tag').getByRole('button', { name, exact: true });
  await phone.tap('客户标签');
  await expect(chip('公路运输')).toHaveAttribute('aria-pressed', 'true');
  // Tapping the industry that is already pressed must keep its detailed industry.
  await chip('公路运输').click();
  await expect(chip('煤炭运输')).toHaveAttribute('aria-pressed', 'true');
  // Choosing another industry clears the detailed one, so that it can't be saved unseen.
  await chip('市政环卫').click();
  await phone.tap('保存');
  await phone.sees('客户行业是必填项,请选择客户行业');
  await chip('垃圾清运').click();
  await phone.tap('保存');
  // The detailed industry is returned without the group 市政环卫 that leads to it. 大客户 wasn't tapped
  // here, so it was preset.
  await expect(result).toHaveText('{"profession":["垃圾清运"],"objectProperty":["大客户"]}');

  await phone.tap('客户标签');
  await phone.tap('清除');
  await expect(page.getByRole('group', { name: '明细行业' })).toBeHidden();
  await chip('农林牧渔').click();
  await chip('粮食运输').click();
  await phone.tap('保存');
  await phone.sees('客户地位是必填项,请选择客户地位');
});

test('a customer’s vehicle is stored only once, even if the first answer is lost', async ({
  phone,
  page,
  north,
}) => {
  await phone.tap('新增保有车辆');
  await phone.fill('数量', '2');
  await phone.tap('保存');
  // 数量 isn't named, since it was filled in before.
  await phone.sees('车辆名称, 车龄, 是否本店购买, 是否Zeltrin车辆,');
  await phone.fill('车辆名称', '远航 480');
  await phone.fill('车龄', '1');
  await phone.choose('是否本店购买', '否');
  await phone.choose('是否Zeltrin车辆', '是');
  // An empty answer doesn't say whether the vehicle was stored.
  north.faults.set({ kind: 'empty', path: 'saveInterestedCustomer', times: 1 });
  await phone.tap('保存');
  await phone.sees('连接服务器出现问题');
  await page.route(
    '**/*saveInterestedCustomer*',
    async (route) => {
      // The server handles the request before its answer is dropped, so the vehicle may be stored
      // although the user sees a failure.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  await phone.tap('保存');
  await phone.sees('连接服务器出现问题');
  await phone.tap('保存');
  await phone.sees('保存成功');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  const kept = north.company.tables.customer_retain_vehicle_overview.filter(
    (vehicle) => vehicle['vehicle_name'] === '远航 480',
  );
  // Three taps on 保存 with complete fields must leave one row.
  expect(kept).toMatchObject([
    { customer_id: 'c1003', vehicle_count: 2, is_our_purchase: false, is_zel_vehicle: true },
  ]);
});

test('a kept vehicle is looked at before it is changed, and has its present age', async ({
  phone,
  page,
  north,
}) => {
  const vehicle = () =>
    north.company.tables.customer_retain_vehicle_overview.find((row) => row['self_id'] === 'v101');
  await phone.tap('保有车辆');
  await expect(page.getByRole('textbox', { name: '数量' })).toHaveCount(0);
  await phone.tap('修改');
  await phone.fill('数量', '5');
  await phone.choose('是否本店购买', '是');
  await phone.choose('是否Zeltrin车辆', '否');
  // Filling in fields leaves the table alone until 保存: the count is still 2, not 5.
  expect(vehicle()).toMatchObject({ vehicle_count: 2 });
  await phone.tap('保存');
  await phone.sees('保存成功');
  // The age isn't touched, and the stored year must fit an age of 3 today: in 2030 that is 2027.
  const vehicle_purchase_year = new Date().getFullYear() - 3;
  expect(vehicle()).toMatchObject({ vehicle_count: 5, is_zel_vehicle: false, vehicle_purchase_year });
});

test('a new customer becomes a counterparty in two steps, the second of which may fail', async ({
  phone,
  page,
  north,
}) => {
  const { tables } = north.company;
  const count = tables.interested_customers.length;
  await phone.tap('挂靠公司档案');
  await phone.tap('确定');
  await phone.sees('客户姓名,客户简称,省,市,区,详细地址,联系电话,');
  await expect(page.locator('form-row.refused', { hasText: '省市区' })).toBeVisible();
  await phone.fill('客户姓名', '东莞顺达运输');
  await phone.fill('详细地址', '港口大道 8号');
  // After +86 come ten digits, while the number accepted below has eleven.
  await phone.fill('联系电话', '+86 1380000000');
  await page.getByRole('button', { name: '省市区' }).click();
  await phone.tap('完成');
  await phone.choose('客户地位', '一般客户');
  await phone.choose('客户类别', '挂靠公司');
  await phone.choose('客户行业', '煤炭运输');
  await phone.choose('客户来源', '来店');
  await phone.tap('确定');
  await phone.sees('请输入正确的手机号码');
  await phone.fill('联系电话', '13800000000');
  await page.route(
    '**/*createRelatedObject*',
    async (route) => {
      // The second step reaches the server, but its answer is replaced by a refusal. The next 确定
      // has to finish the work without creating the customer again, hence count + 1 below.
      await route.fulfill({ response: await route.fetch(), json: { ret: 1, msg: '往来对象未启用' } });
    },
    { times: 1 },
  );
  await phone.tap('确定');
  await phone.sees('往来对象未启用');
  await phone.tap('确定');
  await expect(page.getByLabel('选择结果')).toContainText('"object_name":"东莞顺达运输"');
  expect(tables.interested_customers).toHaveLength(count + 1);
  expect(tables.interested_customers[0]).toMatchObject({
    short_name: '东莞顺达运输',
    certificate_type: '统一社会信用代码',
    maintainer_id: null,
  });
});

test('a customer whom a contract names is completed from his own record', async ({ phone, page, north }) => {
  const stored = () =>
    north.company.tables.interested_customers.find((customer) => customer['object_id'] === 'c1021')!;
  // modify_time is split off because the save changes it; the other fields, apart from remark,
  // must stay the same.
  const { modify_time, ...before } = stored();
  await phone.tap('合同客户档案');
  await expect(phone.title('完善客户信息')).toBeVisible();
  await phone.fill('备注', '已看过营业执照');
  await phone.tap('确定');
  await expect(page.getByLabel('选择结果')).toContainText('"object_id":"c1021"');
  expect(stored()).toMatchObject({ ...before, remark: '已看过营业执照' });
  expect(stored()['modify_time']).not.toBe(modify_time);

  // This refusal meets the reading of the record, so the message appears and no dialog opens.
  north.faults.set({ kind: 'refusal', msg: '资料已锁定' });
  await phone.tap('合同客户档案');
  await phone.sees('资料已锁定');
  await expect(page.locator('ion-modal')).toHaveCount(0);
});
