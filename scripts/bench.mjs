// `npm run bench`: measures what must stay fast, on a production build.
import './deps.mjs';
import { spawnSync } from 'node:child_process';
import { browser } from './browser.mjs';

process.env.CHROME_BIN = browser();
for (const args of [
  [
    'node_modules/@angular/cli/bin/ng.js',
    'build',
    '--configuration',
    'production,workbench',
    '--output-path',
    'dist/test',
  ],
  [
    'node_modules/@playwright/test/cli.js',
    'test',
    '--config',
    'scripts/bench/playwright.config.ts',
  ],
]) {
  const { status } = spawnSync(process.execPath, args, { stdio: 'inherit' });
  if (status) process.exit(status);
}
