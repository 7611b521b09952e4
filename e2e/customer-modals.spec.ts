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
  await chip('公路运输').click();
  await expect(chip('煤炭运输')).toHaveAttribute('aria-pressed', 'true');
  // Nothing of the former industry is saved unseen.
  await chip('市政环卫').click();
  await phone.tap('保存');
  await expect(phone.message('客户行业是必填项,请选择客户行业')).toBeVisible();
  await chip('垃圾清运').click();
  await phone.tap('保存');
  await expect(result).toHaveText('{"profession":["垃圾清运"],"objectProperty":["大客户"]}');

  await phone.tap('客户标签');
  await phone.tap('清除');
  await expect(page.getByRole('group', { name: '明细行业' })).toBeHidden();
  await chip('农林牧渔').click();
  await chip('粮食运输').click();
  await phone.tap('保存');
  await expect(phone.message('客户地位是必填项,请选择客户地位')).toBeVisible();
});
