import { existsSync } from 'node:fs';
import { defineConfig } from '@playwright/test';

const BROWSERS = ['/usr/bin/chromium-headless-shell', '/usr/bin/chromium'];

/** Runs against a production build with the workbench: `npm test` makes it, or `npm run build:test`. */
export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  // A new machine has cold caches, and eight browsers at once are slow: late is no fault here.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  // Both tell what failed at the end, which is all that some services keep.
  reporter: process.env['CI'] ? 'dot' : 'list',
  use: {
    viewport: { width: 1400, height: 900 },
    contextOptions: { reducedMotion: 'reduce' },
    screenshot: 'only-on-failure',
    launchOptions: {
      // As people with a mouse see the pages: scroll bars take their room.
      ignoreDefaultArgs: ['--hide-scrollbars'],
      executablePath: process.env['CHROME_BIN'] ?? BROWSERS.find(existsSync),
      args: ['--disable-background-networking', '--disable-component-update', '--disable-sync'],
    },
  },
});
