// Renders the drawings in scripts/icons/ to the pictures under src/assets/. Only needed after a
// drawing has changed: the pictures are kept in the repository.
import { chromium } from '@playwright/test';
import { mkdirSync, readFileSync } from 'node:fs';
import { dirname } from 'node:path';

process.chdir(new URL('..', import.meta.url).pathname);
const source = (name) => readFileSync(`scripts/icons/${name}`, 'utf8');

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
const page = await browser.newPage();

/** Draws markup at a given size in pixels. */
async function draw(markup, file, width, height = width) {
  await page.setViewportSize({ width, height });
  await page.setContent(
    `<style>html,body{margin:0;overflow:hidden}.sheet>svg:last-child{display:block;width:100vw;height:100vh}</style>${markup}`,
  );
  mkdirSync(dirname(file), { recursive: true });
  await page.screenshot({ path: file, omitBackground: true });
}

const suffixes = { running: '-running', idle: '-idle', stopped: '', 'no-data': '-no-data' };
for (const family of ['car', 'bus', 'truck', 'mobile', 'raft']) {
  for (const [state, suffix] of Object.entries(suffixes)) {
    const drawing = source(`vehicle/${family}.svg`).replace('#state', `#${state}`);
    await draw(
      `<style>${source('vehicle/vehicle.css')}</style><div class="sheet ${state}">${source('vehicle/states.svg')}${drawing}</div>`,
      `src/assets/images/icons/vehicle/${family}-x${suffix}.png`,
      96,
    );
  }
}

await browser.close();
