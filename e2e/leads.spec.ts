/*
 * Drives the app in a browser through the life of a sales lead: entering it, planning follow-ups
 * on it, losing it, or winning it and going on to a contract. The hook stores a login first, and
 * each test then opens an address and works through what is on the screen. `north` is the server
 * side of a test: its tables supply the customers to look for and show what was really stored, and
 * its faults make chosen requests fail. A fault has to be set before the tap that sends the
 * request, and it lasts until it is cleared.
 */
import type { Page } from '@playwright/test';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { fillLead } from './fill';
import { expect, storedLogin, test } from './phone';

/**
 * Chosen in the customer selector and later looked for in the lead list, so both steps have to use
 * the same text.
 */
const name = '黄秀英';

test.beforeEach(async ({ phone, north }) => {
  // The login has to be in place before a test opens its first page, so that the app finds it when
  // it starts.
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
});

/**
 * Playwright refuses to click when a locator matches several elements. Narrowing the lookup to the
 * form keeps an equal label elsewhere in the document from stopping the test.
 */
const inForm = (page: Page) => page.locator('page-customer-intention-clue-detail');

test('a lead is taken, planned on, changed and given up', async ({ phone, page, north }) => {
  await phone.open('/#/customer-clue-list');
  // The options of some required fields fail to load at first.
  north.faults.set({ kind: 'refused', path: ApiEndpoints.Crm.BaseData });
  await phone.tap('新建线索');
  await page.locator('customer-selector').getByRole('searchbox').fill(name);
  await page.locator('customer-selector').getByRole('searchbox').press('Enter');
  await page.locator('customer-selector').getByText(name).click();
  await expect(phone.title('新建线索')).toBeVisible();
  // The form has to open although the request for its options was refused. The failure matters
  // first when the lead is saved.
  await expect(page.getByText('意向台数')).toBeVisible();
  // Saving requests the options again, and names the missing fields when that has failed, too.
  const missing = '意向级别,意向颜色,成交概率,意向车型';
  await phone.tap('保存');
  await phone.sees(missing);
  // `exact` matters here: the message with the missing fields contains 意向颜色 too, and a loose match
  // would count it as the field.
  await expect(page.getByText('意向颜色', { exact: true })).toHaveCount(0);
  north.faults.clear();
  // A request that was sent before the fault ended may still fail.
  await expect(async () => {
    // `toPass` repeats the whole block, so each round taps save again and thereby requests the
    // options anew.
    await phone.tap('保存');
    // The short timeout ends a failed round after two seconds, which leaves time for another tap
    // before the test itself runs out.
    await expect(page.getByRole('button', { name: '意向颜色' })).toBeVisible({ timeout: 2000 });
  }).toPass();
  await fillLead(phone);
  await phone.tap('保存');

  await expect(phone.title('线索详情')).toBeVisible();
  await page.getByRole('tab', { name: '跟进信息' }).click();
  // Saving the lead has also planned its first follow-up, which is still open and carries the
  // chosen level.
  await expect(page.locator('customer-clue-back-item')).toHaveText(/待跟进.*H级/);
  expect(
    north.company.tables.presell_visitors_back.filter((back) => back['object_id'] === 'c1007'),
  ).toHaveLength(1);

  await phone.tap('更多');
  // While the first follow-up is still waiting, the menu must not offer to plan another one.
  await expect(page.getByRole('button', { name: '新增跟进' })).toHaveCount(0);
  await phone.tap('编辑详情');
  await phone.fill('意向台数', '3');
  await phone.tap('保存');
  await page.getByRole('tab', { name: '意向车型' }).click();
  // With `exact`, a longer figure that merely contains a 3 doesn't pass for the changed number.
  await expect(page.locator('fact-grid').getByText('3', { exact: true })).toBeVisible();

  await phone.tap('更多');
  await phone.tap('不再跟进');
  await phone.tap('失败');
  await phone.tap('确定');
  await expect(phone.title('客户线索')).toBeVisible();
  // The list opens on leads that are 跟进中, so the lost one has to be missing until the state is
  // switched to 战败 below.
  await expect(page.locator('customer-clue-item').getByText(name)).toHaveCount(0);
  await phone.tap('跟进中');
  await phone.tap('战败');
  // The text ends in 3台, the number entered in the edit above, so this also shows that the edit
  // outlived the loss.
  await expect(page.locator('customer-clue-item').filter({ hasText: name })).toContainText('3310430,3台');
});

test('a loss that could not be saved keeps the typed reasons, and discarded changes aren’t saved with it', async ({
  phone,
  page,
  north,
}) => {
  await phone.open('/#/customer-index');
  await phone.tap('我的客户');
  await page.getByText('济宁志强商贸有限公司').click();
  await page.getByRole('tab', { name: '意向线索' }).click();
  // A locator is evaluated anew at each use. `lead` therefore means whichever card is first at
  // that moment, also after the list has been renewed.
  const lead = page.locator('customer-leads button.card').first();
  await lead.click();
  await inForm(page).getByRole('button', { name: '更多' }).click();
  await phone.tap('修改');
  await phone.fill('意向台数', '99');
  await page.getByRole('button', { name: '意向车型' }).click();
  await page.locator('vehicle-selector').getByText('关闭').click();
  // Closing the vehicle selector without a choice must leave the model that the lead already had.
  await expect(inForm(page).getByText('YH-4250560')).toBeVisible();
  await inForm(page).getByText('关闭').click();
  await expect(page.getByText('放弃修改？')).toBeVisible();
  await phone.tap('放弃');
  await expect(lead).toContainText('跟进中');
  // 99 was typed but given up, so the card must not show it.
  await expect(lead).not.toContainText('99台');

  await lead.click();
  north.faults.set({ kind: 'refused', path: ApiEndpoints.Crm.SaveInterestedCustomer });
  await phone.tap('战败');
  await phone.fill('战败原因', '价格');
  await phone.fill('总结', '竞品便宜两万');
  await phone.tap('确定');
  await phone.sees('连接服务器出现问题');
  // After the failure the sheet with the reasons is gone, while the lead stays open and still asks
  // for its outcome. That is why 战败 can be tapped a second time below.
  await expect(phone.title('战败原因及总结')).toHaveCount(0);
  await expect(page.getByText('是否成交')).toBeVisible();
  north.faults.clear();
  await phone.tap('战败');
  // The summary was typed before the failed attempt and isn't typed again, so what is confirmed
  // next is the text that the app has kept.
  await expect(page.getByRole('textbox', { name: '总结' })).toHaveValue('竞品便宜两万');
  await phone.tap('确定');
  await phone.sees('保存成功');
  await expect(page.locator('customer-leads').getByText('战败')).toHaveCount(2);
});

test('a follow-up shows its pictures, and the next one can be planned', async ({ phone, page, north }) => {
  await phone.open('/#/customer-clue-list');
  const { object_name } = north.company.tables.interested_customers.find(
    (row) => row['object_id'] === 'c1008',
  )!;
  await page.getByRole('searchbox').fill(String(object_name));
  await page.getByRole('searchbox').press('Enter');
  await page.locator('customer-clue-item').first().click();
  await page.getByRole('tab', { name: '跟进信息' }).click();
  await page.locator('customer-clue-back-item').click();
  await page.getByRole('button', { name: '照片1' }).click();
  const photo = page.locator('photo-viewer img');
  // An image element exists even when its picture fails to load. Its natural width stays 0 until
  // the picture has arrived, hence the polling.
  await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
  await phone.pressBack();
  await phone.tap('继续跟进');
  await phone.tap('保存');
  // The first attempt is made without a date on purpose, to see that the required field is named.
  await phone.sees('计划跟进时间 为必填项');
  await page.getByRole('button', { name: '计划跟进日期' }).click();
  await phone.tap('完成');
  await phone.tap('保存');
  await expect(phone.title('跟进详情')).toBeVisible();
  // Once the next follow-up is planned, the same one can't be continued again.
  await expect(page.getByRole('button', { name: '继续跟进' })).toHaveCount(0);
});

for (const known of [true, false]) {
  const whose = known ? 'a counterparty' : 'a customer who becomes one first';
  test(`a won lead leads on to a contract with ${whose}`, async ({ phone, page, north }) => {
    const { tables } = north.company;
    // Reads the table at each call. The same check can thus pick the customer before the steps and
    // find a row that was added by them afterwards.
    const isCounterparty = (id: unknown) => tables.related_objects.some((row) => row['object_id'] === id);
    // The customer must be looked after by the user who is logged in, have a phone number, because
    // that is what the search uses, and have a lead without a result, because 成交 is tapped on it.
    const { object_id, object_name, mobile } = tables.interested_customers.find(
      (customer) =>
        customer['maintainer_id'] === 'u1001' &&
        customer['mobile'] &&
        isCounterparty(customer['object_id']) === known &&
        tables.presell_visitors.some(
          (lead) => lead['visitor_id'] === customer['object_id'] && !lead['visit_result'],
        ),
    )!;
    await phone.open('/#/customer-index');
    await phone.tap('我的客户');
    await page.getByRole('searchbox').fill(String(mobile));
    await page.getByRole('searchbox').press('Enter');
    await page.locator('page-customer-list').getByText(String(object_name)).click();
    await page.getByRole('tab', { name: '意向线索' }).click();
    await page.locator('customer-leads button.card').first().click();
    await phone.tap('成交');
    // Someone who isn't a counterparty yet has to be confirmed as one first, in a form that
    // already holds the phone number.
    if (!known) {
      await expect(page.getByRole('textbox', { name: '联系电话' })).toHaveValue(String(mobile));
      await phone.tap('确定');
    }
    await expect(phone.title('新建合同')).toBeVisible();
    await expect(page.locator('page-contract-detail')).toContainText(String(object_name));
    // For the known counterparty this was true from the start. For the other customer it proves
    // that the confirmed form added the row.
    expect(isCounterparty(object_id)).toBe(true);
  });
}

test('the day by which leads are sorted shows until another state is chosen', async ({ phone, page }) => {
  await phone.open('/#/customer-clue-list');
  const day = page.getByText(/^创建日期 \d{4}-\d\d-\d\d$/).first();
  await phone.tap('意向级别升序');
  await phone.tap('创建时间降序');
  await expect(day).toBeVisible();
  await phone.tap('跟进中');
  await phone.tap('全部状态');
  // Choosing another state must take the day off the cards again, although the order was not
  // touched in between.
  await expect(day).toBeHidden();
});
