/*
 * Checks in a browser what the maps platform does for screens: fitting a view, placing overlays,
 * editing shapes by mouse, keyboard and finger, and letting go of unused maps. After open() the
 * page holds only an element for a map; tests make their maps there and put on window what later
 * steps need. Listeners write to calls, so the order of events can be compared as one list. Screen
 * positions come from pointOf(), which first waits for the map to rest.
 */
import type {
  Circle,
  GeoMap,
  MapsPlatform,
  OverlayView,
  Polygon,
  Rectangle,
} from '../src/platform/maps/types';
import { drag, fingers, middleOf, pointOf } from './map';
import { expect, type Page, test } from './test';

const HOME = { lat: 28.42, lng: 77.04 };

/** What the tests keep in the page between two steps. */
interface Kept {
  mapsLayer: { maps(): MapsPlatform };
  map: GeoMap;
  calls: string[];
  circle: Circle;
  polygon: Polygon;
  rectangle: Rectangle;
}

/** A page with nothing but an element for a map. */
async function open(page: Page, size = 'width: 800px; height: 600px'): Promise<void> {
  await page.goto('/#/maps-check');
  await page.waitForFunction(() => 'mapsLayer' in window);
  await page.evaluate((style) => {
    document.body.innerHTML = `<div id="map" style="${style}"></div>`;
    const kept = window as unknown as Kept;
    kept.calls = [];
  }, size);
}

// Changing only the hash loads no new document, so the running app itself has to notice the new
// address and show the status.
test('the embedded platform does what screens rely on', async ({ page }) => {
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible();
  // Typed into the open window.
  await page.evaluate(() => (location.hash = '#/maps-check'));
  await expect(page.getByRole('status')).toHaveText('Built-in maps, as no key is set: all is well');
});

const NO_MARGINS = { top: 0, right: 0, bottom: 0, left: 0 };
// The first two get their size after fitBounds() is called, so the request has to be kept until it
// can be met. The small map is asked for 100 pixels on each side, 200 in all, though it measures
// 180 by 150, so the margins have to give way. Beside the panel, 430 by 300 pixels of the 800 by
// 600 are left.
for (const { name, size, later, margins } of [
  {
    name: 'before the map has a height',
    size: 'width: 800px',
    later: 'width: 800px; height: 600px',
  },
  { name: 'while it is hidden', size: 'display: none', later: 'width: 800px; height: 600px' },
  { name: 'on a map smaller than its margins', size: 'width: 180px; height: 150px', later: '' },
  {
    name: 'beside a panel',
    size: 'width: 800px; height: 600px',
    later: '',
    margins: { top: 20, right: 20, bottom: 280, left: 350 },
  },
]) {
  test(`a view asked for ${name} shows all of the box`, async ({ page }) => {
    await open(page, size);
    await page.evaluate(
      ([home, style, padding]) => {
        const { mapsLayer } = window as unknown as Kept;
        const g = mapsLayer.maps();
        const host = document.getElementById('map')!;
        const map = new g.Map(host, { center: home, zoom: 8 });
        const box = new g.LatLngBounds();
        // A place that is not a number must leave the box as it was, or the corners could not be
        // fitted.
        box.extend({ lat: 28.3, lng: 76.9 }).extend({ lat: NaN, lng: NaN });
        map.fitBounds(box.extend({ lat: 28.5, lng: 77.2 }), padding);
        if (style) host.style.cssText = style;
      },
      [HOME, later, margins ?? 100] as const,
    );
    const map = (await page.getByRole('region', { name: 'Map' }).boundingBox())!;
    const { top, right, bottom, left } = margins ?? NO_MARGINS;
    for (const corner of [
      { lat: 28.3, lng: 76.9 },
      { lat: 28.5, lng: 77.2 },
    ]) {
      const { x, y } = await pointOf(page, corner);
      expect(x).toBeGreaterThan(map.x + left);
      expect(x).toBeLessThan(map.x + map.width - right);
      expect(y).toBeGreaterThan(map.y + top);
      expect(y).toBeLessThan(map.y + map.height - bottom);
    }
    // The attribute holds latitude, longitude and zoom, joined by commas. A view far enough out
    // would show any box of this size, so the zoom needs a lower limit.
    const zoom = (await page.getByRole('region').getAttribute('data-view'))!.split(',')[2];
    expect(Number(zoom)).toBeGreaterThan(6);
  });
}

test('a single point is centred at the zoom there is', async ({ page }) => {
  await open(page);
  await page.evaluate((home) => {
    const g = (window as unknown as Kept).mapsLayer.maps();
    const map = new g.Map(document.getElementById('map')!, { center: { lat: 0, lng: 0 }, zoom: 8 });
    // Set to 12 so that the zoom there is can be told from the 8 the map began with. One point has
    // no width to fit, so only the centre may change.
    map.setZoom(12);
    map.fitBounds(new g.LatLngBounds().extend(home), 100);
  }, HOME);
  const map = page.getByRole('region', { name: 'Map' });
  await expect(map).toHaveAttribute('data-view', '28.420000,77.040000,12');
});

test('far out, what lies on the right side of the view shows there', async ({ page }) => {
  await open(page, 'width: 1200px; height: 500px');
  const east = { lat: 0, lng: 90 };
  await page.evaluate((center) => {
    const g = (window as unknown as Kept).mapsLayer.maps();
    const map = new g.Map(document.getElementById('map')!, { center: { lat: 0, lng: 0 }, zoom: 3 });
    // The world is 2048 pixels wide at zoom 3, so 90 degrees east is 512 pixels right of the
    // middle, 88 short of the edge. The same place one world further west would be off the map.
    new g.Circle({ map, center, radius: 500_000, clickable: true, editable: true });
  }, east);
  const { x, y } = await pointOf(page, east);
  for (const name of ['Circle 1', 'Centre']) {
    const box = (await page.getByRole('button', { name, exact: true }).boundingBox())!;
    expect(Math.hypot(box.x + box.width / 2 - x, box.y + box.height / 2 - y)).toBeLessThan(3);
  }
});

test('an overlay followed for many kilometres stays near its origin, and goes to the next map', async ({
  page,
}) => {
  await open(page);
  await page.evaluate((home) => {
    const kept = window as unknown as Kept;
    const g = kept.mapsLayer.maps();
    const host = document.getElementById('map')!;
    const dot = document.createElement('b');
    dot.style.cssText = 'position: absolute; width: 2px; height: 2px';
    dot.title = 'Vehicle';
    let place = new g.LatLng(home.lat, home.lng);
    const overlay: OverlayView = new g.OverlayView();
    overlay.onAdd = () => {
      kept.calls.push('add');
      overlay.getPanes().floatPane.append(dot);
    };
    overlay.onRemove = () => {
      kept.calls.push('remove');
      dot.remove();
    };
    overlay.draw = () => {
      // These pixels count from an origin that can move with the map, so the same place may give
      // other numbers later and has to be converted at each draw.
      const { x, y } = overlay.getProjection()!.fromLatLngToDivPixel(place);
      dot.style.left = `${x}px`;
      dot.style.top = `${y}px`;
    };
    const old = new g.Map(host, { center: home, zoom: 16 });
    old.addListener('idle', () => kept.calls.push('old map is idle'));
    overlay.setMap(old);
    // As "Reset Map" does: the container is emptied and used again.
    host.innerHTML = '';
    const map = new g.Map(host, { center: home, zoom: 16 });
    // The old map has to call onRemove before the new one calls onAdd, as both use the same dot.
    overlay.setMap(map);
    // The old map has lost its container. Moving it must not lead to an idle event, which would
    // show up in calls.
    old.setCenter({ lat: 0, lng: 0 });
    // Goes 0.1 degrees in all, about 4660 pixels at zoom 16. An origin left at the start would put
    // the dot that far along, well past the 2000 allowed below.
    for (let i = 0; i <= 1000; i++) {
      place = new g.LatLng(home.lat, home.lng + i * 1e-4);
      overlay.draw();
      map.setCenter(place);
    }
  }, HOME);
  const map = (await page.getByRole('region', { name: 'Map' }).boundingBox())!;
  // Called for its wait only; the point is not used.
  await pointOf(page, HOME);
  const dot = page.getByTitle('Vehicle');
  const { x, y } = (await dot.boundingBox())!;
  expect(Math.abs(x - map.x - map.width / 2)).toBeLessThan(3);
  expect(Math.abs(y - map.y - map.height / 2)).toBeLessThan(3);
  expect(await dot.evaluate((element) => Math.abs(parseFloat(element.style.left)))).toBeLessThan(
    2000,
  );
  const calls = await page.evaluate(() => (window as unknown as Kept).calls);
  expect(calls).toEqual(['add', 'remove', 'add']);
});

test('a hidden map that leaves the page is forgotten', async ({ page, context }) => {
  await open(page, 'display: none');
  await page.evaluate((center) => {
    const g = (window as unknown as Kept).mapsLayer.maps();
    // The test keeps none of the five itself, so a map that stays in memory is held by something
    // else.
    for (let i = 0; i < 5; i++) new g.Map(document.getElementById('map')!, { center, zoom: 8 });
  }, HOME);
  const browser = await context.newCDPSession(page);
  const mapsKept = async () => {
    await browser.send('HeapProfiler.collectGarbage');
    const { result: prototype } = await browser.send('Runtime.evaluate', {
      expression: 'mapsLayer.maps().Map.prototype',
    });
    const { objects } = await browser.send('Runtime.queryObjects', {
      prototypeObjectId: prototype.objectId!,
      objectGroup: 'maps',
    });
    const { result } = await browser.send('Runtime.callFunctionOn', {
      objectId: objects.objectId,
      functionDeclaration: 'function () { return this.length }',
      returnByValue: true,
    });
    // The array of found maps refers to them all. Unless it is released, the counting would itself
    // keep them alive and the number could not fall to 1.
    await browser.send('Runtime.releaseObjectGroup', { objectGroup: 'maps' });
    return result.value;
  };
  // The last one is still there.
  await expect.poll(mapsKept).toBe(1);
});

test('edited shapes are read back as they show, and a drag is no click', async ({ page }) => {
  await open(page);
  await page.evaluate((home) => {
    const kept = window as unknown as Kept;
    const g = kept.mapsLayer.maps();
    const map = new g.Map(document.getElementById('map')!, { center: home, zoom: 13 });
    const look = { map, clickable: true, editable: true, draggable: true };
    kept.circle = new g.Circle({ ...look, center: { lat: 28.43, lng: 77.06 }, radius: 700 });
    kept.polygon = new g.Polygon({
      ...look,
      paths: [
        { lat: 28.4, lng: 77.03 },
        { lat: 28.415, lng: 77.04 },
        { lat: 28.4, lng: 77.06 },
      ],
    });
    const bounds = { north: 28.44, south: 28.43, east: 77.02, west: 77 };
    kept.rectangle = new g.Rectangle({ ...look, bounds });
    // Writes one line for each event: the thing, the event, and the index if the listener was
    // given a number, as in "path insert_at 1".
    const listen = (things: object, names: string[]) =>
      Object.entries(things).forEach(([thing, target]) =>
        names.forEach((name) =>
          target.addListener(name, (i: unknown) =>
            kept.calls.push([thing, name, ...(typeof i === 'number' ? [i] : [])].join(' ')),
          ),
        ),
      );
    const { circle, polygon, rectangle } = kept;
    listen({ map, circle, polygon, rectangle }, ['click', 'dragend']);
    listen({ circle, rectangle }, ['radius_changed', 'center_changed', 'bounds_changed']);
    listen({ path: polygon.getPath() }, ['insert_at', 'set_at']);
  }, HOME);
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const east = { lat: 28.43, lng: 77.08 };
  const handle = await pointOf(page, { lat: 28.43, lng: 77.06 });
  const target = await pointOf(page, east);

  const radius = (await button('Radius east').boundingBox())!;
  await drag(page, button('Radius east'), { x: target.x - radius.x - radius.width / 2, y: 0 });
  await drag(page, handle, { x: 0, y: 40 });
  // Names count corners from 1 and the path counts from 0. The new corner goes in at index 1, the
  // old third one becomes Corner 4, and moving that reports set_at 3.
  await drag(page, button('New corner after 1'), { x: -30, y: -30 });
  await button('Corner 4').press('ArrowRight');
  // The rectangle is about 117 pixels wide, so 200 to the left takes its east side past the west
  // one, to about 76.986.
  await drag(page, button('Corner north-east'), { x: -200, y: 0 });
  await drag(page, button('Polygon 1'), { x: 10, y: 10 });
  await button('Rectangle 1').press('Enter');
  await page.mouse.click(target.x, target.y - 200);

  const { calls, radiusM, corners, west, editable } = await page.evaluate(() => {
    const { calls, circle, polygon, rectangle } = window as unknown as Kept;
    circle.setVisible(false);
    return {
      calls,
      radiusM: circle.getRadius(),
      corners: polygon.getPath().getLength(),
      west: rectangle.getBounds().getSouthWest().lng(),
      editable: document.querySelectorAll('[role=group][aria-label="Circle 1"]').length,
    };
  });
  // A drag moves in four steps but reports one change, and none ends in a click. Pulling the
  // circle by its centre handle gives no dragend, and moving the whole polygon reports no change
  // of its path.
  expect(calls).toEqual([
    'circle radius_changed',
    'circle center_changed',
    'path insert_at 1',
    'path set_at 3',
    'rectangle bounds_changed',
    'polygon dragend',
    'rectangle click',
    'map click',
  ]);
  // 0.02 degrees of longitude at that latitude.
  expect(Math.abs(radiusM - 1956)).toBeLessThan(20);
  expect(corners).toBe(4);
  // Dragged across: what was the east side is now the west one.
  expect(west).toBeLessThan(77);
  expect(editable).toBe(0);
});

test('of handles that lie over each other the nearest one moves, whatever its shape', async ({
  page,
}) => {
  await open(page);
  const places = () =>
    page.evaluate(() => {
      const { circle, polygon } = window as unknown as Kept;
      return [circle.getCenter().lat(), polygon.getPath().getAt(0).lat()];
    });
  await page.evaluate(({ lat, lng }) => {
    const kept = window as unknown as Kept;
    const g = kept.mapsLayer.maps();
    const map = new g.Map(document.getElementById('map')!, { center: { lat, lng }, zoom: 13 });
    kept.circle = new g.Circle({ map, editable: true, center: { lat, lng }, radius: 3000 });
    // 9 pixels beside the circle's centre.
    const corner = { lat, lng: lng + 0.0015 };
    const others = [
      { lat: lat + 0.02, lng: lng + 0.03 },
      { lat: lat - 0.02, lng: lng + 0.03 },
    ];
    kept.polygon = new g.Polygon({ map, editable: true, paths: [corner, ...others] });
  }, HOME);
  const { x, y } = await pointOf(page, HOME);
  // Pressed one pixel beside the circle's centre and about 8 from the polygon's corner, so the
  // circle has to win.
  await drag(page, { x: x + 1, y }, { x: 0, y: 50 });
  const [center, corner] = await places();
  expect(center).toBeLessThan(HOME.lat - 0.005);
  expect(corner).toBe(HOME.lat);
  // The key goes to whatever has the focus, so this shows that the drag left it on the circle's
  // centre.
  await page.keyboard.press('ArrowUp');
  expect((await places())[0]).toBeGreaterThan(center);
});

test.describe('with a finger', () => {
  test.use({ hasTouch: true });

  test('what a finger has moved goes back when a second one comes', async ({ page }) => {
    await open(page);
    await page.evaluate(({ lat, lng }) => {
      const kept = window as unknown as Kept;
      const g = kept.mapsLayer.maps();
      const map = new g.Map(document.getElementById('map')!, { center: { lat, lng }, zoom: 13 });
      kept.map = map;
      const look = { map, editable: true, draggable: true };
      kept.circle = new g.Circle({ ...look, center: { lat, lng: lng - 0.04 }, radius: 1000 });
      const paths = [0, 1, 2].map((i) => ({ lat: lat + 0.02 * (i % 2), lng: lng + 0.01 * i }));
      kept.polygon = new g.Polygon({ ...look, paths });
      const bounds = { north: lat - 0.01, south: lat - 0.03, west: lng, east: lng + 0.03 };
      kept.rectangle = new g.Rectangle({ ...look, bounds });
    }, HOME);
    const { touch, swipe } = await fingers(page);
    // Puts what a cancelled gesture could leave changed into one string. Values are compared
    // exactly, and the handle names give away a corner that was added and not taken out again.
    const drawn = () =>
      page.evaluate(() => {
        const { circle, polygon, rectangle } = window as unknown as Kept;
        const names = [...document.querySelectorAll('.map-handle')].map((one) => one.ariaLabel);
        const corners = Array.from({ length: polygon.getPath().getLength() }, (_, i) => {
          const at = polygon.getPath().getAt(i);
          return [at.lat(), at.lng()];
        });
        const north = rectangle.getBounds().getNorthEast().lat();
        return JSON.stringify([circle.getRadius(), corners, north, names]);
      });
    const before = await drawn();
    const HANDLES = [
      'Radius east',
      'Corner 2',
      'New corner after 1',
      'New corner after 3',
      'Side north',
    ];
    for (const name of HANDLES) {
      const { x, y } = await middleOf(page.getByRole('button', { name, exact: true }));
      await page.touchscreen.tap(x, y);
      await touch('touchStart', { x, y });
      await touch('touchMove', { x, y: y + 30 });
      expect(await drawn(), name).not.toBe(before);
      // A touch event lists the fingers that are down, so the first is repeated where it is now.
      // The second finger has to undo the change, and lifting both must not bring it back.
      await touch('touchStart', { x, y: y + 30 }, { x: x + 60, y });
      await touch('touchEnd');
      expect(await drawn(), name).toBe(before);
    }

    // Over the rectangle, which was tapped last.
    await page.evaluate(({ lat, lng }) => {
      const { mapsLayer, map } = window as unknown as Kept;
      // This is the middle of the rectangle, so a finger on the small circle is over both shapes.
      // After the tap it has to be the circle that the swipe moves.
      const center = { lat: lat - 0.02, lng: lng + 0.015 };
      new (mapsLayer.maps().Circle)({ map, draggable: true, center, radius: 200 });
    }, HOME);
    const circle = page.locator('[data-shape=circle]').last();
    const { x, y } = await middleOf(circle);
    await page.touchscreen.tap(x, y);
    await swipe({ x, y }, { x: 50, y: 0 });
    expect((await middleOf(circle)).x).toBeCloseTo(x + 50, 0);
  });
});

test('a line has one arrow at its end and one every so many pixels, at every zoom', async ({
  page,
}) => {
  await open(page);
  await page.evaluate((home) => {
    const kept = window as unknown as Kept;
    const g = kept.mapsLayer.maps();
    kept.map = new g.Map(document.getElementById('map')!, { center: home, zoom: 13 });
    // Turns 450 pixels into degrees of longitude, as the world is 256 * 2 ** 13 pixels wide at
    // zoom 13.
    const width = 450 / ((256 * 2 ** 13) / 360);
    // The second path is a single point without length, so its line stays empty.
    for (const path of [[home, { lat: home.lat, lng: home.lng + width }], [home]]) {
      new g.Polyline({
        map: kept.map,
        path,
        geodesic: true,
        strokeColor: '#0e518c',
        strokeOpacity: 1,
        strokeWeight: 2,
        icons: [
          { icon: { path: g.SymbolPath.FORWARD_CLOSED_ARROW }, offset: '100%', repeat: '100px' },
        ],
      });
    }
  }, HOME);
  const [line, point] = [0, 1].map((i) => page.locator('[data-shape=polyline]').nth(i));
  // Counted back from the end, the arrows are at 450, 350, 250, 150 and 50 pixels. One zoom
  // further out the line is 225 long, which leaves 225, 125 and 25.
  await expect(line).toHaveAttribute('data-arrows', '5');
  await expect(point).toHaveAttribute('d', '');
  await page.getByRole('button', { name: 'Zoom out' }).click();
  await expect(line).toHaveAttribute('data-arrows', '3');
});

test("the tab key reaches no corner that stays under the map's buttons", async ({ page }) => {
  await open(page);
  await page.evaluate((home) => {
    const kept = window as unknown as Kept;
    const g = kept.mapsLayer.maps();
    kept.map = new g.Map(document.getElementById('map')!, { center: home, zoom: 13 });
  }, HOME);
  const middle = await pointOf(page, HOME);
  const button = (await page.getByRole('button', { name: 'Zoom in' }).boundingBox())!;
  const degrees = 360 / 256 / 2 ** 13;
  const right = (button.x + button.width / 2 - middle.x) * degrees;
  // The Mercator projection stretches latitude by one over its cosine, about 0.88 here, so a pixel
  // down is fewer degrees than a pixel across. The cosine is put in below, with a minus because
  // down is south.
  const down = (button.y + button.height / 2 - middle.y) * degrees;
  await page.evaluate(
    ([home, under]) => {
      const { mapsLayer, map } = window as unknown as Kept;
      const paths = [under, home, { lat: home.lat, lng: home.lng + 0.01 }];
      new (mapsLayer.maps().Polygon)({ map, editable: true, paths });
    },
    [HOME, { lat: HOME.lat - down * Math.cos((HOME.lat * Math.PI) / 180), lng: HOME.lng + right }],
  );
  const corner = page.getByRole('button', { name: 'Corner 1' });
  await corner.focus();
  // A trial click waits until the corner could take a click, without making one, so it fails if
  // the button still covers the corner after it has the focus.
  await corner.click({ trial: true, timeout: 5000 });
});
