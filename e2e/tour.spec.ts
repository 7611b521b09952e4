import { AxeBuilder } from '@axe-core/playwright';
import { pageRegistry, type PageEntry } from '../src/core/navigation/page-registry';
import { expect, storedLogin, test } from './phone';

const built = (Object.values(pageRegistry) as PageEntry[]).filter(({ load }) => load);

/** What reaches beyond the screen's edge, unless a box around it scrolls or cuts it. */
function findWide(): string[] {
  const isHeld = (element: Element | null): boolean =>
    !!element && (getComputedStyle(element).overflowX !== 'visible' || isHeld(element.parentElement));
  return [...document.querySelectorAll('ion-app *')]
    .filter((element) => element.getBoundingClientRect().right > innerWidth + 1)
    .filter((element) => !isHeld(element.parentElement))
    .map((element) => `${element.localName}.${element.className}: ${element.textContent?.slice(0, 20)}`);
}

for (const { segment } of built) {
  test(`${segment} fits every screen and can be read by everybody`, async ({ phone, page, north }) => {
    await phone.remember({
      'Api:LoginUser': storedLogin(north, '2001'),
      'Auth:currentCompany': north.company.record,
      'Company:companies': [north.company.record],
    });
    for (const width of [390, 320]) {
      await page.setViewportSize({ width, height: width === 320 ? 568 : 844 });
      await phone.open(`/#/${segment}`);
      await page.waitForLoadState('networkidle');
      expect(await page.evaluate(findWide)).toEqual([]);
    }
    const { violations } = await new AxeBuilder({ page })
      .withTags(['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'])
      // An application offers no zooming.
      .disableRules('meta-viewport')
      .analyze();
    expect(violations.map(({ id, nodes }) => [id, nodes.map(({ html }) => html.slice(0, 200))])).toEqual([]);
  });
}
