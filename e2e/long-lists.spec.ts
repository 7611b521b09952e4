/*
 * Checks that long lists keep their place while they grow and return to the top for a search.
 * `inView` records text and position of the visible rows, and `scroll` moves the list; the tests
 * compare what is in view before and after a change.
 */
import type { Page } from '@playwright/test';
import { expect, storedLogin, test } from './phone';

/** The rows below the header, and where they stand. */
const inView = (page: Page, rows: string) =>
  page
    .locator(rows)
    .evaluateAll((elements) =>
      elements
        .map((element) => ({ text: element.textContent, top: element.getBoundingClientRect().top }))
        .filter(({ top }) => top > 180 && top < innerHeight),
    );

/**
 * The duration 0 makes it a jump without animation. The promise is dropped, so callers have to
 * wait for the drawing themselves.
 */
const scroll = (page: Page, distance: number) =>
  page.locator('list-content ion-content').evaluate((content: HTMLIonContentElement, distance) => {
    void content.scrollByPoint(0, distance, 0);
  }, distance);

for (const { title, address, row, path } of [
  { title: '我的客户', address: '/#/customer-list', row: '.customer', path: 'getMyCustomers.action' },
  {
    title: '我的日程',
    address: '/#/customer-clue-back-list',
    row: 'customer-clue-back-item',
    path: 'getMyCalendar',
  },
]) {
  test(`${title}: a further page that is sorted in moves nothing in view`, async ({ phone, page, north }) => {
    await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
    await phone.open(address);
    await page.locator(row).first().waitFor();
    const chunks = await page.locator('row-chunk').count();
    // Set after the first rows are there, so that the next page arrives only after the rows in
    // view have been measured.
    north.faults.set({ kind: 'slow', ms: 1500, path });
    // To the end, and a little back: rows of several levels, or days, are in view.
    await scroll(page, 1e6);
    await scroll(page, -300);
    await page.waitForTimeout(300);
    const before = await inView(page, row);
    // Two empty lists would be equal as well and prove nothing.
    expect(before.length).toBeGreaterThan(4);
    await expect.poll(() => page.locator('row-chunk').count()).toBeGreaterThan(chunks);
    // Texts and order must match exactly. The precision -1 allows a shift of less than 5 pixels.
    expect(await inView(page, row)).toEqual(
      before.map(({ text, top }) => ({ text, top: expect.closeTo(top, -1) })),
    );
  });
}

test('a search begun further down shows the first who are found', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await phone.open('/#/tab-contacts');
  await phone.chooseFromMenu('总部展厅', '全部站点');
  const people = page.locator('[pick-row]');
  await people.first().waitFor();
  await scroll(page, 3000);
  // Playwright also calls a row visible when it is scrolled out of view, so this passes only once
  // the row is no longer rendered.
  await expect(page.getByRole('button', { name: '王强' })).toBeHidden();
  await page.getByRole('searchbox').fill('00');
  await expect(people.first()).toBeInViewport();
  await expect(people.first()).toHaveText(/王强/);
});
