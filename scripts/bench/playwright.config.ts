import { defineConfig } from '@playwright/test';

import tests from '../../playwright.config';

/**
 * Measurements, one at a time: `npm run build:test`, then
 * `npx playwright test --config scripts/bench/playwright.config.ts`.
 */
export default defineConfig(tests, { testDir: '.', testMatch: '*.bench.ts', workers: 1 });
