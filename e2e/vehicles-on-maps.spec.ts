/*
 * Tests the maps on a workbench page, which puts an object named bench on the window. Each test
 * picks a map, feeds it positions, trips or fences through bench, and then reads the result from
 * the DOM. The attribute data-view holds latitude, longitude and zoom of the view, and data-at the
 * place of a marker. The helper pointOf turns a coordinate into a point on the screen, so that
 * places can be compared in pixels. Blocks at the end change the browser's settings for touch and
 * for motion.
 */
import type {
  GeofenceOverlay,
  LivePosition,
  MapMarkerDTO,
  TripRow,
  VehicleRecord,
} from '../src/app/entity';
import type { DrawnShape } from '../src/platform/maps';
import { drag, fingers, pointOf } from './map';
import { expect, type Page, test } from './test';

/** What the workbench page for maps offers to tests. */
interface Bench {
  shown: { set(map: 'live' | 'fleet' | 'fences'): void };
  mapManager: {
    addMarkers(markers: MapMarkerDTO[]): void;
    clearMarkers(): void;
    setCurrentLocation(position: LivePosition): void;
    setTrip(rows: TripRow[]): void;
  };
  fleet(count: number): MapMarkerDTO[];
  trip: TripRow[];
  vehicle: VehicleRecord;
  live(): {
    speedLimit: number;
    setisFindYouCar(on: boolean): void;
    findCar(vehicle: VehicleRecord): void;
  };
  fence: { set(fence: GeofenceOverlay): void };
  fences: DrawnShape[];
}
/**
 * Exists in the browser alone, so it can be used just inside callbacks of page.evaluate. In the
 * test process itself the name would be undefined.
 */
declare const bench: Bench;

/**
 * Callbacks of page.evaluate run in the browser and don't see this constant, which is why it is
 * handed to them as an argument.
 */
const HOME = { lat: 28.42, lng: 77.04 };

/**
 * The order matters: bench has to be on the window before a map can be chosen, and the region
 * appears only for a chosen map.
 */
async function open(page: Page, map: 'live' | 'fleet' | 'fences'): Promise<void> {
  await page.goto('/#/workbench/maps');
  await page.waitForFunction(() => 'bench' in window);
  await page.evaluate((name) => bench.shown.set(name), map);
  await page.getByRole('region', { name: 'Map' }).waitFor();
}

const vehicles = (page: Page) => page.locator('.car-image:visible');

test.beforeEach(({ signIn }) => signIn('meera'));

test('a followed vehicle stays in the middle for 15 km, its way behind it', async ({ page }) => {
  await open(page, 'live');
  const name = page.getByText('School bus <b>4</b> ( HR 26 AB 1234)');
  await expect(name).toBeVisible();

  await page.evaluate(({ lat, lng }) => {
    // A step of 0.00256 degrees of longitude is about 250 m at this latitude, so 60 steps make 15
    // km. The speed rises from 1 to 60.
    for (let i = 1; i <= 60; i++) {
      const place = { latitude: lat, longitude: lng + i * 0.00256 };
      bench.mapManager.setCurrentLocation({ ...place, course: 90, speed: i, equipmentType: 'bus' });
    }
    // A position without numbers comes last and has to be ignored. If it counted, its speed of 0
    // would also change the running picture that is checked below.
    const nowhere = { latitude: NaN, longitude: NaN };
    bench.mapManager.setCurrentLocation({ ...nowhere, course: 1, speed: 0 });
  }, HOME);

  const map = page.getByRole('region', { name: 'Map' });
  const end = await pointOf(page, { lat: HOME.lat, lng: HOME.lng + 60 * 0.00256 });
  const { x, y, width, height } = (await map.boundingBox())!;
  // The end of the way has to lie within 3 px of the middle of the map.
  expect(Math.hypot(end.x - x - width / 2, end.y - y - height / 2)).toBeLessThan(3);
  const picture = vehicles(page);
  const car = (await picture.boundingBox())!;
  // Takes the point 24 px right of and below the picture's corner as the vehicle's place.
  expect(Math.hypot(car.x + 24 - end.x, car.y + 24 - end.y)).toBeLessThan(3);
  await expect(picture).toHaveAttribute('src', /bus-x-running\.png$/);
  await expect(name).toBeVisible();
});

test('a followed vehicle is on the map once its device sees a satellite', async ({ page }) => {
  await page.goto('/#/workbench/maps');
  await page.waitForFunction(() => 'bench' in window);
  await page.evaluate(() => {
    // Sets the stored position to zero, as text, before the map is shown. The helper open would
    // show the map first, so its steps are written out here.
    Object.assign(bench.vehicle.ll!, { latitude: '0.0', longitude: '0.0' });
    bench.shown.set('live');
  });
  const map = page.getByRole('region', { name: 'Map' });
  // Without a position the map shows a wide view at zoom 5. The first real position below brings
  // it to zoom 16.
  await expect(map).toHaveAttribute('data-view', /^23.*,5$/);
  await expect(vehicles(page)).toHaveCount(0);
  await page.evaluate(({ lat, lng }) => {
    const place = { latitude: lat, longitude: lng, isAfterGap: true };
    bench.mapManager.setCurrentLocation({ ...place, course: 90, speed: 0 });
  }, HOME);
  await expect(vehicles(page)).toHaveCount(1);
  await expect(map).toHaveAttribute('data-view', /^28.42.*,16$/);
});

test('a trip shows where it was too fast, started and ended; the next one replaces it', async ({
  page,
}) => {
  await open(page, 'live');
  const lines = page.locator('path[data-shape=polyline][data-arrows]');
  await page.evaluate(() => {
    // The limit is set before the trip, so that it is in force when the lines are drawn.
    bench.live().speedLimit = 50;
    bench.mapManager.setTrip(bench.trip);
  });
  const colours = await lines.evaluateAll((all) => all.map((line) => line.getAttribute('stroke')));
  // Sets ignore how often a colour occurs: both have to be there, and no third one.
  expect(new Set(colours)).toEqual(new Set(['#0e518c', '#FF0000']));
  const map = (await page.getByRole('region', { name: 'Map' }).boundingBox())!;
  // Checks each 17th row, so rows 0, 17, 34 and so on, to see that the view holds the whole trip.
  for (const [latitude, longitude] of await page.evaluate(() =>
    bench.trip.filter((_, i) => i % 17 === 0),
  )) {
    const { x, y } = await pointOf(page, { lat: Number(latitude), lng: Number(longitude) });
    expect(x > map.x && x < map.x + map.width && y > map.y && y < map.y + map.height).toBe(true);
  }

  // One in another town is as large, wherever the vehicle is now.
  const zoom = (await page.getByRole('region').getAttribute('data-view'))!.split(',')[2];
  // Moves the trip 3 degrees east, from longitude 77 to 80. Number is needed because a longitude
  // given as text would be joined instead of added: "77.04" + 3 is "77.043".
  await page.evaluate(() =>
    bench.mapManager.setTrip(
      bench.trip.map(([lat, lng, ...rest]) => [lat, Number(lng) + 3, ...rest]),
    ),
  );
  // The same zoom shows that the view fits the trip alone. Had it taken in the vehicle 3 degrees
  // away, it would have zoomed out.
  await expect(page.getByRole('region')).toHaveAttribute('data-view', RegExp(`,80.*,${zoom}$`));

  const bubble = page.getByText('Trip Ended');
  await expect(bubble).toBeHidden();
  await page.locator('.trip-dot.trip-ended').hover();
  // Matches text such as "Speed 0.00 Km/h Time 09:05 AM M", with any or no space between label and
  // value.
  await expect(bubble).toContainText(/Speed\s*\d+\.\d\d Km\/h\s*Time\s*\d\d:\d\d [AP]M [A-Z]/);

  // An empty trip removes lines and dots, and the view goes back to the vehicle at 28.42.
  await page.evaluate(() => bench.mapManager.setTrip([]));
  await expect(lines).toHaveCount(0);
  await expect(page.locator('.trip-dot')).toHaveCount(0);
  await pointOf(page, HOME);
  await expect(page.getByRole('region', { name: 'Map' })).toHaveAttribute('data-view', /^28\.42/);
});

test('the fleet shows whole although its map was hidden and a position is none', async ({
  page,
}) => {
  await open(page, 'fleet');
  await page.evaluate(() => {
    const column = document.querySelector<HTMLElement>('vk-application-map')!;
    // A hidden column gives the map no size while the vehicles are added, so the view can't be
    // fitted until the column shows again 200 ms later.
    column.style.display = 'none';
    const [lost, silent, ...others] = bench.fleet(12);
    // The first vehicle gets a latitude that is no number and must be left out, hence 11 pictures
    // for 12 vehicles. The second has a label that looks like markup and a timestamp of 5, which
    // is moments after the start of 1970. It therefore has to show the picture for no data in
    // spite of its speed of 30.
    const fleet = [
      { ...lost, latitude: 'x' as unknown as number },
      { ...silent, label: '<img src=x> (1)', speedKPH: 30, timestamp: 5 },
      ...others,
    ];
    bench.mapManager.addMarkers(fleet);
    setTimeout(() => {
      column.style.display = '';
      // The same list once more, as a reload brings it.
      bench.mapManager.clearMarkers();
      bench.mapManager.addMarkers(fleet);
    }, 200);
  });
  await expect(vehicles(page)).toHaveCount(11);
  await expect(page.locator('.no-map')).toHaveCount(0);
  // Finds the label by its literal text. Had it been inserted as HTML, the text would be gone and
  // the marker would hold a second image, which the strict locator in the next check would reject.
  const silent = page.locator('.vehicle-popup-tip-anchor', { hasText: '<img src=x> (1)' });
  await expect(silent.locator('img')).toHaveAttribute('src', /-x-no-data\.png$/);
  const map = (await page.getByRole('region', { name: 'Map' }).boundingBox())!;
  for (const picture of await vehicles(page).all()) {
    const { x, y } = (await picture.boundingBox())!;
    expect(x > map.x && x < map.x + map.width && y > map.y && y < map.y + map.height).toBe(true);
  }

  const view = () => page.getByRole('region', { name: 'Map' }).getAttribute('data-view');
  const before = await view();
  // Switches automatic zoom off, so that a vehicle added far to the north must not move the view.
  await page.getByRole('button', { name: 'Auto Zoom' }).click();
  await page.evaluate(() =>
    bench.mapManager.addMarkers([{ ...bench.fleet(1)[0], latitude: 28.9 }]),
  );
  // The comma ends the latitude, so 28.9 matches but 28.95 does not.
  const far = page.locator('[data-at^="28.9,"] img');
  // The marker has to exist first, because the next check would also pass for an element that is
  // missing.
  await expect(far).toHaveCount(1);
  await expect(far).not.toBeInViewport();
  expect(await view()).toBe(before);

  await page.getByRole('button', { name: 'Reset Map' }).click();
  await expect(far).toBeInViewport();

  // Vehicles that are read anew leave the view that the user has chosen.
  await page.clock.install();
  await page.getByRole('button', { name: 'Zoom in' }).click();
  await page.clock.runFor(2_000);
  const chosen = await view();
  await page.evaluate(() =>
    bench.mapManager.addMarkers([{ ...bench.fleet(1)[0], latitude: 28.7 }]),
  );
  await page.clock.runFor(2_000);
  await expect(page.locator('[data-at^="28.7,"]')).toHaveCount(1);
  // Two more seconds have passed since the new position, so a view that wanted to follow it would
  // have moved by now.
  expect(await view()).toBe(chosen);
});

test('names of near vehicles cover neither each other nor other vehicles', async ({ page }) => {
  await open(page, 'fleet');
  await page.evaluate(() => {
    const [parked] = bench.fleet(1);
    // Eight buses in four rows of two: i >> 1 is the row and i & 1 the column. Bus 5 stands in row
    // 2, column 1, so 0.0002 degrees north and 0.0002 east of the first.
    const depot = Array.from({ length: 8 }, (_, i) => ({
      ...parked,
      id: `bus ${i}`,
      label: `Bus ${i} (HR 26 AB ${i})`,
      latitude: parked.latitude + 0.0001 * (i >> 1),
      longitude: parked.longitude + 0.0002 * (i & 1),
    }));
    bench.mapManager.addMarkers(depot);
  });
  const names = page.locator('.vehicle-popup-bubble-content:visible');
  await expect(names).toHaveCount(8);
  const boxes = await names.evaluateAll((all) => all.map((name) => name.getBoundingClientRect()));
  // Shrinks each picture to a point of no size in its middle. A name may touch the edge of a
  // picture but not cover its middle.
  const middles = await vehicles(page).evaluateAll((all) =>
    all.map((picture) => {
      const { left, right, top, bottom } = picture.getBoundingClientRect();
      return new DOMRect((left + right) / 2, (top + bottom) / 2);
    }),
  );
  // Compares each name with the names after it, so that a pair is tested once, and with the
  // middles of the pictures. The first name meets 7 names and 8 middles. Boxes that just touch
  // don't count, as the comparisons are strict.
  const covered = boxes.flatMap((name, i) =>
    [...boxes.slice(i + 1), ...middles].filter(
      (other) =>
        name.left < other.right &&
        other.left < name.right &&
        name.top < other.bottom &&
        other.top < name.bottom,
    ),
  );
  expect(covered).toEqual([]);
});

test('a stored fence is changed by its handles and read back, then deleted', async ({ page }) => {
  await open(page, 'live');
  await page.evaluate((home) => {
    // The fence is set before the page for fences is shown, so it arrives there as a stored one
    // and not as a drawn one.
    bench.fence.set({ type: 'circle', paths: [home], radius: 1000 });
    bench.shown.set('fences');
  }, HOME);
  const radii = () =>
    page.evaluate(() =>
      bench.fences.map((fence) => (fence.type === 'circle' ? fence.overlay.getRadius() : NaN)),
    );
  await expect.poll(radii).toEqual([1000]);

  const handle = page.getByRole('button', { name: 'Radius east' });
  const center = await pointOf(page, HOME);
  const east = (await handle.boundingBox())!;
  // Drags the handle as far again as it is from the centre, which doubles the radius from 1000 m
  // to 2000 m. Rounding to hundreds accepts 1950 m up to just under 2050 m.
  await drag(page, handle, { x: east.x + east.width / 2 - center.x, y: 0 });
  expect(Math.round((await radii())[0] / 100)).toBe(20);

  await page.getByRole('button', { name: 'Draw rectangle' }).click();
  // Starts 350 px to the right of the circle's centre. The new rectangle is then the selected
  // fence, so the delete button has to take it and leave the circle.
  await drag(page, { x: center.x + 350, y: center.y - 60 }, { x: 80, y: 60 });
  expect(await page.evaluate(() => bench.fences.map(({ type }) => type))).toEqual([
    'circle',
    'rectangle',
  ]);
  await page.getByRole('button', { name: 'Delete selected fence' }).click();
  expect(await page.evaluate(() => bench.fences.map(({ type }) => type))).toEqual(['circle']);
});

test.describe('on a touch screen', () => {
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true });

  test('a finger moves the map, and a fence only once it is tapped; two fingers zoom and put it back', async ({
    page,
  }) => {
    await open(page, 'live');
    await page.evaluate((home) => {
      bench.fence.set({ type: 'circle', paths: [home], radius: 3000 });
      bench.shown.set('fences');
    }, HOME);
    const { touch, swipe } = await fingers(page);
    const view = async () =>
      (await page.getByRole('region').getAttribute('data-view'))!.split(',').map(Number);
    // Returns the longitude of the circle's centre. It stays the same to the last digit while the
    // map moves underneath, so exact comparison works.
    const center = () =>
      page.evaluate(() => {
        const [fence] = bench.fences;
        return fence.type === 'circle' && fence.overlay.getCenter().lng();
      });
    const middle = await pointOf(page, HOME);
    const [, lng, zoom] = await view();
    await expect(page.locator('[data-shape=circle]')).toBeInViewport({ ratio: 1 });
    const handles = page.locator('.map-handle');
    await expect(handles).toHaveCount(0);

    // The fence is not tapped yet, so the swipe to the right moves the map: its middle goes west
    // and the fence keeps its coordinates.
    await swipe(middle, { x: 60, y: 0 });
    expect(await center()).toBe(HOME.lng);
    const [, swiped] = await view();
    expect(swiped).toBeLessThan(lng);

    // The map has moved, so the point of the fence on the screen has to be worked out again.
    const { x, y } = await pointOf(page, HOME);
    await page.touchscreen.tap(x, y);
    await expect(handles).not.toHaveCount(0);
    // A swipe of 10 px leaves even a tapped fence in place; the one of 60 px after it moves the
    // fence west while the view stays.
    await swipe({ x, y }, { x: 10, y: 0 });
    expect(await center()).toBe(HOME.lng);
    await swipe({ x, y }, { x: -60, y: 0 });
    const moved = await center();
    expect(moved).toBeLessThan(HOME.lng);
    expect((await view())[1]).toBe(swiped);

    // The first finger has taken it along when the second one comes.
    await touch('touchStart', { x: x - 60, y });
    // The finger starts 60 px to the left because the fence now lies there, and drags it another
    // 30 px before the second finger lands.
    await touch('touchMove', { x: x - 90, y });
    expect(await center()).toBeLessThan(moved as number);
    await touch('touchStart', { x: x - 90, y }, { x, y });
    // Each step moves both fingers 10 px outwards, so the distance between them grows from 90 px
    // to 210 px and the map zooms in.
    for (let away = 10; away <= 60; away += 10) {
      await touch('touchMove', { x: x - 90 - away, y }, { x: x + away, y });
    }
    await touch('touchEnd');
    await expect.poll(async () => (await view())[2]).toBeGreaterThan(zoom);
    // The exact value from before shows that the started drag was undone when the second finger
    // came.
    expect(await center()).toBe(moved);

    // Two taps zoom, too.
    await page.getByRole('region').dispatchEvent('dblclick', { clientX: x, clientY: y });
    await pointOf(page, HOME);
    // The same swipe moved the fence earlier. After the zooming it has to leave it where it is.
    await swipe({ x, y }, { x: -60, y: 0 });
    expect(await center()).toBe(moved);
  });
});

test.describe('with motion', () => {
  // Lets the page animate. The tests of this block look at places between start and end, which
  // would not occur if vehicles jumped.
  test.use({ contextOptions: { reducedMotion: 'no-preference' } });

  test('a vehicle glides to its position, and a new one turns it from where it is', async ({
    page,
  }) => {
    await open(page, 'live');
    await vehicles(page).waitFor();
    const places = await page.evaluate(async ({ lat, lng }) => {
      const seen: number[][] = [];
      const anchor = document.querySelector<HTMLElement>('.vehicle-popup-tip-anchor')!;
      // Records each place that the marker passes, so the whole glide can be checked afterwards.
      new MutationObserver(() => seen.push(anchor.dataset['at']!.split(',').map(Number))).observe(
        anchor,
        { attributeFilter: ['data-at'] },
      );
      const go = (latitude: number, longitude: number) =>
        bench.mapManager.setCurrentLocation({ latitude, longitude, course: 20, speed: 20 });
      go(lat + 0.001, lng);
      await new Promise((resolve) => setTimeout(resolve, 300));
      // Still on its way: this one is dropped.
      go(lat - 1, lng);
      // A busy machine takes longer than the second that a move lasts.
      for (let known = -1; known !== seen.length;) {
        // Goes on until half a second brings no new place. Starting at -1 forces at least one
        // wait, even if nothing has been seen yet.
        known = seen.length;
        await new Promise((resolve) => setTimeout(resolve, 500));
      }
      return seen;
    }, HOME);
    // However busy the machine is, it shows on the way too.
    expect(places.some(([lat]) => lat > HOME.lat && lat < HOME.lat + 0.0009)).toBe(true);
    // The places have to rise steadily. Had the dropped position counted, a latitude below the
    // start would appear after higher ones. Sorting compares numbers as text, which gives the same
    // order here because each has two digits before the point.
    expect(places.map(([lat]) => lat)).toEqual(places.map(([lat]) => lat).sort());
    expect(places.at(-1)![0]).toBeCloseTo(HOME.lat + 0.001, 6);
  });

  test('the view moves with the vehicle, and never under the hand', async ({ page }) => {
    await open(page, 'live');
    await vehicles(page).waitFor();
    /** Drives on for some frames; returns how far the vehicle was from the middle, and all views. */
    const drive = (frames: number) =>
      page.evaluate(async (count) => {
        const map = document.querySelector<HTMLElement>('[role=region]')!;
        const car = document.querySelector('.map-car-container')!;
        const middleOf = (element: Element) => {
          const { left, top, width, height } = element.getBoundingClientRect();
          return [left + width / 2, top + height / 2];
        };
        const [x, y] = middleOf(map);
        let away = 0;
        // Collects the different views, so a size of 1 means that the map stood still during the
        // whole drive.
        const views = new Set<string>();
        for (let frame = 0; frame < count; frame++) {
          // Reads where the vehicle is at this moment and sends it 0.0005 degrees further north,
          // so it has somewhere to go whenever it comes to rest.
          const [latitude, longitude] = document
            .querySelector<HTMLElement>('.vehicle-popup-tip-anchor')!
            .dataset['at']!.split(',')
            .map(Number);
          const next = { latitude: latitude + 0.0005, longitude, course: 1, speed: 20 };
          // Dropped while the vehicle is still on its way.
          bench.mapManager.setCurrentLocation(next);
          await new Promise(requestAnimationFrame);
          const [carX, carY] = middleOf(car);
          away = Math.max(away, Math.hypot(carX - x, carY - y));
          views.add(map.dataset['view']!);
        }
        return { away, views: views.size };
      }, frames);

    const followed = await drive(60);
    // More than five views in 60 frames show that the map glides along and doesn't jump once at
    // the end.
    expect(followed.views).toBeGreaterThan(5);
    expect(followed.away).toBeLessThan(2);

    await page.mouse.move(500, 500);
    await page.mouse.down();
    await page.mouse.move(300, 400, { steps: 4 });
    // While the button is held the vehicle drives on but the view must stay. After the release the
    // map has to catch up until the vehicle is back in the middle.
    expect(await drive(60)).toMatchObject({ views: 1 });
    await page.mouse.up();
    await expect.poll(async () => (await drive(1)).away).toBeLessThan(2);

    // What it missed during the press that switches this off, it doesn't catch up on.
    await page.getByRole('button', { name: 'Auto Zoom' }).hover();
    // Pressing and releasing are separate, so that the vehicle can drive 30 frames in between. The
    // release completes the click that ends the following.
    await page.mouse.down();
    await drive(30);
    await page.mouse.up();
    expect(await drive(120)).toMatchObject({ views: 1 });
  });

  test('the way on foot stays in view while the vehicle comes to rest', async ({
    page,
    context,
  }) => {
    await context.grantPermissions(['geolocation']);
    // The person stands 0.02 degrees east of the vehicle, so the way between them has its middle
    // at 0.01.
    await context.setGeolocation({ latitude: HOME.lat, longitude: HOME.lng + 0.02 });
    await open(page, 'live');
    await page.getByRole('img', { name: 'You are here' }).waitFor({ state: 'attached' });
    await page.clock.install();
    // The view would soon go back to the vehicle.
    await drag(page, { x: 300, y: 300 }, { x: 50, y: 0 });
    await page.evaluate(({ lat, lng }) => {
      const next = { latitude: lat + 0.001, longitude: lng, course: 1, speed: 20 };
      bench.mapManager.setCurrentLocation(next);
      bench.live().setisFindYouCar(true);
      bench.live().findCar(bench.vehicle);
    }, HOME);
    await expect(page.locator('path[data-route]')).toHaveCount(1);
    // Waits until the vehicle has arrived at 28.421, since its coming to rest is what might pull
    // the view back.
    await expect(page.locator('[data-at^="28.421"]')).toHaveCount(1);
    await page.clock.runFor(10_000);
    const view = await page.getByRole('region', { name: 'Map' }).getAttribute('data-view');
    // Two digits allow a difference of less than 0.005. The middle of the way at 77.05 passes,
    // whereas a view back on the vehicle at 77.04 would fail.
    expect(Number(view!.split(',')[1])).toBeCloseTo(HOME.lng + 0.01, 2);
  });

  test('the line behind a vehicle has a gap where nobody followed it', async ({ page }) => {
    await open(page, 'live');
    await vehicles(page).waitFor();
    const longest = await page.evaluate(async ({ lat, lng }) => {
      const position = { longitude: lng, course: 1, speed: 20 };
      // The second position lies 0.009 degrees beyond the first and is marked as coming after a
      // gap. A line across it would be about 477 px long.
      for (const [latitude, isAfterGap] of [
        [lat + 0.001, false],
        [lat + 0.01, true],
        [lat + 0.011, false],
      ] as const) {
        bench.mapManager.setCurrentLocation({ ...position, latitude, isAfterGap });
        const place = `[data-at^="${latitude.toFixed(5)}"]`;
        // Waits for the vehicle to arrive before the next position is sent, because one that comes
        // on the way is dropped.
        while (!document.querySelector(place)) await new Promise(requestAnimationFrame);
      }
      const lines = document.querySelectorAll<SVGPathElement>('path[data-shape=polyline]');
      return [...lines].map((line) => Math.round(line.getTotalLength())).sort((a, b) => b - a);
    }, HOME);
    // A thousandth of a degree is 53 px here.
    expect(longest.slice(0, 3)).toEqual([53, 53, 0]);
  });
});
