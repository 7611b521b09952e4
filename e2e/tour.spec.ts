import { AxeBuilder } from '@axe-core/playwright';
import { pageRegistry, type PageName } from '../src/core/navigation/page-registry';
import { expect, storedLogin, test } from './phone';

const all = Object.keys(pageRegistry) as PageName[];

/** Finds elements that reach beyond the edge of the screen, unless an element around them scrolls or cuts them off. */
function findWide(): string[] {
  const isHeld = (element: Element | null): boolean =>
    !!element && (getComputedStyle(element).overflowX !== 'visible' || isHeld(element.parentElement));
  return [...document.querySelectorAll('ion-app *')]
    .filter((element) => element.getBoundingClientRect().right > innerWidth + 1)
    .filter((element) => !isHeld(element.parentElement))
    .map((element) => `${element.localName}.${element.className}: ${element.textContent?.slice(0, 20)}`);
}

/** The number of pages in one test. Starting the application for each page would take too long. */
const pagesOfOnePhone = 10;

for (let first = 0; first < all.length; first += pagesOfOnePhone) {
  const names = all.slice(first, first + pagesOfOnePhone);
  test(`from ${names[0]} to ${names.at(-1)}, pages fit every screen and can be read by everybody`, async ({
    phone,
    page,
    north,
  }) => {
    await phone.remember({
      'Api:LoginUser': storedLogin(north, '2001'),
      'Auth:currentCompany': north.company.record,
      'Company:companies': [north.company.record],
    });
    await phone.open('/');
    await expect(page.getByRole('tab', { name: '工作' })).toBeVisible();
    for (const name of names) {
      await phone.show(name);
      for (const width of [390, 320]) {
        await page.setViewportSize({ width, height: width === 320 ? 568 : 844 });
        await expect(
          page.locator('.loading-cover, answer-view [role=status]').filter({ visible: true }),
        ).toHaveCount(0);
        expect.soft(await page.evaluate(findWide), name).toEqual([]);
      }
      const { violations } = await new AxeBuilder({ page })
        .withTags(['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'])
        // The application turns zooming off on purpose.
        .disableRules('meta-viewport')
        // The pages have no frames, so the simpler mode is enough.
        .setLegacyMode()
        .analyze();
      const found = violations.map(({ id, nodes }) => [id, nodes.map(({ html }) => html.slice(0, 200))]);
      expect.soft(found, name).toEqual([]);
    }
  });
}
