// `npm start`: the local service and the application, until Ctrl-C.
import './deps.mjs';
import { spawn } from 'node:child_process';

const APPLICATION = 'http://localhost:4200';
const SERVICE = 'http://127.0.0.1:4300';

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

const npm = process.ppid;
const children = [
  run(SERVICE, '--watch', '--import', 'tsx', 'local/index.ts'),
  run(APPLICATION, 'node_modules/@angular/cli/bin/ng.js', 'serve', ...process.argv.slice(2)),
];
let isStopping = false;

// Ending `npm start` from outside ends npm alone: notice that it has gone.
const watch = setInterval(() => process.ppid !== npm && stop(0), 500);
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(0));

await Promise.all([answers(SERVICE), answers(APPLICATION)]);
if (!isStopping) {
  console.log(`
  Open ${APPLICATION}
${ACCOUNTS[process.env.TENANT] ?? ACCOUNTS.fleet}

  Ctrl-C ends it all.
`);
}

function run(address, ...args) {
  const child = spawn(process.execPath, args, {
    stdio: ['ignore', 'inherit', 'inherit'],
    // Both listen where they are looked for, whatever PORT a shell has.
    env: { ...process.env, PORT: new URL(address).port },
  });
  child.once('exit', (code) => stop(code ?? 1));
  return child;
}

function stop(code) {
  if (isStopping) return;
  isStopping = true;
  process.exitCode = code;
  clearInterval(watch);
  const running = children.filter((child) => child.exitCode === null);
  for (const child of running) child.kill('SIGINT');
  setTimeout(() => running.forEach((child) => child.kill('SIGKILL')), 4000).unref();
}

async function answers(address) {
  while (!isStopping) {
    try {
      await fetch(address);
      return;
    } catch {
      await new Promise((resolve) => setTimeout(resolve, 300));
    }
  }
}
