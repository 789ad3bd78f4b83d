// `npm start`: the local service and the application, until Ctrl-C.
import './deps.mjs';
import { spawn } from 'node:child_process';
import { createInterface } from 'node:readline';
import { parseArgs, stripVTControlCharacters } from 'node:util';

import { onEnding } from './ending.mjs';
import { freePort } from './ports.mjs';

const ACCOUNTS = {
  fleet: `
  "Log In" takes      Mobile       Password     or, as UserName
  fleet owner         9810012345   fleet-demo   meera
  dispatcher          9810023456   fleet-demo   arjun
  school              9810056789   fleet-demo   farah
  new colleague       9810034567   first-day    nisha (asks for a new password)`,
  school: `
  "Log In" takes      School Code   Admission Id
  a parent            SARANYA       1042           (the one-time password appears here)`,
};

const args = process.argv.slice(2);
/**
 * Not strict, because the other options are meant for `ng serve` and unknown here.
 */
const { port } = parseArgs({ args, strict: false, options: { port: { type: 'string' } } }).values;
/**
 * A missing, zero or unreadable number falls back to 4200. The search goes upwards from there, so
 * PORT may differ from what was asked.
 */
const PORT = await freePort(Number(port ?? process.env.PORT) || 4200);
const SERVICE_PORT = await freePort(4300);
// A port named on the command line is binding, as the user will open that one; one from the
// environment may give way to the next.
if (port && PORT !== Number(port)) {
  console.error(`Port ${port} is not free.`);
  process.exit(1);
}

// The output of both is read on its way to the terminal.
if (process.stdout.hasColors?.()) process.env.FORCE_COLOR = '1';

const children = [];
let isStopping = false;
onEnding(() => stop(0));
// Both addresses must be known before the accounts are shown, but only the application's is
// printed.
Promise.all([
  run({ PORT: SERVICE_PORT }, '--watch', '--import', 'tsx', 'local/index.ts'),
  run({ PORT, SERVICE_PORT }, 'node_modules/@angular/cli/bin/ng.js', 'serve', ...args),
]).then(([, application]) =>
  console.log(`
  Open ${application}
${ACCOUNTS[process.env.TENANT] ?? ACCOUNTS.fleet}

  Ctrl-C ends it all.
`),
);

/** Starts one of the two, and gives the address that it names itself once it is ready. */
function run(env, ...args) {
  const child = spawn(process.execPath, args, {
    stdio: ['ignore', 'pipe', 'inherit'],
    env: { ...process.env, ...env },
  });
  children.push(child);
  // Neither is of use alone, so the end of one stops the other. The code is null after a signal,
  // which counts as failure.
  child.once('exit', (code) => stop(code ?? 1));
  return new Promise((resolve) => {
    createInterface({ input: child.stdout }).on('line', (line) => {
      console.log(line);
      // Colour codes could stand between label and address, so they are stripped for the search
      // but kept in the terminal.
      const address = /(ready on|Local:|Network:) +(http\S+)/.exec(stripVTControlCharacters(line));
      if (address) resolve(address[2]);
    });
  });
}

function stop(code) {
  // Children that are stopped call this again as they exit; the first code is the one that stays.
  if (isStopping) return;
  isStopping = true;
  process.exitCode = code;
  const running = children.filter((child) => child.exitCode === null);
  for (const child of running) child.kill('SIGINT');
  // Whoever ignores the interrupt is killed after four seconds. The timer is unreferenced, so it
  // doesn't hold up the exit if they end sooner.
  setTimeout(() => running.forEach((child) => child.kill('SIGKILL')), 4000).unref();
}
