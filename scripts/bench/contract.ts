// Part of `npm run bench`: a contract about five times thirty vehicles, changed on a slow phone.
import type { Locator } from '@playwright/test';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { close, longestFrameAfter, north, openPage, report, slowNetworkDown, timeOfRequest } from './gallery';

const runs = 5;
/**
 * Sorts a copy and takes the middle: of five values the third, so one stray run doesn't move the
 * result.
 */
const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)];

const contractNo = 'HT19000';
const { vehicle_sale_contract_detail_groups: groups, vehicle_sale_contract_detail: vehicles } =
  north.company.tables;
const group = groups.find((row) => row['contract_no'] === contractNo)!;
const vehicle = vehicles.find((row) => row['contract_no'] === contractNo)!;
group['vehicle_quantity'] = 30;
// Makes five groups of thirty vehicles. The first group exists already and its vehicle counts as
// place 0, so only 29 are added there; the other four are copies with ids of their own and get all
// 30. Number and id of the vehicle are emptied, so that no copy claims the same one.
for (let index = 0; index < 5; index++) {
  const group_id = index ? `many-${index}` : group['group_id'];
  if (index) groups.push({ ...group, group_id });
  for (let place = index ? 0 : 1; place < 30; place++) {
    const contract_detail_id = `many-${index}-${place}`;
    vehicles.push({ ...vehicle, group_id, contract_detail_id, vehicle_vin: '', vehicle_id: '' });
  }
}

/** The longest frame while a text is typed and its field is left. */
function longestFrameWhileTyping(field: Locator, text: string): Promise<number> {
  // Runs inside the page, so that no messages to the browser fall between frames. A character
  // comes every sixth frame: 386000 is typed at frames 0 to 30, the field is left at frame 36, and
  // 30 frames are watched from then on.
  return field.evaluate(async (field: HTMLInputElement, text) => {
    let longest = 0;
    let last = await new Promise<number>(requestAnimationFrame);
    for (let frame = 0; frame < text.length * 6 + 30; frame++) {
      if (frame % 6 === 0 && frame / 6 < text.length) {
        field.value = text.slice(0, frame / 6 + 1);
        // Setting `value` from code fires no event, so the form would not notice the text without
        // this one.
        field.dispatchEvent(new Event('input', { bubbles: true }));
      } else if (frame === text.length * 6) {
        field.blur();
      }
      const now = await new Promise<number>(requestAnimationFrame);
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  }, text);
}

{
  const { page, session } = await openPage('#/contract-list');
  await slowNetworkDown(session);
  const row = page.locator('contract-list-item', { hasText: contractNo });
  const [openings, requests]: [number[], number[]] = [[], []];
  // The first run is left out of the result, since it also loads code.
  for (let run = 0; run <= runs; run++) {
    openings.push(
      await row.evaluate(async (row: HTMLElement) => {
        // The clock runs in the page from the click to the first frame that has the summary, so it
        // leaves out the time Playwright needs to find and reach the row.
        const start = performance.now();
        row.click();
        while (!document.querySelector('contract-summary')) await new Promise(requestAnimationFrame);
        return performance.now() - start;
      }),
    );
    await page.waitForTimeout(1000);
    await page.getByRole('button', { name: '返回' }).last().click();
    // If the old page were still there, the next run would find its summary at once and measure
    // almost nothing.
    await page.locator('page-contract-detail').waitFor({ state: 'detached' });
    requests.push(
      await timeOfRequest(page, ApiEndpoints.Contract.ContractDetail, `contractNo=${contractNo}`),
    );
  }
  const [opening, request] = [median(openings.slice(1)), median(requests.slice(1))];
  report(
    'A contract about 150 vehicles, ms',
    opening.toFixed(),
    `its request ${request.toFixed()}`,
    `ratio ${(opening / request).toFixed(2)}`,
  );
  await page.close();
}

{
  const { page } = await openPage('#/contract-list');
  await page.locator('contract-list-item', { hasText: contractNo }).click();
  await page.getByRole('button', { name: '更多' }).click();
  await page.getByRole('button', { name: '修改合同' }).click();
  await page.getByRole('button', { name: '车型信息' }).click();
  const [prices, days]: [number[], number[]] = [[], []];
  for (let run = 0; run < runs; run++) {
    const price = page.getByRole('textbox', { name: '单车售价' });
    await price.click();
    await page.waitForTimeout(500);
    // The price differs in each run, from 386000 to 386004, so that each one is a real change.
    prices.push(await longestFrameWhileTyping(price, String(386_000 + run)));
    await page.locator('form-panel').getByRole('button', { name: '计划交付' }).click();
    // Lets the date panel finish opening, so that its frames don't count as those after the
    // choice.
    await page.waitForTimeout(1000);
    days.push(await longestFrameAfter(page.getByRole('button', { name: '完成' })));
  }
  report('Longest frame while typing its price, ms', median(prices).toFixed());
  report('Longest frame after choosing its date, ms', median(days).toFixed());
}
await close();
