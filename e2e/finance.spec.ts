import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, lastQuestion, storedLogin, test, type Phone } from './phone';

const { InDetail } = ApiEndpoints.Finance.MoneyQuery;
const { AccountsPayable, AccountsReceivable, PayableTrend, ReceivableTrend } =
  ApiEndpoints.Finance.ReceivableQuery;

const amountIn = (text: string | null) => Number((text ?? '').replace(/[^\d.-]/g, ''));
const amountBeside = async (phone: Phone, label: string) =>
  amountIn(
    await phone.page.locator('amount-lines:visible div', { hasText: label }).locator('dd').innerText(),
  );

test('an account has what its entries say, and is part of the totals', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/account-list');
  const rows = page.locator('page-account-list list-content button');
  const balances = await rows
    .first()
    .waitFor()
    .then(() => rows.locator('.balance').allInnerTexts());
  await page.getByRole('tab', { name: '汇总' }).click();
  const sum = balances.reduce((total, text) => total + amountIn(text), 0);
  expect(await amountBeside(phone, '期末余额')).toBeCloseTo(sum, 2);

  await page.getByRole('tab', { name: '列表' }).click();
  await rows.filter({ hasText: '基本结算户' }).click();
  const [credit, debit] = [await amountBeside(phone, '本期存入'), await amountBeside(phone, '本期支出')];
  await phone.tap('收支明细');
  const footer = page.locator('page-payment-list ion-footer');
  await expect(footer).toContainText('¥');
  expect([
    amountIn(await footer.locator('.in').innerText()),
    amountIn(await footer.locator('.out').innerText()),
  ]).toEqual([credit, debit]);

  const entries = page.locator('page-payment-list list-content button');
  await entries.filter({ hasText: '+1250.5' }).click();
  await expect(page.locator('page-payment-detail')).toContainText('退回多付货款');
});

test('the entries are those of the days that were chosen last', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/account-list');
  await page.getByText('基本结算户').click();
  await phone.tap('收支明细');
  const entries = page.locator('page-payment-list list-content button');
  await expect(entries.first()).toBeVisible();
  const choose = async (from: string, to: string) => {
    await phone.tap(from);
    await page.getByRole('list').getByRole('button', { name: to }).click();
  };
  north.faults.set({ kind: 'slow', ms: 1500, path: InDetail, times: 1 });
  await choose('当月', '当年');
  await choose('当年', '当日');
  await expect(entries).toHaveCount(3);
  await page.waitForTimeout(1800);
  await expect(entries).toHaveCount(3);
  await expect(phone.title('收支明細')).toBeVisible();
});

test('a contract that has been agreed on is owed', async ({ phone, page, north }) => {
  const { vehicle_sale_contracts } = north.company.tables;
  const contract = vehicle_sale_contracts.find((row) => row['contract_no'] === 'HT19002')!;
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/account-query-detail');
  const total = page.locator('page-account-query-detail dd').first();
  const figure = async () => {
    await expect(total).toContainText('元');
    return amountIn(await total.innerText());
  };
  const before = await figure();

  await page.goto('/#/gallery');
  await page.reload();
  await phone.tap('页面');
  await phone.tap('合同审批');
  await phone.tap('同意');
  await phone.tap('确定');
  await expect(page.locator('page-approval-contract')).toHaveCount(0);
  expect(contract['status']).toBe(50);

  await page.goto('/#/account-query-detail');
  await page.reload();
  const owed = Number(contract['contract_money']) - Number(contract['arrived_money']);
  expect((await figure()) - before).toBeCloseTo(owed / 10_000, 1);
});

test('the charts follow the open tab and the chosen customer, whichever answer comes last', async ({
  phone,
  page,
  north,
}) => {
  const [{ object_name: name }] = north.company.tables.other_receivables;
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  const late = { kind: 'slow', ms: 2500, times: 1 } as const;
  north.faults.set({ ...late, path: AccountsReceivable }, { ...late, path: ReceivableTrend });
  await phone.open('/#/account-query-detail');
  await expect(page.locator('dd').nth(1)).toContainText('元');
  expect(await page.locator('dd').first().innerText()).toBe('');
  await page.getByRole('tab', { name: '应付款' }).click();
  await expect(page.getByText('去年应付')).toBeVisible();
  await expect(page.locator('dd').first()).toContainText('元');
  await page.waitForTimeout(500);
  await expect(page.getByText('去年应付')).toBeVisible();
  await expect(page.getByText('正常应付')).toBeVisible();

  const all = await page.locator('dd').first().innerText();
  north.faults.set({ kind: 'refusal', msg: '稍后再试', path: AccountsPayable });
  await phone.tap('全部客户');
  await page.locator('query-customer-selector').getByText(String(name)).first().click();
  await phone.sees('稍后再试');
  await expect(page.locator('dd').first()).toContainText('元');
  await expect(page.locator('dd').first()).not.toHaveText(all);
  expect(lastQuestion(north, PayableTrend)).toMatchObject({ objectName: name });
  await expect(page.locator('dd').nth(1)).toHaveText('');
});

test('amounts are shown only to users who may see them', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/account-list');
  await phone.sees('您没有此权限');
  await expect(page.locator('page-account-list')).not.toContainText('¥');
  await page.goto('/#/account-query-detail');
  await page.reload();
  await phone.sees('您没有此权限');
  await expect(page.locator('chart-view')).toHaveCount(0);
});
