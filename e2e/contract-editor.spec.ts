import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test, type Phone } from './phone';

const { SaveContract } = ApiEndpoints.Contract;

test('a lead becomes a contract, which is saved, submitted and refused', async ({ phone, page, north }) => {
  const rights = north.company.staff[0].extend.popedomIds!;
  rights.push('10202020');
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-list');
  await page.getByText('济宁志强商贸有限公司').click();
  await page.getByRole('button', { name: '新增' }).click();
  await phone.tap('成交');
  await expect(phone.title('新建合同')).toBeVisible();
  const row = (label: string) => page.locator('page-contract-detail').getByRole('button', { name: label });
  await expect(row('签约客户')).toContainText('济宁志强商贸有限公司');
  await expect(row('线索客户')).toContainText('济宁志强商贸有限公司');

  const saves = () => north.requests.filter(({ path }) => path.endsWith(SaveContract)).length;
  await phone.tap('保存');
  await expect(page.locator('.toast')).toContainText('未填写');
  expect(saves()).toBe(0);
  await fillContract(phone);
  await phone.tap('保存');
  await expect(phone.message('保存成功')).toBeVisible();
  expect(saves()).toBe(1);
  await expect(page.getByRole('tab', { name: '合同概览' })).toBeVisible();

  await phone.tap('提交');
  await expect(phone.message('提交成功')).toBeVisible();
  const contract = north.company.tables.vehicle_sale_contracts[0];
  expect(contract).toMatchObject({ status: 20, contract_money: 772_000 });
});

async function fillContract(phone: Phone): Promise<void> {
  const { page } = phone;
  const form = page.locator('page-contract-detail');
  await phone.choose('购车方式', '现款');
  await phone.choose('销售网点', '本地提车');
  for (const label of ['计划交付', '约定回款']) {
    await form.locator('form-panel').getByRole('button', { name: label }).click();
    await phone.tap('完成');
  }
  await form.getByRole('button', { name: '车型信息' }).click();
  const model = form.locator('form-panel').getByRole('button', { name: '车型' });
  await model.click();
  await page.locator('vehicle-selector').getByText('YH-4250560').click();
  await expect(model).toContainText('YH-4250560');
  await form.getByRole('textbox', { name: '单车售价' }).fill('193000');
  await form.getByRole('textbox', { name: '单车成本' }).fill('180000');
  for (const order of await form.getByRole('textbox', { name: '订单号' }).all()) await order.fill('DD1');
}
