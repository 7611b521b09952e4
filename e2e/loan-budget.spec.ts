/*
 * Follows a loan budget beside its contract from the first draft through submission, refusal,
 * change, voiding and approval, and compares the amounts on the screen with the rows in the tables
 * of `north`. Several tests disturb the traffic: a request is refused, answered late or with
 * nothing, or cut off, which means that the change is stored but its answer is lost. Others change
 * the same budget behind the app's back. In each case what the user typed has to survive, and the
 * table has to end up with one consistent budget. `choose` and `save` carry the steps that recur,
 * and both expect the budget to be open.
 */
import type { Page } from '@playwright/test';
import { decide, findApproval } from '../server/dealership/approval-store';
import { changedBy } from '../server/dealership/changes';
import { loanBudgetKind } from '../server/dealership/loan-budget-documents';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test, type Phone } from './phone';

/**
 * Opens the menu of the budget and taps an entry of the sheet that slides in. Some entries, such
 * as 撤销 and 作废, ask once more, and the caller has to answer that.
 */
async function choose(page: Page, action: string): Promise<void> {
  await page.locator('budget-detail').getByRole('button', { name: '更多' }).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: action }).click();
}

/**
 * Expects the saving to succeed and the editing to end, which shows in the text boxes going away.
 * To change something afterwards, 修改 has to be chosen again.
 */
async function save(phone: Phone): Promise<void> {
  await phone.tap('保存');
  await phone.sees('保存成功');
  await expect(phone.page.locator('budget-detail').getByRole('textbox')).toHaveCount(0);
}

test('a loan budget is made beside the contract, submitted, refused and changed', async ({
  phone,
  page,
  north,
}) => {
  const { company } = north;
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await page.locator('contract-list-item', { hasText: 'HT19001' }).click();

  const budget = page.locator('budget-detail');
  const loan = budget.getByRole('textbox', { name: '贷款金额' });
  const periods = budget.getByRole('textbox', { name: '期数' });
  // Looks up the last row at each call. That is the new budget as soon as it is saved, since new
  // rows are added at the end.
  const stored = () => company.tables.vehicle_loan_budgets.at(-1)!;
  // Taken before anything is saved, so that the end of the test can tell one new budget from two.
  const count = company.tables.vehicle_loan_budgets.length;

  await phone.tap('消贷预算单');
  await loan.fill('200000');
  await budget.getByRole('textbox', { name: '利率(%)' }).fill('6');
  // The answer for the earlier values of the loan comes late, and must be dropped.
  north.faults.set({ kind: 'slow', ms: 800, path: ApiEndpoints.Budget.CalculationMonthPay });
  await periods.fill('12');
  await periods.blur();
  await periods.fill('24');
  await periods.blur();
  // 200,000 at 6% a year is 0.5% a month, and over 24 months that makes 8,864.12 each. The dropped
  // answer for 12 months would have shown about 17,213.
  await expect(budget.getByText('8,864.12')).toBeVisible();
  north.faults.clear();
  await phone.tap('保存');
  await phone.sees('应付日期不能为空');
  // The date that is asked for belongs to this charge, so the budget can be saved once the charge
  // is gone.
  await phone.tap('删除贷款手续费');
  await save(phone);
  // The contract still shows no loan, but another new one would replace this one.
  north.faults.set({ kind: 'refused', path: ApiEndpoints.Contract.ContractDetail, times: 1 });
  // Closing the budget makes the contract load again, and this one request is refused.
  await phone.tap('关闭');
  await phone.sees('连接服务器出现问题');
  await phone.tap('消贷预算单');
  await expect(budget.getByText('8,864.12')).toBeVisible();
  expect(stored()).toMatchObject({
    status: 10,
    month_pay: 8864.12,
    loan_object_name: '石家庄建国工程机械租赁有限公司',
  });
  // Submitting turns the state from 10 to 20, closes the budget and brings its payment into the
  // contract.
  await phone.tap('提交');
  await expect(budget).toHaveCount(0);
  expect(stored()['status']).toBe(20);
  await expect(page.locator('loan-section').getByText('8,864.12')).toBeVisible();

  const document = findApproval(company, loanBudgetKind, String(stored()['document_no']))!;
  // The refusal is entered straight into the server's data, so the app learns of it when the
  // budget is opened again.
  decide(company, document, 'u2001', { agree: false, remark: '', pics: '', fileUrls: '' });
  await phone.tap('消贷预算单');
  await choose(page, '修改');
  // The back button must not close the form or end the editing here: the next steps go on typing
  // in it.
  await phone.pressBack();
  // The calculation answers with nothing, once. That must neither empty the payment nor leave the
  // old one in place when the budget is saved.
  north.faults.set({ kind: 'empty', path: ApiEndpoints.Budget.CalculationMonthPay, times: 1 });
  await loan.fill('210000');
  await loan.blur();
  await save(phone);
  // The payment follows the new amount: 8,864.12 × 210,000 / 200,000 = 9,307.33. Saving after the
  // refusal also puts the state back to 10.
  expect(stored()).toMatchObject({ status: 10, month_pay: 9307.33 });
  // Saving, opening again, submitting and changing have all worked on the same row.
  expect(company.tables.vehicle_loan_budgets).toHaveLength(count + 1);
});

test('two phones change a loan budget, and both changes stand', async ({ phone, page, north }) => {
  const { tables } = north.company;
  const stored = () => tables.vehicle_loan_budgets.find((row) => row['document_no'] === 'XD29000')!;
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await page.locator('contract-list-item', { hasText: 'HT19000' }).click();
  await expect(page.getByRole('row', { name: '贷款手续费 8000元 3000元 5000', exact: true })).toBeVisible();
  await phone.tap('消贷预算单');
  await choose(page, '修改');
  const budget = page.locator('budget-detail');
  const loan = budget.getByRole('textbox', { name: '贷款金额' });
  const rate = budget.getByRole('textbox', { name: '利率(%)' });
  // The separator is typed on purpose. The amount has to be understood as 150000, which is how the
  // box shows it after the reload.
  await loan.fill('150,000');
  await loan.blur();
  // The user himself has changed the loan on his other phone.
  Object.assign(stored(), { interest_rate: 5, ...changedBy('u1001', stored()) });
  // The budget was changed elsewhere after it had been opened here, so this attempt doesn't go
  // through. The latest version is loaded instead.
  await phone.tap('保存');
  await phone.sees('预算单已被他人修改，已载入最新内容');
  // The two versions are merged field by field: the loan was typed here and stays, while the rate
  // was not touched here and takes the 5 from the other phone.
  await expect(loan).toHaveValue('150000');
  await expect(rate).toHaveValue('5');
  await save(phone);
  expect(stored()).toMatchObject({ loan_amount: 150_000, interest_rate: 5 });

  // After a lost answer, the user can still remove the charge that he has added.
  const charges = () => tables.vehicle_loan_budget_charges.filter((row) => row['document_no'] === 'XD29000');
  const count = charges().length;
  await choose(page, '修改');
  await phone.tap('增加');
  await page.locator('cost-list').getByText('金融服务费').click();
  await phone.tap('确定');
  const income = budget.getByRole('textbox', { name: '收入' });
  await income.fill('3600');
  await income.blur();
  north.faults.set({ kind: 'cut off', path: ApiEndpoints.Budget.SaveLoanBudget, times: 1 });
  await phone.tap('保存');
  await phone.sees('连接服务器出现问题');
  // The app has reported a failure, yet the charge is in the table. From here on the app and the
  // server disagree until the next save.
  expect(charges()).toHaveLength(count + 1);
  await phone.tap('删除金融服务费');
  // A second user changes the rate at the same time, so the next save has to cope with the lost
  // answer and a foreign change together.
  Object.assign(stored(), { interest_rate: 4, ...changedBy('u2001', stored()) });
  await save(phone);
  // The charge that was stored unnoticed has to be deleted, not merely left out of what is sent.
  expect(charges()).toHaveLength(count);
  expect(stored()).toMatchObject({ loan_amount: 150_000, interest_rate: 4 });
});

test('an amount that is put back after a lost answer is saved', async ({ phone, page, north }) => {
  const stored = () =>
    north.company.tables.vehicle_loan_budgets.find((row) => row['document_no'] === 'XD29000')!;
  // Copies the amount out of the row now, because the row itself is changed by the saving below.
  const { loan_amount } = stored();
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await page.getByText('HT19000').click();
  await phone.tap('消贷预算单');
  await choose(page, '修改');
  const loan = page.locator('budget-detail').getByRole('textbox', { name: '贷款金额' });
  await loan.fill('150000');
  await loan.blur();
  north.faults.set({ kind: 'cut off', path: ApiEndpoints.Budget.SaveLoanBudget, times: 1 });
  await phone.tap('保存');
  await phone.sees('连接服务器出现问题');
  expect(stored()).toMatchObject({ loan_amount: 150_000 });
  // The form now equals what was first loaded, while the server holds 150000. Comparing with the
  // loaded state alone would find nothing to save.
  await loan.fill(String(loan_amount));
  await loan.blur();
  await phone.tap('关闭');
  // That the question appears at all shows that the restored amount counts as a change. `exact`
  // rules out a button whose label merely contains 保存.
  await page.locator('ion-alert').getByRole('button', { name: '保存', exact: true }).click();
  await phone.sees('保存成功');
  expect(stored()).toMatchObject({ loan_amount });
});

test('an answer that nobody waits for changes no amount', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await page.getByText('HT19000').click();
  await phone.tap('消贷预算单');
  // Both faults are set after the budget has been opened. The refused revocation is followed by a
  // reload of the budget, which the second fault stretches to four seconds.
  north.faults.set(
    { kind: 'refused', path: ApiEndpoints.Office.Approval.RevokeRecord },
    { kind: 'slow', ms: 4000, path: ApiEndpoints.Budget.GetLoanBudgetDetail },
  );
  await choose(page, '撤销');
  await page.locator('ion-alert').getByRole('button', { name: '撤销' }).click();
  const reload = page.waitForResponse(`**${ApiEndpoints.Budget.GetLoanBudgetDetail}*`);
  await phone.sees('连接服务器出现问题');
  // Gives up waiting for the reload, whose answer is still on its way while the loan is edited
  // below.
  await phone.pressBack();
  await choose(page, '修改');
  const loan = page.locator('budget-detail').getByRole('textbox', { name: '贷款金额' });
  await loan.fill('150000');
  await loan.blur();
  // Waits until the late answer has arrived in full. Checking earlier would say nothing about its
  // effect.
  await (await reload).finished();
  await phone.tap('关闭');
  await expect(page.getByText('您的预算单尚未保存')).toBeVisible();
  // The late answer carries the old amount and must not replace the one typed in the meantime.
  await expect(loan).toHaveValue('150000');
});

test('a loan that was drafted in its contract is completed before its approvers get it', async ({
  phone,
  page,
  north,
}) => {
  const { tables } = north.company;
  const loan = tables.vehicle_loan_budgets.find((row) => row['document_no'] === 'XD29000')!;
  const deposit = tables.vehicle_loan_budget_charges.find(
    (row) => row['document_no'] === 'XD29000' && row['money_type'] === 20,
  )!;
  // Takes the kind of loan and the recipient of one charge out of the draft before the app opens,
  // so that submitting has gaps to fill.
  loan['loan_type'] = null;
  Object.assign(deposit, { object_id: null, object_name: null });
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await page.locator('contract-list-item', { hasText: 'HT19000' }).click();
  await phone.tap('消贷预算单');
  const budget = page.locator('budget-detail');
  // Submitted straight away, without 修改, so the missing values have to be filled in without the
  // user typing them.
  await budget.getByRole('button', { name: '提交' }).click();
  await expect(budget).toHaveCount(0);
  // Looked up again rather than read from `loan`, so the check also holds if submitting puts a new
  // row in place of the old one.
  const stored = tables.vehicle_loan_budgets.find((row) => row['document_no'] === 'XD29000');
  expect(stored).toMatchObject({ status: 20, loan_type: 10 });
  const charges = tables.vehicle_loan_budget_charges.filter((row) => row['document_no'] === 'XD29000');
  expect(charges.find((row) => row['money_type'] === 20)!['object_name']).toBeTruthy();
});

test('changes to the charges of an approved loan are kept apart, and a void loan can be replaced', async ({
  phone,
  page,
  north,
}) => {
  const { staff, tables } = north.company;
  staff[0].extend.popedomIds!.push('10180322', '10180325');
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await page.locator('contract-list-item', { hasText: 'HT19009' }).click();
  await phone.tap('消贷预算单');
  const budget = page.locator('budget-detail');
  await choose(page, '修改');
  // The terms of an approved loan stay fixed while it is edited. A text box appears only with the
  // charge added next.
  await expect(budget.getByRole('textbox')).toHaveCount(0);
  await phone.tap('增加');
  await page.locator('cost-list').getByText('金融服务费').click();
  await phone.tap('确定');
  await budget.getByRole('textbox', { name: '收入' }).fill('3600');
  await phone.tap('删除贷款手续费');
  await save(phone);
  const charges = tables.vehicle_loan_budget_charges.filter((row) => row['document_no'] === 'XD29009');
  // Compares the states of the whole list in table order, so a missing charge, one too many or a
  // state changed in passing fails as well.
  expect(charges.map(({ status }) => status)).toEqual([30, 10, 10, 20]);

  // The voiding takes effect but its answer is lost. The app still has to close the budget and
  // take the loan out of the contract.
  north.faults.set({ kind: 'cut off', path: ApiEndpoints.Office.Approval.ForbidRecord, times: 1 });
  await choose(page, '作废');
  await page.locator('ion-alert').getByRole('button', { name: '作废' }).click();
  await expect(budget).toHaveCount(0);
  await expect(page.locator('loan-section').getByText('贷款金额')).toHaveCount(0);
  await phone.tap('消贷预算单');
  // An empty amount shows that a new budget has been started and the void one wasn't opened again.
  await expect(budget.getByRole('textbox', { name: '贷款金额' })).toHaveValue('');
});

test('an approver finds a loan budget among the waiting documents, and decides on it', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/');
  const row = page.locator('page-tab-work').getByRole('button', { name: /贷款预算/ });
  await row.click();
  const budget = page.locator('budget-detail');
  await expect(phone.title('消贷费用预算')).toBeVisible();
  // An approver decides on the budget but can't change, revoke or void it, so the menu with those
  // entries is missing.
  await expect(budget.getByRole('button', { name: '更多' })).toHaveCount(0);
  await phone.tap('历史');
  await expect(page.locator('page-approval-log')).toBeVisible();
  // Going back from the history has to lead to the budget again, where the decision is still to be
  // made.
  await phone.pressBack();
  await phone.tap('不同意');
  await phone.fill('审批意见', '首付太少');
  await phone.tap('确定');
  await expect(budget.locator('approval-log').getByText('首付太少')).toBeVisible();
  // A decision can be made once: with the opinion in the log, the buttons for it disappear.
  await expect(budget.getByRole('button', { name: '不同意' })).toHaveCount(0);
  await phone.tap('关闭');
  // The decided budget has to leave the waiting documents without the app being opened anew.
  await expect(row).toHaveCount(0);
});
