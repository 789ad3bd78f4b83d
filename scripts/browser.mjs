// The browser that the tests use: the one named by CHROME_BIN or found on the PATH. On a machine
// without any, the system's package manager brings one.
import { execFileSync, spawnSync } from 'node:child_process';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

export function browser() {
  const found = process.env.CHROME_BIN ?? find();
  if (found) return found;
  try {
    console.log('No Chromium on this machine: installing it.');
    const apt = (...args) =>
      execFileSync('apt-get', args, { stdio: ['ignore', 'ignore', 'inherit'] });
    apt('update');
    apt('install', '-y', '--no-install-recommends', 'chromium');
  } catch {
    throw new Error('The browser tests need Chromium: install it, or name it in CHROME_BIN.');
  }
  return find();
}

function find() {
  return NAMES.map((name) => spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim()).find(
    Boolean,
  );
}
