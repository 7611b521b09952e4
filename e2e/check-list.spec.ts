/*
 * Has a supervisor tick customers and follow-ups and mark them as abnormal, and compares the
 * result with two tables of the simulated dealership. It checks in turn that a mark reaches just
 * the ticked rows, that ticks don't carry over to another tab or kind, and that a failed attempt
 * loses no ticks.
 */
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

test('a supervisor marks what he has ticked, and nothing else', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/customer-check-list');
  const rows = page.locator('check-item');
  const { presell_visitors_back: followUps, interested_customers: customers } = north.company.tables;
  // Returns the marked customers first and the marked follow-ups second.
  const countMarked = () =>
    [customers, followUps].map((table) => table.filter((row) => row['check_result'] === '异常').length);

  const first = await rows.first().locator('.name').innerText();
  await page.getByRole('checkbox').first().check();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1);
  await phone.tap('异常');
  await phone.sees('检查完成');
  const marked = customers.find((row) => row['object_name'] === first.trim());
  expect(marked).toMatchObject({ check_result: '异常' });
  // The starting point for the end of the test: the customers must stay at this number, while the
  // follow-ups grow by two.
  const [markedCustomers, markedFollowUps] = countMarked();

  // Ticks are cleared when another tab or another kind is chosen.
  await phone.tap('全选');
  await page.getByRole('tab', { name: '异常检查' }).click();
  // The buttons are disabled while nothing is ticked, which shows that the ticks of 全选 are gone.
  await expect(page.getByRole('button', { name: '正常', exact: true })).toBeDisabled();
  await page.getByRole('tab', { name: '待检查' }).click();
  await phone.tap('全选');
  await page.locator('ion-select').click();
  await page.getByRole('radio', { name: '检查客户跟进' }).click();
  await expect(rows.first()).toContainText('详情');
  await expect(page.getByRole('button', { name: '异常', exact: true })).toBeDisabled();

  await page.getByRole('checkbox').first().check();
  await page.getByRole('checkbox').nth(1).check();
  north.faults.set({ kind: 'refusal', msg: '请稍后再试', path: ApiEndpoints.Crm.BatchCheckVisitorsBack });
  await phone.tap('异常');
  await phone.sees('请稍后再试');
  await expect(page.getByRole('checkbox').first()).toBeChecked();
  // After a failed request the list is reloaded, since the server may have stored the checks.
  const renewed = page.waitForResponse(new RegExp(ApiEndpoints.Crm.VisitSummary));
  // Unlike the refusal above, which carries the server's own message, this fault breaks the
  // connection, so the phone can't know what was stored.
  north.faults.set({ kind: 'refused', path: ApiEndpoints.Crm.BatchCheckVisitorsBack });
  await phone.tap('异常');
  await phone.sees('连接服务器出现问题');
  // Without this wait the check for two ticks could pass on the old rows, before the reload has
  // replaced them.
  await renewed;
  await expect(page.getByText('请稍候...')).toHaveCount(0);
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2);
  north.faults.clear();
  await phone.tap('异常');
  await phone.sees('检查完成');
  // Two failed attempts and one successful one add two marks in all.
  expect(countMarked()).toEqual([markedCustomers, markedFollowUps + 2]);
  await page.getByRole('tab', { name: '异常检查' }).click();
  await expect(rows).toHaveCount(markedFollowUps + 2);
  await page.getByRole('tab', { name: '已检查' }).click();
  await expect(rows.first()).toContainText('跟进结果');
});
