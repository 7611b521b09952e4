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
    /** What has been shown since the last tap, or the last look. */
    messages: string[];
    ng: { getComponent(element: Element): { pages: { setRoot(page: PageName): Promise<void> } } };
  }
}

/** What the servers know the test's phone by. */
export const mobileKey = 'h5-test';

const moving = (page: Page) => page.locator('html:is([data-tapped], :has(body[aria-busy=true]))');

/** A phone with the application on it, as its user handles it. */
export class Phone {
  constructor(readonly page: Page) {}

  async open(address = '/'): Promise<void> {
    const response = await this.page.goto(address.replace('/', '/?ionic:animated=false'));
    // Another page in the same address alone starts nothing anew.
    if (!response) await this.page.reload();
  }

  /** Makes a page the only one, without another start of the application. */
  async show(name: PageName): Promise<void> {
    await this.page.evaluate(
      // Development builds can be looked into.
      (name) => window.ng.getComponent(document.querySelector('app-root')!).pages.setRoot(name),
      name,
    );
  }

  /** From now on, steps and looks don't wait for what still opens or closes. */
  async hurry(): Promise<void> {
    await this.page.removeLocatorHandler(moving(this.page));
  }

  async pressBack(): Promise<void> {
    await this.page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  }

  /** What a header names; pages beneath it are hidden. */
  title(text: string) {
    return this.page.locator('ion-title:visible', { hasText: text });
  }

  message(text: string) {
    return this.page.locator('.toast', { hasText: text });
  }

  /** A message since the last tap. Some stand for a second only, which a look now and then would miss. */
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

  /** In a form's row. */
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

  /** From the album, and waits until the server has it. */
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

/** A stored login, in the form of earlier versions, which kept the password inside. */
export function storedLogin({ company }: Dealership, userNo: string): LoginUser {
  const { password, extend, units } = company.staff.find((member) => member.userNo === userNo)!;
  const unit = units.major ?? units.secondary![0];
  const { unit_name: unitName, station_id: stationId, department_id: departmentId } = unit;
  return { userNo, password, stationId, departmentId, unitName, companyServer: company.record, extend };
}

/** On the first of a month, nobody has sold anything yet. */
export function sellToday({ company }: Dealership, seller = company.tables.users[0]): void {
  const [customer] = company.tables.interested_customers;
  const [model] = company.tables.vehicle_models;
  addSale(company, { customer, seller, model, signedOn: 0, deliveredOn: 0 });
}

/** What a list or its totals were asked for last: both should be asked the same. */
export function lastQuestion({ requests }: Dealership, path: string): Record<string, string> {
  const { params } = requests.filter((request) => request.path.endsWith(path)).at(-1)!;
  return Object.fromEntries([...params].filter(([name]) => !/^(page|orderBy)/.test(name)));
}

interface Fixtures {
  phone: Phone;
  /** A colleague's. */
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
  // The built pages know the development gateway.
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
    // The browser itself reports requests that fail, which some tests want.
    if (entry.type() === 'error' && !entry.text().startsWith('Failed to load resource'))
      errors.push(entry.text());
  });
  await page.addInitScript((key) => localStorage.setItem('Device:id', key), mobileKey);
  await page.addInitScript(keepMessages);
  await page.addInitScript(markTaps);
  // As users do, every step and every look waits until one sees what the last tap has done, and for what still opens or closes.
  await page.addLocatorHandler(moving(page), async () => undefined);
  await use(new Phone(page));
  expect(errors).toEqual([]);
}

/** Until its outcome is drawn: a look that comes sooner would find that nothing is under way. */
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

function keepMessages(): void {
  window.messages = [];
  addEventListener('pointerdown', () => (window.messages = []), true);
  new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes]))
      if (node instanceof Element && node.matches('.toast')) window.messages.push(node.textContent);
  }).observe(document, { childList: true, subtree: true });
}

export { expect };
