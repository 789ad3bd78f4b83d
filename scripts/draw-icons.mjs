// Renders the drawings in scripts/icons/ to the pictures under src/assets/. Only needed after a
// drawing has changed: the pictures are kept in the repository.
import { chromium } from '@playwright/test';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

process.chdir(new URL('..', import.meta.url).pathname);
const source = (name) => readFileSync(`scripts/icons/${name}`, 'utf8');

const executablePath = process.env.CHROMIUM ?? '/usr/bin/chromium';
const browser = await chromium.launch({ executablePath });
const page = await browser.newPage();

/** Renders a drawing, stretched over the given number of pixels. */
async function render(drawing, width, height = width, type = 'png') {
  await page.setViewportSize({ width, height });
  await page.setContent(
    `<style>
      body { margin: 0; overflow: hidden }
      .picture { position: fixed; inset: 0 }
      .picture > svg:last-child { display: block; width: 100%; height: 100% }
    </style>
    <div class="picture">${drawing}</div>`,
  );
  const quality = type === 'jpeg' ? 78 : undefined;
  return page.screenshot({ type, quality, omitBackground: type === 'png' });
}

function save(file, bytes) {
  mkdirSync(dirname(`src/assets/${file}`), { recursive: true });
  writeFileSync(`src/assets/${file}`, bytes);
}

// Vehicles from above, front up. One drawing per kind takes the colours and the sign of each state.
const attribute = (drawing, attributes) => drawing.replace('<svg', `<svg ${attributes}`);
const vehicle = (kind, state, attributes = '') => `
  <style>${source('vehicle/vehicle.css')}</style>
  ${attribute(source('vehicle/states.svg'), `class="${state}"`)}
  ${attribute(source(`vehicle/${kind}.svg`), `class="${state}" ${attributes}`).replace('#state', `#${state}`)}`;

const suffixes = { running: '-running', idle: '-idle', stopped: '', 'no-data': '-no-data' };
for (const kind of ['car', 'bus', 'truck', 'mobile', 'raft']) {
  for (const [state, suffix] of Object.entries(suffixes)) {
    save(`images/icons/vehicle/${kind}-x${suffix}.png`, await render(vehicle(kind, state), 96));
  }
}
// Degrees counter-clockwise from east.
for (const course of [0, 45, 90, 135, 180, 225, 270, 315]) {
  const drawing = vehicle('car', 'plain', `style="rotate: ${90 - course}deg"`);
  save(`images/icons/vehicle/car-${course}.png`, await render(drawing, 96));
}
for (const state of ['running', 'idle', 'stopped', 'no-data', 'never-data']) {
  const drawing = vehicle('car', state);
  save(`images/icons/dashboard-${state.replace('-', '')}-car.png`, await render(drawing, 128));
}

// Pins: the tip is the bottom centre of the picture.
const pin = (colour, face) =>
  `<style>svg { --pin: ${colour} }</style>${source('pins/pin.svg').replace('<!-- face -->', face)}`;
for (const kind of ['car', 'bus', 'truck', 'jeep', 'bike']) {
  const face = `<circle cx="24" cy="19.5" r="14" fill="#fff" />
    ${vehicle(kind, 'plain', 'x="11.5" y="7" width="25" height="25"')}`;
  save(`images/icons/vehicle/${kind}.png`, await render(pin('#2c6f8c', face), 96));
}
const pins = {
  'vehicle/vehicle': ['#2c6f8c', 'wheel'],
  'vehicle/red-pin': ['#c4372f', 'dot'],
  location: ['#1d6fd1', 'person'],
  'trip-start': ['#1f8a4c', 'start'],
  'trip-end': ['#c4372f', 'end'],
};
for (const [name, [colour, face]] of Object.entries(pins)) {
  save(`images/icons/${name}.png`, await render(pin(colour, source(`pins/${face}.svg`)), 96));
}

const signs = {
  warning: 192,
  'cloud-computing-error': 192,
  prohibition: 192,
  garbage: 60,
  edit: 75,
};
for (const [name, size] of Object.entries(signs)) {
  save(`images/icons/${name}.png`, await render(source(`signs/${name}.svg`), size));
}
save('images/bg/empty-pie-chart.png', await render(source('signs/empty-pie-chart.svg'), 480));

await browser.close();
