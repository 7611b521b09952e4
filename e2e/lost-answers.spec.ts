/*
 * Checks that a save whose answer got lost doesn't lead to a second record when the user saves
 * again. Two tables describe the forms: records that can still be changed are updated by the
 * second save, while final ones are looked for on the server before anything is sent again. The
 * loops below the tables run each form through the same sequence of faults and compare the
 * server's records with a snapshot taken before the form was filled in. Two more tests cover
 * closing a form during a save, and similar records that aren't the lost one.
 */
import type { Company } from '../server/dealership/company';
import type { Row } from '../server/dealership/tables';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { chooseToday, fillContract, fillLead, introduce, pickRow } from './fill';
import { expect, storedLogin, test, type Phone } from './phone';

/**
 * Describes one form for the shared test. `fill` runs without faults and must end just before the
 * tap on `button`; `change` is applied to the same open form after the failed save.
 */
interface Form {
  form: string;
  /**
   * Without a number, user 1001 fills in the form.
   */
  userNo?: string;
  /** The request whose answer is lost. */
  path: string;
  /**
   * The loops take 保存 if no other caption is given.
   */
  button?: string;
  fill: (phone: Phone) => Promise<void>;
  /** Changes that a colleague makes in the record after that. */
  theirs?: Row;
  change: (phone: Phone) => Promise<void>;
  /** The records of this kind on the server. In the end, exactly one new record has to match `ours`. */
  find: (company: Company) => object[];
  /**
   * Compared as a subset, so only the fields that matter are listed. Where a field is also in
   * `theirs`, this value wins.
   */
  ours: Row;
}

const { Budget, Contract, Crm, Finance, Part } = ApiEndpoints;
const name = '济宁志强商贸有限公司';

async function openCustomer(phone: Phone): Promise<void> {
  await phone.open('/#/customer-index');
  await phone.tap('我的客户');
  await phone.page.getByText(name).click();
}

/**
 * Fills in the plan but doesn't save it, so that each caller can decide when the request goes out
 * and which fault it meets.
 */
async function planVisit(phone: Phone): Promise<void> {
  await phone.open('/#/customer-callback-add');
  await phone.page.getByRole('button', { name: '客户名称' }).click();
  await pickRow(phone, name);
  await chooseToday(phone, '计划跟进日期');
  await phone.choose('跟进方式', '到店');
}

/**
 * The Swedish locale writes year, month and day with hyphens and leading zeros, as in 2030-03-05,
 * and in local time, unlike `toISOString`, which could give the neighbouring day.
 */
const today = () => new Date().toLocaleDateString('sv');
/**
 * A row without `create_time` becomes the text 'undefined' and never matches. The test of similar
 * plans at the end relies on that.
 */
const createdToday = ({ create_time }: Row) => String(create_time).startsWith(today());

/** All forms whose records can be changed after they have been saved. */
const forms: Form[] = [
  {
    form: 'a new customer',
    path: Crm.SaveInterestedCustomer,
    fill: async (phone) => {
      await phone.open('/#/customer-list');
      await phone.page.waitForFunction(() => 'BMap' in window);
      await phone.tap('新建客户');
      // Nobody types the location, so `fill` has to wait until it has arrived by itself.
      await expect(phone.page.getByRole('button', { name: '定位信息' })).toContainText('泉山区');
      await introduce(phone, '徐州永兴物流有限公司');
    },
    theirs: { customer_source: '转介绍' },
    // Only the name is typed anew, yet `ours` expects the new name as `linkman` too: the contact
    // has to follow the name in the second save as well.
    change: (phone) => phone.fill('客户名称', '徐州永旺物流有限公司'),
    find: ({ tables }) => tables.interested_customers.filter(createdToday),
    ours: { object_name: '徐州永旺物流有限公司', linkman: '徐州永旺物流有限公司' },
  },
  {
    form: 'a known customer whose number is put back',
    path: Crm.SaveInterestedCustomer,
    fill: async (phone) => {
      await openCustomer(phone);
      await phone.tap('更多');
      await phone.tap('编辑详情');
      await phone.fill('联系电话', '13911112222');
    },
    theirs: { linkman: '赵六' },
    // The first save has stored 13911112222, although the form got no answer. Going back to the
    // number that it was opened with must therefore still be sent, not be taken for no change.
    change: (phone) => phone.fill('联系电话', '13900023757'),
    // Finds the customer also before the test. He counts as new once his JSON differs from the
    // snapshot, and the colleague's `linkman` makes sure that it does even after the number is put
    // back.
    find: ({ tables }) => tables.interested_customers.filter((row) => row['object_name'] === name),
    ours: { mobile: '13900023757' },
  },
  {
    form: 'a customer who is completed for his contract',
    userNo: '2001',
    path: Crm.SaveInterestedCustomer,
    button: '确定',
    fill: async (phone) => {
      await phone.open('/#/gallery');
      await phone.tap('合同客户档案');
      await phone.fill('备注', '已看过执照');
    },
    theirs: { linkman: '赵六', address: null },
    // The colleague has emptied the address in the meantime. The null is part of the expected
    // record, so saving the remark must not bring the old address back.
    change: (phone) => phone.fill('备注', '已看过营业执照'),
    find: ({ tables }) => tables.interested_customers.filter((row) => row['object_id'] === 'c1021'),
    ours: { remark: '已看过营业执照' },
  },
  {
    form: 'a lead',
    path: Crm.SaveInterestedCustomer,
    fill: async (phone) => {
      await phone.open('/#/customer-clue-list');
      await phone.tap('新建线索');
      await pickRow(phone, '黄秀英');
      await expect(phone.title('新建线索')).toBeVisible();
      await fillLead(phone);
    },
    theirs: { vehicle_color: '红色' },
    change: (phone) => phone.fill('意向台数', '3'),
    find: ({ tables }) => tables.presell_visitors.filter((row) => row['visitor_id'] === 'c1007'),
    ours: { purpose_quantity: 3 },
  },
  {
    form: 'a vehicle that a customer runs',
    userNo: '2001',
    path: Crm.SaveInterestedCustomer,
    fill: async (phone) => {
      await phone.open('/#/gallery');
      await phone.tap('新增保有车辆');
      await phone.fill('车辆名称', '远航 480');
      await phone.fill('数量', '2');
      await phone.fill('车龄', '1');
      await phone.choose('是否本店购买', '否');
      await phone.choose('是否Zeltrin车辆', '是');
    },
    theirs: { vehicle_count: 12 },
    // The form still holds the quantity 2, but the colleague has made it 12. Only the name may
    // change with the second save.
    change: (phone) => phone.fill('车辆名称', '远航 560'),
    find: ({ tables }) => tables.customer_retain_vehicle_overview.filter(createdToday),
    ours: { vehicle_name: '远航 560' },
  },
  {
    form: 'a follow-up',
    path: Crm.SaveInterestedCustomer,
    fill: async (phone) => {
      await openCustomer(phone);
      await phone.tap('新增');
      await phone.tap('跟进');
      await phone.fill('跟进内容', '客户下周来看车');
      await phone.choose('继续跟进', '否');
      await phone.addPicture('现场.png');
    },
    theirs: { back_way: '上门拜访' },
    // The first save has already stored the picture. Its removal must reach the server too, which
    // is why `img_urls` has to end up empty.
    change: async (phone) => {
      await phone.fill('跟进内容', '客户后天来看车');
      await phone.tap('删除现场.png');
      await phone.page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
    },
    // Matches both wordings, 下周 and 后天. If the second save made a new record, the old one would be
    // found beside it and the comparison with a single record would fail.
    find: ({ tables }) =>
      tables.presell_visitors_back.filter(({ back_content }) => /^客户.*来看车/.test(String(back_content))),
    ours: { back_content: '客户后天来看车', img_urls: '' },
  },
  {
    form: 'the report of a visit',
    path: Crm.UpdateVisit,
    button: '提交',
    fill: async (phone) => {
      // The plan is saved without faults here, so the cut-off meets only the report. Plan and
      // report are one record on the server, hence a single new one is expected.
      await planVisit(phone);
      await phone.tap('保存');
      await phone.tap('开始跟进');
      await phone.fill('跟进详情', '客户下周来看车');
    },
    theirs: { checker: '赵秀英' },
    change: (phone) => phone.fill('跟进详情', '客户后天来看车'),
    find: ({ tables }) => tables.presell_visitors_back.filter(createdToday),
    ours: { back_content: '客户后天来看车' },
  },
  {
    form: 'a contract',
    path: Contract.SaveContract,
    fill: async (phone) => {
      await openCustomer(phone);
      await phone.tap('新增');
      await phone.tap('成交');
      await fillContract(phone);
    },
    theirs: { contract_comment: '周末提车' },
    change: (phone) => phone.fill('联系人', '赵立新'),
    find: ({ tables }) => tables.vehicle_sale_contracts.filter(createdToday),
    ours: { linkman: '赵立新' },
  },
  {
    form: 'a known contract whose contact is put back',
    path: Contract.SaveContract,
    fill: async (phone) => {
      await phone.open('/#/contract-list');
      await phone.page.getByText('HT19000').click();
      await phone.page.getByRole('button', { name: '更多' }).click();
      await phone.tap('修改合同');
      await phone.fill('联系人', '赵立');
    },
    theirs: { contract_comment: '周末提车' },
    // As with the customer's number, the form returns to the value it was opened with while the
    // server holds another one, so the contact must be sent again.
    change: (phone) => phone.fill('联系人', '孙秀英'),
    find: ({ tables }) => tables.vehicle_sale_contracts.filter((row) => row['contract_no'] === 'HT19000'),
    ours: { linkman: '孙秀英' },
  },
  {
    form: 'a loan budget',
    path: Budget.SaveLoanBudget,
    fill: async (phone) => {
      await phone.open('/#/contract-list');
      await phone.page.getByText('HT19001').click();
      await phone.tap('消贷预算单');
      await phone.fill('利率(%)', '6');
      await phone.fill('期数', '24');
      await phone.fill('贷款金额', '200000');
      await phone.tap('删除贷款手续费');
    },
    theirs: { interest_rate: 5 },
    // The form still shows an interest rate of 6, the colleague has stored 5. Changing the amount
    // must leave the 5 alone.
    change: async (phone) => {
      await phone.fill('贷款金额', '210000');
      await phone.page.getByRole('textbox', { name: '贷款金额' }).blur();
    },
    find: ({ tables }) => tables.vehicle_loan_budgets.filter((row) => row['sale_contract_no'] === 'HT19001'),
    ours: { loan_amount: 210_000 },
  },
];

for (const { form, userNo = '1001', path, button = '保存', fill, theirs, change, find, ours } of forms) {
  test(`${form}, changed after a lost answer, is stored only once`, async ({ phone, north }) => {
    const { company } = north;
    // Taken before `fill`, since that may already save something. Texts are kept instead of the
    // objects, because a record that is changed in place would otherwise still count as known.
    const before = new Set(find(company).map((record) => JSON.stringify(record)));
    const isOurs = (record: object) => !before.has(JSON.stringify(record));
    await phone.remember({ 'Api:LoginUser': storedLogin(north, userNo) });
    await fill(phone);
    // The request arrives and is carried out, only the answer is lost, and only once; the next
    // save gets through.
    north.faults.set({ kind: 'cut off', path, times: 1 });
    await phone.tap(button);
    await phone.sees('连接服务器出现问题');
    const [stored] = find(company).filter(isOurs);
    // Writes into the server's own record, as a colleague's save would. If the first request had
    // stored nothing, `stored` would be undefined and the test would end here with an error.
    Object.assign(stored, theirs);
    await change(phone);
    await phone.tap(button);
    // The array has one element, so a duplicate fails as surely as a missing record. `ours` is
    // spread last and wins over `theirs`.
    await expect.poll(() => find(company).filter(isOurs)).toMatchObject([{ ...theirs, ...ours }]);
  });
}

/**
 * `changeBack` has to restore exactly what `fill` entered: the test switches between the two
 * contents to see which of them the form recognises as arrived.
 */
interface FinalForm extends Omit<Form, 'theirs'> {
  changeBack: (phone: Phone) => Promise<void>;
  /** The number in the message that tells the user which record has arrived. */
  number: (company: Company) => string;
  /** Changes to the stored record before the user saves again. */
  meanwhile?: (company: Company) => void;
}

/** Forms whose records can't be changed after they have been sent. */
const finalForms: FinalForm[] = [
  {
    form: 'a planned visit',
    path: Crm.AddVisit,
    fill: planVisit,
    change: (phone) => phone.choose('跟进方式', '电话'),
    changeBack: (phone) => phone.choose('跟进方式', '到店'),
    find: ({ tables }) => tables.presell_visitors_back.filter(createdToday),
    ours: { back_way: '电话' },
    number: today,
  },
  {
    form: 'the plan of a lead',
    path: Crm.AddClueBack,
    fill: async (phone) => {
      await phone.open('/#/customer-clue-back-add');
      await phone.page.locator('[pick-row]', { hasText: name }).click();
      await phone.page.getByText('跟进中').click();
      await chooseToday(phone, '计划跟进日期');
      await phone.fill('备注', '带样车');
    },
    change: (phone) => phone.fill('备注', '带两辆样车'),
    changeBack: (phone) => phone.fill('备注', '带样车'),
    find: ({ tables }) => tables.presell_visitors_back.filter(createdToday),
    ours: { remark: '带两辆样车' },
    number: today,
  },
  {
    form: 'a payment request',
    path: Finance.PaymentRequest.SubmitRequest,
    button: '提交',
    fill: async (phone) => {
      await phone.open('/#/payment-request');
      await phone.page.getByRole('button', { name: /^收款方/ }).click();
      await pickRow(phone, '徐州鑫达');
      await chooseToday(phone, '请款类型');
      await phone.page.getByLabel('请款金额').fill('5000');
      await chooseToday(phone, '应付日期');
      await phone.fill('请款事由', '十二月运费');
    },
    // The server stores cents.
    change: (phone) => phone.page.getByLabel('请款金额').fill('499.996'),
    changeBack: (phone) => phone.page.getByLabel('请款金额').fill('5000'),
    // An amount typed as 499.996 is found here as 500. The search for the lost request has to
    // allow for that rounding, or it would miss the record and send it twice.
    find: ({ paymentRequests }) => paymentRequests.map(({ content }) => content),
    ours: { remark: '十二月运费', requestAmount: 500 },
    number: ({ paymentRequests }) => paymentRequests.at(-1)!.documentNo,
    // The request has moved on before the user saves again, and must still be recognised as the
    // lost one under its new status.
    meanwhile: ({ paymentRequests }) => (paymentRequests.at(-1)!.status = 50),
  },
  {
    form: 'the range of a stock-taking',
    userNo: '4009',
    path: Part.Check.GenPartCheckStocks,
    button: '生成盘点清单',
    fill: async (phone) => {
      await phone.open('/#/part-check-stock-index');
      await phone.tap('新建盘点');
      await chooseToday(phone, '仓库');
      await phone.fill('抽盘品种数', '3');
    },
    change: (phone) => phone.fill('抽盘品种数', '2'),
    changeBack: (phone) => phone.fill('抽盘品种数', '3'),
    // Reduces each stock-taking to its number and its count of lines. The number keeps two of the
    // same size apart in the snapshot, and `ours` needs only the count.
    find: ({ stockTakings }) =>
      stockTakings.map(({ documentNo, lines }) => ({ documentNo, lines: lines.length })),
    ours: { lines: 2 },
    number: ({ stockTakings }) => stockTakings.at(-1)!.documentNo,
  },
];

for (const { form, userNo = '1001', path, button = '保存', number, ...row } of finalForms) {
  test(`${form} is looked for before it is sent again`, async ({ phone, north }) => {
    const { company, faults } = north;
    const before = new Set(row.find(company).map((record) => JSON.stringify(record)));
    await phone.remember({ 'Api:LoginUser': storedLogin(north, userNo) });
    await row.fill(phone);
    // This first request never gets through, so the content of `fill` isn't stored. The next one,
    // with the content of `change`, is stored but loses its answer.
    faults.set({ kind: 'refused', path, times: 1 });
    await phone.tap(button);
    await phone.sees('连接服务器出现问题');
    await row.change(phone);
    faults.set({ kind: 'cut off', path, times: 1 });
    await phone.tap(button);
    await phone.sees('连接服务器出现问题');
    // Ten minutes outlast the test, and without a path the search for the lost record hangs too.
    // The back key ends the waiting, and the form must say that it has sent nothing.
    faults.set({ kind: 'slow', ms: 600_000 });
    await phone.tap(button);
    await phone.pressBack();
    await phone.sees('无法确认上次是否成功，这次没有发送');
    faults.clear();
    row.meanwhile?.(company);
    await row.changeBack(phone);
    await phone.tap(button);
    // The form now differs from the record that arrived: a planned visit reads 到店 again, while 电话
    // is stored. Instead of sending a second one, it must name the record that exists.
    await phone.sees(number(company));
    // Back to the content that is stored. Saving now reports success, and the final comparison
    // shows that no further record was made for it.
    await row.change(phone);
    await phone.tap(button);
    await phone.sees('成功');
    const made = row.find(company).filter((record) => !before.has(JSON.stringify(record)));
    expect(made).toMatchObject([row.ours]);
  });
}

test('closing a form gives up a save that still reads, and nothing is sent', async ({
  phone,
  page,
  north,
}) => {
  // A function, so that the list is built from the requests recorded up to the moment of the
  // check.
  const saves = () => north.requests.filter(({ path }) => path.endsWith(Crm.SaveInterestedCustomer));
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/gallery');
  await phone.tap('新增保有车辆');
  await phone.fill('车辆名称', '山岳 430');
  const read = `**${Crm.GetInterestedCustomerDetail}*`;
  // The handler neither answers nor continues the request, so the save stays in its reading phase
  // for as long as the test runs.
  await page.route(read, () => undefined);
  // The first round cancels the closing, so the form stays open and can be saved again; the second
  // gives it up for good.
  for (const answer of ['取消', '放弃']) {
    await phone.tap('保存');
    await phone.tap('关闭');
    await page.locator('ion-alert').getByRole('button', { name: answer }).click();
  }
  await expect(page.locator('ion-modal')).toHaveCount(0);
  expect(saves()).toEqual([]);
});

test("a colleague's plan and an older one of the user's aren't taken for the lost one", async ({
  phone,
  north,
}) => {
  const { presell_visitors_back: plans } = north.company.tables;
  // Builds a plan that equals the user's own in customer, day and way of contact. It has no
  // `create_time`, so `createdToday` leaves it out of the final count.
  const plan = (back_id: string, owner_id: string): Row => {
    const { object_id } = north.company.tables.interested_customers.find(
      (row) => row['object_name'] === name,
    )!;
    return { back_id, owner_id, object_id, plan_back_time: `${today()} 00:00:00`, back_way: '到店' };
  };
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  // The user's own plan from before the first attempt: it must be told from the lost one by having
  // been there already.
  plans.push(plan('older', 'u1001'));
  await planVisit(phone);
  north.faults.set({ kind: 'refused', path: Crm.AddVisit, times: 1 });
  await phone.tap('保存');
  await phone.sees('连接服务器出现问题');
  // Arrives between the two attempts, so its being new isn't enough to recognise it; only the
  // owner tells it from the user's plan.
  plans.push(plan('theirs', 'u2001'));
  await phone.tap('保存');
  await phone.sees('保存成功');
  // The two planted plans don't count, so the one that is found proves that the second save was
  // really sent.
  expect(plans.filter(createdToday)).toHaveLength(1);
});
