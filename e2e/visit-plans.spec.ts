import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

test('the unused pages of visit plans plan a visit and report it', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-callback-add');
  await phone.tap('保存');
  await phone.sees('客户,计划跟进时间,跟进方式 为必填项，请填写后再保存');
  await page.getByRole('button', { name: '客户名称' }).click();
  await page.locator('customer-selector button[pick-row]').first().click();
  await page.getByRole('button', { name: '计划跟进日期' }).click();
  await phone.tap('完成');
  await phone.choose('跟进方式', '到店');
  // After a lost answer the user saves again, and there is still only one plan.
  const plans = north.company.tables.presell_visitors_back.length;
  // `times: 1` spends the fault on the first save, so the second tap gets its answer.
  north.faults.set({ kind: 'cut off', path: ApiEndpoints.Crm.AddVisit, times: 1 });
  await phone.tap('保存');
  await phone.sees('连接服务器出现问题');
  await phone.tap('保存');

  await expect(phone.title('跟进详情')).toBeVisible();
  expect(north.company.tables.presell_visitors_back).toHaveLength(plans + 1);
  await phone.tap('开始跟进');
  await phone.fill('跟进详情', '客户下周来看车');
  const picture = { name: '现场.png', mimeType: 'image/png', buffer: Buffer.from('picture') };
  await page.getByLabel('添加照片').setInputFiles(picture);
  await phone.tap('提交');
  await expect(phone.title('跟进汇报')).toBeHidden();
  await expect(page.getByText('客户下周来看车')).toBeVisible();
  await expect(page.getByRole('button', { name: '照片1' })).toBeVisible();
  const saved = north.company.tables.presell_visitors_back.find(
    (row) => row['back_content'] === '客户下周来看车',
  );
  // The row must still hold the way chosen while planning, beside what the report added.
  expect(saved).toMatchObject({
    back_status: '已跟进',
    back_way: '到店',
    img_urls: expect.stringMatching(/^\d{17}_/),
  });
});
