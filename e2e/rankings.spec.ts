/*
 * Compares rankings and their detail pages with the tables and the recorded requests of the north
 * dealership. A change to those tables reaches the application when it asks again, so a figure can
 * be read, altered at its source and read once more. User 2001 sees the rankings, while user 1001
 * is refused one.
 */
import { daysFromNow } from '../server/dealership/times';
import { expect, sellToday, storedLogin, test } from './phone';

test('a vehicle that is delivered raises its seller, whose months can be looked at', async ({
  phone,
  page,
  north,
}) => {
  const { users, vehicle_sale_contracts, vehicle_sale_contract_detail } = north.company.tables;
  const vehicle = vehicle_sale_contract_detail.find(
    (row) => row['contract_no'] === 'HT19004' && !row['real_deliver_time'],
  )!;
  const contract = vehicle_sale_contracts.find((row) => row['contract_no'] === 'HT19004')!;
  // This sale gives the seller a figure for this month even before the contract's vehicle counts,
  // so that there is a row to start from.
  sellToday(
    north,
    users.find((user) => user['user_id'] === contract['seller_id'])!,
  );
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/report-sales');
  const row = page.locator('rank-list button', { hasText: String(contract['seller']) });
  const choose = async (from: string, to: string) => {
    await phone.tap(from);
    await page.getByRole('list').getByRole('button', { name: to }).click();
  };
  // Both calls first tap buttons named 订购数 and 本年, so the page has to be loaded anew in between.
  // The status element must be gone before the number is read, since innerText looks just once.
  const soldThisMonth = async () => {
    await choose('订购数', '出库数');
    await choose('本年', '本月');
    await expect(page.getByRole('status')).toHaveCount(0);
    return Number(await row.locator('.value').innerText());
  };
  const before = await soldThisMonth();
  // The delivery is written straight into the server's table. If the ranking showed 1 before, it
  // must show 2 after the reload.
  vehicle['real_deliver_time'] = daysFromNow(0);
  await page.reload();
  expect(await soldThisMonth()).toBe(before + 1);

  await row.click();
  await expect(page.locator('amount-lines div', { hasText: '月销量' })).toContainText(`${before + 1}`);
  await page.getByRole('tab', { name: '销量趋势' }).click();
  const months = page.locator('report-card p');
  // 60 months are five years. The first one carries this month's figure, so the newest month
  // leads.
  await expect(months).toHaveCount(60);
  await expect(months.first().locator('b')).toHaveText(`${before + 1}`);
});

test('a ranking requests what is chosen, but nothing that its rows already contain', async ({
  phone,
  page,
  north,
}) => {
  const asked = () =>
    north.requests
      .filter(({ path }) => /Sales_get(SalesAndGoal|BusinessPermeate|CustomerValue)/.test(path))
      .map(({ params }) => Object.fromEntries([...params].filter(([name]) => name !== 'OS')));
  sellToday(north);
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/');
  await expect(page.getByRole('tab', { name: '工作' })).toBeVisible();
  const sales = { reportCountType: 'order', reportType: 'seller' };
  const periphery = {
    reportType: 'locus',
    mode: '直销',
    startDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
  };
  const customers = { reportCountType: 'vehicle_count', startDate: periphery.startDate };
  // Each choice gives the button to tap, the entry to pick and what changes in the request.
  // Without a third element the loaded rows suffice and nothing is sent, while {} means a request
  // with the starting conditions.
  const rankings = [
    {
      name: 'ReportSalesPage',
      query: sales,
      choices: [
        ['本年', '本日'],
        ['全部站点', '总部展厅', { stationId: '1' }],
        ['总部展厅', '全部站点', {}],
        ['销售员', '车型', { reportType: 'vno' }],
      ],
    },
    {
      name: 'ReportPeripheryPage',
      query: periphery,
      choices: [
        ['直销', '分销', { mode: '分销' }],
        ['近1年', '近1年', { mode: '分销' }],
      ],
    },
    {
      name: 'ReportCustomerPage',
      query: customers,
      choices: [
        ['购车数量', '保险台数'],
        ['近1年', '近3月', { reportCountType: 'insurance_count' }],
      ],
    },
  ] as const;
  for (const { name, query, choices } of rankings) {
    // Emptied in place, as asked reads the same array. The start of the application and the
    // previous ranking then don't count.
    north.requests.length = 0;
    await phone.show(name);
    const expected: object[] = [query];
    for (const [from, to, change] of choices) {
      await expect(page.locator('rank-list:visible button').first()).toBeVisible();
      await phone.tap(from);
      await page.getByRole('list').getByRole('button', { name: to, exact: true }).click();
      // Changes apply to the starting query and don't add up: 总部展厅 adds stationId '1', but the
      // later request for 车型 has reportType 'vno' and no stationId.
      if (change) expected.push({ ...query, ...change });
      await expect.poll(asked).toEqual(expected);
    }
  }
});

test('another figure shows without a new request, and the detail shows all figures', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/report-periphery');
  const first = page.locator('rank-list button').first();
  const rate = await first.locator('.value').innerText();
  expect(rate).toMatch(/^\d+\.\d\d%$/);
  await first.click();
  await expect(page.locator('row-figures div', { hasText: '挂靠渗透率' })).toContainText(rate);
  await phone.tap('返回');
  await phone.chooseFromMenu('挂靠渗透率', '销量');
  await expect(page.getByText(/^合计： \d+/)).toBeVisible();
  await expect(first.locator('.value')).toHaveText(/^\d+$/);
});

test('who has no right to a ranking reads why', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/report-customer');
  // This also finds a message that has already vanished, while the text checked next stays on the
  // page.
  await phone.sees('您没有此权限');
  await expect(page.getByText('您没有查看权限')).toBeVisible();
});
