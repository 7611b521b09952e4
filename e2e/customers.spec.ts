/*
 * Tests the customer home page and the lists behind it: counters, groups, search, choosing several
 * customers, texting, and paging while scrolling. openHome stores a login and opens the home page,
 * and the tests go on from there by tapping. They compare what the page shows with the
 * dealership's tables and with its log of requests, where page numbers and filter conditions can
 * be read. A fault that strikes once is set just before the step whose request it should meet,
 * because an earlier request could use it up.
 */
import type { Page } from '@playwright/test';
import { expect, storedLogin, test, type Phone } from './phone';

/**
 * The login is stored before the page opens, so that the app starts with it. The type of north is
 * taken from storedLogin and follows it.
 */
async function openHome(
  phone: Phone,
  north: Parameters<typeof storedLogin>[0],
  userNo: string,
): Promise<void> {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, userNo) });
  await phone.open('/#/customer-index');
}

const counter = (page: Page, title: string) => page.getByRole('button', { name: title });
/**
 * Reads the badge once, as a plain number; a test that expects a change has to poll this.
 */
const countOf = async (page: Page, title: string) =>
  Number(await counter(page, title).locator('ion-badge').textContent());

test('a tap on a number shows exactly these customers', async ({ phone, page, north }) => {
  // High enough for all rows, since rows far below the screen aren't drawn.
  await page.setViewportSize({ width: 390, height: 20_000 });
  await openHome(phone, north, '1001');
  for (const title of [
    '交车3天后未跟进的客户',
    '逾期未跟进客户',
    '交车3天内',
    '超过3个月',
    '超过6个月',
    '超过3年',
  ]) {
    const count = await countOf(page, title);
    await counter(page, title).click();
    await expect(page.locator('customer-follow-item')).toHaveCount(count);
    await phone.pressBack();
  }
});

test('counters that fail report it once, and load after a tap', async ({ phone, page, north }) => {
  // No path is given, so the counters fail together; one message and one place to tap must stand
  // for them.
  north.faults.set({ kind: 'refused' });
  await openHome(phone, north, '1001');
  await phone.sees('连接服务器出现问题');
  await expect(page.getByText('加载失败，点击重试')).toHaveCount(1);
  north.faults.clear();
  await phone.tap('加载失败，点击重试');
  await expect(counter(page, '逾期未跟进客户')).toBeVisible();
  await expect(page.getByText('加载失败，点击重试')).toBeHidden();
});

test('a customer who is given up stands in the public pool', async ({ phone, page, north }) => {
  await openHome(phone, north, '1001');
  await phone.tap('我的客户');
  const total = page.getByRole('searchbox');
  await expect(page.locator('customer-card').first()).toBeVisible();
  // The total is part of the placeholder: from 共12个 the match gives 12 as text, and Number
  // converts it. The first card is awaited beforehand, so that the list has been loaded.
  const before = Number((await total.getAttribute('placeholder'))?.match(/\d+/));
  await phone.tap('选择');
  await phone.tap('全选');
  // Cancelling clears the ticks, so that only the next customer is given up.
  await page.getByRole('banner').getByRole('button', { name: '取消' }).click();
  await phone.tap('选择');
  await page.getByRole('checkbox', { name: '宿州伟工程机械租赁有限公司' }).click();
  await phone.tap('放弃维系');
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  await phone.sees('放弃成功');
  await expect(total).toHaveAttribute('placeholder', `共${before - 1}个`);
  await expect(page.getByText('宿州伟工程机械租赁有限公司')).toBeHidden();

  await phone.pressBack();
  await phone.tap('公海客户');
  await page.getByRole('searchbox').fill('宿州伟工程');
  await page.getByRole('searchbox').press('Enter');
  await expect(page.getByRole('searchbox')).toHaveAttribute('placeholder', '共1家');
  await page.getByText('宿州伟工程机械租赁有限公司').click();
  await expect(phone.title('客户详情')).toBeVisible();
  await phone.pressBack();
  await phone.tap('最近查看');
  await expect(phone.title('最近查看')).toBeVisible();
  await expect(page.locator('page-customer-history customer-item')).toHaveCount(1);
});

test('a search holds for every group', async ({ phone, page, north }) => {
  await openHome(phone, north, '1001');
  await phone.tap('我的客户');
  const search = page.getByRole('searchbox');
  // Copied text often ends with a space.
  await search.fill('宿州伟工程 ');
  await search.press('Enter');
  await expect(search).toHaveAttribute('placeholder', '共1个');
  await page.getByRole('tab', { name: '全部' }).click();
  // The total is checked again after the change of tab, since the other group must be searched
  // with the same words.
  await expect(search).toHaveAttribute('placeholder', '共1个');
  await expect(page.locator('customer-card')).toHaveCount(1);
});

test('a short message counts as a follow-up of those who have a number', async ({ phone, page, north }) => {
  // Runs before the page's own scripts, so it must be added before openHome. The address that
  // would open the message app lands in the title, where the test can read it.
  await page.addInitScript(() => {
    window.open = (address) => {
      document.title = String(address);
      return null;
    };
  });
  await openHome(phone, north, '1001');
  const forgotten = await countOf(page, '超过3年');
  await phone.tap('我的客户');
  await page.getByRole('tab', { name: '全部' }).click();
  await phone.tap('选择');
  await phone.tap('发短信');
  await phone.sees('您还没有选择任何客户');
  await phone.tap('全选');
  await phone.tap('发短信');
  await page.getByRole('textbox', { name: '内容' }).fill('新车到店 & 优惠');
  const messages = () =>
    north.company.tables.presell_visitors_back.filter((row) => row['back_way'] === '短信').length;
  north.faults.set({ kind: 'cut off', path: 'saveInterestedCustomer', times: 1 });
  await phone.tap('发送');
  // The numbers are joined by an encoded semicolon and space, %3B%20, and the encoded text begins
  // with %E6%96%B0, which is 新.
  await expect(page).toHaveTitle(/^sms:139\d+%3B%20.*body=%E6%96%B0/);
  await phone.sees('连接服务器出现问题');
  // Counted after the lost answer, so an equal number later means that the repetition added no
  // row.
  const counted = messages();
  // An empty title makes a second opening of the message app visible.
  await page.evaluate(() => (document.title = ''));
  // Only the recording is repeated. The message isn't sent to anybody twice.
  await phone.tap('发送');
  await expect(page.getByText('正在同步跟进信息...')).toHaveCount(0);
  await expect(page).toHaveTitle('');
  expect(messages()).toBe(counted);
  const [report] = north.requests.filter(({ path }) => path.includes('saveInterestedCustomer'));
  const { customers } = JSON.parse(report.params.get('jsonData')!);
  expect(customers).not.toContain('c1009');
  await phone.tap('关闭');
  // The first press only ends the selection of customers.
  await phone.pressBack();
  await phone.pressBack();
  await expect.poll(() => countOf(page, '超过3年')).toBeLessThan(forgotten);
});

test('a tap that comes before the answer takes effect once the answer is there', async ({
  phone,
  page,
  north,
}) => {
  await openHome(phone, north, '1001');
  // Answers take 2 seconds, so the taps below come before the list is there. The 、 between names
  // shows that 全选 was applied to the loaded customers.
  north.faults.set({ kind: 'slow', ms: 2000 });
  await phone.tap('我的客户');
  await phone.tap('选择');
  await phone.tap('全选');
  await phone.tap('发短信');
  await expect(page.locator('texting')).toContainText('、');
  await phone.tap('关闭');
  await expect(page.locator('texting')).toHaveCount(0);
  // The back key ends the selection of customers.
  await phone.pressBack();
  await page.locator('customer-card').first().click();
  await phone.tap('更多');
  await expect(page.getByRole('button', { name: '编辑详情' })).toBeVisible();
});

test('a manager sees everybody, or one colleague', async ({ phone, page, north }) => {
  await openHome(phone, north, '2001');
  await counter(page, '逾期未跟进客户').click();
  // Takes the latest request that carries jsonData. For 全部 no condition is sent, which reads as
  // undefined.
  const asked = () => {
    const { params } = north.requests.filter(({ params }) => params.has('jsonData')).at(-1)!;
    return JSON.parse(params.get('jsonData')!).condition;
  };
  await expect(page.getByText('维系人：王强').first()).toBeVisible();
  for (const [choice, condition] of [
    ['自己', { maintainer_id__like: 'u2001' }],
    ['全部', undefined],
  ] as const) {
    await page.locator('summary-list ion-buttons[slot=end] ion-button').click();
    await page.locator('ion-modal').getByRole('button', { name: choice }).click();
    await expect(page.locator('ion-modal')).toHaveCount(0);
    await expect.poll(asked).toEqual(condition);
  }

  await phone.pressBack();
  await phone.tap('我的客户');
  await phone.tap('高级');
  await phone.tap('维系人 全部');
  await phone.tap('销售一部');
  await page.locator('ion-modal').getByRole('button', { name: '王强' }).click();
  await phone.tap('查询');
  await expect
    .poll(() => north.requests.at(-1)!.params.get('filter'))
    .toContain('"maintainer_id__like":"u1001"');
});

test('checks are offered to whoever may do them', async ({ phone, page, north }) => {
  // The later spread wins: user number, password and extend come from 3001, the rest of the stored
  // login from 1001.
  const user = { ...storedLogin(north, '1001'), ...credentials(north, '3001') };
  await phone.remember({ 'Api:LoginUser': user });
  await phone.open('/#/customer-index');
  await expect(counter(page, '待检查新增客户')).toBeVisible();
  await expect(counter(page, '待检查的客户跟进')).toBeHidden();
});

function credentials(north: Parameters<typeof storedLogin>[0], userNo: string) {
  const { password, extend } = north.company.staff.find((member) => member.userNo === userNo)!;
  return { userNo, password, extend };
}

/**
 * The 0 is the duration, so the content jumps without animation. place is handed over as an
 * argument because the function runs in the browser and can't see the test's variables.
 */
const scroll = (page: Page, place: 'scrollToTop' | 'scrollToBottom') =>
  page
    .locator('page-customer-list ion-content')
    .evaluate((content: HTMLIonContentElement, place) => content[place](0), place);

/**
 * The full ending leaves out getMyCustomersByAllVisitResult, whose name begins the same way.
 */
const askedPages = ({ requests }: { requests: { path: string; params: URLSearchParams }[] }) =>
  requests
    .filter(({ path }) => path.endsWith('getMyCustomers.action'))
    .map(({ params }) => params.get('pageNo'));

test('a connection that drops while scrolling loses no page and repeats no row', async ({
  phone,
  page,
  north,
}) => {
  await openHome(phone, north, '1001');
  await phone.tap('我的客户');
  await page.getByRole('tab', { name: '全部' }).click();
  await expect(page.locator('customer-card').first()).toBeVisible();
  north.faults.set({ kind: 'cut off', path: 'getMyCustomers', times: 1 });
  await scroll(page, 'scrollToBottom');
  await phone.sees('连接服务器出现问题');
  // Leaving the bottom and coming back makes the list ask for the lost page again.
  await scroll(page, 'scrollToTop');
  await scroll(page, 'scrollToBottom');
  // Page 2 twice and no page 3: the lost page is repeated, not skipped. Page 1 is absent because
  // it came with another request.
  await expect.poll(() => askedPages(north)).toEqual(['2', '2']);
});

test('a group that failed loads when it is opened, even while another one is still loading', async ({
  phone,
  page,
  north,
}) => {
  await openHome(phone, north, '1001');
  // When this first request is lost, 全部 has to ask for its own page 1 on opening.
  north.faults.set({ kind: 'cut off', path: 'getMyCustomersByAllVisitResult', times: 1 });
  await phone.tap('我的客户');
  await phone.sees('连接服务器出现问题');
  await page.getByRole('tab', { name: '全部' }).click();
  await expect(page.locator('customer-card').first()).toBeVisible();

  // Page 2 of 全部 is held up for 20 seconds, so 意向 has to load while it is pending.
  north.faults.set({ kind: 'slow', ms: 20_000, path: 'getMyCustomers', times: 1 });
  await scroll(page, 'scrollToBottom');
  await expect.poll(() => askedPages(north)).toEqual(['1', '2']);
  await page.getByRole('tab', { name: '意向' }).click();
  await expect(page.locator('customer-card').first()).toBeVisible();
  await expect(async () => {
    await scroll(page, 'scrollToTop');
    await scroll(page, 'scrollToBottom');
    // The first pair belongs to 全部 and the second to 意向. Scrolling may be tried several times and
    // ask for more pages, so later entries are cut off.
    expect(askedPages(north).slice(0, 4)).toEqual(['1', '2', '1', '2']);
  }).toPass();
});

// A lack of permission is kept quiet, while another refusal is shown in the server's words.
for (const { msg, isTold } of [
  { msg: '您没有此权限', isTold: false },
  { msg: '系统繁忙', isTold: true },
]) {
  test(`a counter that is refused with ${msg} is ${isTold ? '' : 'not '}told`, async ({
    phone,
    page,
    north,
  }) => {
    await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
    north.faults.set({ kind: 'refusal', msg, path: 'visitSummary' });
    await phone.open('/#/customer-index');
    const answer = page.waitForResponse((response) => response.url().includes('visitSummary'));
    await answer;
    // Where no message is expected, the answer view must go first, as a count of 0 would also hold
    // before the answer is handled.
    if (isTold) await phone.sees(msg);
    else await expect(page.locator('answer-view')).toHaveCount(0);
    await expect(phone.message(msg)).toHaveCount(isTold ? 1 : 0);
  });
}
