/*
 * Follows approvals through the inbox, the recently viewed list, the work tab and the document
 * pages, and compares the screen with the records of the simulated dealership. Most scenarios make
 * the two disagree on purpose: a step is removed, a record is changed or a second phone saves
 * while a document lies open. The user's first decision must then change nothing, and a later one
 * counts once the screen and the records agree again. openInbox, row and recordOf carry the shared
 * steps.
 */
import type { Page } from '@playwright/test';
import type { OfficeDocument } from '../server/dealership/company';
import type { Dealership } from '../server/dealership/dealership';
import { expect, storedLogin, test, type Phone } from './phone';

async function openInbox(phone: Phone, north: Dealership, userNo: string): Promise<void> {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, userNo) });
  await phone.open('/#/approval-main');
  await phone.tap('待我审批的');
}

/**
 * An empty text matches any item, so row(page, '') stands for the whole list and is used to count
 * it.
 */
const row = (page: Page, text: string) =>
  page.locator('page-approval-list approval-item').filter({ hasText: text });

test('a decision that comes too late changes nothing, and loses nothing', async ({ phone, page, north }) => {
  // This is the dealership's own array, not a copy, so taking a step out or putting it back
  // changes what the server decides by.
  const { steps } = north.company.approvals.find(({ documentNo }) => documentNo.startsWith('ZC'))!;
  await openInbox(phone, north, '2001');
  await row(page, '资产采购计划').click();
  await phone.tap('不同意');
  await phone.fill('请输入不同意理由', '超出预算');
  // The user looks something up in the document before he confirms.
  await phone.pressBack();
  // The dialog was closed by the back key, and the typed reason must still be there when it opens
  // again.
  await phone.tap('不同意');
  await expect(page.getByRole('textbox')).toHaveValue('超出预算');
  // Without its last step the document no longer waits for this user, as if the decision had been
  // made elsewhere. The reason must outlast the server's refusal, because it is sent again as soon
  // as the step is back.
  const [waiting] = steps.splice(-1);
  await phone.tap('确认不同意');
  await phone.sees('此单据没有等待您审批');
  await expect(page.getByRole('textbox')).toHaveValue('超出预算');

  steps.push(waiting);
  await phone.tap('确认不同意');
  await phone.sees('审批完成');
  await expect(phone.title('审批')).toBeVisible();
  await expect(row(page, '通用审批')).toBeVisible();
  await expect(row(page, '资产采购计划')).toBeHidden();
  // The earlier step keeps its status and gets no remark; the refusal and its reason land on the
  // last step alone.
  expect(steps.map(({ status, remark }) => [status, remark])).toEqual([
    [20, undefined],
    [5, '超出预算'],
  ]);
});

test('a document that was decided from 最近查看 can’t be decided again', async ({ phone, page, north }) => {
  await openInbox(phone, north, '2001');
  await row(page, '销售合同变更').click();
  await expect(phone.title('销售合同变更')).toBeVisible();
  await phone.pressBack();
  await phone.tap('最近查看');
  const viewed = page.locator('page-approval-history approval-item');
  // Only one document has been opened so far, so the locator finds a single item and the click is
  // unambiguous.
  await viewed.click();
  await phone.tap('不同意');
  await phone.tap('确认不同意');
  await expect(phone.title('最近查看')).toBeVisible();
  await viewed.click();
  await expect(page.locator('approval-header')).toContainText('不同意');
  await expect(page.getByRole('button', { name: '同意', exact: true })).toBeHidden();
  await phone.pressBack();
  await phone.pressBack();
  // This list was loaded before the decision and must show its outcome without being opened anew.
  await expect(row(page, '销售合同变更')).toContainText('已拒绝');
});

test('the work tab counts what is left, wherever it was decided', async ({ phone, page, north }) => {
  const { company } = north;
  // Three documents are left, one for each prefix, so the count on the work tab can be followed
  // from 3 to 2 to 1.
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

test('each list uses only the conditions that fit it', async ({ phone, page, north }) => {
  await openInbox(phone, north, '2001');
  // Reads the criteria of the latest request to any of the three lists, so a poll on it has to
  // wait until the page has asked again.
  const criteria = () => {
    const asked = north.requests.filter(({ path }) => /Approval_get(Pending|My|Approved)/.test(path));
    return JSON.parse(asked.at(-1)!.params.get('searchCriteria')!);
  };
  await expect(row(page, '通用审批')).toBeVisible();
  expect(criteria()).toEqual({});

  // A filter that is closed without "查询" changes nothing.
  await phone.tap('筛选');
  await phone.fill('提交人', '欧阳建国');
  await phone.pressBack();
  await page.getByRole('searchbox').fill('26');
  await page.getByRole('searchbox').press('Enter');
  // The search sends the number alone; the submitter typed into the closed filter must not slip in
  // with it.
  await expect.poll(criteria).toEqual({ documentNo: '26' });
  await expect(row(page, '通用审批')).toBeVisible();

  await phone.tap('筛选');
  await phone.choose('审批类型', '销售合同变更');
  await phone.fill('提交人', '欧阳建国');
  await phone.tap('查询');
  await expect(row(page, '')).toHaveCount(1);
  await phone.tap('我的审批');
  await phone.tap('我发起的');
  // The submitter has no meaning in a list of the user's own documents and is left out, while the
  // number and the kind go along.
  await expect.poll(criteria).toEqual({ documentNo: '26', moduleId: '102025' });
});

test('finished documents come page by page', async ({ phone, page, north }) => {
  await page.setViewportSize({ width: 390, height: 600 });
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/approval-main');
  await phone.tap('我已审批的');
  await expect(row(page, '已拒绝').first()).toBeVisible();
  // ion-content scrolls an element inside its shadow root, so its own method is called to reach
  // the end of the list.
  await page
    .locator('page-approval-list ion-content')
    .evaluate((content: HTMLIonContentElement) => content.scrollToBottom());
  await expect(row(page, 'FY2600000100')).toBeAttached();
});

test('a page without its document gives way to the list', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  // These pages show a document that was chosen elsewhere. Opened by address alone they have none,
  // and must lead to the list instead of staying empty.
  for (const segment of ['approval-detail', 'approval-comment', 'approval-log']) {
    await phone.open(`/#/${segment}`);
    await expect(row(page, '通用审批')).toBeVisible();
  }
});

/**
 * Finds the record behind an approval through its kind, so the same call serves contracts, loans
 * and office documents. It looks the record up each time, which lets a test compare it before and
 * after a decision.
 */
const recordOf = ({ company }: Dealership, documentNo: string) =>
  company.approvals.find((document) => document.documentNo === documentNo)!.kind.find(company, documentNo)!;

/**
 * Each entry holds the document's number, its kind, a label that shows the page has loaded, and a
 * change made behind the reader's back. Both changes write 赵立新, so one check finds either of them
 * on the screen.
 */
const changed: [documentNo: string, kind: string, shown: string, change: (record: object) => unknown][] = [
  ['HT19002', '车辆销售合同', '联系人', (record) => Object.assign(record, { linkman: '赵立新' })],
  [
    'ZC2600000012',
    '资产采购计划',
    '合计金额',
    (record) => Object.assign((record as OfficeDocument).content, { remark: '赵立新' }),
  ],
];

for (const [documentNo, kind, shown, change] of changed) {
  test(`${kind} that changes while it is read shows anew before it is decided on`, async ({
    phone,
    page,
    north,
  }) => {
    await openInbox(phone, north, '2001');
    await row(page, documentNo).click();
    // The confirming button is called 确定 for one kind and 确认同意 for the other; the anchors keep
    // longer names from matching.
    const agree = async () => {
      await phone.tap('同意');
      await page.getByRole('button', { name: /^(确定|确认同意)$/ }).click();
    };
    await expect(page.getByText(shown).first()).toBeVisible();
    // The first agreement must leave this status as it is, because the reader had not seen the
    // change. The second one follows the renewed content and counts.
    const { status } = recordOf(north, documentNo);
    change(recordOf(north, documentNo));
    await agree();
    await phone.sees('单据已有变化，已载入最新内容');
    await expect(page.getByText('赵立新')).toBeVisible();
    expect(recordOf(north, documentNo).status).toBe(status);
    await agree();
    await expect.poll(() => recordOf(north, documentNo).status).toBe(50);
  });
}

for (const isSellerFirst of [true, false]) {
  test(`a loan is agreed on as it was read, though its seller changes it ${isSellerFirst ? 'before' : 'afterwards'}`, async ({
    phone,
    otherPhone,
    north,
  }) => {
    const loan = () => recordOf(north, 'XD29004') as unknown as Record<string, unknown>;
    // Remembered for the case in which the seller comes too late and the amount must stay as the
    // approver read it.
    const read = loan()['loan_amount'];
    await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
    await phone.open('/#/contract-list');
    await phone.page.locator('contract-list-item', { hasText: 'HT19004' }).click();
    await phone.tap('消贷预算单');
    const seller = phone.page.locator('budget-detail');
    await seller.getByRole('button', { name: '更多' }).click();
    await phone.tap('修改');
    // The seller already has the form open when the approver reads the loan, so both work from the
    // same state.
    await openInbox(otherPhone, north, '2001');
    await row(otherPhone.page, '贷款预算').click();
    const approver = otherPhone.page.locator('budget-detail');
    await expect(approver.getByText('贷款金额')).toBeVisible();

    const change = async () => {
      await seller.getByRole('textbox', { name: '贷款金额' }).fill('99000');
      await seller.getByRole('textbox', { name: '贷款金额' }).blur();
      await phone.tap('保存');
      await phone.sees('');
    };
    const agree = async () => {
      await otherPhone.tap('同意');
      await otherPhone.tap('确定');
    };
    // The seller's 99000 is stored before the approver agrees. The first agreement therefore only
    // brings the new amount onto the screen and the status stays 20; the common agreement below is
    // the one that counts.
    if (isSellerFirst) {
      await change();
      await agree();
      await otherPhone.sees('单据已有变化，已载入最新内容');
      await expect(approver.getByText('99,000')).toBeVisible();
      expect(loan()['status']).toBe(20);
    }
    await agree();
    await expect.poll(() => loan()['status']).toBe(50);
    // Here the loan has been agreed on already, so the seller's late change must not reach the
    // record.
    if (!isSellerFirst) await change();
    expect(loan()).toMatchObject({ status: 50, loan_amount: isSellerFirst ? 99_000 : read });
  });
}
