/*
 * Checks that the figures of the work tab, the sales reports and the lists behind them agree, as
 * seen by user 1001. What the tests do in the application or add to the north dealership's tables
 * must show up in these figures. Faults set on its server produce slow and empty answers.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, sellToday, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
});

test('a lead that is lost raises the work tab and both reports', async ({ phone, page, north }) => {
  const onWorkTab = page.locator('.counters span', { hasText: '月战败' }).locator('b');
  await phone.open();
  // A digit has to be there first, because innerText reads once and a placeholder would turn into
  // NaN.
  await expect(onWorkTab).toHaveText(/\d/);
  const before = Number(await onWorkTab.innerText());

  const name = '济宁志强商贸有限公司';
  const { interested_customers, presell_visitors } = north.company.tables;
  const { object_id } = interested_customers.find((row) => row['object_name'] === name)!;
  const lead = presell_visitors.find((row) => row['visitor_id'] === object_id)!;
  // The count rises by the lead's quantity, not by 1: with 2 before and a quantity of 3, the text
  // is 5.
  const lost = String(before + Number(lead['purpose_quantity']));

  await phone.tap('客户');
  await phone.tap('我的客户');
  await page.getByText(name).click();
  await page.getByRole('tab', { name: '意向线索' }).click();
  await page.locator('customer-leads button.card').first().click();
  await phone.tap('战败');
  await phone.fill('战败原因', '价格');
  await phone.fill('总结', '竞品便宜两万');
  await phone.tap('确定');
  for (const title of ['客户详情', '我的客户', '客户管理']) {
    await expect(phone.title(title)).toBeVisible();
    await phone.tap('返回');
  }
  await expect(onWorkTab).toHaveText(lost);

  await page.locator('nav').getByText('报表').click();
  await page.getByText('销售战报').click();
  const total = page.locator('page-report-sell .total button');
  // The buttons stand in the order 潜在, 意向, 订车, 交车, 战败, so index 4 is the lost ones.
  await expect(total.nth(4)).toHaveText(lost);
  await phone.pressBack();
  // The delay leaves time to see the dash that stands in the target's place until the answer
  // arrives.
  north.faults.set({ kind: 'slow', ms: 1500, path: ApiEndpoints.Office.Report.RealTime.Report });
  await page.getByText('实时战报').click();
  await expect(page.getByRole('img', { name: '月目标 –' })).toBeVisible();
  const month = page.locator('page-report-real-time').getByRole('row', { name: '当月' });
  await expect(month.getByRole('cell').last()).toHaveText(lost);
});

test('an empty answer counts as a failure, not as figures of 0', async ({ phone, page, north }) => {
  await phone.open('/#/report-sell');
  await expect(page.locator('page-report-sell .total')).toBeVisible();
  // Set after the first figures have arrived, so that the empty answer meets the request for the
  // chosen station.
  north.faults.set({ kind: 'empty', path: ApiEndpoints.Office.Report.Sell.SellReport });
  await phone.tap('站点');
  await phone.tap('总部展厅');
  await expect(page.getByRole('button', { name: '加载失败' })).toBeVisible();
});

test('each count of a station is the sum of the list behind it', async ({ phone, page, north }) => {
  // The sales are spread over departments, because later checks need different figures for all
  // stations, for one station and for one seller. If a department had no user, find would give
  // undefined, and sellToday would take the first user.
  for (const department of ['101', '102', '121'])
    sellToday(
      north,
      north.company.tables.users.find((user) => user['department'] === department),
    );
  await phone.open('/#/report-sell');
  const total = page.locator('page-report-sell .total button');
  const all = await total.nth(3).innerText();
  await phone.tap('站点');
  await phone.tap('总部展厅');
  // A changed figure shows that the station's answer has arrived. The counts below are read once,
  // without retrying.
  await expect(total.nth(3)).not.toHaveText(all);
  const kinds = ['潜在', '意向', '订车', '交车', '战败'];
  for (const [index, kind] of kinds.entries()) {
    const count = await total.nth(index).innerText();
    await total.nth(index).click();
    await expect(phone.title(`${kind}明细`)).toBeVisible();
    const footer = page.locator('page-report-sell-detail ion-footer');
    await expect(footer).toContainText(kind === '潜在' ? `客户总数：${count}` : `台数：${count}`);
    await phone.pressBack();
    await expect(phone.title(`${kind}明细`)).toHaveCount(0);
  }

  // A tap on a seller's figure lists only his own records.
  const seller = page
    .locator('page-report-sell')
    .getByRole('row', { name: '王强' })
    .getByRole('button')
    .nth(3);
  const own = await seller.innerText();
  // If his figure equalled the station's, the footer couldn't show whether the list was narrowed
  // to him.
  expect(own).not.toBe(await total.nth(3).innerText());
  await seller.click();
  await expect(page.locator('page-report-sell-detail ion-footer')).toContainText(`台数：${own}`);
});
