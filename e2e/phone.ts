import { readFileSync } from 'node:fs';
import { expect, test as base, type Page } from '@playwright/test';
import type { LoginUser } from '../src/domain/account/login-user';
import type { Dealership } from '../server/dealership/dealership';
import { servePages } from '../scripts/serve';
import type { PageName } from '../src/core/navigation/page-registry';
import { addSale } from '../server/seed/sale';
import { freePorts, startStandIn, type StandIn } from '../server/stand-in';

declare global {
  interface Window {
    /** The messages shown since the last tap, or since the last one that `sees` has found. */
    messages: string[];
    ng: { getComponent(element: Element): { pages: { setRoot(page: PageName): Promise<void> } } };
  }
}

/** The id by which the servers know the test's phone. */
export const mobileKey = 'h5-test';

const moving = (page: Page) => page.locator('html:is([data-tapped], :has(body[aria-busy=true]))');

/** A phone with the application, with the actions of its user. */
export class Phone {
  constructor(readonly page: Page) {}

  async open(address = '/'): Promise<void> {
    const response = await this.page.goto(address.replace('/', '/?ionic:animated=false'));
    // If only the part after "#" changes, the browser doesn't load the application again.
    if (!response) await this.page.reload();
  }

  /** Shows a page alone, without restarting the application. */
  async show(name: PageName): Promise<void> {
    await this.page.evaluate(
      // Only development builds have `window.ng`.
      (name) => window.ng.getComponent(document.querySelector('app-root')!).pages.setRoot(name),
      name,
    );
  }

  /** From now on, steps and checks don't wait until pages and dialogs have opened or closed. */
  async hurry(): Promise<void> {
    await this.page.removeLocatorHandler(moving(this.page));
  }

  async pressBack(): Promise<void> {
    await this.page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  }

  /** The title of the page on top. Pages beneath it are hidden. */
  title(text: string) {
    return this.page.locator('ion-title:visible', { hasText: text });
  }

  message(text: string) {
    return this.page.locator('.toast', { hasText: text });
  }

  /**
   * Waits for a message, or finds it among those since the last tap. Some are visible for only a second, and a check of
   * the page might miss them.
   */
  async sees(text: string): Promise<void> {
    await this.page.waitForFunction((text) => {
      const place = window.messages.findIndex((message) => message.includes(text));
      return place >= 0 && window.messages.splice(0, place + 1);
    }, text);
  }

  async fill(label: string, text: string): Promise<void> {
    await this.page.getByRole('textbox', { name: label }).fill(text);
  }

  async tap(name: string): Promise<void> {
    await this.page.getByRole('button', { name, exact: true }).click();
  }

  /** Chooses an option in a row of a form. */
  async choose(label: string, option: string): Promise<void> {
    await this.page.getByRole('button', { name: label }).click();
    await this.page.getByRole('radio', { name: option }).click();
    await expect(this.page.locator('option-sheet')).toHaveCount(0);
  }

  async chooseFromMenu(menu: string, option: string): Promise<void> {
    await this.page.locator('ion-select:visible', { hasText: menu }).click();
    await this.page.getByRole('radio', { name: option }).click();
    const question = this.page.locator('ion-alert');
    await question.getByRole('button', { name: /完成|确定/ }).click();
    await expect(question).toBeHidden();
  }

  async logIn(userNo: string, password: string): Promise<void> {
    await this.fill('用户名', userNo);
    await this.fill('密码', password);
    await this.tap('登录');
  }

  /** Adds a picture from the album, and waits until it has been uploaded. */
  async addPicture(name: string): Promise<void> {
    await this.tap('添加图片');
    const chooser = this.page.waitForEvent('filechooser');
    await this.tap('相册');
    const buffer = readFileSync('public/assets/imgs/logo.png');
    await (await chooser).setFiles({ name, mimeType: 'image/png', buffer });
    await expect(this.page.getByRole('button', { name: `删除${name}` })).toBeVisible();
    await expect(this.page.locator('progress')).toHaveCount(0);
  }

  /** Puts records into the phone's store before the application first starts. */
  async remember(records: Record<string, unknown>): Promise<void> {
    await this.page.addInitScript((records) => {
      if (localStorage.getItem('isPrepared')) return;
      localStorage.setItem('isPrepared', 'true');
      for (const [key, value] of Object.entries(records)) localStorage.setItem(key, JSON.stringify(value));
    }, records);
  }
}

/** A stored login with the password inside. */
export function storedLogin({ company }: Dealership, userNo: string): LoginUser {
  const { password, extend, units } = company.staff.find((member) => member.userNo === userNo)!;
  const unit = units.major ?? units.secondary![0];
  const { unit_name: unitName, station_id: stationId, department_id: departmentId } = unit;
  return { userNo, password, stationId, departmentId, unitName, companyServer: company.record, extend };
}

/** Adds a sale for today, since there are none yet on the first of a month. */
export function sellToday({ company }: Dealership, seller = company.tables.users[0]): void {
  const [customer] = company.tables.interested_customers;
  const [model] = company.tables.vehicle_models;
  addSale(company, { customer, seller, model, signedOn: 0, deliveredOn: 0 });
}

/** The conditions of the last request to a path. A list and its totals should have the same ones. */
export function lastQuestion({ requests }: Dealership, path: string): Record<string, string> {
  const { params } = requests.filter((request) => request.path.endsWith(path)).at(-1)!;
  return Object.fromEntries([...params].filter(([name]) => !/^(page|orderBy)/.test(name)));
}

interface Fixtures {
  phone: Phone;
  /** The phone of a colleague. */
  otherPhone: Phone;
  standIn: StandIn;
  north: Dealership;
  south: Dealership;
}

export const test = base.extend<Fixtures, { ownStandIn: StandIn; pagesUrl: string }>({
  pagesUrl: [
    async ({}, use) => {
      const pages = await servePages('dist/development');
      await use(pages.address);
      pages.close();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ pagesUrl }, use) => use(pagesUrl),
  // The development build contains the address of the development gateway.
  launchOptions: [
    ({ launchOptions, ownStandIn }, use) => {
      const { host } = new URL(ownStandIn.gatewayUrl);
      const args = [`--host-resolver-rules=MAP localhost:8088 ${host}`];
      return use({ ...launchOptions, args });
    },
    { scope: 'worker' },
  ],
  ownStandIn: [
    async ({}, use) => {
      const standIn = await startStandIn(freePorts);
      standIn.keepRequests();
      await use(standIn);
      await standIn.close();
    },
    { scope: 'worker' },
  ],
  standIn: async ({ ownStandIn }, use) => {
    ownStandIn.reset();
    await use(ownStandIn);
  },
  north: async ({ standIn }, use) => use(standIn.dealerships[0]),
  south: async ({ standIn }, use) => use(standIn.dealerships[1]),

  phone: ({ page, standIn: _ }, use) => lend(page, use),
  otherPhone: async ({ browser, standIn: _ }, use) => {
    const context = await browser.newContext();
    await lend(await context.newPage(), use);
    await context.close();
  },
});

async function lend(page: Page, use: (phone: Phone) => Promise<void>): Promise<void> {
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(error.message));
  page.on('console', (entry) => {
    // The browser itself logs failed requests, and some tests cause them on purpose.
    if (entry.type() === 'error' && !entry.text().startsWith('Failed to load resource'))
      errors.push(entry.text());
  });
  page.on('response', (response) => {
    if (response.status() === 404 && response.url().includes('/assets/img'))
      errors.push(`There is no picture ${response.url()}`);
  });
  await page.addInitScript((key) => localStorage.setItem('Device:id', key), mobileKey);
  await page.addInitScript(keepMessages);
  await page.addInitScript(markTaps);
  await page.addInitScript(pauseBetweenTaps);
  // Like a user, each step and each check first waits until the result of the last tap is visible, and until pages and
  // dialogs have opened or closed.
  await page.addLocatorHandler(moving(page), async () => undefined);
  await use(new Phone(page));
  expect(errors).toEqual([]);
}

/**
 * Marks the page from each tap until its result has been drawn. A check before that wouldn't notice that something has
 * started.
 */
function markTaps(): void {
  const nextFrame = () => new Promise(requestAnimationFrame);
  const mark = async () => {
    document.documentElement.dataset['tapped'] = '';
    await nextFrame();
    await nextFrame();
    delete document.documentElement.dataset['tapped'];
  };
  addEventListener('click', () => void mark(), true);
}

/**
 * Tests tap faster than people, and would be taken for a nervous thumb. So the page's clock jumps ahead by a second with
 * each tap. The second half of a double click keeps its speed.
 */
function pauseBetweenTaps(): void {
  const now = performance.now.bind(performance);
  let pauses = 0;
  Performance.prototype.now = () => now() + pauses;
  addEventListener('mousedown', ({ detail }) => (pauses += detail === 1 ? 1000 : 0), true);
}

function keepMessages(): void {
  window.messages = [];
  addEventListener('pointerdown', () => (window.messages = []), true);
  new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes]))
      if (node instanceof Element && node.matches('.toast')) window.messages.push(node.textContent);
  }).observe(document, { childList: true, subtree: true });
}

export { expect };
