import type { Page } from '@playwright/test';
import type { Dealership } from '../server/dealership/dealership';
import { expect, storedLogin, test, type Phone } from './phone';

async function openInbox(phone: Phone, north: Dealership, userNo: string): Promise<void> {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, userNo) });
  await phone.open('/#/approval-main');
  await phone.tap('待我审批的');
}

const row = (page: Page, text: string) =>
  page.locator('page-approval-list approval-item').filter({ hasText: text });

test('a decision that comes too late changes nothing, and loses nothing', async ({ phone, page, north }) => {
  const { steps } = north.company.approvals.find(({ documentNo }) => documentNo.startsWith('ZC'))!;
  await openInbox(phone, north, '2001');
  await row(page, '资产采购计划').click();
  await phone.tap('不同意');
  await phone.fill('请输入不同意理由', '超出预算');
  // Something has to be looked up first.
  await phone.pressBack();
  await phone.tap('不同意');
  await expect(page.getByRole('textbox')).toHaveValue('超出预算');
  const [waiting] = steps.splice(-1);
  await phone.tap('确认不同意');
  await expect(phone.message('此单据没有等待您审批')).toBeVisible();
  await expect(page.getByRole('textbox')).toHaveValue('超出预算');

  steps.push(waiting);
  await phone.tap('确认不同意');
  await expect(phone.message('审批完成')).toBeVisible();
  await expect(phone.title('审批')).toBeVisible();
  await expect(row(page, '通用审批')).toBeVisible();
  await expect(row(page, '资产采购计划')).toBeHidden();
  expect(steps.map(({ status, remark }) => [status, remark])).toEqual([
    [20, undefined],
    [5, '超出预算'],
  ]);
});

test('what was decided from 最近查看 offers no second decision', async ({ phone, page, north }) => {
  await openInbox(phone, north, '2001');
  await row(page, '销售合同变更').click();
  await expect(phone.title('销售合同变更')).toBeVisible();
  await phone.pressBack();
  await phone.tap('最近查看');
  const viewed = page.locator('page-approval-history approval-item');
  await viewed.click();
  await phone.tap('不同意');
  await phone.tap('确认不同意');
  await expect(phone.title('最近查看')).toBeVisible();
  await viewed.click();
  await expect(page.locator('approval-header')).toContainText('不同意');
  await expect(page.getByRole('button', { name: '同意', exact: true })).toBeHidden();
  await phone.pressBack();
  await phone.pressBack();
  await expect(row(page, '销售合同变更')).toContainText('已拒绝');
});

test('the work tab counts what is left, wherever it was decided', async ({ phone, page, north }) => {
  const { company } = north;
  company.approvals = company.approvals.filter(({ documentNo }) => /^(ZC|BG|CL)/.test(documentNo));
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open();
  await expect(page.getByText('待审批 3项')).toBeVisible();
  await page.locator('.approval', { hasText: '车辆费用报销' }).click();
  await phone.tap('同意');
  await phone.tap('确认同意');
  await expect(page.getByText('待审批 2项')).toBeVisible();

  await page.locator('section', { hasText: '待审批' }).getByRole('button', { name: '查看全部' }).click();
  await row(page, '资产采购计划').click();
  await phone.tap('同意');
  await phone.tap('确认同意');
  await expect(row(page, '')).toHaveCount(1);
  await phone.pressBack();
  await expect(page.getByText('待审批 1项')).toBeVisible();
});

test('a list is narrowed down by what fits it', async ({ phone, page, north }) => {
  await openInbox(phone, north, '2001');
  const criteria = () => {
    const asked = north.requests.filter(({ path }) => /Approval_get(Pending|My|Approved)/.test(path));
    return JSON.parse(asked.at(-1)!.params.get('searchCriteria')!);
  };
  await expect(row(page, '通用审批')).toBeVisible();
  expect(criteria()).toEqual({});

  // Closed without asking, the filter changes nothing.
  await phone.tap('筛选');
  await phone.fill('提交人', '欧阳建国');
  await phone.pressBack();
  await page.getByRole('searchbox').fill('26');
  await page.getByRole('searchbox').press('Enter');
  await expect.poll(criteria).toEqual({ documentNo: '26' });
  await expect(row(page, '通用审批')).toBeVisible();

  await phone.tap('筛选');
  await phone.choose('审批类型', '销售合同变更');
  await phone.fill('提交人', '欧阳建国');
  await phone.tap('查询');
  await expect(row(page, '')).toHaveCount(1);
  await phone.tap('我的审批');
  await phone.tap('我发起的');
  await expect.poll(criteria).toEqual({ documentNo: '26', moduleId: '102025' });
});

test('finished documents come page by page', async ({ phone, page, north }) => {
  await page.setViewportSize({ width: 390, height: 600 });
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/approval-main');
  await phone.tap('我已审批的');
  await expect(row(page, '已拒绝').first()).toBeVisible();
  await page
    .locator('page-approval-list ion-content')
    .evaluate((content: HTMLIonContentElement) => content.scrollToBottom());
  await expect(row(page, 'FY2600000100')).toBeAttached();
});

test('a page without its document gives way to the list', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  for (const segment of ['approval-detail', 'approval-comment', 'approval-log']) {
    await phone.open(`/#/${segment}`);
    await page.reload();
    await expect(row(page, '通用审批')).toBeVisible();
  }
});
