// The browser that the tests use: the one that CHROME_BIN names, else the first that starts.
import { spawnSync } from 'node:child_process';

// Without windows the tests take a third less time.
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];
// Only root can bring the libraries that a browser needs.
const LIBRARIES = process.getuid?.() === 0 ? '--with-deps' : '';
const APT = 'apt-get install -y --no-install-recommends';
const INSTALLERS = [
  `apt-get update && (${APT} chromium-headless-shell || ${APT} chromium)`,
  `node node_modules/@playwright/test/cli.js install chromium ${LIBRARIES}`,
];

/** Its program; none, and a word about it, if there is none to be had. */
export async function browser() {
  let found = process.env.CHROME_BIN || (await find());
  for (const installer of INSTALLERS) {
    if (found) return found;
    console.log(`Installing a browser for the tests: ${installer}`);
    spawnSync(installer, { shell: true, stdio: 'ignore' });
    found = await find();
  }
  if (!found) console.log('Please install Chromium or Google Chrome, or name it in CHROME_BIN.');
  return found;
}

async function find() {
  // Not above: the packages may have been missing until now.
  const { chromium } = await import('@playwright/test');
  const paths = NAMES.map((name) =>
    spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim(),
  );
  const ways = [
    ...paths.filter(Boolean).map((executablePath) => ({ executablePath })),
    // Google Chrome from its usual place, then what Playwright has installed.
    { channel: 'chrome' },
    {},
  ];
  for (const way of ways) {
    // Some systems have a "chromium" that only tells how to install one.
    const server = await chromium.launchServer(way).catch(() => undefined);
    if (!server) continue;
    await server.close();
    return server.process().spawnfile;
  }
  return undefined;
}
