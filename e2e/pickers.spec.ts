/*
 * Opens pickers from the gallery page as user 2001 of the north dealership, taps answers and
 * compares the text labelled 选择结果 with what should come back. A table drives one test per picker,
 * whose answers run one after another in the same page, so a picker must also open again after
 * closing. The remaining tests cover closing during the opening, the requests of the lead search,
 * and the map.
 */
import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
  await phone.open('/#/gallery');
});

const unchanged = '没有改变';

// The outer key is the exact name of a button, the inner key the text to tap in the picker. A
// string must equal the whole result, while a pattern such as /"self_id":"12"/ may match a part of
// it.
for (const [picker, answers] of Object.entries({
  签约客户: {
    徐州永福物流有限公司: /"object_no":"KH10021"/,
    添加新客户: `${unchanged} 新客户`,
    关闭: unchanged,
  },
  线索客户: { 'SY-3310430': /"visitor_no":"x1001"/, 清除: '{}' },
  介绍人: { 未填写手机号码: /"object_id":"c1002"/, 取消选择: '0' },
  查询客户: { 全部客户: '"全部客户"' },
  往来对象: { 中国工商银行徐州铜山支行: /"account_no":"62220100000000"/, 关闭: unchanged },
  客户群: { 徐州煤炭运输群: /"customer_group_id":"q2"/, 清除: /"customer_group_id":""/ },
  车辆品系: { '4×2 牵引车': '"4×2 牵引车"', 关闭: unchanged },
  合同车型: { 'YH-4250500': /"self_id":"12"/, 关闭: unchanged },
  多个车型: { 确定: '["YH-4250560"]', 关闭: unchanged },
  保险公司: { 人保财险徐州分公司: /"object_id":"i101"/, 关闭: unchanged },
  维系人: { 自己: '{"isAll":false}', 全部: '{"isAll":true}' },
  销售员: { 王强: /"user_id":"u1001"/ },
  颜色: { 中国红: '"中国红"', 清除: '""', 关闭: '"白色"' },
})) {
  test(`what the picker ${picker} gives`, async ({ phone, page }) => {
    const result = page.getByLabel('选择结果');
    const opener = page.getByRole('button', { name: picker, exact: true });
    for (const [tapped, expected] of Object.entries(answers)) {
      await opener.click();
      await page.locator('ion-modal').getByText(tapped).first().click();
      await expect(result).toHaveText(expected);
      await expect(page.locator('ion-modal')).toHaveCount(0);
    }
    // Leaving by the back button counts as no choice, even where 关闭 has an answer of its own: 颜色
    // gives "白色" for 关闭, but 没有改变 here.
    await opener.click();
    await expect(page.locator('ion-modal').getByRole('button', { name: '关闭' })).toBeVisible();
    await expect(page.getByText('请稍候...')).toBeHidden();
    await phone.pressBack();
    await expect(result).toHaveText(unchanged);
    await expect(opener).toBeFocused();
  });
}

test('a picker that is closed while it still opens gives its answer, and opens again', async ({ page }) => {
  const result = page.getByLabel('选择结果');
  // The first time, the picker's code is loaded, too.
  for (let time = 0; time < 5; time++) {
    await page.getByRole('button', { name: '颜色', exact: true }).click();
    // The click happens inside the page, since Playwright's own click would wait until the button
    // stands still, and the phone's handler until the picker has opened.
    await page.evaluate(async () => {
      const findButton = () =>
        [...document.querySelectorAll<HTMLElement>('ion-modal ion-button')].find(
          ({ textContent }) => textContent?.trim() === '关闭',
        );
      // The timeout lets the page go on drawing between two looks. A loop without a pause would
      // block it, and the button could not appear.
      while (!findButton()) await new Promise((resolve) => setTimeout(resolve));
      findButton()!.click();
    });
    await expect(page.locator('ion-modal')).toHaveCount(0);
    await expect(result).toHaveText('"白色"');
  }
});

test('the server proposes leads only until something is asked for', async ({ phone, page, north }) => {
  await phone.tap('线索客户');
  const search = page.getByRole('searchbox');
  await search.fill('建国');
  await search.press('Enter');
  await expect(page.getByText('陈志强')).toBeHidden();
  const asked = north.requests.filter(({ path }) => path.includes('getClueCustomers'));
  // The whole list is compared: one request for the opening and one for the search. A further
  // request would fail the test.
  expect(asked.map(({ params }) => [params.get('queryDefault'), params.get('keyword')])).toEqual([
    ['true', ''],
    ['false', '建国'],
  ]);
});

test('a place is found, moved and confirmed', async ({ phone, page, standIn }) => {
  const result = page.getByLabel('选择结果');
  await phone.tap('地点');
  await page.locator('map-view canvas').waitFor();
  // The given point is in the middle of a town, where streets have names.
  await phone.tap('确定');
  await expect(result).toContainText('["江苏省","徐州市","泉山区","人民路');

  await phone.tap('地点');
  await page.getByRole('searchbox').click();
  await page.getByRole('searchbox').pressSequentially('梁山');
  await page.getByRole('button', { name: '山东省济宁市梁山县' }).click();
  // The drag starts in the middle of the map, where hover puts the mouse, and goes to the corner
  // of the window in 5 moves, so the confirmed point isn't the suggested one.
  await page.locator('map-view canvas').hover();
  await page.mouse.down();
  await page.mouse.move(0, 0, { steps: 5 });
  await page.mouse.up();
  await phone.tap('确定');
  await expect(result).toContainText('["山东省","济宁市","梁山县","人民路');

  // The user can confirm a suggestion before the map has moved there.
  await phone.tap('地点');
  await page.getByRole('searchbox').pressSequentially('梁山');
  const suggestion = page.getByRole('button', { name: '山东省济宁市梁山县' });
  await suggestion.waitFor();
  // Set after the suggestion has appeared, so that finding it isn't slowed down.
  standIn.gateway.faults.set({ kind: 'slow', ms: 1000, path: 'search' });
  await suggestion.click();
  await phone.tap('确定');
  await expect(result).toContainText('["山东省","济宁市","梁山县"');

  await phone.tap('当前位置');
  // Waiting for the text to appear keeps the next check from passing before the positioning has
  // begun.
  await page.getByText('正在定位...').waitFor();
  await expect(page.getByText('正在定位...')).toBeHidden();
  await phone.tap('确定');
  await page.getByRole('button', { name: '手动填写' }).click();
  await page.getByPlaceholder('详细地址').fill('物流园东门');
  await page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
  await expect(result).toContainText('["江苏省","徐州市","泉山区","物流园东门"');

  await phone.tap('地点');
  await phone.tap('清除');
  await expect(result).toHaveText('[]');
});
