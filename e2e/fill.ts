import { expect, type Phone } from './phone';

/** Fills all required fields of a new customer, except for the place. */
export async function introduce(phone: Phone, name: string): Promise<void> {
  const { page } = phone;
  await phone.fill('客户名称', name);
  await phone.fill('联系电话', '139-0000 1234');
  await phone.choose('客户类别', '车辆终端');
  await phone.tap('客户标签 点击选择客户地位和行业');
  for (const tag of ['公路运输', '冷链运输', '大客户'])
    await page.locator('customer-tag').getByText(tag, { exact: true }).click();
  await page.locator('customer-tag').getByRole('button', { name: '保存' }).click();
  await expect(page.getByRole('button', { name: '客户标签 冷链运输 大客户' })).toBeVisible();
  await phone.choose('客户来源', '展会');
}

/** Fills all required fields of a new lead, except for the customer. */
export async function fillLead(phone: Phone): Promise<void> {
  const { page } = phone;
  await phone.choose('意向级别', 'H-一周内');
  await page.getByRole('button', { name: '意向车型' }).click();
  await page.locator('vehicle-selector').getByText('SY-3310430').click();
  await page.getByRole('button', { name: '意向颜色' }).click();
  await page.locator('reclassify').getByText('白色').click();
  await phone.fill('意向台数', '2');
  await phone.choose('购车方式', '现款');
  await phone.choose('成交概率', '80%以上');
  await chooseToday(phone, '计划跟进日期');
}

export async function chooseToday(phone: Phone, row: string): Promise<void> {
  await phone.page.getByRole('button', { name: row }).click();
  // Before the wheels are drawn, "完成" would choose nothing.
  await expect(phone.page.locator('ion-picker, ion-datetime').first()).toBeVisible();
  await phone.tap('完成');
  await expect(phone.page.locator('ion-picker, ion-datetime')).toHaveCount(0);
}

export async function pickRow(phone: Phone, text: string): Promise<void> {
  await phone.page.locator('[pick-row]', { hasText: text }).first().click();
  await expect(phone.page.locator('picker-frame')).toHaveCount(0);
}

/** Fills the fields that a new contract still lacks when its customer is known. */
export async function fillContract(phone: Phone, picksModel = true): Promise<void> {
  const { page } = phone;
  const form = page.locator('page-contract-detail');
  await phone.choose('购车方式', '现款');
  await phone.choose('销售网点', '本地提车');
  for (const label of ['计划交付', '约定回款']) {
    await form.locator('form-panel').getByRole('button', { name: label }).click();
    await phone.tap('完成');
  }
  await form.getByRole('button', { name: '车型信息' }).click();
  if (picksModel) {
    const model = form.locator('form-panel').getByRole('button', { name: '车型' });
    await model.click();
    await page.locator('vehicle-selector').getByText('YH-4250560').click();
    await expect(model).toContainText('YH-4250560');
  }
  await form.getByRole('textbox', { name: '单车售价' }).fill('193000');
  await form.getByRole('textbox', { name: '单车成本' }).fill('180000');
  for (const order of await form.getByRole('textbox', { name: '订单号' }).all()) await order.fill('DD1');
}
