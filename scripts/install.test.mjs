/*
 * Starts real processes that install in one shared temporary folder, with a small script in place
 * of npm. That script appends to a log when it begins and ends, so the log shows whether two
 * installations ever overlapped. The test steers it by creating the file `ready`.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';

import { claim } from './ports.mjs';

/** Works until there is a file `ready`, and writes down when it begins and ends. */
const NPM = `
  const { appendFileSync, existsSync } = require('node:fs');
  appendFileSync('log', 'begins ');
  const work = setInterval(() => {
    if (!existsSync('ready')) return;
    appendFileSync('log', 'ends ');
    clearInterval(work);
  }, 100);`;
/**
 * The file `done` is what counts as installed; it appears only after the npm script has ended.
 */
const COMMAND = `
  import { existsSync, writeFileSync } from 'node:fs';
  import { install, npm } from '${new URL('install.mjs', import.meta.url)}';
  await install(() => existsSync('done'), async () => {
    await npm();
    writeFileSync('done', '');
  });`;

it('waits for a slow installation, goes on when that is ended, and passes by a port that is taken', async () => {
  const cwd = mkdtempSync(join(tmpdir(), 'install-'));
  const file = (name) => join(cwd, name);
  const log = () => readFileSync(file('log'), 'utf8');
  writeFileSync(file('npm-cli.js'), NPM);
  writeFileSync(file('log'), '');
  const start = () => {
    const env = { ...process.env, npm_execpath: file('npm-cli.js') };
    return spawn(process.execPath, ['--input-type=module', '-e', COMMAND], { cwd, env });
  };
  // This claim answers no questions, so the commands give the port up after five silent seconds
  // and go on to 4198. It is undefined if the port was taken already, which serves as well.
  const other = await claim(4199);
  const first = start();
  await vi.waitFor(() => expect(log()).toBe('begins '), 120_000);
  const more = [start(), start()];
  // Listening begins before the wait, so that an early exit isn't missed.
  const ends = more.map((command) => once(command, 'exit'));
  // Longer than anybody waits for a port that is silent.
  await new Promise((resolve) => setTimeout(resolve, 12_000));
  expect(log()).toBe('begins ');

  first.kill();
  // One of the two waiting commands takes the turn and begins; the other keeps waiting.
  await vi.waitFor(() => expect(log()).toBe('begins begins '), 120_000);
  writeFileSync(file('ready'), '');
  expect(await Promise.all(ends)).toEqual([
    [0, null],
    [0, null],
  ]);
  // There is no third "begins": the last command finds `done` when its turn comes.
  expect(log()).toBe('begins begins ends ');
  other?.close();
});
