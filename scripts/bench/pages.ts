// Part of `npm run bench`: what opening a page costs beside an empty one on the same stack.
import type { CDPSession, ElementHandle, Page } from '@playwright/test';
import { close, openPage, report, workOf } from './gallery';

const runs = 31;

/** The pages by their names in the gallery, and what stands first on each. */
const firstContents: Record<string, string> = {
  空白页: 'app-empty-page ion-content',
  客户管理: 'page-customer-index .grid button',
  系统设置: 'page-setting-system ion-item',
  关于: 'page-setting-about ion-item',
  我的客户: 'page-customer-list customer-card',
  公海客户: 'page-customer-public customer-item',
  我的日程: 'page-customer-clue-back-list customer-clue-back-item',
};

/** Milliseconds of work from the tap until the page has entered and its first content is drawn. */
async function costOfOpening(page: Page, session: CDPSession, name: string): Promise<number> {
  const content = firstContents[name];
  const button = await page.getByRole('button', { name, exact: true }).elementHandle();
  const before = await workOf(session);
  await (button as ElementHandle<HTMLElement>).evaluate(async (button, content) => {
    const entered = new Promise((resolve) =>
      addEventListener('ionNavDidChange', resolve, { capture: true, once: true }),
    );
    button.click();
    await entered;
    while (!document.querySelector(content)) await new Promise((resolve) => setTimeout(resolve, 5));
    await new Promise(requestAnimationFrame);
    await new Promise((resolve) => setTimeout(resolve));
  }, content);
  const cost = (await workOf(session)) - before;
  await page.waitForTimeout(300);
  await page.getByRole('button', { name: '返回' }).click();
  await page.locator(content).first().waitFor({ state: 'detached' });
  return cost;
}

/** Whatever else the machine does only adds to the work: the better runs tell the truth. */
function lowerQuartile(values: number[]): number {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 4)];
}

// Without the slide, which takes the same time with every page, and not slowed, since slowing counts as work, unevenly.
const { page, session } = await openPage('?ionic:animated=false#/gallery', 1);
await page.getByRole('button', { name: '页面', exact: true }).click();
const names = Object.keys(firstContents);
const costs: Record<string, number[]> = Object.fromEntries(names.map((name) => [name, []]));
for (let run = 0; run < runs; run++) {
  // In turns, so that a machine that slows down slows all of them.
  for (const name of names) costs[name].push(await costOfOpening(page, session, name));
}
const [empty, ...others] = names.map((name) => ({ name, cost: lowerQuartile(costs[name]) }));
report('Opening a page, ms of work without the slide', `empty page ${empty.cost.toFixed(1)}`);
for (const { name, cost } of others) {
  report(`  ${name}`, cost.toFixed(1), `ratio ${(cost / empty.cost).toFixed(2)}`);
}
await close();
