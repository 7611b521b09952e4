/*
 * Checks that an application left open catches up by itself, once after midnight and a month's
 * end, once after a start without a network. Both tests change the surroundings of a running page,
 * such as its clock, the server's tables or its faults. They then send the event a browser would
 * send, `visibilitychange` or `online`, and expect new content without loading the page again.
 */
import { expect, storedLogin, test, type Phone } from './phone';

/** The user returns to the application. */
async function wake({ page }: Phone, time = new Date().toISOString()): Promise<void> {
  // The clock is set before the event, so that its listeners already read the new time.
  await page.clock.setFixedTime(time);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
}

test('after a night, and a month’s end, the tabs show the new day', async ({ phone, page, north }) => {
  const { presell_visitors: leads, presell_visitors_back: followUps } = north.company.tables;
  const user = storedLogin(north, '1001');
  const plans = followUps.filter(
    (row) => row['owner_id'] === user.extend.userId && row['plan_back_time'] && !row['real_back_time'],
  );
  // All open plans move to 1 February, then the first goes back to 31 January. With four plans,
  // the evening shows 1 and the next morning 3.
  for (const plan of plans) plan['plan_back_time'] = '2027-02-01 09:00:00';
  plans[0]['plan_back_time'] = '2027-01-31 09:00:00';
  await page.clock.setFixedTime('2027-01-31T20:00');
  await phone.remember({ 'Api:LoginUser': user });
  await phone.open();
  const work = page.locator('page-tab-work');
  await expect(work.getByText('当前日程 1项')).toBeVisible();
  await page.getByRole('tab', { name: '日程' }).click();
  const calendar = page.locator('page-tab-calendar');
  const day = calendar.getByRole('button', { pressed: true });
  await expect(day).toHaveText(/^\s*今/);
  await expect(day).toHaveAccessibleName(/^2027-01-31/);
  await page.getByRole('tab', { name: '工作' }).click();

  // Empties the server's own array in place. The 0 below can then only come from asking again, not
  // from figures kept since the evening.
  leads.length = 0;
  await wake(phone, '2027-02-01T08:00');
  await expect(work.getByText(`当前日程 ${plans.length - 1}项`)).toBeVisible();
  await expect(work.getByText(/^\s*0\s*月意向/)).toBeVisible();
  await page.getByRole('tab', { name: '日程' }).click();
  await expect(day).toHaveText(/^\s*今/);
  await expect(day).toHaveAccessibleName(/^2027-02-01/);
  await expect(calendar.getByText(`我的日程 ${plans.length - 1}项`)).toBeVisible();

  // A day that the user has chosen stays chosen.
  await calendar.getByRole('button', { name: '2027-02-10' }).click();
  await expect(calendar.getByText('当日无日程')).toBeVisible();
  // The chosen day had no plan until now. One item there proves that the list was fetched again,
  // although the clock has moved on to another day.
  plans[0]['plan_back_time'] = '2027-02-10 09:00:00';
  await wake(phone, '2027-02-02T08:00');
  await expect(calendar.getByText('我的日程 1项')).toBeVisible();
  await expect(day).toHaveAccessibleName(/^2027-02-10/);
});

test('whoever starts without a network has everything once there is one', async ({
  phone,
  page,
  standIn,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  for (const { faults } of [standIn.gateway, north]) faults.set({ kind: 'refused' });
  // The wait starts before the page opens, because the map request could fail before a later wait
  // had begun.
  const noMap = page.waitForEvent('requestfailed', (request) => request.url().includes('/map/script'));
  await phone.open();
  await expect(page.getByText('加载失败，点击重试')).toHaveCount(3);
  await noMap;
  const failure = phone.message('连接服务器出现问题');
  await expect(failure).toHaveCount(0);
  // This request is sent without a tap, so its failure shows no message.
  const noAnswer = page.waitForEvent('requestfailed', (request) =>
    request.url().includes('SaleReportForHome'),
  );
  await wake(phone);
  await noAnswer;

  // The faults have to go before the event, or the new attempt would fail like the first.
  for (const { faults } of [standIn.gateway, north]) faults.clear();
  await page.evaluate(() => window.dispatchEvent(new Event('online')));
  await expect(page.getByText(/当前日程 \d项/)).toBeVisible();
  // A single look, without waiting: `toHaveCount(0)` would also pass after a message had appeared
  // and vanished.
  expect(await failure.count()).toBe(0);
  await phone.show('CustomerEditPage');
  await phone.tap('定位');
  await expect(page.locator('map-view canvas')).toBeVisible();
});
