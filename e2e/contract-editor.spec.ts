/*
 * Drives the contract form from a first lead to a voided contract, and through the ways in which
 * typed text could get lost or overwrite someone else's work. Requests are refused, cut off or
 * delayed, while the tables of the simulated dealership are edited directly in the colleague's
 * place. The form keeps what the user typed, takes over what others changed, and stores copies on
 * the phone, one place for a new contract and one for a stored one. alterContract, contractOf,
 * putAway and keptCopy carry the steps and checks that the tests share.
 */
import type { Page } from '@playwright/test';
import { decide, findApproval, submit } from '../server/dealership/approval-store';
import { changedBy } from '../server/dealership/changes';
import { contractKind } from '../server/dealership/contracts';
import type { Dealership } from '../server/dealership/dealership';
import { PopedomCodes } from '../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { fillContract, pickRow } from './fill';
import { expect, storedLogin, test, type Phone } from './phone';

const { CanChangeVIN, InitData, SaveContract, VehicleModel } = ApiEndpoints.Contract;
const { Cancellation } = PopedomCodes.Contract;

test('a lead becomes a contract, which is saved and submitted', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/customer-list');
  await page.getByText('济宁志强商贸有限公司').click();
  await page.getByRole('button', { name: '新增' }).click();
  await phone.tap('成交');
  await expect(phone.title('新建合同')).toBeVisible();
  // Limited to the contract page, because the customer pages it was opened from show the same
  // name.
  const row = (label: string) => page.locator('page-contract-detail').getByRole('button', { name: label });
  await expect(row('签约客户')).toContainText('济宁志强商贸有限公司');
  await expect(row('线索客户')).toContainText('济宁志强商贸有限公司');

  await expect(page.locator('page-contract-detail')).not.toContainText('NewId');
  // Counts the save requests: an incomplete form must send none, and a complete one exactly one.
  const saves = () => north.requests.filter(({ path }) => path.endsWith(SaveContract)).length;
  await phone.tap('保存');
  await expect(page.locator('.toast')).toContainText('未填写');
  expect(saves()).toBe(0);
  await fillContract(phone);
  await phone.tap('保存');
  await phone.sees('保存成功');
  expect(saves()).toBe(1);
  await expect(page.getByRole('tab', { name: '合同概览' })).toBeVisible();

  await phone.tap('提交');
  await phone.sees('提交成功');
  // A new contract is placed at the front of this table.
  const contract = north.company.tables.vehicle_sale_contracts[0];
  expect(contract).toMatchObject({ status: 20, contract_money: 772_000 });
  const { vehicle_sale_contract_detail: vehicles } = north.company.tables;
  // The pattern asks for at least one character, so neither null nor an empty text passes.
  expect(vehicles.find((row) => row['contract_no'] === contract['contract_no'])).toMatchObject({
    vehicle_sales_code: expect.stringMatching(/./),
  });

  // A customer who has signed is no longer in the list of prospects.
  for (const title of ['客户详情', '我的客户']) {
    // The title is awaited in each round, so the second 返回 is not spent on the page that is just
    // closing.
    await phone.tap('返回');
    await expect(phone.title(title)).toBeVisible();
  }
  await expect(page.locator('.customer').first()).toBeVisible();
  await expect(page.locator('page-customer-list').getByText('济宁志强商贸有限公司')).toHaveCount(0);
});

test('a refused contract is changed and submitted again, and voided after its approval', async ({
  phone,
  page,
  north,
}) => {
  const { company } = north;
  company.staff[0].extend.popedomIds!.push(Cancellation);
  // Looked up at each call, so that a row which a save has replaced isn't mistaken for the current
  // one.
  const stored = () => company.tables.vehicle_sale_contracts.find((row) => row['contract_no'] === 'HT19001')!;
  const list = page.locator('page-contract-list');
  const choose = async (action: string) => {
    await page.getByRole('button', { name: '更多' }).click();
    await page.locator('ion-action-sheet').getByRole('button', { name: action }).click();
  };
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await list.getByText('HT19001').click();
  await choose('修改合同');
  const groups = page.locator('page-contract-detail > ion-content group-strip');
  // A group is added and removed again, so the save has to cope with a group that was there only
  // for a moment.
  await groups.getByRole('button', { name: '增加' }).click();
  await groups.getByRole('button', { name: '删除' }).click();
  await page.locator('ion-alert').getByRole('button', { name: '删除' }).click();
  await expect(groups.getByRole('tab')).toHaveCount(1);
  // The user taps "保存" while the field still has the focus.
  await phone.fill('单车售价', '360 000');
  await phone.tap('保存');
  await phone.sees('保存成功');
  // The price was typed with a space and must arrive as the number 360000.
  expect(company.tables.vehicle_sale_contract_detail_groups).toContainEqual(
    expect.objectContaining({ contract_no: 'HT19001', vehicle_price: 360_000 }),
  );
  await phone.tap('提交');
  await phone.sees('提交成功');
  const agreement = { agree: true, remark: '', pics: '', fileUrls: '' };
  // The approval is written straight into the dealership, so this phone hears nothing of it.
  decide(company, findApproval(company, contractKind, 'HT19001')!, 'u2001', agreement);
  // The contract is left and opened again to show its approved state, in which it can be voided.
  await phone.pressBack();
  await list.getByText('HT19001').click();
  await choose('作废');
  await page.locator('ion-alert').getByRole('button', { name: '作废' }).click();
  await phone.sees('作废成功');
  expect(stored()['status']).toBe(80);
});

const contractOf = ({ company }: Dealership) =>
  company.tables.vehicle_sale_contracts.find((row) => row['contract_no'] === 'HT19000')!;

/**
 * Goes from the contract list to the editing form. The list must be on the screen and show the
 * number, and the page of the contract comes in between, where the action is found under 更多.
 */
async function alterContract(phone: Phone, contractNo = 'HT19000'): Promise<void> {
  await phone.page.getByText(contractNo).click();
  await phone.page.getByRole('button', { name: '更多' }).click();
  await phone.tap('修改合同');
}

test.describe('a contract that others change too', () => {
  // The tests of this group start with HT19000 in the form and the contact changed to 赵立, but not
  // yet saved.
  test.beforeEach(async ({ phone, north }) => {
    await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
    await phone.open('/#/contract-list');
    await alterContract(phone);
    await phone.fill('联系人', '赵立');
  });

  test('a save whose answer was lost is repeated, and undoes no colleague’s changes', async ({
    phone,
    page,
    north,
  }) => {
    const loan = () =>
      north.company.tables.vehicle_loan_budgets.find((row) => row['document_no'] === 'XD29000')!;
    await phone.tap('添加附件');
    const chooser = page.waitForEvent('filechooser');
    await phone.tap('图片');
    await phone.tap('相册');
    await (await chooser).setFiles('public/assets/imgs/logo.png');
    await expect(page.getByRole('button', { name: '删除logo.png' })).toBeVisible();
    // The save reaches the dealership and just its answer is lost, as the check below shows: the
    // phone reports an error although the contact and the file are stored.
    north.faults.set({ kind: 'cut off', path: SaveContract, times: 1 });
    await phone.tap('保存');
    await phone.sees('连接服务器出现问题');
    expect(contractOf(north)).toMatchObject({ linkman: '赵立', file_urls: expect.stringContaining('logo') });
    // A colleague now changes the loan and removes the attachment. The phone still has the older
    // state of both and must not send it back with its next save.
    Object.assign(loan(), { loan_amount: 150_000 });
    Object.assign(contractOf(north), { file_urls: '', ...changedBy('u2001', contractOf(north)) });
    await phone.fill('联系人', '赵立新');

    // First the lost save is repeated, and gets its answer. The next save fails.
    let saves = 0;
    // The first request passes and settles the save whose answer was lost. The second, which
    // carries 赵立新, is aborted, and later ones pass again.
    await page.route(`**${SaveContract}*`, (route) => (++saves === 2 ? route.abort() : route.continue()));
    await phone.tap('保存');
    await expect.poll(() => saves).toBe(2);
    // The colleague's next change must come after the failed save has ended, or it would be
    // unclear which state the form has seen.
    await expect(page.getByText('保存中...')).toHaveCount(0);
    // The contract changes once more while 赵立新 is still unsaved, so the next 保存 loads and merges,
    // and the one after it stores.
    Object.assign(contractOf(north), {
      contract_comment: '周末提车',
      ...changedBy('u2001', contractOf(north)),
    });
    await phone.tap('保存');
    await phone.sees('合同已被他人修改，已载入最新内容');
    await phone.tap('保存');
    await phone.sees('保存成功');
    // The contact is the user's, the comment and the removed attachment are the colleague's, and
    // each has survived the other's save.
    expect(contractOf(north)).toMatchObject({
      linkman: '赵立新',
      contract_comment: '周末提车',
      file_urls: '',
    });
    expect(loan()).toMatchObject({ loan_amount: 150_000 });
  });

  test('changes made meanwhile, also on the user’s other phone, are kept beside what was typed', async ({
    phone,
    page,
    north,
  }) => {
    const vehicle = () =>
      north.company.tables.vehicle_sale_contract_detail.find((row) => row['contract_no'] === 'HT19000')!;
    const stored = contractOf(north);
    // The change bears the user's own id, so comparing the user's name alone would not reveal that
    // it came from elsewhere.
    Object.assign(stored, { contract_comment: '周末提车', ...changedBy('u1001', stored) });
    Object.assign(vehicle(), { order_no: 'DD99' });
    await phone.tap('保存');
    await phone.sees('合同已被他人修改，已载入最新内容');
    // What the user typed stays, and fields he hasn't touched take the newly stored values.
    await expect(page.getByRole('textbox', { name: '联系人' })).toHaveValue('赵立');
    await expect(page.getByRole('textbox', { name: '订单号' })).toHaveValue('DD99');
    await phone.tap('保存');
    await phone.sees('保存成功');
    expect(contractOf(north)).toMatchObject({ linkman: '赵立', contract_comment: '周末提车' });
    expect(vehicle()).toMatchObject({ order_no: 'DD99' });
  });

  // Leaves the form, answers its question by keeping the text, and opens the same contract again.
  // The text comes back from the phone and not from the server, which at this point hasn't
  // received it.
  async function reopenDraft(phone: Phone): Promise<void> {
    await phone.tap('返回');
    await phone.page.locator('ion-alert').getByRole('button', { name: '保存', exact: true }).click();
    // The closed page must be gone first, or the contract's number could be found on it instead of
    // in the list.
    await expect(phone.page.locator('page-contract-detail')).toHaveCount(0);
    await alterContract(phone);
  }

  test('a draft survives when a colleague submits the contract', async ({ phone, page, north }) => {
    // The contract is submitted while the form is open; the save at the end must keep the status
    // 20 that this has brought.
    submit(north.company, contractKind, 'HT19000', 'u2001');
    await reopenDraft(phone);
    await phone.sees('已恢复上次未保存的内容');
    await expect(page.getByRole('textbox', { name: '联系人' })).toHaveValue('赵立');
    await phone.tap('保存');
    await phone.sees('保存成功');
    // The draft has changed the contact without taking the submission back.
    expect(contractOf(north)).toMatchObject({ linkman: '赵立', status: 20 });
  });

  test('a value that is put back after a lost answer is saved, also from a draft', async ({
    phone,
    north,
  }) => {
    // The server now holds 赵立, but the phone was told nothing of it.
    north.faults.set({ kind: 'cut off', path: SaveContract, times: 1 });
    await phone.tap('保存');
    await phone.sees('连接服务器出现问题');
    // The dealership forgets which saves it has handled, so it can't recognise the repeated one,
    // and the phone is told of a conflict instead.
    north.company.saves.clear();
    // Compared with the contract as it was loaded this looks unchanged, but 赵立 is what the server
    // has stored by now. The value must therefore be sent and not skipped.
    await phone.fill('联系人', '孙秀英');
    await reopenDraft(phone);
    await phone.sees('已恢复上次未保存的内容');
    await phone.tap('保存');
    await phone.sees('合同已被他人修改，已载入最新内容');
    await phone.tap('保存');
    await phone.sees('保存成功');
    expect(contractOf(north)).toMatchObject({ linkman: '孙秀英' });
  });

  test('a draft undoes nothing that was changed after its save, whose answer was lost', async ({
    phone,
    north,
  }) => {
    north.faults.set({ kind: 'cut off', path: SaveContract, times: 1 });
    await phone.tap('保存');
    await phone.sees('连接服务器出现问题');
    const stored = contractOf(north);
    // The lost save had stored 赵立, and the colleague has changed it since. Sending 赵立 once more
    // from the draft would undo that.
    Object.assign(stored, { linkman: '孙秀英', ...changedBy('u2001', stored) });
    // This is the one change that is still to be saved.
    await phone.fill('合同说明', '周末提车');
    await reopenDraft(phone);
    await phone.tap('保存');
    await phone.sees('保存成功');
    expect(contractOf(north)).toMatchObject({ linkman: '孙秀英', contract_comment: '周末提车' });
  });

  test('a seller who hands his contract to a colleague can change it until that is saved', async ({
    phone,
    page,
    north,
  }) => {
    await page.locator('form-panel').getByRole('button', { name: '销售员' }).click();
    // The seller changes in the form alone, while the stored contract still belongs to the user.
    // The form must therefore stay open to changes, also when it returns from the draft.
    await pickRow(phone, '赵秀英');
    await reopenDraft(phone);
    // An emptied required field must still be found and named, which shows that the form is being
    // edited and not just displayed.
    await phone.fill('联系人', '');
    await phone.tap('保存');
    await phone.sees('联系人未填写');
    await phone.fill('联系人', '赵立');
    await phone.tap('保存');
    await phone.sees('保存成功');
    expect(contractOf(north)).toMatchObject({ linkman: '赵立', seller: '赵秀英' });
  });
});

test('a contract waits for the lists that say how its deposit is summed up', async ({ phone, south }) => {
  const { tables } = south.company;
  const [contract] = tables.vehicle_sale_contracts;
  const { contract_no, sign_time: appointed_time } = contract;
  const seller = { seller_id: 'u1001', seller: '陈静', department_name: '销售部' };
  // Makes the contract one that this seller can alter, with a deposit of 777 that its groups don't
  // add up to.
  Object.assign(contract, {
    ...seller,
    appointed_time,
    customer_province: '安徽省',
    status: 10,
    deposit: 777,
  });
  // The final deposit must come from these groups: 3 × 1200.5 = 3601.5, and not the 777 that was
  // stored.
  for (const row of tables.vehicle_sale_contract_detail_groups)
    if (row['contract_no'] === contract_no) row['deposit'] = 1200.5;
  // Without the lists the form can't work out the deposit. It must report the error and store
  // nothing, so the contact stays 杨志强.
  south.faults.set({ kind: 'refused', path: InitData });
  await phone.remember({ 'Api:LoginUser': storedLogin(south, '1001') });
  await phone.open('/#/contract-list');
  await alterContract(phone, String(contract_no));
  await phone.fill('联系人', '赵立');
  await phone.tap('保存');
  await phone.sees('连接服务器出现问题');
  expect(contract).toMatchObject({ linkman: '杨志强' });
  // An answer that brings no lists has to count as a failure, just like no answer at all.
  south.faults.set({ kind: 'not json', body: '{"ret":0}', path: InitData });
  await phone.tap('保存');
  await phone.sees('连接服务器出现问题');
  expect(contract).toMatchObject({ linkman: '杨志强' });
  south.faults.clear();
  await phone.tap('保存');
  await phone.sees('保存成功');
  // Read from the table again, since the save may have put another object in the place of the
  // contract changed above.
  expect(tables.vehicle_sale_contracts[0]).toMatchObject({ linkman: '赵立', deposit: 3601.5 });
});

test('what was typed stays when the model that a lead names is found later', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-detail');
  await page.getByRole('button', { name: '线索客户' }).click();
  // The fault strikes once, so the model that belongs to the lead isn't found now, but can be
  // found by a later request.
  north.faults.set({ kind: 'refused', path: VehicleModel, times: 1 });
  await pickRow(phone, '济宁志强商贸有限公司');
  await phone.sees('连接服务器出现问题');
  const form = page.locator('page-contract-detail');
  await fillContract(phone, false);
  // The model brings a vehicle name of its own when it is found at last, and the typed one must
  // win over it.
  await form.getByRole('textbox', { name: '车辆名称' }).fill('定制底盘');
  await phone.tap('保存');
  await phone.sees('保存成功');
  // New groups are added at the end of this table. The code of the model must have been filled in
  // although the first search for it failed.
  expect(north.company.tables.vehicle_sale_contract_detail_groups.at(-1)).toMatchObject({
    vehicle_name: '定制底盘',
    short_name_vno: expect.stringMatching(/./),
  });
});

test('a customer who isn’t stored yet can sign a contract', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-detail');
  await page.getByRole('button', { name: '签约客户' }).click();
  await phone.tap('添加新客户');
  await expect(page.locator('confirm-customer-information')).toBeVisible();
});

test('a user who may only assign vehicles can change nothing else', async ({ phone, page, north }) => {
  const { tables } = north.company;
  // Required fields that this user can't fill in. They mustn't prevent him from saving.
  tables.vehicle_sale_contracts.find((row) => row['contract_no'] === 'HT19001')!['customer_source'] = null;
  for (const row of tables.vehicle_sale_contract_detail)
    if (row['contract_no'] === 'HT19001') row['order_no'] = null;
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '9001') });
  await phone.open('/#/contract-list');
  await alterContract(phone, 'HT19001');
  const form = page.locator('page-contract-detail');
  // With no text field and no 增加 left, assigning a vehicle is what remains to this user.
  await expect(form.getByRole('textbox')).toHaveCount(0);
  await expect(form.getByRole('button', { name: '增加' })).toHaveCount(0);
  await form.getByRole('button', { name: '配车' }).first().click();
  // Vehicles that can't be chosen have a disabled checkbox and are passed over.
  const vehicle = page.locator('select-car').getByRole('checkbox', { disabled: false }).first();
  await vehicle.click();
  await phone.tap('确认');
  // The button changes from 配车 to 换车 once a vehicle is assigned, so one such button means one
  // assigned vehicle.
  await expect(form.getByRole('button', { name: '换车' })).toHaveCount(1);
  await phone.tap('保存');
  await phone.sees('保存成功');
  const rows = tables.vehicle_sale_contract_detail;
  expect(rows.filter((row) => row['contract_no'] === 'HT19001' && row['vehicle_vin'])).toHaveLength(1);
});

test('a contract in hand comes back after the phone has ended the application', async ({
  phone,
  page,
  north,
}) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-detail');
  await phone.fill('联系人', '赵立');
  await putAway(page);
  // Searches the whole storage, under any key: the copy exists, but the typed name must not be
  // readable in it.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('赵立');
  // Whatever else the user changes before he returns to it.
  await phone.open('/#/contract-list');
  await alterContract(phone);
  await phone.fill('联系人', '钱进');
  // An altered contract is kept in a place of its own, so it doesn't replace the new contract that
  // was put away before.
  await putAway(page, 'open');
  await phone.open('/#/contract-detail');
  // The new contract returns with its own contact, and not with 钱进 from the one altered in
  // between.
  await expect(page.getByRole('textbox', { name: '联系人' })).toHaveValue('赵立');

  // The kept contract has no customer, so it doesn't come back when a contract for a certain customer is opened.
  await putAway(page);
  await phone.open('/#/customer-list');
  await page.getByText('济宁志强商贸有限公司').click();
  await page.getByRole('button', { name: '新增' }).click();
  await phone.tap('成交');
  await expect(phone.title('新建合同')).toBeVisible();
  await expect(page.getByRole('textbox', { name: '联系人' })).not.toHaveValue('赵立');
});

test('a contract in hand comes back only for its own lead', async ({ phone, page, north }) => {
  const contact = page.getByRole('textbox', { name: '联系人' });
  const lead = north.company.tables.presell_visitors.find((row) => row['visitor_no'] === 'x1003')!;
  const begin = async () => {
    await phone.open('/#/customer-list');
    await page.getByText('济宁志强商贸有限公司').click();
    await page.getByRole('button', { name: '新增' }).click();
    await phone.tap('成交');
    // The contact is filled in from the lead. Waiting for it keeps the later typing from being
    // overwritten.
    await expect(contact).not.toHaveValue('');
  };
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await begin();
  await contact.fill('赵立');
  await putAway(page);
  await begin();
  await expect(contact).toHaveValue('赵立');
  await putAway(page);
  // The customer stays the same, but his lead is now another one. The kept contract must stay
  // away, and the contact comes from the lead again.
  lead['visitor_no'] = 'x-second';
  await begin();
  await expect(contact).toHaveValue('刘志强');
});

test('a new contract comes back after the phone has ended the application during its save', async ({
  phone,
  page,
  north,
}) => {
  const { tables } = north.company;
  // The array is copied before anything is saved, so saved() can tell the added contracts by their
  // identity.
  const before = [...tables.vehicle_sale_contracts];
  const saved = () => tables.vehicle_sale_contracts.filter((row) => !before.includes(row));
  const contact = page.getByRole('textbox', { name: '联系人' });
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-detail');
  await page.getByRole('button', { name: '线索客户' }).click();
  await pickRow(phone, '济宁志强商贸有限公司');
  await expect(page.getByRole('button', { name: '签约客户' })).toContainText('济宁志强商贸有限公司');
  await fillContract(phone);
  await contact.fill('赵立');
  const save = `**${SaveContract}*`;
  // The handler neither continues nor answers the request, so the save hangs until the reload ends
  // the page, as when the phone ends the application.
  await page.route(save, () => undefined);
  const request = page.waitForRequest(save);
  await phone.tap('保存');
  await request;
  await page.reload();
  await page.unroute(save);
  await expect(contact).toHaveValue('赵立');
  await expect.poll(() => keptCopy(page)).toBeTruthy();
  // The state while the first save was under way. It is put back later to imitate a phone that had
  // no time to remove it.
  const copy = await keptCopy(page);

  // The save of a new contract must clear the place for new contracts only and leave this one
  // alone.
  await page.evaluate(() => localStorage.setItem('Secret:contractData:open', 'a stored contract'));
  await contact.fill('赵立新');
  await putAway(page);
  const changed = await keptCopy(page);
  await phone.tap('保存');
  await phone.sees('保存成功');
  // One contract in all, although saving was tried twice, and with the contact from the second
  // attempt.
  expect(saved()).toMatchObject([{ linkman: '赵立新' }]);
  await expect.poll(() => keptCopy(page)).toBeNull();
  expect(await keptCopy(page, 'open')).toBe('a stored contract');

  // It was stored as the copy has it, so the next contract begins empty.
  await page.evaluate((copy) => localStorage.setItem('Secret:contractData:new', copy!), copy);
  await page.reload();
  await phone.sees('上次的合同已保存');
  await expect(contact).toHaveValue('');

  // Only the user knows whether a changed copy is about the same contract or the next one.
  for (const [answer, value] of [
    ['继续修改', '赵立新'],
    ['新建', ''],
  ]) {
    // The copy is put back in each round, so that both answers start from the same state.
    await page.evaluate((copy) => localStorage.setItem('Secret:contractData:new', copy!), changed);
    await page.reload();
    await phone.tap(answer);
    await expect(contact).toHaveValue(value);
  }
});

test('a stored contract is kept on the phone only after a change', async ({ phone, page, north }) => {
  const contract = contractOf(north);
  // A form that reads and rebuilds the list of files may drop this last semicolon. Such a
  // difference isn't the user's change and must not lead to a copy.
  contract['file_urls'] = `${String(contract['file_urls'])};`;
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await alterContract(phone);
  const form = page.locator('page-contract-detail');
  await form.getByRole('button', { name: '车型信息' }).click();
  // Unlike the shared function of this name it doesn't wait for a copy, because at first there
  // must be none.
  const putAway = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.evaluate(() => Object.defineProperty(document, 'hidden', { value: true }));
  // Entering and leaving a field without typing must not count as a change, even where the form
  // rewrites the value for display.
  for (const field of await form.getByRole('textbox').all()) {
    await field.focus();
    await field.blur();
  }
  await putAway();
  // That nothing is stored can't be waited for, so the form gets a fixed time in which a wrong
  // copy would appear.
  await page.waitForTimeout(300);
  // Turned into true or false, so that a failure doesn't print the copy itself.
  expect(!!(await keptCopy(page, 'open'))).toBe(false);
  await phone.fill('联系人', '赵立');
  await putAway();
  await expect.poll(() => keptCopy(page, 'open')).toBeTruthy();
});

test('another VIN counts at once, unless the server refuses it', async ({ phone, page, north }) => {
  const { popedomIds } = north.company.staff[0].extend;
  popedomIds!.push(PopedomCodes.Contract.ReplacementVehicles);
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await alterContract(phone);
  const vin = page.getByRole('textbox', { name: 'VIN' });
  const groups = page.locator('group-strip');
  const [assigned, typed] = [await vin.inputValue(), 'LTESTYH4250100001'];
  // A broken connection says nothing about the VIN, so the typed one stays.
  north.faults.set({ kind: 'refused', path: CanChangeVIN, times: 1 });
  await vin.fill(typed);
  await vin.blur();
  await phone.sees('连接服务器出现问题');
  await expect(vin).toHaveValue(typed);
  // This time the server itself says no, and the field must return to the assigned VIN.
  north.faults.set({ kind: 'refusal', msg: '车辆已开票，不能换车', path: CanChangeVIN });
  await vin.fill('LTESTYH4250100002');
  await phone.tap('换车');
  await phone.sees('车辆已开票，不能换车');
  await expect(vin).toHaveValue(assigned);

  // The answer comes half a second later, when the user has already moved on to a new group. It
  // must still count for the group in which the VIN was typed.
  north.faults.set({ kind: 'slow', ms: 500, path: CanChangeVIN });
  const answer = page.waitForResponse(`**${CanChangeVIN}*`);
  await vin.fill(typed);
  await groups.getByRole('button', { name: '增加' }).click();
  await (await answer).finished();
  // Back to the first group, which must hold the typed VIN although it was out of sight when the
  // answer came.
  await groups.getByRole('tab').first().click();
  await expect(vin).toHaveValue(typed);
});

test('a price that isn’t a number stays in sight until it is corrected', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-list');
  await alterContract(phone);
  const form = page.locator('page-contract-detail');
  await form.getByRole('button', { name: '车型信息' }).click();
  const price = form.getByRole('textbox', { name: '单车售价' });
  // Two ways to leave the field that would otherwise take it out of sight: folding up its section
  // and choosing a group.
  for (const leave of [
    () => form.getByRole('button', { name: '车型信息' }).click(),
    () => form.locator('group-strip').getByRole('tab').first().click(),
  ]) {
    await price.fill('41.5万');
    await leave();
    await phone.sees('“41.5万”不是数字');
    await expect(price).toHaveValue('41.5万');
  }
  // Text that is no valid number is still the user's text, so leaving the form has to ask first.
  await phone.pressBack();
  await expect(page.getByText('您的合同尚未保存')).toBeVisible();
});

test('another user’s login keeps what the first user was typing', async ({ phone, page, north }) => {
  north.company.admitsAll = true;
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/contract-detail');
  await phone.fill('联系人', '赵立');
  // The session ends once, at the search for a model, so the login appears in the middle of
  // typing.
  north.faults.set({ kind: 'refusal', msg: '您没有登录或会话已超时', times: 1, path: VehicleModel });
  await page.getByRole('button', { name: '车型信息' }).click();
  await page.locator('form-panel').getByRole('button', { name: '车型' }).click();
  // Somebody else logs in. The form must close, while its content is kept for the user who typed
  // it.
  await phone.logIn('2001', 'truck2001');
  await expect(page.locator('page-contract-detail')).toHaveCount(0);
  await expect.poll(() => keptCopy(page)).toBeTruthy();
  const copy = await keptCopy(page);
  // A change of the hash alone doesn't load the page anew, so the reload has to follow.
  await page.goto('/#/contract-detail');
  await page.reload();
  await expect(page.getByRole('textbox', { name: '联系人' })).toHaveValue('');
  // The second user's empty form has neither shown nor replaced the first user's copy. Comparing
  // to a boolean keeps both copies out of the failure message.
  expect((await keptCopy(page)) === copy).toBe(true);
});

/**
 * Reads the raw stored text, or null if there is none. The place new belongs to a contract that
 * was never saved, and open to a stored one that is being altered.
 */
const keptCopy = (page: Page, place = 'new') =>
  page.evaluate((place) => localStorage.getItem(`Secret:contractData:${place}`), place);

/** The phone puts the application away, and may end it. */
async function putAway(page: Page, place?: string): Promise<void> {
  // The page stays in front during a test, so document.hidden is overridden and the event is sent
  // by hand. Both are needed: the event announces the change and the property says which way it
  // went.
  await page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true, configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  // The copy may appear a moment after the event. A caller can end the page right afterwards only
  // if the copy is there by then.
  await expect.poll(() => keptCopy(page, place)).toBeTruthy();
}
