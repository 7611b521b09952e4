/*
 * Checks what the phone's back key does with pages, menus, questions, loading indicators and
 * things that are still opening. One press takes away one layer, the uppermost, and with none left
 * the application asks for a second press before it ends. The tests run on the real tabs and on a
 * gallery page that offers such layers at a tap.
 */
import { expect, storedLogin, test } from './phone';

test.beforeEach(async ({ phone, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '2001') });
});

test('the back key closes what lies on top, then asks before it leaves', async ({ phone, page }) => {
  await phone.open();
  await page.getByRole('tab', { name: '我的' }).click();
  await phone.tap('系统设置');
  await expect(phone.title('系统设置')).toBeVisible();
  await phone.pressBack();
  await expect(phone.title('系统设置')).toBeHidden();

  await phone.tap('新建');
  await expect(page.getByText('新建合同')).toBeVisible();
  await expect(page.getByRole('button', { name: '新建', exact: true })).toBeHidden();
  await phone.pressBack();
  await expect(page.getByText('新建合同')).toBeHidden();
  await expect(page.getByRole('button', { name: '新建', exact: true })).toBeVisible();

  await phone.pressBack();
  await phone.sees('再按一次退出应用');
  await expect(phone.title('我的')).toBeVisible();
});

test('a loading indicator gives way to the back key', async ({ phone, page, north }) => {
  await phone.open('/#/gallery');
  // With three seconds of delay the indicator is still up when the key is pressed.
  north.faults.set({ kind: 'slow', ms: 3000 });
  await phone.tap('请求');
  await expect(page.getByText('请稍候...')).toBeVisible();
  await phone.pressBack();
  await expect(page.getByText('请稍候...')).toBeHidden();
  await expect(phone.title('组件')).toBeVisible();
});

test('the back key closes a page’s question before it leaves the page', async ({ phone, page }) => {
  await phone.open('/#/gallery');
  await phone.tap('填写');
  await expect(phone.title('未保存的表单')).toBeVisible();
  await phone.fill('客户名称', '张三');
  // The first press raises the question and the second one closes just the question, so the form
  // stays until 放弃 is chosen.
  await phone.pressBack();
  await expect(page.getByText('放弃已填写的内容？')).toBeVisible();
  await phone.pressBack();
  await expect(page.getByText('放弃已填写的内容？')).toBeHidden();
  await phone.tap('返回');
  await phone.tap('放弃');
  await expect(phone.title('未保存的表单')).toBeHidden();
});

test('the back key closes what is still opening, and not the page beneath', async ({ phone, page }) => {
  // Click and key press happen in one call inside the page. Two separate Playwright steps would
  // give the animation time to finish, and the case under test would be gone.
  const tapAndPress = (name: string) =>
    page.getByRole('button', { name, exact: true }).evaluate((button: HTMLElement) => {
      button.click();
      document.dispatchEvent(new Event('backbutton'));
    });
  await phone.open('/#/tab-me');
  await tapAndPress('系统设置');
  await expect(phone.title('系统设置')).toHaveCount(0);
  await expect(phone.title('我的')).toBeVisible();
  // The press was spent on the opening page, so it must not count as the first of the two that
  // leave the application.
  await expect(phone.message('再按一次退出应用')).toHaveCount(0);

  await phone.open('/#/gallery');
  await tapAndPress('车辆品系');
  await expect(page.getByLabel('选择结果')).toHaveText('没有改变');
  await expect(phone.title('组件')).toBeVisible();
});
