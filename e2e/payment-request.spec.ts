/*
 * Follows requests for payment from the form to the last approval. The first two tests show how
 * the payee, the business documents, the type and the amount depend on each other: a payee comes
 * before any document, and documents replace a type and an amount entered by hand. The third
 * passes one request through three users. The pages are compared with the JSON that `sentRequests`
 * reads from the recorded requests and with the approvals in the server's tables.
 */
import type { Page } from '@playwright/test';
import type { Dealership } from '../server/dealership/dealership';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
});

/**
 * Takes the first row that contains `name`, so part of a name is enough. It returns only after the
 * picker has gone, because the next tap could otherwise land on it.
 */
async function chooseRow(page: Page, name: string | RegExp): Promise<void> {
  await page.locator('[pick-row]', { hasText: name }).first().click();
  await expect(page.locator('picker-frame')).toHaveCount(0);
}

/**
 * Lists the submissions in the order they were sent, including those the server refused. The form
 * travels as JSON text within a single parameter.
 */
function sentRequests({ requests }: Dealership) {
  return requests
    .filter(({ path }) => path.endsWith('submitRequest.action'))
    .map(({ params }) => JSON.parse(params.get('jsonData')!) as Record<string, unknown>);
}

test('business documents settle what is paid, whatever was chosen before', async ({ phone, page, north }) => {
  await phone.open('/#/gallery');
  await phone.tap('页面');
  await phone.tap('业务请款');
  await phone.tap('提交');
  await phone.sees('收款方,应付日期,请款事由 是必填项');
  await phone.tap('增加明细');
  await phone.sees('请先选择收款方');

  await page.getByRole('button', { name: /^收款方/ }).click();
  await chooseRow(page, '徐州鑫达');
  await expect(page.getByLabel('收款银行')).toHaveValue(/工商银行/);
  await page.getByRole('button', { name: /^请款类型/ }).click();
  await phone.tap('完成');
  await expect(page.getByText('预付款 整车采购')).toBeVisible();
  await page.getByLabel('请款金额').fill('500');
  await page.getByRole('button', { name: /^应付日期/ }).click();
  await phone.tap('完成');

  // The third number repeats the first. It is turned down with a message and adds nothing to the
  // sum.
  for (const number of ['YW2600000200', 'YW2600000201', 'YW2600000200']) {
    await phone.tap('增加明细');
    await chooseRow(page, number);
  }
  await phone.sees('此业务单据已在请款明细中');
  // The 500 typed before gives way to the sum of the two documents, 100.1 + 200.2 = 300.3.
  await expect(page.getByLabel('请款金额')).toHaveValue('300.3');
  await expect(page.getByText('其他应付')).toBeVisible();
  // The chosen documents belong to this payee, so he is fixed as long as they are listed.
  await page.getByRole('button', { name: /^收款方/ }).click();
  await phone.sees('不允许更改收款方');

  await phone.fill('请款事由', '十二月保险代理费');
  // The server refuses more than the unpaid amount, and the form keeps its values.
  const amount = page.getByRole('textbox', { name: /^金额/ }).first();
  // The first document has 100.1 unpaid, so 100.2 is just too much. The line and the total that
  // depends on it are both marked as refused.
  await amount.fill('100.2');
  await phone.tap('提交');
  await phone.sees('超出未付金额');
  await expect(page.locator('form-row.refused')).toHaveText(['请款金额', '金额 元']);
  await amount.fill('100.1');
  await phone.tap('提交');
  await expect(phone.title('王强的业务请款')).toBeVisible();
  await expect(page.getByText('YW2600000201')).toBeVisible();

  // Skips the submission refused for its amount. The empty form at the start was stopped on the
  // page and doesn't appear here.
  const [, sent] = sentRequests(north);
  expect(sent).toMatchObject({ requestAmount: 300.3, fileUrls: '', remark: '十二月保险代理费' });
  expect(sent['chargeDetail']).toHaveLength(2);
  // A type was chosen earlier, but with documents the key is left out altogether.
  expect(Object.keys(sent)).not.toContain('requestType');
  // The document has replaced the form, so the back key leads to the page before it.
  await phone.pressBack();
  await expect(phone.title('页面')).toBeVisible();
});

test('without its last document a request wants a type again', async ({ phone, page, north }) => {
  const [payee, , otherPayee] = north.company.tables.related_objects;
  await phone.open('/#/payment-request');
  // Chooses one payee and then another, so the account number must follow the second choice and
  // not keep the first.
  for (const { object_name, account_no } of [otherPayee, payee]) {
    await page.getByRole('button', { name: /^收款方/ }).click();
    await chooseRow(page, String(object_name));
    await expect(page.getByLabel('开户账号')).toHaveValue(String(account_no));
  }
  await phone.tap('增加明细');
  await page.getByRole('searchbox').fill('YW2600000207');
  await page.getByRole('searchbox').press('Enter');
  await expect(page.locator('[pick-row]')).toHaveCount(1);
  await chooseRow(page, 'YW2600000207');
  // An amount left half typed, with nothing after its point. Once its document is deleted, none of
  // the 77 may remain in the total.
  await page.getByRole('textbox', { name: /^金额/ }).fill('77.');
  await phone.tap('删除YW2600000207');
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  await expect(page.getByLabel('请款金额')).toHaveValue('0');

  await page.getByRole('button', { name: /^应付日期/ }).click();
  await phone.tap('完成');
  await phone.fill('请款事由', '运费');
  await phone.tap('提交');
  await phone.sees('请选择请款类型');
  await page.getByRole('button', { name: /^请款类型/ }).click();
  await phone.tap('完成');
  await page.getByLabel('请款金额').fill('800');
  await phone.tap('提交');
  // The form was opened without a page beneath it. The document can still be left.
  await expect(phone.title('王强的业务请款')).toBeVisible();
  await expect(page.locator('page-payment-request')).toHaveCount(0);
  // Exactly one request: the attempt without a type never reached the server. Now that no document
  // settles them, the type and the typed amount are sent.
  expect(sentRequests(north)).toMatchObject([{ requestType: '60', detailType: '11', requestAmount: 800 }]);
  await phone.tap('返回');
  await expect(phone.title('审批')).toBeVisible();
});

test('a payment is agreed to by one approver after the other, each once', async ({ phone, page, north }) => {
  // Replaces the stored login directly and opens the application again, which is shorter than
  // logging out and in through the pages.
  const becomes = async (userNo: string, list: string) => {
    await page.evaluate(
      (login) => localStorage.setItem('Api:LoginUser', JSON.stringify(login)),
      storedLogin(north, userNo),
    );
    await phone.open('/#/approval-main');
    await phone.tap(list);
  };

  await phone.open('/#/payment-request');
  await page.getByRole('button', { name: /^收款方/ }).click();
  await chooseRow(page, '徐州恒通');
  await phone.tap('增加明细');
  await chooseRow(page, 'YW2600000224');
  await page.getByRole('button', { name: /^应付日期/ }).click();
  await phone.tap('完成');
  await phone.fill('请款事由', '改装尾款');
  // Whoever may not list what was submitted may still submit something.
  north.faults.set({ kind: 'refusal', msg: '您没有此权限', path: ApiEndpoints.Office.Approval.MyApproving });
  await phone.tap('提交');
  await expect(phone.title('王强的业务请款')).toBeVisible();
  // The fault would otherwise last and also refuse the list that the applicant opens at the end.
  north.faults.clear();
  // The newest approval is the last in the table. `steps` is the server's own array, so reading it
  // later shows the state at that time.
  const { documentId, documentNo, steps } = north.company.approvals.at(-1)!;
  // A locator searches anew at each use, so this one serves the lists of all three users.
  const request = page.locator('approval-item', { hasText: documentNo });

  // A user can't approve his own request.
  const answer = await page.request.post(
    `${north.company.record.serverUrl}${ApiEndpoints.Office.Approval.Approve}`,
    {
      headers: { userNo: '1001', password: 'truck1001' },
      form: { documentId, agree: true, comment: '' },
    },
  );
  // Sent straight to the server, so the refusal is the server's own and doesn't depend on which
  // buttons the page offers.
  expect(await answer.json()).toMatchObject({ ret: 1 });

  await becomes('2001', '待我审批的');
  await request.click();
  await expect(page.getByText('YW2600000224')).toBeVisible();
  await phone.tap('同意');
  await phone.fill('请输入同意理由', '车已验收');
  await phone.addPicture('验收单.png');
  // Breaks only the first confirmation, so the user has to send the same approval again.
  north.faults.set({ kind: 'cut off', path: 'approveDocument', times: 1 });
  await phone.tap('确认同意');
  await phone.sees('连接服务器出现问题');
  await phone.tap('确认同意');
  await phone.sees('审批完成');
  // One approval moves one step on. If the repeated confirmation had counted twice, the last step
  // would no longer be at 30.
  expect(steps.map(({ status }) => status)).toEqual([20, 50, 30]);

  await becomes('3001', '待我审批的');
  await request.click();
  await phone.tap('同意');
  await phone.tap('确认同意');
  await phone.sees('审批完成');

  await becomes('1001', '我发起的');
  await phone.tap('待审批');
  await phone.tap('已审批');
  await request.click();
  // A list of patterns demands exactly these three entries in this order, so a doubled approval
  // would fail here too.
  await expect(page.locator('approval-log .step')).toHaveText([
    /我 发起申请/,
    /李敏 已同意/,
    /欧阳建国 已同意/,
  ]);
  // The comment and the picture were entered before the broken attempt and must have come through
  // with the repeated one.
  await expect(page.getByText('车已验收')).toBeVisible();
  await expect(page.getByRole('button', { name: '验收单.png' })).toBeVisible();
});
