/*
 * Checks vehicle clusters, place search, directions, shape drawing and base map colours in a
 * browser page that holds one map. The page provides mapsLayer on window; open() adds a fresh map
 * and an empty list of calls, listeners in the page push to that list, and calls() reads it back.
 * Functions given to evaluate see only what is passed to them, so live objects stay in the page
 * between steps. Some tests answer or abort requests themselves to get a fixed order or a failure.
 */
import type * as kit from '../src/platform/maps/kit';
import type { GeoMap, MapsPlatform } from '../src/platform/maps/types';
import { drag, fingers, middleOf, pointOf } from './map';
import { expect, type Page, test } from './test';

const HOME = { lat: 28.42, lng: 77.04 };

interface Kept {
  mapsLayer: typeof kit & { maps(): MapsPlatform };
  map: GeoMap;
  calls: string[];
}

/** A map of the town, and a text box above it. */
async function open(page: Page, options = {}): Promise<void> {
  await page.goto('/#/maps-check');
  await page.waitForFunction(() => 'mapsLayer' in window);
  await page.evaluate(
    ([center, options]) => {
      document.body.innerHTML =
        '<input aria-label="Place" /><div id="map" style="width: 800px; height: 600px"></div>';
      const kept = window as unknown as Kept;
      const host = document.getElementById('map')!;
      kept.calls = [];
      // Options come last, so a test can replace the center or zoom given here: { zoom: 14 } wins
      // over 13.
      kept.map = new (kept.mapsLayer.maps().Map)(host, { center, zoom: 13, ...options });
    },
    [HOME, options] as const,
  );
}

const calls = (page: Page) => page.evaluate(() => (window as unknown as Kept).calls);

test('near vehicles are one badge, part when it is pressed, and leave nothing behind', async ({
  page,
}) => {
  await open(page);
  await page.evaluate((home) => {
    const { mapsLayer: g, map } = window as unknown as Kept;
    // At zoom 13 a degree of longitude is about 5825 pixels, so the first three lie within 12
    // pixels and the fourth is about 291 away. The marker added below has no valid place and must
    // never show, which is why later counts stop at 4.
    const at = [0, 0.001, 0.002, 0.05].map((east) => ({ lat: home.lat, lng: home.lng + east }));
    const markers = [...at, { lat: NaN, lng: 77 }].map(
      (position, i) => new g.Marker({ position, title: `Bus ${i}` }),
    );
    const clusterer = new g.MarkerClusterer(map, markers);
    // Clears on an event that the test sends itself. The zoom changes last: a clusterer that still
    // listened to the map would draw its badges again then.
    map.getDiv().addEventListener('clear', () => {
      clusterer.unbindAll();
      clusterer.clearMarkers();
      map.setZoom(10);
    });
  }, HOME);
  const badge = page.getByRole('button', { name: '3 vehicles' });
  const markers = page.getByRole('img', { name: 'Bus' });
  await expect(markers).toHaveCount(1);

  // A drag that ends on the badge moves the map, and no more.
  await drag(page, badge, { x: 30, y: 0 });
  await expect(badge).toBeVisible();
  const map = page.getByRole('region', { name: 'Map' });
  const zoom = () => page.evaluate(() => (window as unknown as Kept).map.getZoom());
  const far = await zoom();
  await badge.press('Enter');
  await expect(markers).toHaveCount(4);
  // Parting the badge takes it off the page, so the focus has to go to the map or keyboard users
  // would lose their place.
  await expect(map).toBeFocused();
  const near = await zoom();
  await page.evaluate((level) => (window as unknown as Kept).map.setZoom(level), far);
  // The first click already parts the badge. The second falls where it was and must not zoom
  // further, hence the same zoom as after Enter.
  await badge.dblclick();
  await expect(markers).toHaveCount(4);
  expect(await zoom()).toBe(near);
  await expect(page.locator('[data-cluster]')).toHaveCount(0);

  await page.locator('#map').dispatchEvent('clear');
  // Waits for the map to rest at zoom 10, as the counts below could also be 0 before anything had
  // time to come back.
  await page.locator('[data-view$=",10"][data-state=idle]').waitFor();
  await expect(markers).toHaveCount(0);
  await expect(page.locator('[data-cluster]')).toHaveCount(0);
});

test('place search: by keyboard, without a choice, out of order, and out of service', async ({
  page,
}) => {
  await open(page);
  await page.evaluate(() => {
    const { mapsLayer: g, map, calls } = window as unknown as Kept;
    const search = new g.Autocomplete(document.querySelector('input')!);
    search.bindTo('bounds', map);
    search.addListener('place_changed', () => {
      const { name, geometry } = search.getPlace();
      calls.push(`${name} ${geometry ? 'on the map' : 'unknown'}`);
    });
  });
  let answerFirst = () => {};
  const first = new Promise<void>((resolve) => (answerFirst = resolve));
  // The question mark keeps this to the search itself; the details of a chosen place go to the
  // route below.
  await page.route(/services\/places\?/, async (route) => {
    const text = new URL(route.request().url()).searchParams.get('q');
    if (text === 'Cho') await first;
    await route.fulfill({
      json: [
        { id: 'p', text: `${text} One, Street` },
        { id: 'q', text },
      ],
    });
  });
  await page.route(/services\/places\/q/, (route) =>
    route.fulfill({ json: { name: 'Two', geometry: { location: { lat: 28, lng: 77 } } } }),
  );
  const box = page.getByRole('combobox', { name: 'Place' });
  const options = page.getByRole('option');
  // At the foot of the window the places are listed above the box.
  await box.evaluate((input) => (input.style.cssText = 'position: fixed; bottom: 8px'));

  // The & makes this wait for Cho and not for Chowk. That answer is held back until the later
  // search is listed, so it arrives last and must be dropped: had it replaced the list, the box
  // would end up with Cho.
  const slow = page.waitForRequest(/q=Cho&/);
  await box.fill('Cho');
  await slow;
  await box.fill('Chowk');
  await expect(options).toHaveText(['Chowk One, Street', 'Chowk']);
  await expect(options.last()).toBeInViewport({ ratio: 1 });
  answerFirst();
  // With nothing chosen yet, ArrowUp goes round to the last option.
  await box.press('ArrowUp');
  await expect(options.nth(1)).toHaveAttribute('aria-selected', 'true');
  await box.press('Enter');
  await expect(options).toHaveCount(0);
  await expect(box).toHaveValue('Chowk');
  await expect.poll(() => calls(page)).toEqual(['Two on the map']);

  await box.fill('somewhere');
  // Enter without a chosen option still reports a place, with the typed text as its name and no
  // geometry.
  await box.press('Enter');
  await expect.poll(() => calls(page)).toEqual(['Two on the map', 'somewhere unknown']);

  // Playwright tries the route added last first, so this one overrides both answers above.
  await page.route(/services\/places/, (route) => route.abort());
  await box.fill('Fish');
  await expect(options).toHaveText('Place search is not available');
  await box.press('Escape');
  await expect(options).toHaveCount(0);
});

/** With a list of its steps. */
async function showRoute(page: Page): Promise<void> {
  await page.evaluate(() => {
    const { mapsLayer: g, map, calls } = window as unknown as Kept;
    const panel = document.createElement('section');
    document.body.append(panel);
    const renderer = new g.DirectionsRenderer({ map, panel, draggable: true });
    // Listens before the route is asked for, so the first directions count as a change and a pull
    // makes the second. Each change empties the panel and hands it back, so that the steps are
    // listed anew.
    renderer.addListener('directions_changed', () => {
      calls.push('changed');
      panel.replaceChildren();
      renderer.setPanel(panel);
    });
    new (g.maps().DirectionsService)().route(
      {
        origin: 'Chowk Market',
        destination: 'Shanti Upvan',
        travelMode: 'DRIVING',
        avoidTolls: true,
      },
      (directions) => renderer.setDirections(directions!),
    );
  });
}

test('a route is listed, pulled over another road and listed anew', async ({ page }) => {
  await open(page);
  await showRoute(page);
  const steps = page.getByRole('list', { name: 'Directions' }).getByRole('listitem');
  await expect(steps.first()).toContainText('Head');
  const before = await steps.allTextContents();
  const route = page.locator('path[data-route]');
  const line = await route.getAttribute('d');

  // The page behind asks for a route of its own.
  const asked = page.waitForRequest(/services\/directions.*via=/);
  await drag(page, page.getByRole('button', { name: 'Drag route' }), { x: 0, y: 150 });
  expect(new URL((await asked).url()).searchParams.getAll('via')).toHaveLength(1);
  // Waits for the new line first, because the steps and calls below are read once, without
  // retrying.
  await expect(route).not.toHaveAttribute('d', line!);
  expect(await steps.allTextContents()).not.toEqual(before);
  expect(await calls(page)).toEqual(['changed', 'changed']);
});

test('shapes are drawn by pointer and by keyboard', async ({ page }) => {
  await open(page, { zoom: 14 });
  await page.evaluate(() => {
    const { mapsLayer: g, map, calls } = window as unknown as Kept;
    const drawing = new g.ShapeDrawing({
      position: g.maps().ControlPosition.TOP_CENTER,
      modes: ['circle', 'polygon', 'rectangle'],
      shape: { fillColor: '#a0d7e2' },
    });
    drawing.setMap(map);
    drawing.addListener('complete', ({ type, overlay }: kit.DrawnShape) => {
      // The drag covers 0.01 degrees of latitude, about 1113 metres, which becomes 1100 here.
      if (type === 'circle') calls.push(`circle ${Math.round(overlay.getRadius() / 100) * 100}`);
      if (type === 'polygon') calls.push(`polygon ${overlay.getPath().getLength()}`);
      if (type === 'rectangle') {
        calls.push(`rectangle ${overlay.getBounds().getNorthEast().lat().toFixed(3)}`);
      }
      drawing.setMode(null);
    });
  });
  const tool = (name: string) => page.getByRole('button', { name, exact: true });
  const center = await pointOf(page, HOME);
  const north = await pointOf(page, { lat: 28.43, lng: 77.04 });

  await tool('Draw circle').click();
  await drag(page, center, { x: 0, y: north.y - center.y });
  await expect(tool('Pan')).toHaveAttribute('aria-pressed', 'true');

  await tool('Draw polygon').click();
  // One corner lies under the words that ask for it.
  const hint = (await page.getByText('Mark each corner').boundingBox())!;
  const corner = { x: hint.x + 20, y: hint.y + hint.height / 2 };
  // The fourth click is on the first corner and closes the polygon without adding one, so 3
  // corners are reported.
  for (const { x, y } of [center, north, corner, center]) await page.mouse.click(x, y);

  await tool('Draw rectangle').press('Enter');
  // These keys go to whatever has the focus, so it must have left the tool's button by now, or
  // Enter would press that again.
  await page.keyboard.press('Enter');
  for (let i = 0; i < 3; i++) await page.keyboard.press('ArrowUp');
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Enter');

  const drawn = await calls(page);
  expect(drawn.slice(0, 2)).toEqual(['circle 1100', 'polygon 3']);
  // Any north side from 28.430 to 28.439 will do, so the exact length of an arrow step is not
  // fixed here.
  expect(drawn[2]).toMatch(/^rectangle 28\.43/);

  await tool('Draw polygon').click();
  await page.mouse.click(center.x, center.y);
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await expect(tool('Pan')).toHaveAttribute('aria-pressed', 'true');
});

test.describe('with a finger', () => {
  test.use({ hasTouch: true });

  test('a near miss of the first corner closes a polygon', async ({ page }) => {
    await open(page);
    await page.evaluate(() => {
      const { mapsLayer: g, map, calls } = window as unknown as Kept;
      const position = g.maps().ControlPosition.TOP_CENTER;
      const drawing = new g.ShapeDrawing({ position, modes: ['polygon'], shape: {} });
      drawing.setMap(map);
      drawing.addListener('complete', ({ type }: kit.DrawnShape) => calls.push(type));
    });
    await page.getByRole('button', { name: 'Draw polygon' }).tap();
    const { x, y } = await pointOf(page, HOME);
    // The last tap is 14 pixels right of and 14 below the first corner, about 20 away, and still
    // has to count as that corner.
    for (const [right, down] of [[0, 0], [90, 0], [90, 90], [14, 14]]) await page.touchscreen.tap(x + right, y + down); // prettier-ignore
    await expect.poll(() => calls(page)).toEqual(['polygon']);
  });

  test('a swipe beside a road moves the map, and pulls the road once it is tapped', async ({
    page,
  }) => {
    await open(page);
    await showRoute(page);
    const handle = page.getByRole('button', { name: 'Drag route' }).last();
    const { swipe } = await fingers(page);
    // The panel is a section without a name and so has no region role, which leaves the map as the
    // only match.
    const view = () => page.getByRole('region').getAttribute('data-view');
    const before = await middleOf(handle);
    const fitted = await view();
    await swipe(before, { x: 0, y: 80 });
    const swiped = await view();
    expect(swiped).not.toBe(fitted);

    const { x, y } = await middleOf(handle);
    expect(y).toBeGreaterThan(before.y + 40);
    await page.touchscreen.tap(x, y);
    const pull = page.waitForRequest(/services\/directions.*via=/);
    await swipe({ x, y }, { x: 0, y: 80 });
    await pull;
    // One change is from the first directions and one from the pull: the swipe before the tap made
    // none.
    await expect.poll(() => calls(page)).toEqual(['changed', 'changed']);
    expect(await view()).toBe(swiped);
  });
});

test('the base map shows water in the colour of the rules, and land alone while roads are missing', async ({
  page,
}) => {
  const colorAt = async (place: { lat: number; lng: number }) => {
    const { x, y } = await pointOf(page, place);
    return page.evaluate(
      ([x, y]) => {
        for (const canvas of document.querySelectorAll<HTMLCanvasElement>('canvas')) {
          const { left, top, right, bottom, width } = canvas.getBoundingClientRect();
          if (x < left || x >= right || y < top || y >= bottom) continue;
          // A canvas may hold more pixels than it takes up on the page: with 512 shown in 256 the
          // scale is 2, and a point 10 from the left edge is pixel 20.
          const scale = canvas.width / width;
          const pixel = [(x - left) * scale, (y - top) * scale] as const;
          return [...canvas.getContext('2d')!.getImageData(...pixel, 1, 1).data].slice(0, 3).join();
        }
        return 'no tile';
      },
      [x, y],
    );
  };
  const lake = { lat: 28.4495, lng: 77.002 };
  const styles = [
    { elementType: 'geometry', stylers: [{ color: '#f5f5f5' }] },
    { featureType: 'water', elementType: 'geometry', stylers: [{ color: '#c9c9c9' }] },
  ];
  await page.route('**/services/roads**', (route) => route.abort());
  await open(page, { styles, center: lake });
  // Without roads even the lake has the colour of land, #f5f5f5 or 245 three times. The colour is
  // polled, as tiles are painted in their own time.
  await expect.poll(() => colorAt(lake)).toBe('245,245,245');

  await page.unroute('**/services/roads**');
  // Going to the same address with the same hash loads no new document, so only the reload drops
  // what the page kept in memory from the time without roads.
  await page.reload();
  await open(page, { styles, center: lake });
  await expect.poll(() => colorAt(lake)).toBe('201,201,201');
  await expect(page.getByText('Roads and their names: invented')).toBeVisible();
});
