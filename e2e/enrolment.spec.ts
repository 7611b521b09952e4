/*
 * Applies for a phone's admission to a company, from the search for its name to the heading that
 * shows the company. The setup replaces the directory's answer, so that the search runs over a
 * known list, and moves the clock 5 seconds on before a test starts. What counts throughout is the
 * company that stands in the field now, not one that was chosen or asked about earlier.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, mobileKey, test } from './phone';

test.beforeEach(async ({ phone, page, standIn }) => {
  // One company of the directory has no number.
  await page.route('**/getCompanies.action', async (route) => {
    const companies = standIn.dealerships.map(({ company }) => ({ companyName: company.record.companyName }));
    await route.fulfill({ json: [{ companyName: '无编号公司', companyNo: null }, ...companies] });
  });
  // The clock has to be installed before the page opens, or the page's timers would run on the
  // real one and couldn't be moved on.
  await page.clock.install();
  await phone.open();
  await expect(phone.title('申请认证')).toBeVisible();
  await page.clock.fastForward(5000);
});

test('an application goes to the company that stands in the field', async ({ phone, page, north }) => {
  await phone.fill('公司名称', '北方');
  await page.getByText(north.company.record.companyName).click();
  await phone.choose('站点', '总部展厅');
  await phone.choose('部门', '销售一部');
  await phone.fill('申请人', '王强');
  // Typing over the name gives up the chosen company, so 完成 asks for one and no device is
  // registered.
  await phone.fill('公司名称', '苏南');
  await phone.tap('完成');
  await phone.sees('点击录入公司名称');
  expect(north.company.devices.size).toBe(0);

  await phone.fill('公司名称', '北方');
  await page.getByText(north.company.record.companyName).click();
  await expect(page.getByRole('button', { name: '部门 销售一部' })).toBeVisible();
  north.faults.set({ kind: 'refused', path: ApiEndpoints.Auth.Apply, times: 1 });
  await phone.tap('完成');
  await phone.sees('连接服务器出现问题');
  await phone.tap('完成');
  await expect(page.getByRole('heading', { name: north.company.record.companyName })).toBeVisible();
  expect(north.company.devices.get(mobileKey)).toMatchObject({ applyUser: '王强', applyDept: '销售一部' });
});

test('a name isn’t searched for while the input method still composes it', async ({ phone, page, north }) => {
  const keyboard = await page.context().newCDPSession(page);
  await page.getByRole('textbox', { name: '公司名称' }).click();
  // The 8 puts the cursor behind the eight characters of bei fang. Until insertText ends the
  // composition, no search may answer.
  await keyboard.send('Input.imeSetComposition', { text: 'bei fang', selectionStart: 8, selectionEnd: 8 });
  await expect(page.getByRole('textbox', { name: '公司名称' })).toHaveValue('bei fang');
  await expect(page.getByText('没有找到该公司')).toHaveCount(0);
  await keyboard.send('Input.insertText', { text: '北方' });
  await expect(page.getByText(north.company.record.companyName)).toBeVisible();
  // The same letters as finished text do get an answer, so the silence above was due to composing.
  await phone.fill('公司名称', 'bei fang');
  await expect(page.getByText('没有找到该公司')).toBeVisible();
});

test('a late answer for a company that the user has left opens nothing', async ({
  phone,
  page,
  north,
  south,
}) => {
  // If north's late answer were taken, admitsAll would let the user into north.
  north.company.admitsAll = true;
  north.faults.set({ kind: 'slow', ms: 1500, path: ApiEndpoints.Auth.ValidateMobileKey });
  await phone.fill('公司名称', '北方');
  await page.getByText(north.company.record.companyName).click();
  await phone.fill('公司名称', '苏南');
  // Longer than the delay of 1500 ms, so north's answer has had time to arrive.
  await page.waitForTimeout(2000);
  await page.getByText(south.company.record.companyName).click();
  await phone.choose('站点', '武进展厅');
});

test('a company whose server does not answer is asked again with a tap', async ({ phone, page, north }) => {
  north.company.admitsAll = true;
  north.faults.set({ kind: 'refused' });
  await phone.fill('公司名称', '北方');
  await page.getByText(north.company.record.companyName).click();
  await phone.sees('连接服务器出现问题');
  north.faults.clear();
  await phone.tap('加载失败，点击重试');
  await expect(page.getByRole('heading', { name: north.company.record.companyName })).toBeVisible();
});
