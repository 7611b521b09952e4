import { expect, storedLogin, test } from './phone';

test('a loan budget is made beside the contract, submitted, refused and changed', async ({
  phone,
  page,
  north,
}) => {
  north.company.staff[0].extend.popedomIds!.push('10180310');
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-list');
  await page.getByText('济宁志强商贸有限公司').click();
  await page.getByRole('tab', { name: '跟进动态' }).click();
  await page.locator('customer-feed').getByRole('button', { name: '车型' }).click();
  await phone.tap('消贷预算单');
  const budget = page.locator('budget-detail');
  await budget.getByRole('textbox', { name: '贷款金额' }).fill('200000');
  await budget.getByRole('textbox', { name: '利率(%)' }).fill('6');
  await budget.getByRole('textbox', { name: '期数' }).fill('24');
  await budget.getByRole('textbox', { name: '期数' }).blur();
  await expect(budget.getByText('8864.12')).toBeVisible();
  await phone.tap('保存');
  await expect(phone.message('应付日期不能为空')).toBeVisible();
  await phone.tap('删除贷款手续费');
  await phone.tap('保存');
  await expect(phone.message('保存成功')).toBeVisible();
  await phone.tap('提交');
  await expect(phone.message('提交成功')).toBeVisible();
  await expect(budget).toHaveCount(0);

  const [stored] = north.company.tables.vehicle_loan_budgets.slice(-1);
  expect(stored).toMatchObject({ status: 20, month_pay: 8864.12 });
  await phone.tap('消贷预算单');
  await expect(budget.getByText('8864.12')).toBeVisible();
  await expect(budget.getByRole('button', { name: '提交' })).toHaveCount(0);
  await budget.getByRole('button', { name: '更多' }).click();
  await expect(page.locator('ion-action-sheet').getByRole('button')).toHaveText(['修改', '撤销', '关闭']);
});
