// Part of `npm run bench`: a document of 500 parts, counted on a slow phone.
import type { Locator } from '@playwright/test';
import { close, longestFrameAfter, north, openPage, report } from './gallery';

const runs = 8;
/** Other work of the machine only makes a run slower, so the faster runs are nearer to the truth. */
const lowerQuartile = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 4)];

const document = north.company.stockTakings.find(({ lines }) => lines.length > 200)!;
document.lines = Array.from({ length: 500 }, (_, index) => ({
  ...document.lines[index % document.lines.length],
  pcsDetailId: `many-${index}`,
  ...(index % 2 && { checkStatus: 1, quantityFact: 0, checkTime: document.createTime }),
}));

const { page } = await openPage('#/part-check-stock-list', { userNo: '4009' });
await page.locator('part-check-stock-item', { hasText: document.documentNo }).click();
await page.getByRole('button', { name: '盘点', exact: true }).click();
const screen = page.locator('page-part-check-stock-operation');
const lines = screen.locator('part-check-stock-detail-item');
await lines.first().waitFor();
await page.waitForTimeout(1000);

async function measure(name: string, button: (run: number) => Promise<Locator>): Promise<void> {
  const frames: number[] = [];
  // The callback does its preparation first and returns the button, so opening a menu or filling a
  // field comes before the measured tap.
  for (let run = 0; run < runs; run++) frames.push(await longestFrameAfter(await button(run)));
  report(`Longest frame while ${name} one of 500 parts, ms`, lowerQuartile(frames).toFixed());
}

await measure('filtering for', async (run) => {
  // The menu button bears the current filter's name, so the runs alternate: run 0 goes to 全部, run
  // 1 back to 只看未盘.
  const [menu, option] = run % 2 ? ['全部', '只看未盘'] : ['只看未盘', '全部'];
  await screen.getByRole('button', { name: menu, exact: true }).click();
  await page.waitForTimeout(500);
  return screen.getByRole('listitem').getByRole('button', { name: option, exact: true });
});
// Takes another line in each run and leaves one selected, which the next measurement needs.
await measure('selecting', async (run) => lines.nth(run + 1).locator('div'));
await measure('confirming', async () => {
  const stock = await screen.locator('.selected').getByText('库存数').textContent();
  await screen.getByRole('textbox', { name: '盘点数' }).fill(stock!.replace(/\D/g, ''));
  return screen.getByRole('button', { name: '确认' });
});
await close();
