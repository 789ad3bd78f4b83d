// Renders the drawings in scripts/icons/ to the pictures under src/assets/. Only needed after a
// drawing has changed: the pictures are kept in the repository.
import { chromium } from '@playwright/test';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { browser as findBrowser } from './browser.mjs';
import { indexedPng } from './indexed-png.mjs';

// The paths below are relative to the root of the repository, so the script can be started from
// any folder.
process.chdir(fileURLToPath(new URL('..', import.meta.url)));
const source = (name) => readFileSync(`scripts/icons/${name}`, 'utf8');

const browser = await chromium.launch({ executablePath: await findBrowser() });
const page = await browser.newPage();

/** Renders a drawing, stretched over the given number of pixels. */
async function render(drawing, width, height = width, type = 'png') {
  // The window is as large as the picture, so a screenshot of it has exactly the wanted size.
  await page.setViewportSize({ width, height });
  await page.setContent(
    `<style>
      body { margin: 0; overflow: hidden }
      .picture { position: fixed; inset: 0 }
      .picture > svg { position: absolute; width: 100%; height: 100% }
    </style>
    <div class="picture">${drawing}</div>`,
  );
  // Without this wait a text could be drawn before its embedded font is ready.
  await page.evaluate(() => document.fonts.ready);
  // Playwright takes a quality for JPEG only and refuses it for PNG. PNG pictures keep a
  // transparent background, which JPEG can't hold.
  const quality = type === 'jpeg' ? 78 : undefined;
  return page.screenshot({ type, quality, omitBackground: type === 'png' });
}

/** The RGBA values of the picture rendered last. */
async function pixels() {
  // Takes another screenshot of what still stands in the page and lets the browser decode it on a
  // canvas, four bytes per pixel. 1600 x 1000 pixels give 6,400,000 bytes.
  const png = (await page.screenshot()).toString('base64');
  const base64 = await page.evaluate(async (png) => {
    const image = new Image();
    image.src = `data:image/png;base64,${png}`;
    await image.decode();
    const canvas = new OffscreenCanvas(image.width, image.height).getContext('2d');
    canvas.drawImage(image, 0, 0);
    const { data } = canvas.getImageData(0, 0, image.width, image.height);
    const url = await new Promise((done) => {
      const reader = new FileReader();
      reader.onload = () => done(reader.result);
      reader.readAsDataURL(new Blob([data]));
    });
    // A data URL is a header, a comma and then the content in base64; only the content goes back
    // to Node.
    return url.split(',')[1];
  }, png);
  return Buffer.from(base64, 'base64');
}

function save(file, bytes) {
  mkdirSync(dirname(`src/assets/${file}`), { recursive: true });
  writeFileSync(`src/assets/${file}`, bytes);
}

// Vehicles from above, front up. One drawing per kind takes the colours and the sign of each state.
const attribute = (drawing, attributes) => drawing.replace('<svg', `<svg ${attributes}`);
/**
 * The state becomes the class of both drawings, and the first `#state` in the vehicle becomes a
 * reference to the sign of that state, such as `#idle`. `attributes` go on the vehicle's own
 * `<svg>`, to turn or place it.
 */
const vehicle = (kind, state, attributes = '') => `
  <style>${source('vehicle/vehicle.css')}</style>
  ${attribute(source('vehicle/states.svg'), `class="${state}"`)}
  ${attribute(source(`vehicle/${kind}.svg`), `class="${state}" ${attributes}`).replace('#state', `#${state}`)}`;

/**
 * A stopped vehicle has the plain name: `car-x.png` beside `car-x-running.png`.
 */
const suffixes = { running: '-running', idle: '-idle', stopped: '', 'no-data': '-no-data' };
for (const kind of ['car', 'bus', 'truck', 'mobile', 'raft']) {
  for (const [state, suffix] of Object.entries(suffixes)) {
    save(`images/icons/vehicle/${kind}-x${suffix}.png`, await render(vehicle(kind, state), 96));
  }
}
// Degrees counter-clockwise from east.
for (const course of [0, 45, 90, 135, 180, 225, 270, 315]) {
  // The drawing points up, which is course 90, and CSS turns clockwise: course 0 needs 90deg to
  // face east, course 180 needs -90deg to face west.
  const drawing = vehicle('car', 'plain', `style="rotate: ${90 - course}deg"`);
  save(`images/icons/vehicle/car-${course}.png`, await render(drawing, 96));
}
for (const state of ['running', 'idle', 'stopped', 'no-data', 'never-data']) {
  const drawing = vehicle('car', state);
  // Drops the hyphen of the state, so `no-data` gives `dashboard-nodata-car.png`.
  save(`images/icons/dashboard-${state.replace('-', '')}-car.png`, await render(drawing, 128));
}

// Pins: the tip is the bottom centre of the picture.
const pin = (colour, face) =>
  `<style>svg { --pin: ${colour} }</style>${source('pins/pin.svg').replace('<!-- face -->', face)}`;
for (const kind of ['car', 'bus', 'truck', 'jeep', 'bike']) {
  // A box of 25 that starts at 11.5 and 7 has its middle at 24 and 19.5, the centre of the white
  // disc. Change these numbers together.
  const face = `<circle cx="24" cy="19.5" r="14" fill="#fff" />
    ${vehicle(kind, 'plain', 'x="11.5" y="7" width="25" height="25"')}`;
  save(`images/icons/vehicle/${kind}.png`, await render(pin('#2c6f8c', face), 96));
}
const pins = {
  'vehicle/vehicle': ['#2c6f8c', 'wheel'],
  'vehicle/red-pin': ['#c4372f', 'dot'],
  location: ['#1d6fd1', 'person'],
  'green-dot': ['#2f8f3a', 'dot'],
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

save('images/subtlenet2.png', await render(source('signs/subtlenet2.svg'), 32));

// The icon of the browser tab: an ICO file holds a list of PNG files.
const tabIcons = [];
for (const size of [16, 32, 48]) tabIcons.push(await render(source('signs/app.svg'), size));
/**
 * Six bytes of header and 16 for each picture: 54 for the three sizes.
 */
const list = Buffer.alloc(6 + 16 * tabIcons.length);
// Type 1 stands for icons; the number of pictures follows it.
list.writeUInt16LE(1, 2);
list.writeUInt16LE(tabIcons.length, 4);
tabIcons.forEach((icon, i) => {
  const entry = 6 + 16 * i;
  // A PNG has its width at byte 16. It serves as the height too, as these pictures are square, and
  // fits the single byte that the format has for it.
  list[entry] = list[entry + 1] = icon.readUInt32BE(16);
  list.writeUInt16LE(1, entry + 4);
  list.writeUInt16LE(32, entry + 6);
  list.writeUInt32LE(icon.length, entry + 8);
  // Where the picture starts, counted from the beginning of the file: the list and the pictures
  // before it. The first starts at 54, so the pictures must follow in the same order.
  list.writeUInt32LE(list.length + Buffer.concat(tabIcons.slice(0, i)).length, entry + 12);
});
save('../favicon.ico', Buffer.concat([list, ...tabIcons]));

// The sample tenants: logo with name, and their town from above at dusk.
const dataUrl = (type, file) => `data:${type};base64,${readFileSync(file, 'base64')}`;
const font = dataUrl(
  'font/woff2',
  'node_modules/@fontsource-variable/public-sans/files/public-sans-latin-wght-normal.woff2',
);
/**
 * The script goes into the page with the drawing, so the town grows anew in each rendering. `hue`
 * is a class on the drawing.
 */
const town = (hue) => `
  <style>${source('town/town.css')}</style>
  ${source('town/town.svg').replace('<svg', `<svg class="${hue}"`)}
  <script>${source('town/grow.js')}</script>`;

const tenants = {
  demo: { name: 'Marigold', kind: 'FLEET', colour: '#0b6477' },
  school: { name: 'Lakeview', kind: 'SCHOOL BUS', colour: '#21437f' },
};
for (const [key, { name, kind, colour }] of Object.entries(tenants)) {
  const images = `tenant/${key}/images`;
  const logo = dataUrl('image/svg+xml', `src/assets/${images}/logo.svg`);
  // Each replacement fills the first text that is still empty, so the name goes into the first one
  // and the kind into the second.
  const brand = source('signs/brand.svg')
    .replace('<image', `<image href="${logo}"`)
    .replace('></text>', `>${name}</text>`)
    .replace('></text>', `>${kind}</text>`);
  const style = `<style>
    @font-face { font-family: Brand; src: url('${font}'); font-weight: 100 900 }
    text { font-family: Brand; fill: ${colour} }
  </style>`;
  save(`${images}/image.png`, await render(style + brand, 300));
  // Its screenshot isn't used. The call puts the town in the page, where `pixels()` reads it, so
  // nothing may be rendered between the two.
  await render(town(key), 1600, 1000);
  save(`${images}/login-image.png`, indexedPng(await pixels(), 1600, 1000));
}
// 1920 x 1200 has the proportions of 1600 x 1000, so the town isn't distorted.
save('images/bg/gps-bg-1.jpeg', await render(town('plain'), 1920, 1200, 'jpeg'));

await browser.close();
