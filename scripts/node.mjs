// A Node.js that is too old for the tools starts the same command anew under one that isn't.
import { execSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { delimiter, dirname } from 'node:path';

const NEWER = 'npx --yes --package=node@24 -- node --print process.execPath';
const { engines } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'));

if (!satisfies(process.versions.node, engines.node)) {
  console.log(`The tools need Node.js ${engines.node}: fetching one, this is ${process.version}.`);
  const node = execSync(NEWER, { encoding: 'utf8', stdio: ['ignore', 'pipe', 'inherit'] }).trim();
  const child = spawn(node, process.argv.slice(1), {
    stdio: 'inherit',
    env: { ...process.env, PATH: dirname(node) + delimiter + process.env.PATH },
  });
  // It ends when this process does, and this one when whoever started it has gone.
  const parent = process.ppid;
  setInterval(() => process.ppid !== parent && process.exit(), 500);
  process.on('SIGINT', () => child.kill('SIGINT'));
  const [code] = await once(child, 'exit');
  process.exit(code ?? 1);
}

/** Whether "24.15.2" is in "^22.22.3 || >=24.15.0". */
function satisfies(version, ranges) {
  const numbers = (text) => text.match(/\d+/g).map(Number);
  const [major, minor, patch] = numbers(version);
  return ranges.split('||').some((range) => {
    const [least, leastMinor, leastPatch] = numbers(range);
    if (major !== least) return major > least && range.includes('>=');
    return minor > leastMinor || (minor === leastMinor && patch >= leastPatch);
  });
}
