import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout } from 'node:timers/promises';

import { onEnding } from './ending.mjs';
import { claim } from './ports.mjs';

const TURN = 4199;
const LONGEST_WAIT_S = 300;
// The program that runs this command, if it is npm. On Windows its name leads to a shell, which would
// end without it.
const { npm_execpath: runner = '' } = process.env;
const NPM = runner.endsWith('npm-cli.js') ? [process.execPath, runner] : ['npm'];

/**
 * Installs what isn't there. Commands that start at once, even in one folder, do so one after the
 * other.
 */
export async function install(isThere, work) {
  if (isThere()) return;
  let turn = await claim(TURN);
  if (!turn) console.log('Another command is installing: waiting for it.');
  // Some other program may hold the port, for as long as it runs.
  for (let seconds = 0; !turn && seconds < LONGEST_WAIT_S; seconds++) {
    await setTimeout(1000);
    turn = await claim(TURN);
  }
  if (!isThere()) await work();
  turn?.close();
}

/** Runs npm, and tells whether it succeeded. */
export async function npm(...args) {
  const [command, ...first] = NPM;
  const child = spawn(command, [...first, ...args], { stdio: ['ignore', 'inherit', 'inherit'] });
  const done = onEnding(() => {
    // It would go on for a while to undo its work, and be in the way of the next start.
    child.kill('SIGKILL');
    process.exit(1);
  });
  const [code] = await once(child, 'exit');
  done();
  return code === 0;
}
