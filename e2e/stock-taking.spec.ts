/*
 * Plays stock taking on one or two phones against a simulated dealership, from choosing the parts
 * to the approval. The tests work on the screen, then read the `company` objects that the server
 * changes, to see what was really stored. Some also reach past the screen: they move stock with
 * `takeOut`, post a colleague's count with `ask`, lose an answer through `north.faults`, or hold a
 * request in the browser. Counts stay on the phone until 保存 is tapped, and many checks turn on
 * that gap between counted and saved.
 */
import type { Locator, Route } from '@playwright/test';
import { ask } from '../server/dealership/asking';
import type { StockTakingLine } from '../server/dealership/company';
import type { Dealership } from '../server/dealership/dealership';
import { takeOut } from '../server/dealership/part-store';
import { ApiEndpoints } from '../src/domain/server/api-endpoints';
import { expect, storedLogin, test, type Phone } from './phone';

const { Check } = ApiEndpoints.Part;

/** Milliseconds to wait after a count, because the application ignores faster confirmations. */
const pause = 850;

/** Counts the next line. A remark explains a difference from the books. */
async function count(phone: Phone, quantity: number, remark?: string): Promise<void> {
  await phone.fill('盘点数', String(quantity));
  await phone.tap('确认');
  // A count that equals the books goes through without a question. Give a remark only for one that
  // differs, because otherwise the field for it doesn't appear and `fill` waits until it times
  // out.
  if (remark !== undefined) {
    await phone.page.getByPlaceholder('点击录入盈亏说明').fill(remark);
    await phone.tap('确定');
  }
  await phone.page.waitForTimeout(pause);
}

const lineOf = (phone: Phone, { pcsDetailId }: StockTakingLine): Locator =>
  phone.page.locator(`[id="${pcsDetailId}"]`);

/** Makes a document with a few lines, in the order in which they are counted. */
function prepare({ company }: Dealership, length: number) {
  // Takes the newest document and changes it in place, so the server sees it too. The lines become
  // new objects, so read them from `document.lines` after this call. Places A-00, A-01, A-02 fix
  // the order. This holds up to ten lines, because as text A-010 would come before A-02.
  const document = company.stockTakings.at(-1)!;
  document.lines = document.lines.slice(0, length).map((line, index) => ({
    ...line,
    depositPosition: `A-0${index}`,
  }));
  return document;
}

test('a range is counted while stock moves and answers are lost, and its approver agrees', async ({
  phone,
  otherPhone,
  page,
  north,
}) => {
  test.slow();
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '4009') });
  await phone.open('/#/part-check-stock-index');
  const { company } = north;

  await test.step('the server chooses three parts of station 1', async () => {
    await phone.tap('新建盘点');
    await phone.tap('生成盘点清单');
    await phone.sees('点击选择仓库');
    await page.getByRole('button', { name: '仓库' }).click();
    await phone.tap('完成');
    await phone.fill('抽盘品种数', '3');
    await phone.tap('生成盘点清单');
    await expect(page.locator('part-check-stock-detail-item')).toHaveCount(3);
  });
  const document = company.stockTakings.at(-1)!;
  // Parts without a storage place come last.
  const placeOf = ({ depositPosition }: StockTakingLine) => depositPosition || 'Z';
  // `count` names no line but fills in whichever comes next on the screen. The same order is
  // needed here for `first`, `second` and `third` to be the lines counted.
  const [first, second, third] = [...document.lines].sort((a, b) =>
    placeOf(a).localeCompare(placeOf(b), 'en'),
  );

  await test.step('stock that moves meanwhile shows in red, and no count is lost', async () => {
    await phone.tap('盘点');
    await count(phone, first.quantityStock + 2, '上次漏记');
    await count(phone, second.quantityStock);
    // Taking out minus three adds three. With 10 in the books, 12 were counted and the stock is
    // now 13, which the screen must show in place of 10.
    takeOut(company, first.stockId, -3);
    await phone.tap('保存');
    await expect(page.getByText('部分配件库存数量已发生变化')).toBeVisible();
    await phone.tap('确定');
    await expect(lineOf(phone, first).locator('.warn')).toHaveText(`库存数：${first.quantityStock + 3}`);
    expect(document.lines.some(({ checkStatus }) => checkStatus)).toBe(false);
  });

  await test.step('a save whose answer is lost is sent again', async () => {
    // With `times: 1` the next save fails for the clerk and the one after it gets through, without
    // anything being counted again.
    north.faults.set({ kind: 'cut off', path: 'checkPartStock', times: 1 });
    await phone.tap('保存');
    await phone.sees('连接服务器出现问题');
    await phone.tap('保存');
    await phone.sees('保存成功');
    await count(phone, third.quantityStock);
    await phone.tap('保存');
    await phone.sees('保存成功');
    expect(document.lines.filter(({ checkStatus }) => checkStatus)).toHaveLength(3);
  });

  await test.step('the document is submitted once, whatever happens to the answer', async () => {
    await phone.pressBack();
    await expect(page.locator('.loss:visible')).toHaveCount(1);
    await phone.tap('完成盘点/提交审核');
    await phone.tap('提交');
    await phone.sees('点击选择部门');
    await page.locator('page-part-check-stock-submit').getByRole('button', { name: '部门' }).click();
    await page.getByText('销售一部').click();
    await phone.tap('完成');
    north.faults.set({ kind: 'cut off', path: 'PartCheckStocks_submit', times: 1 });
    await phone.tap('提交');
    await phone.sees('连接服务器出现问题');
    await phone.tap('提交');
    await phone.sees('提交成功');
    await expect(phone.title('盘点范围')).toBeVisible();
    // Two submissions were sent, the first with its answer cut off. A single approval for the
    // document shows that the second didn't add another.
    const approvals = company.approvals.filter(({ documentNo }) => documentNo === document.documentNo);
    expect(approvals).toHaveLength(1);
  });

  await test.step('the approver reads the difference and agrees, though a part is sold meanwhile', async () => {
    await otherPhone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
    await otherPhone.open('/#/approval-list');
    await otherPhone.page.locator('approval-item', { hasText: document.documentNo }).click();
    await expect(otherPhone.page.locator('.loss')).toHaveCount(1);
    await expect(otherPhone.page.getByText('上次漏记')).toBeVisible();
    takeOut(company, first.stockId, 1);
    await otherPhone.tap('同意');
    await otherPhone.tap('确认同意');
    await otherPhone.sees('审批完成');
  });

  await test.step('the list shows it', async () => {
    await phone.pressBack();
    await phone.tap('盘点列表');
    await phone.tap('制单中');
    await phone.tap('已同意');
    const row = page.locator('part-check-stock-item', { hasText: document.documentNo });
    await expect(row).toContainText('已同意');
  });
});

test('two clerks on one document keep what each has counted', async ({ phone, page, north }) => {
  const document = prepare(north, 3);
  const [first, second] = document.lines;
  const login = storedLogin(north, '4009');
  document.userId = login.extend.userId!;
  await phone.remember({ 'Api:LoginUser': login });
  await phone.open('/#/part-check-stock-list');
  const openDocument = async () => {
    await page.locator('part-check-stock-item', { hasText: document.documentNo }).click();
    await phone.tap('盘点');
  };
  await openDocument();
  await count(phone, first.quantityStock);

  // The phone loaded the document with this same modification time. The colleague's save uses it
  // first, so the phone's own save is then out of date and refused.
  const { documentNo, modify_time: modifyTime } = document;
  const theirs = { ...second, quantityFact: 77, checkStatus: 1, checkTime: '2026-12-23 09:00:00.000' };
  const parameter = JSON.stringify({ documentNo, modifyTime, partCheckStockDetails: [theirs] });
  expect(await ask(north.company, Check.CheckPartStock, { parameter }, '4014')).toMatchObject({ ret: 0 });

  await phone.tap('保存');
  await phone.sees('盘存单可能已被其他人更改，请返回列表刷新后再试');
  await phone.pressBack();
  await phone.tap('完成盘点/提交审核');
  await phone.sees('无需重盘');
  await phone.pressBack();
  await phone.tap('制单中');
  await page.getByRole('listitem').getByRole('button', { name: '制单中' }).click();
  await openDocument();
  await phone.tap('保存');
  await phone.sees('保存成功');
  // The first count wasn't stored before the refusal, so the phone must have kept it through
  // reopening. The colleague's 77 survives beside it, and the third line, counted by nobody, has
  // no quantity.
  expect(document.lines.map(({ quantityFact }) => quantityFact)).toEqual([
    first.quantityStock,
    77,
    undefined,
  ]);
});

test('leaving asks about counts that would be lost, but not about saved ones', async ({
  phone,
  page,
  north,
}) => {
  const document = prepare(north, 3);
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '4014') });
  await phone.open('/#/part-check-stock-list');
  await page.locator('part-check-stock-item', { hasText: document.documentNo }).click();
  await phone.tap('盘点');
  const quantity = page.getByRole('textbox', { name: '盘点数' });
  await quantity.click();
  await quantity.pressSequentially('1a2-');
  await expect(quantity).toHaveValue('12');

  await phone.tap('确认');
  await expect(page.getByPlaceholder('点击录入盈亏说明')).toBeVisible();
  await phone.pressBack();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await expect(quantity).toHaveValue('12');
  // Waits so that the second 确认 isn't ignored as coming too soon after the first.
  await page.waitForTimeout(pause);
  await phone.tap('确认');
  await phone.tap('确定');
  // The keyboard stays open for the next line.
  await expect(quantity).toBeFocused();
  await quantity.pressSequentially('5');
  await expect(quantity).toHaveValue('5');

  await phone.pressBack();
  await expect(page.getByText('您确定要取消当前盘存吗？')).toBeVisible();
  await phone.tap('取消');
  await phone.tap('返回');
  await phone.tap('确定');
  await expect(phone.title(document.documentNo)).toBeVisible();
  await expect(page.getByText('未盘点')).toHaveCount(3);
  expect(north.requests.filter(({ path }) => path.includes('checkPartStock'))).toEqual([]);
});

/** Opens a document from the list, to count it. */
async function open(phone: Phone, { documentNo }: { documentNo: string }): Promise<void> {
  await phone.open('/#/part-check-stock-list');
  await phone.page.locator('part-check-stock-item', { hasText: documentNo }).click();
  await phone.tap('盘点');
}

test('a typed search waits while a question is open, so that the line in question stays in sight', async ({
  phone,
  page,
  north,
}) => {
  const document = prepare(north, 3);
  const [first, , third] = document.lines;
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '4014') });
  await open(phone, document);
  // Only the third line has this place, A-02, so the search would hide the first line, which is
  // the one being counted.
  await page.locator('page-part-check-stock-operation input[type=search]').last().fill(third.depositPosition);
  await phone.tap('增加');
  await phone.tap('确认');
  await expect(page.getByPlaceholder('点击录入盈亏说明')).toBeVisible();
  await expect(lineOf(phone, first)).toBeVisible();
  await phone.tap('确定');
  await expect(lineOf(phone, first)).toHaveCount(0);
  await expect(lineOf(phone, third)).toBeVisible();
  await phone.tap('保存');
  await phone.sees('保存成功');
  // 增加 raised the empty quantity to 1. That count belongs to a line which the search has hidden by
  // the time of the save, and it is stored all the same.
  expect(document.lines.map(({ quantityFact }) => quantityFact)).toEqual([1, undefined, undefined]);
});

test('whoever goes back while his counts are saved loses none, nor does he submit twice', async ({
  phone,
  page,
  north,
}) => {
  const document = prepare(north, 1);
  document.departmentId = '101';
  const question = page.getByText('您确定要取消当前盘存吗？');
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '4014') });
  await open(phone, document);
  await count(phone, document.lines[0].quantityStock);

  // Requests put here get no answer until the test aborts or continues them, which keeps the save
  // under way for as long as the test needs.
  const held: Route[] = [];
  await page.route('**/*checkPartStock*', (route) => void held.push(route));
  const goBackDuringSave = async () => {
    await phone.tap('保存');
    // Waits until the save has really been sent, or going back would come too early. Each use
    // takes its route off the list, so the expected length is 1 the second time too.
    await expect.poll(() => held.length).toBe(1);
    await phone.tap('返回');
    await expect(page.getByText('请稍候...')).toBeVisible();
    await expect(question).toBeHidden();
    return held.pop()!;
  };
  // A failed save leaves the count unsaved, so the question comes after all. When the save gets
  // through, the page closes without asking.
  await (await goBackDuringSave()).abort();
  await expect(question).toBeVisible();
  await phone.tap('取消');
  await (await goBackDuringSave()).continue();

  await phone.tap('完成盘点/提交审核');
  await expect(page.getByText('销售一部')).toBeVisible();
  north.faults.set({ kind: 'cut off', path: 'PartCheckStocks_submit', times: 1 });
  await phone.tap('提交');
  await phone.sees('连接服务器出现问题');
  await phone.tap('取消');
  // The clerk didn't submit again after the lost answer, yet the document counts as submitted, so
  // it can't be submitted from here a second time.
  await expect(page.getByRole('button', { name: '完成盘点/提交审核' })).toHaveCount(0);
  await phone.tap('返回');
  await expect(page.locator('part-check-stock-item', { hasText: document.documentNo })).toHaveCount(0);
});
