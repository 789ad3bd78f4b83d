import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { relative, resolve } from 'node:path';

import { onEnding } from './ending.mjs';

/** Starts this command once more, with another Node.js or in another folder, and ends with it. */
export async function startAnew({ node = process.execPath, folder = '.', env }) {
  const [script, ...args] = process.argv.slice(1);
  const child = spawn(node, [resolve(folder, relative('.', script)), ...args], {
    stdio: 'inherit',
    env: { ...process.env, ...env },
  });
  onEnding(() => child.kill('SIGINT'));
  const [code] = await once(child, 'exit');
  process.exit(code ?? 1);
}
