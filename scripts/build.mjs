// `npm run build`: a production build with only the icons in use. Arguments: where it goes, and the
// configurations of `angular.json`.
import './deps.mjs';
import { execFileSync } from 'node:child_process';

const [directory = 'dist/fleet', configuration = 'production'] = process.argv.slice(2);
execFileSync(
  process.execPath,
  [
    'node_modules/@angular/cli/bin/ng.js',
    ...['build', '--configuration', configuration, '--output-path', directory],
  ],
  { stdio: 'inherit' },
);
// Not above: its packages may have been missing until now.
const { shipUsedIcons } = await import('./icons-in-use.mjs');
await shipUsedIcons(`${directory}/browser`);
