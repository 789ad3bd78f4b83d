// Installs the packages when they are missing or older than the lock file.
import './node.mjs';

import { createHash } from 'node:crypto';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';

import { install, npm } from './install.mjs';
import { workInPlainFolder } from './plain-folder.mjs';

const stamp = 'node_modules/.lock-hash';
const hash = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
const isComplete = () => existsSync(stamp) && readFileSync(stamp, 'utf8') === hash;

await install(isComplete, async () => {
  rmSync(stamp, { force: true });
  // The tools are needed whatever NODE_ENV says, and no package needs its scripts.
  const isDone = await npm('ci', '--include=dev', '--ignore-scripts', '--no-audit', '--no-fund');
  if (!isDone) process.exit(1);
  writeFileSync(stamp, hash);
});

await workInPlainFolder();
