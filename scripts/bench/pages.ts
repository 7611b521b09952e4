// Part of `npm run bench`: how long pages take to open, compared with an empty one on the same stack.
import type { ElementHandle } from '@playwright/test';
import { close, openPage, report, workOf } from './gallery';

const runs = 15;

/** The pages by their names in the gallery, each with the first content that it draws. */
const firstContents: Record<string, string> = {
  空白页: 'app-empty-page ion-content',
  客户管理: 'page-customer-index .grid button',
  系统设置: 'page-setting-system ion-item',
  关于: 'page-setting-about ion-item',
  我的客户: 'page-customer-list customer-card',
  公海客户: 'page-customer-public customer-item',
  我的日程: 'page-customer-clue-back-list customer-clue-back-item',
};

interface Opening {
  /** Milliseconds from the tap until the page has slid in and its first content is drawn. */
  time: number;
  /** Milliseconds that the page itself worked meanwhile. */
  work: number;
}

const { page, session } = await openPage('#/gallery');
await page.getByRole('button', { name: '页面', exact: true }).click();

async function open(name: string): Promise<Opening> {
  const content = firstContents[name];
  const button = await page.getByRole('button', { name, exact: true }).elementHandle();
  const before = await workOf(session);
  const time = await (button as ElementHandle<HTMLElement>).evaluate(async (button, content) => {
    const entered = new Promise((resolve) =>
      addEventListener('ionNavDidChange', resolve, { capture: true, once: true }),
    );
    const tap = performance.now();
    button.click();
    await entered;
    while (!document.querySelector(content)) await new Promise((resolve) => setTimeout(resolve, 5));
    await new Promise(requestAnimationFrame);
    await new Promise((resolve) => setTimeout(resolve));
    return performance.now() - tap;
  }, content);
  const work = (await workOf(session)) - before;
  await page.waitForTimeout(300);
  await page.getByRole('button', { name: '返回' }).last().click();
  await page.locator(content).first().waitFor({ state: 'detached' });
  return { time, work };
}

/** Other work of the machine only makes a run slower, so the faster runs are nearer to the truth. */
function lowerQuartile(values: number[]): number {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 4)];
}

const names = Object.keys(firstContents);
const openings: Record<string, Opening[]> = Object.fromEntries(names.map((name) => [name, []]));
for (let run = 0; run < runs; run++) {
  // Pages take turns, so that a machine that slows down slows all of them.
  for (const name of names) openings[name].push(await open(name));
}
const [empty, ...others] = names.map((name) => ({
  name,
  time: lowerQuartile(openings[name].map(({ time }) => time)),
  work: lowerQuartile(openings[name].map(({ work }) => work)),
}));
report('Opening a page, ms', `empty page ${empty.time.toFixed()}`, `work ${empty.work.toFixed()}`);
for (const { name, time, work } of others) {
  report(`  ${name}`, time.toFixed(), `ratio ${(time / empty.time).toFixed(2)}`, `work ${work.toFixed()}`);
}
await close();
