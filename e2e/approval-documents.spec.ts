/*
 * Opens office documents of several kinds from the manager's work page and checks what their pages
 * show: plain values, attachments, stock figures, nested boards and rows. The login is stored
 * before each test, and openDocument then reduces the waiting approvals to the one under test and
 * opens it. Faults set on the simulated dealership make single requests fail, so that a page can
 * be examined while part of its content is absent.
 */
import type { Dealership } from '../server/dealership/dealership';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test, type Phone } from './phone';

/** Opens one of the documents that wait for the manager, as if the others had been decided. */
async function openDocument(phone: Phone, { company }: Dealership, documentNo: string): Promise<void> {
  // With one document left, the locator .approval matches a single card; Playwright refuses to
  // click a locator that matches several.
  company.approvals = company.approvals.filter((document) => document.documentNo === documentNo);
  await phone.open();
  await phone.page.locator('.approval').click();
  await expect(phone.page.locator('approval-header')).toContainText(documentNo);
}

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
});

test('a free application shows what it is about, and its files', async ({ phone, page, north }) => {
  await openDocument(phone, north, 'TY2600000118');
  await expect(page.locator('approval-header')).toContainText('等待我审批');
  // An array compares the number and the order of the rows as well as their texts, so an
  // additional row fails the test too.
  await expect(page.locator('value-row .label')).toHaveText([
    '申请人',
    '申请主题',
    '审批类型',
    '申请日期',
    '申请事由',
  ]);
  await expect(page.getByRole('button', { name: '活动方案.txt' })).toBeVisible();
  await expect(page.locator('list-attachment button')).toHaveCount(2);
});

test('a reimbursement shows what it costs, to the cent', async ({ phone, page, north }) => {
  await openDocument(phone, north, 'CL2600000052');
  const row = (label: string) => page.locator('value-row', { hasText: label }).locator('.value');
  await expect(row('报销方式')).toHaveText('新增费用');
  await expect(row('预估报销金额')).toHaveText('1200.5');
  await expect(page.locator('list-attachment button')).toHaveCount(2);
});

test('an order shows no stock figures before they have loaded', async ({ phone, page, north }) => {
  // The fault is limited to this path, so the document itself opens and just its stock figures are
  // absent.
  north.faults.set({ kind: 'refusal', msg: '库存服务暂不可用', path: 'getOrderReference' });
  await openDocument(phone, north, 'CG2600000026');
  await phone.sees('库存服务暂不可用');
  await page.getByRole('tab', { name: '详细信息' }).click();
  const total = page.locator('tr.total').first();
  // The cells must be empty rather than 0, since a zero would read like a real stock figure.
  await expect(total.getByRole('cell')).toHaveText(['合计', '', '', '', '']);

  north.faults.clear();
  await phone.tap('加载失败，点击重试');
  await expect(total.getByRole('cell')).toHaveText(['合计', '23', '9', '3', '11']);
  await page.getByRole('tab', { name: '概要' }).click();
  await expect(page.locator('value-row', { hasText: '项目2' })).toContainText('铝合金油箱');
});

test('nobody decides on an order that failed to load, and one that loads only at the decision is shown first', async ({
  phone,
  page,
  north,
}) => {
  const path = 'getOrderReference';
  north.faults.set({ kind: 'empty', path });
  await openDocument(phone, north, 'CG2600000026');
  const again = page.getByText('加载失败，点击重试');
  await again.waitFor();
  // The name must match exactly, because 不同意 contains 同意.
  await expect(page.getByRole('button', { name: '同意', exact: true })).toBeDisabled();

  // An empty answer left the button disabled; after a refusal it can be tapped. The fault is
  // cleared between 同意 and 确认同意, so the content arrives at the confirmation. It must then be shown
  // for reading instead of being decided on unseen.
  north.faults.set({ kind: 'refusal', msg: '库存服务暂不可用', path });
  await again.click();
  await phone.sees('库存服务暂不可用');
  await phone.tap('同意');
  north.faults.clear();
  await phone.tap('确认同意');
  await phone.sees('已载入最新内容，请核对后再审批');
  await expect(page.locator('purchase-order')).toContainText('铝合金油箱');
});

test('a board within a board opens level by level, and its file even if nobody knows how old it is', async ({
  phone,
  page,
  north,
}) => {
  await openDocument(phone, north, 'BG2600000007');
  // A locator is resolved anew at each use, so this means whichever modal is the last one at that
  // moment.
  const top = page.locator('ion-modal').last();
  // The levels beneath stay in the page, so the last visible row with the label is the one on the
  // current level.
  const look = (label: string) =>
    page
      .locator('value-row:visible', { hasText: label })
      .last()
      .getByRole('button', { name: '查看' })
      .click();

  await look('车辆明细');
  await expect(top.locator('.card-title')).toHaveText('车辆明细');
  await look('LTESTYH4250560003');
  await expect(top).toContainText('￥193000');
  await look('改装明细');
  await expect(phone.title('改装明细')).toBeVisible();
  await expect(top).toContainText('加装尿素箱');

  // Three levels are open. Closing one must take away that one alone, so the count runs 3, 2, 1,
  // and 0 after the loop.
  for (let level = 3; level; level--) {
    await expect(page.locator('ion-modal')).toHaveCount(level);
    await top.getByRole('button', { name: '关闭' }).click();
  }
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // The request for the file's modification time fails, and the download must start all the same.
  north.faults.set({ kind: 'status', status: 500, path: ApiEndpoints.File.getAttachmentLastModifyTime });
  // The wait begins before the tap, or a quick download could be over before anyone listens.
  const saved = page.waitForEvent('download');
  await look('补充协议.txt');
  expect((await saved).suggestedFilename()).toContain('补充协议.txt');
});

test('a plain record opens its rows', async ({ phone, page, north }) => {
  await openDocument(phone, north, 'ZC2600000012');
  await expect(page.locator('value-row', { hasText: '合计金额' })).toContainText('38,600');
  await phone.tap('查看');
  await expect(page.locator('ion-modal .card-title')).toHaveText(['采购明细 #1', '采购明细 #2']);
  await expect(page.locator('ion-modal')).toContainText('会议平板');
});

test('a missing picture is requested only once', async ({ phone, page, north }) => {
  const { content } = north.company.officeDocuments.find(({ documentNo }) => documentNo === 'BG2600000007')!;
  const { fields } = (content as { board: { fields: object[] } }).board;
  // The field is added before the document is opened, since the page shows the board as it was
  // when it loaded.
  fields.push({ itemType: 'Attachment', label: '照片.jpg', value: 'Uploads/BG2600000007照片.jpg' });
  await openDocument(phone, north, 'BG2600000007');
  await expect(page.getByText('照片.jpg')).toBeVisible();
  // If each failure led to another request, it would come within this time.
  await page.waitForTimeout(500);
  expect(north.requests.filter(({ path }) => /thumbnail/i.test(path))).toHaveLength(1);
});
