/*
 * Checks the contract list with its search, the earnings page and the pictures of a contract,
 * signed in as the same user each time. The login is stored before the first page opens. Two tests
 * slow down chosen requests to act while an answer is still awaited, and the last one also edits
 * the company's table beforehand and counts the recorded requests.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

test('a manager finds a contract among those of all sellers, with the totals of a query', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/');
  await phone.tap('合同');
  await expect(phone.title('销售合同')).toBeVisible();
  const contracts = page.locator('contract-list-item');
  // The list must have a row before the next check, since a count of zero would also hold for a
  // list that hasn't loaded.
  await expect(contracts.first()).toBeVisible();
  await expect(contracts.filter({ hasText: /已撤销|已作废/ })).toHaveCount(0);

  await phone.tap('状态');
  await phone.tap('已作废');
  // The array asks for exactly one row, so contracts of other statuses must be gone.
  await expect(contracts).toHaveText([/已作废\s*HT19007/]);

  await phone.tap('已作废');
  await phone.tap('全部');
  await phone.tap('查询');
  const search = page.locator('contract-conditions');
  // HT1900 is only the start of a number and fits HT19000, HT19003 and HT19007 alike. The
  // conditions together must leave just the first two.
  await search.getByRole('searchbox').fill('HT1900');
  await search.getByRole('button', { name: '未收款' }).click();
  await search.getByRole('group', { name: '计划交车时间' }).getByRole('button', { name: '自定义' }).click();
  await search.getByRole('button', { name: '开始日期' }).click();
  await phone.tap('完成');
  await search.getByRole('button', { name: '查询' }).click();
  // Only the first day was chosen, so contracts for today and later are found.
  await expect(contracts).toHaveText([/HT19000/, /HT19003/]);
  await expect(page.locator('dd')).toHaveText(['2台', '2台', '0台']);

  // Choices in a search that is closed without "查询" don't count.
  await phone.tap('查询');
  await expect(search.getByRole('button', { name: '未收款' })).toHaveAttribute('aria-pressed', 'true');
  await search.getByRole('button', { name: '收全款' }).click();
  await phone.pressBack();
  await expect(search).toHaveCount(0);
  await phone.tap('查询');
  await expect(search.getByRole('button', { name: '未收款' })).toHaveAttribute('aria-pressed', 'true');
  await phone.tap('取消');

  // A contract that is left before it has loaded closes without a question.
  north.faults.set({ kind: 'slow', ms: 1500, path: ApiEndpoints.Contract.ContractDetail });
  // The delay of 1.5 seconds holds back the details, so going back happens while the page still
  // has the title 新建合同.
  await contracts.filter({ hasText: 'HT19000' }).click();
  await expect(phone.title('新建合同')).toBeVisible();
  await phone.pressBack();
  await expect(phone.title('销售合同')).toBeVisible();
  north.faults.clear();
  await contracts.filter({ hasText: 'HT19000' }).click();
  await expect(page.locator('page-contract-detail').getByText('HT19000').first()).toBeVisible();
});

test('what vehicles earn is read group by group, with its titles in sight', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  // Without a contract, the page gives way to the list of contracts.
  await phone.open('/#/earnings');
  await expect(phone.title('销售合同')).toBeVisible();

  await phone.open('/#/gallery');
  await page.getByText('页面', { exact: true }).click();
  await phone.tap('车辆收益概览');
  const group = page.locator('page-earnings h2');
  const [first, second] = ['CJ-1180220', 'YH-4250500'];
  await expect(group).toHaveText(first);
  await page.getByRole('tab', { name: '收益明细' }).click();
  await phone.tap('上一组');
  await expect(group).toHaveText(second);
  await expect(page.getByRole('tab', { name: '收益明细' })).toHaveAttribute('aria-selected', 'true');

  await page.setViewportSize({ width: 390, height: 480 });
  // Scrolls right and down by up to 999 pixels. The titles checked below must stay in view, while
  // 合计 has to be out of sight, which it wouldn't be if the whole table fitted the small window.
  await page.locator('data-table').evaluate((table) => table.scrollTo(999, 999));
  for (const text of ['项目', '备注', '上牌代办费'])
    await expect(
      page.getByRole('cell', { name: text }).or(page.getByRole('columnheader', { name: text })),
    ).toBeInViewport();
  await expect(page.getByRole('cell', { name: '合计' })).not.toBeInViewport();
  await phone.tap('下一组');
  await expect(group).toHaveText(first);
});

test('a contract’s sixty pictures hold up nothing else', async ({ phone, page, north }) => {
  const contract = north.company.tables.vehicle_sale_contracts.find(
    (row) => row['contract_no'] === 'HT19000',
  )!;
  // Set before the page opens, so that the app loads a contract with 照片0.png to 照片59.png, joined
  // by semicolons.
  contract['file_urls'] = Array.from({ length: 60 }, (_, index) => `照片${index}.png`).join(';');
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/contract-list');
  // Twenty seconds is long enough for thumbnails to be still pending when the contract is left.
  north.faults.set({ kind: 'slow', ms: 20_000, path: 'Thumbnail' });
  const asked = () => north.requests.filter(({ path }) => path.includes('Thumbnail')).length;
  await page.locator('contract-list-item', { hasText: 'HT19000' }).click();
  const last = page.getByRole('button', { name: '照片59.png' });
  await last.waitFor();
  // The last picture's button is laid out by now, yet no thumbnail has been requested: that waits
  // until pictures are scrolled to.
  expect(asked()).toBe(0);
  await last.scrollIntoViewIfNeeded();
  // Polled, because the requests may start a moment after the scrolling.
  await expect.poll(asked).toBeGreaterThan(0);

  await phone.pressBack();
  await page.locator('contract-list-item', { hasText: 'HT19003' }).click();
  await expect(page.locator('contract-summary')).toBeVisible();
  // The requests for the other pictures were cancelled.
  expect(asked()).toBeLessThan(60);
});
