// `npm run bench`: measures what must stay fast, on a production build.
import './deps.mjs';
import { spawnSync } from 'node:child_process';
import { browser } from './browser.mjs';

const run = (...args) => spawnSync(process.execPath, args, { stdio: 'inherit' }).status ?? 1;

const program = await browser();
if (!program) process.exit(1);
process.env.CHROME_BIN = program;
process.exitCode =
  run('scripts/build.mjs', 'dist/test', 'production,workbench') ||
  run(
    'node_modules/@playwright/test/cli.js',
    ...['test', '--config', 'scripts/bench/playwright.config.ts'],
  );
