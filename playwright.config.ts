import { availableParallelism } from 'node:os';
import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/setup.mjs';

// The clocks of those who use the application.
process.env['TZ'] = 'Asia/Shanghai';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // A browser and the server beside it keep two processors busy.
  workers: Math.max(1, Math.floor(availableParallelism() / 2)),
  // Only a fault takes so long, on a slow machine too.
  timeout: 300_000,
  expect: { timeout: 30_000 },
  // A machine that is busy with something else may lose a tap. What fails once is named as flaky.
  retries: 1,
  reporter: process.env['CI'] ? 'line' : 'list',
  use: {
    actionTimeout: 60_000,
    launchOptions: { executablePath: findChromium() },
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    screenshot: 'only-on-failure',
  },
});
