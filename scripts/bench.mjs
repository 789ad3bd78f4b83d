// `npm run bench`: measures what must stay fast, on a production build.
import './deps.mjs';
import { spawnSync } from 'node:child_process';
import { browser } from './browser.mjs';

process.env.CHROME_BIN = browser();
const measure =
  'npm run build:test && npx playwright test --config scripts/bench/playwright.config.ts';
process.exitCode = spawnSync(measure, { shell: true, stdio: 'inherit' }).status ?? 1;
