/*
 * Opens the contract approval page and the parts of a contract from the gallery. The first test
 * walks through the tabs for both vehicle groups and then refuses the contract, the second makes
 * the loading fail, and the third reads from the gallery's event line what the parts report when
 * they are tapped or edited.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

test('ApprovalContractPage shows a contract by groups, and refuses it', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
  await phone.tap('页面');
  await phone.tap('合同审批');
  const view = page.locator('page-approval-contract');
  // Each entry names a tab, the text expected for the first group and the text expected for the
  // second.
  const content: [tab: string, first: string, second: string][] = [
    ['合同概览', '车辆型号:SY-3310430', '车辆型号:CJ-1160180'],
    ['车型信息', '山岳', '城际'],
    ['费用明细', '保险信息(1)', '暂无数据'],
    ['配车明细', '未出库', '暂无VIN'],
    ['消贷预算', '消贷信息(2)', '贷款人'],
    ['车型配置', '山岳 430', '暂无数据'],
  ];
  // The index picks the text that belongs to the group. On 配车明细, group 0 must show 未出库 and group 1
  // 暂无VIN, so a tab that kept the previous group's content would fail.
  for (const [index, group] of ['3310430:3台', '1160180:5台'].entries()) {
    await view.getByRole('tab', { name: group }).click();
    for (const [tab, ...texts] of content) {
      await view.getByRole('tab', { name: tab }).click();
      await expect(view.getByText(texts[index]).first()).toBeVisible();
    }
  }
  await view.getByRole('tab', { name: '合同信息' }).click();
  // The quantity is that of the whole contract, 3 + 5 = 8, and the overdue days may be any single
  // digit.
  for (const figure of [/订购数量\s*8台/, /距离交车\s*逾期\d天/])
    await expect(view.getByRole('cell', { name: figure })).toBeVisible();
  // This tab concerns the contract as a whole, so the choice of a group disappears.
  await expect(view.getByRole('tab', { name: '3310430' })).toHaveCount(0);
  await expect(view.getByRole('button', { name: '营业执照.png' })).toBeVisible();

  await phone.tap('不同意');
  await phone.tap('确定');
  await expect(view).toHaveCount(0);
  const contract = north.company.tables.vehicle_sale_contracts.find(
    (row) => row['contract_no'] === 'HT19002',
  );
  expect(contract?.['status']).toBe(5);
});

test('ApprovalContractPage says why it can’t load a contract', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
  await phone.tap('页面');
  // Set once the gallery is open, so that the contract's own request is the one that fails.
  north.faults.set({ kind: 'refusal', msg: '合同已被删除', path: ApiEndpoints.Contract.ContractDetail });
  await phone.tap('合同审批');
  await phone.sees('合同已被删除');
  await expect(page.locator('page-approval-contract')).toHaveCount(0);
});

test('the parts of a contract tell their owner what is tapped and changed', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
  await phone.tap('页面');
  await phone.tap('合同部件');
  const told = page.getByLabel('最近事件');
  await page.locator('contract-segment').getByText('SY-3310430').click();
  await expect(told).toHaveText('onVoted 车型');
  await page.locator('subsidiary-list').getByText('暂无VIN').first().click();
  await expect(told).toContainText('onSelectCart');

  await page.getByRole('tab', { name: '修改' }).click();
  const price = page.getByRole('textbox', { name: '单车售价' });
  // The space is typed on purpose: after the field loses the focus it must show the plain number
  // 412000.
  await price.fill('41 2000');
  await price.blur();
  await expect(price).toHaveValue('412000');
  await page.getByRole('button', { name: /^保险信息/ }).click();
  await page.locator('charge-list').getByRole('button', { name: '删除' }).click();
  // The event names the kind of cost. The heading checked next still counts one entry, now with a
  // sum of 0元.
  await expect(told).toHaveText('onRemoveCost insurance');
  await expect(page.getByRole('button', { name: '保险信息(1) 0元' })).toBeVisible();
});
