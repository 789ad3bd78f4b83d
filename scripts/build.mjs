// `npm run build`: a production build with only the icons in use. Arguments: where it goes, and the
// configurations of `angular.json`.
import './deps.mjs';
import { execFileSync } from 'node:child_process';
import { readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { listScriptsOfViews } from './scripts-of-views.mjs';

const [directory = 'dist/fleet', configuration = 'production'] = process.argv.slice(2);
execFileSync(
  process.execPath,
  [
    'node_modules/@angular/cli/bin/ng.js',
    ...['build', '--configuration', configuration, '--output-path', directory],
  ],
  { stdio: 'inherit' },
);
compileAhead(`${directory}/browser`);
// Not above: its packages may have been missing until now.
const { shipUsedIcons } = await import('./icons-in-use.mjs');
await shipUsedIcons(`${directory}/browser`);
listScriptsOfViews(`${directory}/browser`);

/**
 * Most of the first script runs before anybody can sign in. With this mark Chromium compiles it as a
 * whole while it arrives, beside the page; else one function after the other while the page waits.
 */
function compileAhead(directory) {
  const name = readdirSync(directory).find((file) => /^main-.*\.js$/.test(file));
  const file = join(directory, name);
  writeFileSync(file, `//# allFunctionsCalledOnLoad\n${readFileSync(file, 'utf8')}`);
}
