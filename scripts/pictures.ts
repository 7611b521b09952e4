// Draws the PNG beside every SVG under public/assets/img and imgs, at three times its size: `npm run pictures`.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { findChromium } from './setup.mjs';

const folders = ['public/assets/img', 'public/assets/imgs'];
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({ deviceScaleFactor: 3 });
for (const folder of folders) {
  for (const file of readdirSync(folder, { recursive: true }) as string[]) {
    if (!file.endsWith('.svg')) continue;
    await page.setContent(`<body style="margin:0">${readFileSync(join(folder, file), 'utf8')}`);
    await page
      .locator('svg')
      .screenshot({ path: join(folder, file.replace('.svg', '.png')), omitBackground: true });
  }
}
await browser.close();
