import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

test('an approver reads a contract group by group, and refuses it', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
  await phone.tap('页面');
  await phone.tap('合同审批');
  const view = page.locator('page-approval-contract');
  const content: [tab: string, first: string, second: string][] = [
    ['合同概览', '车辆型号:SY-3310430', '车辆型号:CJ-1180220'],
    ['车型信息', '山岳', '城际'],
    ['费用明细', '保险信息(1)', '其他费用(1)'],
    ['配车明细', '未出库', '未出库'],
    ['消贷预算', '消贷信息(2)', '贷款人'],
    ['车型配置', '山岳 430', '城际 220'],
  ];
  for (const [index, group] of ['3310430:3台', '1180220:5台'].entries()) {
    await view.getByRole('tab', { name: group }).click();
    for (const [tab, ...texts] of content) {
      await view.getByRole('tab', { name: tab }).click();
      await expect(view.getByText(texts[index]).first()).toBeVisible();
    }
  }
  await view.getByRole('tab', { name: '合同信息' }).click();
  await expect(view.getByRole('cell', { name: /订购数量\s*8台/ })).toBeVisible();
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

test('a contract that can’t be loaded is told of, and left', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
  await phone.tap('页面');
  north.faults.set({ kind: 'refusal', msg: '合同已被删除', path: ApiEndpoints.Contract.ContractDetail });
  await phone.tap('合同审批');
  await expect(phone.message('合同已被删除')).toBeVisible();
  await expect(page.locator('page-approval-contract')).toHaveCount(0);
});
