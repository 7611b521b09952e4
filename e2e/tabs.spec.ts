/*
 * Records the view events that the tab pages receive and checks their order while the user changes
 * tabs, opens another page and comes back. The recorder is installed before the application
 * starts, and `expectHeard` polls the end of its list, since the events may arrive some time after
 * a tap.
 */
import { expect, storedLogin, test } from './phone';

test('tabs learn when they are shown and when the shell is entered again', async ({ phone, page, north }) => {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
  await page.addInitScript(() => {
    const heard: string[] = Object.assign(window, { heard: [] as string[] }).heard;
    for (const event of ['ionViewDidEnter', 'ionViewDidLeave', 'tabViewDidEnter']) {
      // Capturing at the document catches these events before they reach their page, even if they
      // don't bubble.
      document.addEventListener(
        event,
        ({ target }) => {
          const name = (target as Element).localName;
          if (name.startsWith('page-tab-')) heard.push(`${name} ${event}`);
        },
        { capture: true },
      );
    }
  });
  /** Expects these to be the last events. */
  const expectHeard = (...events: string[]) =>
    expect
      .poll(() =>
        page.evaluate(
          (count) => (window as unknown as { heard: string[] }).heard.slice(-count),
          events.length,
        ),
      )
      .toEqual(events);

  await phone.open();
  await expectHeard('page-tab-work ionViewDidEnter');
  await page.getByRole('tab', { name: '我的' }).click();
  await expectHeard('page-tab-work ionViewDidLeave', 'page-tab-me ionViewDidEnter');
  await page.getByRole('tab', { name: '工作' }).click();
  await expectHeard('page-tab-me ionViewDidLeave', 'page-tab-work ionViewDidEnter');

  await page.getByRole('tab', { name: '我的' }).click();
  await phone.tap('系统设置');
  await expect(phone.title('系统设置')).toBeVisible();
  await phone.tap('返回');
  // Coming back tells both tabs, the hidden one too.
  await expectHeard('page-tab-work tabViewDidEnter', 'page-tab-me tabViewDidEnter');
});
