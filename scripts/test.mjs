// `npm test`: everything that must hold before a change lands.
import './deps.mjs';
import { spawn } from 'node:child_process';
import { realpathSync } from 'node:fs';
import { dirname } from 'node:path';
import { browser } from './browser.mjs';

const NG = 'node_modules/@angular/cli/bin/ng.js';
const NGC = 'node_modules/@angular/compiler-cli/bundles/src/bin/ngc.js';
/**
 * Totals over the output of all steps, added up by `count`.
 */
const counts = { passed: 0, failed: 0 };
const broken = [];

// Colours would hide the runners' totals; vitest takes even FORCE_COLOR=0 for a wish to have them.
process.env.NO_COLOR = '1';
delete process.env.FORCE_COLOR;

// Prettier follows no links, such as `plain-folder.mjs` makes.
const folder = process.cwd();
// Child processes inherit the working directory when they start, so this group must have ended
// before the directory is changed back.
process.chdir(dirname(realpathSync('scripts')));
await Promise.all([
  step('types', NGC, '-p', 'tsconfig.spec.json', '--noEmit'),
  step('types of local/ and e2e/', 'node_modules/typescript/bin/tsc', '-p', 'tsconfig.node.json'),
  step('lint', NG, 'lint'),
  step('formatting', 'node_modules/prettier/bin/prettier.cjs', '--check', '.'),
]);
process.chdir(folder);
await Promise.all([
  step('unit tests', NG, 'test', '--watch=false'),
  step('tests of local/ and scripts/', 'node_modules/vitest/vitest.mjs', 'run'),
  step('production build', 'scripts/build.mjs'),
  step('build with the workbench', 'scripts/build.mjs', 'dist/test', 'production,workbench'),
]);
// The browser tests are left out if this build broke, which already fails the run.
if (!broken.includes('build with the workbench')) {
  const program = await browser();
  if (program) {
    // Set in this process, so that the test runner started next inherits it.
    process.env.CHROME_BIN = program;
    await step('browser tests', 'node_modules/@playwright/test/cli.js', 'test');
  } else {
    // Tests that can't run count as broken, so a machine without a browser doesn't pass unnoticed.
    broken.push('browser tests');
  }
}

if (broken.length) console.log(`\nBroken: ${broken.join(', ')}`);
console.log(`\n${counts.passed} passed, ${counts.failed} failed`);
process.exitCode = broken.length ? 1 : 0;

/**
 * Runs a Node.js script with its arguments and reports it. A failure is noted in `broken` and not
 * thrown, so steps beside it and after it still run.
 */
async function step(name, ...args) {
  const start = Date.now();
  const { code, output } = await run(args);
  const seconds = ((Date.now() - start) / 1000).toFixed(0);
  console.log(`${code === 0 ? 'ok    ' : 'BROKEN'} ${name} (${seconds} s)`);
  // Counted before the early return, so failed runs add their totals too.
  count(output);
  if (code === 0) return;
  broken.push(name);
  // Output is held back until the end and shown for failures alone, so parallel steps don't mix
  // their lines.
  console.log(output);
}

function run(args) {
  return new Promise((resolve) => {
    const child = spawn(process.execPath, args, { stdio: ['ignore', 'pipe', 'pipe'] });
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    // "close" comes once both streams have ended; at "exit" some output could still be on its way.
    child.once('close', (code) => resolve({ code, output }));
  });
}

/** Both test runners close with such lines: "Tests  1 failed | 12 passed (13)", "  12 passed (4s)". */
function count(output) {
  for (const line of output.split('\n')) {
    if (!/^\s*(Tests\s|\d+ (passed|failed)\b)/.test(line)) continue;
    // "Tests  1 failed | 12 passed (13)" adds 1 and 12; the 13 has no word after it and is
    // skipped.
    for (const [, number, result] of line.matchAll(/(\d+) (passed|failed)/g)) {
      counts[result] += Number(number);
    }
  }
}
