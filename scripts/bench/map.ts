// Part of `npm run bench`: the customer map compared with its chart alone, and a county with thousands of customers.
import { seedCustomers } from '../../server/seed/sales';
import { close, north, openPage, report } from './gallery';

const runs = 5;
const customerCount = 3000;

/** Milliseconds from the tap until the coloured regions are drawn. Their code is only loaded then. */
async function timeOfMap(name: string): Promise<number> {
  const { page } = await openPage('#/gallery');
  await page.getByRole('button', { name: '页面', exact: true }).click();
  // The phone answers at once that it can't find its position.
  await page.evaluate(`window.BMap = {
    version: 'none',
    Geolocation: class { getCurrentPosition(callback) { callback(); } getStatus() { return 2; } },
  }`);
  const time = await page.getByRole('button', { name, exact: true }).evaluate(async (button: HTMLElement) => {
    const tap = performance.now();
    button.click();
    while (
      !document
        .querySelector('app-map-page chart-view, page-customer-map chart-view')
        ?.textContent?.includes(' : ')
    ) {
      await new Promise(requestAnimationFrame);
    }
    return performance.now() - tap;
  });
  await page.close();
  return time;
}

/** The longest frame from the tap on a county until long after its markers are drawn. */
async function longestFrame(): Promise<number> {
  const { page } = await openPage('#/gallery');
  await page.getByRole('button', { name: '页面', exact: true }).click();
  await page.getByRole('button', { name: '客户地图', exact: true }).click();
  await page.locator('chart-view text', { hasText: '徐州市 : ' }).click();
  const county = page.getByRole('button', { name: /^铜山区/ });
  const longest = await county.evaluate(async (button: HTMLElement) => {
    button.click();
    let longest = 0;
    const start = await new Promise<number>(requestAnimationFrame);
    for (let last = start; last < start + 5000;) {
      const now = await new Promise<number>(requestAnimationFrame);
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  });
  await page.close();
  return longest;
}

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)];

const [chart, map]: number[][] = [[], []];
for (let run = 0; run < runs; run++) {
  chart.push(await timeOfMap('地图'));
  map.push(await timeOfMap('客户地图'));
}
report(
  'Customer map, ms until coloured',
  median(map).toFixed(),
  `its chart alone ${median(chart).toFixed()}`,
  `ratio ${(median(map) / median(chart)).toFixed(2)}`,
);

// More customers are needed than are counted, since some belong to colleagues or have no place.
seedCustomers(north.company, 2.3 * customerCount, [['江苏省', '徐州市', '铜山区', 117.17, 34.18]]);
const frames: number[] = [];
for (let run = 0; run < runs; run++) frames.push(await longestFrame());
report(`County with ${customerCount} customers`, `longest frame ${median(frames).toFixed()} ms`);
await close();
