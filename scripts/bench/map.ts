// Part of `npm run bench`: the customer map beside its chart alone.
import { close, openPage, report } from './gallery';

const runs = 5;

/** Milliseconds from the tap until the coloured regions stand. The code for them comes only now. */
async function timeOfMap(name: string): Promise<number> {
  const { page } = await openPage('#/gallery');
  await page.getByRole('button', { name: '页面', exact: true }).click();
  // A phone that says at once that it can't tell where it is.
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
await close();
