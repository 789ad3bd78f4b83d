import { copyFileSync, mkdirSync, mkdtempSync, readdirSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';

import { startAnew } from './anew.mjs';

const KEEP_LINKS = '--preserve-symlinks --preserve-symlinks-main';

/**
 * Vite takes a "#" in a path for the end of it. Below such a folder the command starts anew in one
 * with links to everything here. The settings `preserveSymlinks` of the tools belong to that.
 */
export async function workInPlainFolder() {
  const { NODE_OPTIONS = '' } = process.env;
  if (!/[#?*%]/.test(process.cwd()) || NODE_OPTIONS.includes(KEEP_LINKS)) return;
  // The system clears it away one day.
  const folder = mkdtempSync(join(tmpdir(), 'fleet-'));
  for (const results of ['.angular', 'dist']) mkdirSync(results, { recursive: true });
  for (const entry of readdirSync('.', { withFileTypes: true })) {
    const place = join(folder, entry.name);
    if (entry.isDirectory()) symlinkSync(resolve(entry.name), place, 'junction');
    else copyFileSync(entry.name, place);
  }
  await startAnew({ folder, env: { NODE_OPTIONS: `${NODE_OPTIONS} ${KEEP_LINKS}` } });
}
