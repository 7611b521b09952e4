/*
 * Drives four pickers from the gallery page and reads what they hand back. Each test stores a
 * login before opening the page, so the app starts signed in, then makes its choices and checks
 * the text labelled 选择结果. Two tests also have a request refused for a while, to see that the
 * failure is shown and nothing gets chosen by it.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

const { InitData, OptionalVehiclesConversion } = ApiEndpoints.Contract;

test('vehicles chosen together have the same conversions, and stay chosen while a search hides them', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
  await phone.tap('库存车辆');
  const vehicle = (vin: string) => page.locator('select-car').getByRole('checkbox', { name: vin });
  const refusal = phone.message('该车辆改装信息与已配车信息不同');
  const [plain, same, other, third] = ['100555', '101110', '100370', '101665'];

  // The conversions are asked for when a vehicle is ticked, so a refusal must leave the box
  // unticked. The fault is cleared before the same vehicle is tried again.
  north.faults.set({ kind: 'refused', path: OptionalVehiclesConversion });
  await vehicle(plain).click();
  await expect(page.locator('.toast')).toBeVisible();
  await expect(vehicle(plain)).not.toBeChecked();
  north.faults.clear();

  await vehicle(plain).click();
  await expect(vehicle(plain)).toBeChecked();
  await vehicle(other).click();
  await expect(refusal).toBeVisible();
  await expect(vehicle(other)).not.toBeChecked();

  await page.locator('select-car').getByRole('searchbox').fill(same);
  await page.keyboard.press('Enter');
  // The chosen vehicle has to be gone from the list before the next one is ticked, or the test
  // wouldn't show that a hidden choice still counts.
  await expect(vehicle(plain)).toHaveCount(0);
  await vehicle(same).click();
  await expect(vehicle(same)).toBeChecked();
  await phone.tap('筛选');
  await phone.tap('重置');
  await page.locator('vehicle-screening').getByRole('button', { name: '查询' }).click();
  await page.locator('select-car').getByRole('searchbox').fill('');
  await page.keyboard.press('Enter');
  await expect(vehicle(plain)).toBeChecked();
  await expect(vehicle(third)).toBeDisabled();
  // Vehicles of other models aren't offered.
  await expect(vehicle('100037')).toHaveCount(0);
  await phone.tap('确认');
  await expect(page.getByLabel('选择结果')).toHaveText(new RegExp(`${plain}.*${same}`));
});

test('a model without any price can’t be sold where the company wants a lowest one', async ({
  phone,
  page,
  south,
}) => {
  // Takes rows 0, 3 and 4 of the models. Row 4 loses its price before the page opens, so the
  // picker loads it without one.
  const [free, , , priced, unpriced] = south.company.tables.vehicle_models;
  unpriced['price_sale'] = null;
  await phone.remember({ 'Api:LoginUser': storedLogin(south, '1001') });
  await phone.open('/#/gallery');
  const result = page.getByLabel('选择结果');
  const model = ({ vehicle_vno }: typeof free) =>
    page.locator('vehicle-selector').getByRole('button', { name: String(vehicle_vno) });

  await phone.tap('合同车型');
  await model(unpriced).click();
  await phone.sees('该车型未维护最低限价，不能选择');
  await model(priced).click();
  await expect(result).toContainText(String(priced['vehicle_vno']));

  south.faults.set({ kind: 'refused', path: InitData });
  await phone.tap('合同车型');
  await expect(page.locator('vehicle-selector')).toBeVisible();
  await expect(page.locator('.toast').last()).toBeVisible();
  // A count of zero would also hold while models are still loading, so this comes after the toast.
  await expect(model(free)).toHaveCount(0);
  south.faults.clear();
  await phone.pressBack();
  await expect(result).toHaveText('没有改变');
});

test('what is charged for already can’t be chosen again, one by one or all at once', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
  await phone.tap('收费项目');
  await expect(page.getByRole('checkbox', { name: '贷款手续费' })).toBeChecked();
  await expect(page.getByRole('checkbox', { name: '贷款手续费' })).toBeDisabled();
  await phone.tap('全选');
  // 全选 has just ticked this item, so the click takes it out again.
  await page.getByRole('checkbox', { name: '贷款保证金' }).click();
  await phone.tap('确定');
  // The lookahead rejects 手续费 or 保证金 anywhere in the text, so neither the item already charged nor
  // the unticked one may come back. The other three must follow in this order.
  const names = /^(?!.*(手续费|保证金)).*公证抵押费.*续保押金.*金融服务费/;
  await expect(page.getByLabel('选择结果')).toHaveText(names);
});

test('quotations are filtered by status and models until the filter is reset', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
  const filter = page.locator('quotation-list-filter');
  const result = page.getByLabel('选择结果');
  // The second round makes the same choices but resets them before the query. It then expects an
  // empty status list and, for the customer, an empty string instead of an array.
  for (const isTakenBack of [false, true]) {
    await phone.tap('筛选报价单');
    await filter.getByRole('button', { name: '已订购' }).click();
    await filter.getByRole('button', { name: '客户名称' }).click();
    await page.getByRole('button', { name: 'SY-3310430' }).click();
    await phone.tap('确定');
    await expect(filter.getByRole('button', { name: '客户名称' })).toContainText('SY-3310430');
    if (isTakenBack) await phone.tap('重置');
    await filter.getByRole('button', { name: '查询' }).click();
    const chosen = { status: ['已订购'], customer: ['SY-3310430'] };
    await expect(result).toHaveText(JSON.stringify(isTakenBack ? { status: [], customer: '' } : chosen));
  }
});
