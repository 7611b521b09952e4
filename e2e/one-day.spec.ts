/*
 * Plays one sale through the application in a single test: one user records a customer, a lead, a
 * follow-up, a contract and its loan budget, a second approves both documents, a third assigns a
 * truck, and the delivery then shows in the counters and lists. The steps share one phone, one
 * page and the tables in `north`. Each builds on records that earlier steps saved, so they can't
 * be reordered or run alone. The customer's name ties them together: it finds his row in the
 * contract table and his entries on the pages.
 */
import { now } from '../server/dealership/times';
import { chooseToday, introduce } from './fill';
import { expect, mobileKey, storedLogin, test, type Phone } from './phone';

const customer = '徐州永兴物流有限公司';

/**
 * Changes the user through the interface and starts from '/', so whatever page was open is left.
 * The password follows from the number: '2001' logs in with 'truck2001'. The wait for the work tab
 * matters because callers open another address right away, which could otherwise cut the login
 * short.
 */
async function logInAs(phone: Phone, userNo: string): Promise<void> {
  const { page } = phone;
  await phone.open('/');
  await page.getByRole('tab', { name: '我的' }).click();
  await phone.tap('系统设置');
  await phone.tap('退出账号');
  await phone.logIn(userNo, `truck${userNo}`);
  await expect(page.getByRole('tab', { name: '工作' })).toBeVisible();
}

test('a day, from a customer on the road to the truck that leaves the yard', async ({
  phone,
  page,
  north,
}) => {
  north.company.devices.set(mobileKey, null);
  await phone.remember({
    'Api:LoginUser': storedLogin(north, '1001'),
    'Auth:currentCompany': north.company.record,
    'Company:companies': [north.company.record],
  });

  await test.step('the customer is written down', async () => {
    await phone.open('/#/customer-list');
    // The location button below is expected to name the city, so the form is opened only once the
    // map library has put its global on the window.
    await page.waitForFunction(() => 'BMap' in window);
    await phone.tap('新建客户');
    await expect(page.getByRole('button', { name: '定位信息' })).toContainText('徐州市');
    await introduce(phone, customer);
    await phone.tap('保存');
    await expect(phone.title('客户详情')).toBeVisible();
  });

  await test.step('what he wants, and how the visit went', async () => {
    await phone.tap('新增');
    await phone.tap('意向线索');
    await phone.choose('意向级别', 'H-一周内');
    await page.getByRole('button', { name: '意向车型' }).click();
    await page.locator('vehicle-selector').getByText('YH-4250560').click();
    await page.getByRole('button', { name: '意向颜色' }).click();
    await page.locator('reclassify').getByText('白色').click();
    await phone.fill('意向台数', '1');
    await phone.choose('购车方式', '按揭消贷');
    await phone.choose('成交概率', '80%以上');
    await chooseToday(phone, '计划跟进日期');
    await phone.tap('保存');
    // The closing form must be gone before 新增 is tapped again, or the tap could meet a page that
    // is still leaving.
    await expect(phone.title('新建线索')).toBeHidden();
    await phone.tap('新增');
    await phone.tap('跟进');
    await phone.fill('跟进内容', '客户在工地看过样车');
    await phone.choose('继续跟进', '否');
    await phone.tap('保存');
    await expect(phone.title('新建跟进')).toBeHidden();
  });

  await test.step('he signs, and borrows', async () => {
    await phone.tap('新增');
    await phone.tap('成交');
    await phone.fill('详细地址', '泉山工业园1号');
    await phone.fill('证件号码', '91320303MA1N12345X');
    await phone.tap('确定');
    const form = page.locator('page-contract-detail');
    await phone.choose('购车方式', '按揭消贷');
    await phone.choose('销售网点', '本地提车');
    // Neither date is chosen by hand: 完成 accepts the one the picker opens with.
    for (const label of ['计划交付', '约定回款']) {
      await form.locator('form-panel').getByRole('button', { name: label }).click();
      await phone.tap('完成');
    }
    await form.getByRole('button', { name: '车型信息' }).click();
    await form.getByRole('textbox', { name: '单车售价' }).fill('380000');
    await form.getByRole('textbox', { name: '单车成本' }).fill('350000');
    // `all()` doesn't wait, it takes the boxes that exist at this moment. With none there, the
    // loop would end without an error and leave the number empty.
    for (const order of await form.getByRole('textbox', { name: '订单号' }).all()) await order.fill('DD1');
    await phone.tap('保存');
    await phone.sees('保存成功');
    await phone.tap('消贷预算单');
    const budget = page.locator('budget-detail');
    await budget.getByRole('textbox', { name: '贷款金额' }).fill('200000');
    await budget.getByRole('textbox', { name: '利率(%)' }).fill('6');
    await budget.getByRole('textbox', { name: '期数' }).fill('24');
    await phone.tap('删除贷款手续费');
    await phone.tap('保存');
    await phone.sees('保存成功');
    await phone.tap('提交');
    // The budget and the contract beneath it both have a 提交 button. The second tap is meant for
    // the contract, so the budget has to be out of the document first.
    await expect(budget).toHaveCount(0);
    await phone.tap('提交');
    await phone.sees('提交成功');
  });

  // A function, because the row doesn't exist until the contract has been saved. Each call
  // searches the table again, and the `!` holds only from that step on.
  const contract = () =>
    north.company.tables.vehicle_sale_contracts.find((row) => row['customer_name'] === customer)!;

  await test.step('the manager agrees to both', async () => {
    await logInAs(phone, '2001');
    // The newest document comes first.
    for (const kind of ['贷款预算', '车辆销售合同']) {
      await page.locator('page-tab-work').getByRole('button', { name: kind }).first().click();
      await expect(page.getByText(customer).first()).toBeVisible();
      await phone.tap('同意');
      await phone.tap('确定');
      await phone.sees('审批完成');
      // Both kinds are opened from the work tab, so each round has to end on the start page.
      await phone.open('/');
    }
    // The messages only tell that each approval was accepted. The table shows what became of the
    // contract itself.
    expect(contract()['status']).toBe(50);
  });

  await test.step('the yard finds a truck for him', async () => {
    await logInAs(phone, '9001');
    await phone.open('/#/contract-list');
    await page.getByText(customer).first().click();
    await phone.tap('更多');
    await phone.tap('修改合同');
    await page.locator('page-contract-detail').getByRole('button', { name: '配车' }).click();
    // Takes the first car that can be ticked, whichever that is. The next step therefore reads the
    // truck from the contract's detail row instead of expecting a certain one.
    await page.locator('select-car').getByRole('checkbox', { disabled: false }).first().click();
    await phone.tap('确认');
    await phone.tap('保存');
    await phone.sees('保存成功');
  });

  await test.step('the truck leaves the yard, and every page knows it', async () => {
    const truck = north.company.tables.vehicle_sale_contract_detail.find(
      (row) => row['contract_no'] === contract()['contract_no'],
    )!;
    await logInAs(phone, '2001');
    const delivered = page.locator('.counters span', { hasText: '月交车' }).locator('b');
    // `innerText` doesn't wait for a figure, and `Number('')` is 0. Without this line the
    // comparison could start from 0 while the counter is still loading.
    await expect(delivered).toHaveText(/\d/);
    const before = Number(await delivered.innerText());
    // Deliveries aren't entered in this application, but on the yard's computer.
    truck['real_deliver_time'] = now();
    // Opening the start page again fetches the counters anew. If 7 was read before, 8 must stand
    // here and in the fourth total of the sales report.
    await phone.open('/');
    await expect(delivered).toHaveText(String(before + 1));

    await phone.show('ReportSellPage');
    await expect(page.locator('page-report-sell .total button').nth(3)).toHaveText(String(before + 1));

    await phone.show('VehicleListPage');
    await phone.tap('筛选');
    await page.locator('vehicle-list-filter').getByRole('button', { name: '未订购' }).click();
    await page.locator('vehicle-list-filter').getByRole('button', { name: '查询' }).click();
    await page.getByRole('searchbox').fill(String(truck['vehicle_vin']));
    await page.keyboard.press('Enter');
    await expect(page.locator('vehicle-item')).toHaveCount(1);
    await expect(page.locator('vehicle-item')).toContainText('已出库');

    await phone.show('AccountQueryDetailPage');
    await phone.tap('全部客户');
    await page.getByRole('searchbox').fill(customer);
    await page.keyboard.press('Enter');
    await page.locator('ion-modal').getByText(customer).click();
    // The sale price entered above, 380000, shown in units of ten thousand: 380000 / 10000 = 38.
    await expect(page.locator('page-account-query-detail dd').first()).toHaveText('38万元');
  });
});
