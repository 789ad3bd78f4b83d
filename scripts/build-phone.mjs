// `npm run build:phone`: the phone package's pages in dist/phone/. The application is in portal/,
// where the package starts; the launcher page stands beside it.
import './deps.mjs';
import { execFileSync } from 'node:child_process';
import { cpSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';

const PORTAL = 'dist/phone/portal';

rmSync('dist/phone', { recursive: true, force: true });
execFileSync(process.execPath, ['scripts/build.mjs', 'dist/phone/build', 'production,phone'], {
  stdio: 'inherit',
});
renameSync('dist/phone/build/browser', PORTAL);
renameSync('dist/phone/build/3rdpartylicenses.txt', 'dist/phone/3rdpartylicenses.txt');
rmSync('dist/phone/build', { recursive: true });
cpSync('launcher', 'dist/phone', { recursive: true });

// The phone bridge's script comes with the package; the push plugin is reached through it.
const page = readFileSync(`${PORTAL}/index.html`, 'utf8');
const withBridge = page.replace('</head>', '<script src="../cordova.js"></script></head>');
writeFileSync(`${PORTAL}/index.html`, withBridge);
console.log('\nThe phone package is in dist/phone/. Its start page is portal/index.html.');
