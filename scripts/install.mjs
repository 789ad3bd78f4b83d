import { spawn } from 'node:child_process';
import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { setTimeout } from 'node:timers/promises';

import { onEnding } from './ending.mjs';
import { claim } from './ports.mjs';

const TURN = 4199;
const INSTALLING = 'installing';
const LONGEST_SILENCE_S = 5;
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
  for (let port = TURN, silence = 0; !turn; turn = await claim(port)) {
    silence = (await isInstalling(port)) ? 0 : silence + 1;
    // Some other program has the port: the next one counts, for all of us.
    if (silence === LONGEST_SILENCE_S) [port, silence] = [port - 1, 0];
  }
  turn.on('message', (_, asker) => turn.send(INSTALLING, asker.port));
  if (!isThere()) await work();
  turn.close();
}

/** Asks whoever has the port, and waits a second. */
async function isInstalling(port) {
  let answer;
  const question = createSocket('udp4').once('message', (text) => (answer = `${text}`));
  question.send('', port, '127.0.0.1');
  await setTimeout(1000);
  question.close();
  return answer === INSTALLING;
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
