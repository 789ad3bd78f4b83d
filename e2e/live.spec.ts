/*
 * Follows vehicles in the live view, replays their trips and shares them, while the tests bend the
 * server's answers, its broker, the clocks and the network. A hook signs in and waits for the full
 * list; `followMoving` then opens the live view from a row, and `place` reads the coordinates of
 * the marker. That positions arrive is shown by reading `place` once and polling until it differs.
 * Answers and interceptions must be set before the step that sends the request, and a page whose
 * clock or start-up is to change is reloaded, since the hook has loaded it already.
 */
import { type Page, expect, moveClock, test } from './test';

const list = (page: Page) => page.locator('vk-vehicle-tile');
const live = (page: Page) => page.getByRole('dialog', { name: 'Live tracking' });
/** Where the followed vehicle stands on the map. */
const place = (page: Page) =>
  live(page).locator('.vehicle-popup-tip-anchor').first().getAttribute('data-at');

/** Follows a vehicle that is on the move, and returns its name. */
async function followMoving(page: Page, nth = 0): Promise<string> {
  // The row must be one in motion: the tests wait for the marker to change its place, and with a
  // parked vehicle that wait would run out.
  const row = page.locator('li.moving vk-vehicle-tile').nth(nth);
  // A row that is not painted yet has no `innerText`.
  const name = (await row.locator('strong').textContent())!;
  await row.getByTitle(/^Follow .* live$/).click();
  return name;
}

/**
 * Has a place but no device, so there is something to draw and nothing to follow. The markup in
 * its name must come out as text: the test looks for an image with the source `x` and wants none.
 */
const parkedBus = {
  vehicleId: 1,
  vehicleDisplayName: 'Bus <img src=x onerror=alert(1)>',
  vehicleNumber: 'N 1',
  deviceId: null,
  ll: { latitude: '28.42', longitude: '77.04', speedKPH: 0, deviceTime: 1 },
};

/** Eight times as fast it still takes a minute: a slow machine must not miss its end. */
const longTrip = {
  speed: 60,
  data: Array.from({ length: 5000 }, (_, i) => [28.4 + i * 1e-5, 77.04, i * 5000, 20, 0.01]),
};

test.beforeEach(async ({ page, signIn }) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  // Waits until the first load is through. The same 45 later tells whether the list is whole
  // again, and whether another user sees fewer vehicles.
  await expect(list(page)).toHaveCount(45);
});

test('readings say aloud what their pictures show', async ({ page }) => {
  const bus = page.getByRole('listitem').filter({ hasText: 'School Bus 2' });
  await expect(bus).toContainText(/Battery\s*\d+%/);
  await expect(bus.getByRole('img', { name: /^Ignition (on|off)$/ })).toBeVisible();
  await bus.getByRole('button', { name: 'Last seen near: School Bus 2' }).click();
  await expect(bus).toContainText('Varelipur');
});

test('a manager finds a vehicle, follows it, replays its day and shares it', async ({
  page,
  context,
  server,
}) => {
  // A timer from before it could not be ended any more.
  await page.clock.install();
  await page.reload();
  await page.getByRole('button', { name: 'Running' }).click();
  // The filter must have taken effect before a row is picked, or the row could be replaced between
  // reading its name and the click.
  await expect(page.locator('li.stopped')).toHaveCount(0);
  const name = await followMoving(page);
  await expect(live(page).getByRole('heading')).toContainText(name);
  const start = await place(page);
  await expect.poll(() => place(page)).not.toBe(start);

  // Set before Trip is pressed and good for one request, so later ones get their usual answers
  // again.
  await server.answer({ path: '/api/prod/devices', method: 'GET', times: 1, data: longTrip });
  await live(page).getByRole('button', { name: 'Trip' }).click();
  await live(page).getByRole('button', { name: 'Play' }).click();
  await live(page).getByRole('button', { name: '8x' }).click();
  // The lookahead refuses a bare 0: "0 km" fails, while "0.3 km" passes, because a point and not a
  // space follows the 0. So the replay must have covered some way before it is paused.
  await expect(live(page).locator('dl')).toContainText(/Distance:\s*(?!0\s)[\d.]+\skm/);
  const pause = live(page).getByRole('button', { name: 'Pause' });
  await pause.click();
  // Drawn together with the last step.
  await expect(pause).toBeDisabled();
  const paused = await place(page);
  // Lets the timers of two seconds run on the fake clock. Without it the place would be the same
  // even if the replay had not stopped.
  await page.clock.runFor(2_000);
  expect(await place(page)).toBe(paused);
  await live(page).getByRole('button', { name: 'Back' }).click();

  await page.getByRole('button', { name: `Share the location of ${name}` }).click();
  // Tomorrow and the day after, so that both ends of the period lie ahead.
  const [from, to] = [1, 2].map((days) => new Date(Date.now() + days * 86_400_000));
  // The typed text goes down to minutes. With seconds left in, `startDate` could not equal
  // `from.getTime()` below.
  from.setSeconds(0, 0);
  // Local time, with month and day unpadded; `getMonth` counts from 0, hence the 1. The slice
  // keeps hours and minutes of the time.
  const typed = (date: Date) =>
    `${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()} ${date.toTimeString().slice(0, 5)}`;
  await page.getByLabel('From').fill(typed(from));
  await page.getByLabel('To', { exact: true }).fill(typed(to));
  await page.getByRole('button', { name: 'Generate Link' }).click();
  const dialog = page.getByRole('dialog', { name: 'Share your vehicle' });
  await expect(dialog).toContainText(name);
  const link = /https?:\S+/.exec(await dialog.innerText())![0];
  // Needed by the test itself, which reads the clipboard back to compare it with the link in the
  // dialog.
  await context.grantPermissions(['clipboard-read']);
  await dialog.getByRole('button', { name: 'Copy link' }).click();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(link);
  await dialog.getByRole('button', { name: 'Ok' }).click();
  const [shared] = (await server.requests('POST', '/api/prod/devices')).slice(-1);
  expect(shared!.body).toMatchObject({ startDate: from.getTime() });

  // A link that comes late is told of, but never lies over the form of another vehicle.
  await server.answer({ path: '/api/prod/devices', method: 'POST', times: 1, held: true });
  const late = page.waitForResponse('**/share');
  await page.getByRole('button', { name: 'Generate Link' }).click();
  await page.getByRole('button', { name: 'Close', exact: true }).last().click();
  await page
    .getByRole('button', { name: /^Share the location of / })
    .last()
    .click();
  await server.answerNormally();
  await late;
  // The message has to name the vehicle the link belongs to, since the form that is open by now is
  // for a different one.
  await expect(page.getByText(`${name} (`).getByText(/http/)).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Share Location' })).toBeVisible();
  await expect(dialog).toBeHidden();
});

test('following survives a lost broker and expired credentials', async ({ page, server }) => {
  await followMoving(page);
  await expect(live(page).getByText('Live', { exact: true })).toBeVisible();
  // Holding the broker down makes the loss last long enough for the view to show it; the `drop`
  // further down ends a connection without keeping the broker away.
  await server.broker({ down: true });
  await expect(live(page).getByText('Connecting...')).toBeVisible();
  await server.broker({ down: false });
  await expect(live(page).getByText('Connecting...')).toBeHidden();
  const start = await place(page);
  await expect.poll(() => place(page)).not.toBe(start);

  // Two hours on, the credentials have run out, but an open connection need not notice. The drop
  // forces a new one, which needs new keys.
  await server.shiftClock(2 * 3_600_000);
  await server.broker({ drop: true });
  const keys = () => server.requests('POST', '/api/prod/users/keys');
  // One request from when the following began and one after the drop. The reconnection after the
  // outage above has to manage with the first keys.
  await expect.poll(async () => (await keys()).length).toBe(2);
  const next = await place(page);
  await expect.poll(() => place(page)).not.toBe(next);
});

test('a machine with a wrong clock follows vehicles, or is told of it', async ({
  page,
  server,
}) => {
  // One day ahead and twelve minutes back: -0.2 hours are -720,000 ms. The last step uses the same
  // twelve minutes without telling the time, and there the user has to be warned instead.
  for (const hours of [24, -0.2]) {
    await server.shiftClock(hours * 3_600_000);
    await page.reload();
    await followMoving(page);
    await expect(live(page).getByText('Live', { exact: true })).toBeVisible();
    const start = await place(page);
    await expect.poll(() => place(page)).not.toBe(start);
  }

  // Fourteen years back. Here it matters that the calendar still opens with days in it, whatever
  // today is taken to be.
  await server.shiftClock(-14 * 365 * 24 * 3_600_000);
  await page.reload();
  await followMoving(page);
  await page.getByRole('button', { name: 'Trip' }).click();
  await page.getByRole('button', { name: 'Choose a date' }).click();
  await expect(page.getByRole('gridcell').first()).toBeVisible();

  // As from a server of another origin, which keeps the date of its answers to itself.
  await server.shiftClock(-720_000, { isTold: false });
  await page.reload();
  await page
    .getByTitle(/^Follow .* live$/)
    .first()
    .click();
  await expect(live(page).getByRole('alert')).toContainText(
    "This machine's clock seems to be wrong",
  );
});

test('one connection lasts after the machine slept or its clock was set', async ({ page }) => {
  // The workers that start then reckon from another time than the page.
  await page.addInitScript(() => {
    const origin = performance.timeOrigin - 8 * 3_600_000;
    Object.defineProperty(performance, 'timeOrigin', { value: origin });
  });
  await page.reload();
  // Listens before the vehicle is followed, as the socket opens on that click.
  const opened = page.waitForEvent('websocket');
  await followMoving(page);
  const connection = await opened;
  const start = await place(page);
  await expect.poll(() => place(page)).not.toBe(start);
  // The marker has moved by now, so positions came in. That the first socket is still open shows
  // that no reconnection was needed for them.
  expect(connection.isClosed()).toBe(false);
});

test('a clock that is set makes no new position look old, a sleep does', async ({ page }) => {
  let isOnline = true;
  // While `isOnline` is true, a HEAD request gets neither an answer nor an error and just hangs;
  // once it is false, the request fails. Other methods fall through to the usual handling.
  await page.route('/', async (route) => {
    // An answer would tell at once which of the two it was.
    if (route.request().method() !== 'HEAD') await route.fallback();
    else if (!isOnline) await route.abort();
  });
  const row = page.locator('li', { hasText: await followMoving(page) });
  const start = await place(page);
  await expect.poll(() => place(page)).not.toBe(start);
  // Moves the page's clock by an hour while the HEAD request hangs. The marker must go on and the
  // row must not turn to stopped.
  await page.evaluate(moveClock, 3_600_000);
  const next = await place(page);
  await expect.poll(() => place(page)).not.toBe(next);
  await expect(row).not.toHaveClass(/stopped/);
  await expect(live(page).getByText('Live', { exact: true })).toBeVisible();

  isOnline = false;
  // The same hour again, but now the request fails, so the jump counts as a sleep and the last
  // position is shown with its age.
  await page.evaluate(moveClock, 3_600_000);
  await expect(live(page).getByText(/\(s\) ago/)).toBeVisible();
});

test('says that no live positions come, and goes on once they do', async ({ page, server }) => {
  // The request succeeds but brings no credentials, so nothing fails outright and the view has to
  // notice by itself that it can't connect.
  await server.answer({ path: '/api/prod/users/keys', data: { records: [] } });
  await followMoving(page);
  await expect(live(page).getByRole('alert')).toContainText('No live positions come in now.');
  // The marker already stands at the last known place, so a change after the retry can come from a
  // live position.
  const start = await place(page);
  await server.answerNormally();
  await live(page).getByRole('button', { name: 'Try again' }).click();
  await expect(live(page).getByRole('alert')).toBeHidden();
  await expect.poll(() => place(page)).not.toBe(start);
});

test('of two vehicles followed while the first request hangs, the second one shows', async ({
  page,
  server,
}) => {
  // Slow enough for the first view to be closed and the second vehicle to be followed while the
  // keys are still awaited.
  await server.answer({ path: '/api/prod/users/keys', times: 1, delayMs: 1_500 });
  await followMoving(page, 0);
  await live(page).getByRole('button', { name: 'Back' }).click();
  const name = await followMoving(page, 1);
  const start = await place(page);
  await expect.poll(() => place(page)).not.toBe(start);
  await expect(live(page).getByRole('heading')).toContainText(name);
  // The second vehicle must share the request that is under way instead of sending another.
  expect(await server.requests('POST', '/api/prod/users/keys')).toHaveLength(1);
});

test('Back closes the live view, also after the list was drawn anew', async ({ page }) => {
  await page.clock.install();
  await page.reload();
  const name = await followMoving(page);
  await expect(live(page)).toBeVisible();
  const reload = page.waitForResponse(/prod\/vehicles\?/);
  await page.clock.fastForward('15:01');
  await reload;
  await page.goBack();
  await expect(live(page)).toBeHidden();
  await expect(list(page)).toHaveCount(45);
  // The reload has replaced the buttons, so the focus must go to the new button of the same
  // vehicle and not to the element that was pressed.
  await expect(page.getByRole('button', { name: `Follow ${name} live` })).toBeFocused();
});

test('a busy page, whose frames come late, has its live map', async ({ page }) => {
  await page.evaluate(() => {
    // Keeps the real timer. The replacement calls this constant; if it called `window.setTimeout`,
    // it would call itself without end.
    const { setTimeout } = window;
    window.setTimeout = ((run: () => void, ms = 0) =>
      setTimeout(run, Math.max(ms, 500))) as typeof setTimeout;
    // Frames come after half a second, and the third argument hands 0 to `draw` as its time, so
    // code that reckons with frame times gets no progress from them.
    window.requestAnimationFrame = (draw) => setTimeout(draw, 500, 0) as unknown as number;
  });
  await followMoving(page);
  await expect.poll(() => place(page)).toMatch(/^28/);
});

test('a window zoomed to 400 % shows the map, and the speed below it', async ({ page }) => {
  await followMoving(page);
  // A window of 1280 by 1024 has 320 by 256 CSS pixels left at 400 %.
  await page.setViewportSize({ width: 320, height: 256 });
  const map = live(page).getByRole('region', { name: 'Map' });
  // There may be a scroll bar beside it.
  await expect.poll(async () => (await map.boundingBox())!.width).toBeGreaterThan(290);
  // The click is the check: Playwright scrolls to the text and fails if something else would
  // receive the press.
  await live(page).getByText('KM/h').click();
});

test('two quick presses of Back close the live view and no more', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await followMoving(page);
  const { x, y } = (await live(page).getByRole('button', { name: 'Back' }).boundingBox())!;
  // Pressed at a point and not on the button, because the second press must land on whatever lies
  // there once the view has closed. Nothing in the list may unfold from it.
  await page.mouse.dblclick(x + 20, y + 20);
  await expect(live(page)).toBeHidden();
  await expect(list(page)).toHaveCount(45);
  await expect(page.locator('[aria-expanded=true]')).toHaveCount(0);
});

test('shows the way on foot from where the user is by then', async ({ page, context, server }) => {
  // Allowed, but no position is set yet, so the search for the user stays open until one is given
  // below.
  await context.grantPermissions(['geolocation']);
  await followMoving(page);
  const find = live(page).getByRole('button', { name: 'FindYourVehicle' });
  const waysAsked = async () => (await server.requests('GET', '/maps/services/directions')).length;
  const route = live(page).locator('path[data-route]');
  await find.click();
  await expect(live(page).getByText('Looking for where you are')).toBeVisible();
  await context.setGeolocation({ latitude: 28.42, longitude: 77.04 });
  await expect(route).toHaveCount(1);

  await live(page).getByRole('button', { name: 'Live Traking' }).click();
  await context.setGeolocation({ latitude: 28.41, longitude: 77.05 });
  const you = live(page).getByRole('img', { name: 'You are here' });
  // The new position must have reached the page before the way is asked for again, or the second
  // way could start from the old place.
  await expect(you).toHaveAttribute('data-at', /^28\.41,77\.05/);
  await find.click();
  await expect(route).toHaveCount(1);

  // The next time nobody sets out from there, even if the way is asked for before the map is built.
  await live(page).getByRole('button', { name: 'Back' }).click();
  await context.setGeolocation(null);
  await page.route('**/map-styles.json', async (styles) => {
    // Holds the map's style back until the search for the user shows, which means that the button
    // was pressed before the map was ready.
    await expect(live(page).getByText('Looking for where you are')).toBeVisible();
    await styles.continue();
  });
  await followMoving(page);
  await find.click();
  await expect(live(page).getByText("Your device can't tell where you are now.")).toBeVisible();
  // One request for each of the two known places. The third attempt has no position and must not
  // fall back on the last one.
  expect(await waysAsked()).toBe(2);
  await expect(route).toHaveCount(0);
});

test('a day without a trip, or a refused one, never replays another day', async ({
  page,
  server,
}) => {
  await followMoving(page);
  const trips = { path: '/api/prod/devices', method: 'GET', times: 1 };
  const none = 'No trip on this day.';
  const failed = 'The trip could not be loaded.';
  // `text` is what the view must say and the rest is the answer that is set. An empty trip and the
  // code 405 count as no trip; 500 and 502 count as a failure.
  for (const { text, ...answer } of [
    { text: none, data: { data: [], speed: 60 } },
    { text: failed, code: 500 },
    { text: failed, status: 502 },
    { text: none, code: 405 },
  ]) {
    await live(page).getByRole('button', { name: 'Trip' }).click();
    // An ordinary trip is loaded first, so there is one that could wrongly stay. The special
    // answer is set after it, as it is good for one request and would otherwise be used up here.
    await live(page).getByRole('button', { name: 'Play' }).click();
    await server.answer({ ...trips, ...answer });
    await live(page).getByRole('button', { name: 'Choose a date' }).click();
    // Of this month all days may be ahead.
    await live(page).getByRole('button', { name: 'Previous month' }).click();
    // Index 8 lies inside the month however it begins: with six days of the month before in front
    // it is the 3rd, with none it is the 9th.
    await live(page).locator('ngb-datepicker [ngbDatepickerDayView]').nth(8).click();
    await expect(live(page).getByText(text)).toBeVisible();
    const [asked] = (await server.requests('GET', trips.path)).slice(-1);
    // Midnight is the day before where the service reckons west of here.
    expect(new Date(Number(asked!.query['date'])).getHours()).toBe(12);
    await expect(live(page).getByRole('button', { name: 'Play' })).toBeHidden();
    // Whatever the earlier trip drew on the map has to be gone, not just its controls.
    await expect(live(page).locator('.trip-dot')).toHaveCount(0);
    await live(page).getByRole('button', { name: 'Live Traking' }).click();
    // As near as before the trip.
    await expect(live(page).locator('[data-view]')).toHaveAttribute('data-view', /,16$/);
  }
  // Messages can be closed, though the view covers the page.
  await live(page).getByRole('button', { name: 'Close' }).click();
  await expect(page.getByText('No Trip Found')).toBeHidden();
});

test('the newest filter counts, whatever arrives last', async ({ page, server }) => {
  // Delays the answer to the Running filter so that the search sent after it is answered first.
  await server.answer({ path: '/api/prod/vehicles', times: 1, delayMs: 800 });
  const late = page.waitForRequest(/prod\/vehicles\?/);
  await page.getByRole('button', { name: 'Running' }).click();
  // The legend hides while it waits; a search goes on working.
  await page.getByPlaceholder('Search').fill('School Bus 3');
  await page.getByPlaceholder('Search').press('Enter');
  await expect(list(page)).toHaveCount(1);
  // The second count means something after the late answer is in: that answer must not replace the
  // single row.
  await (await late).response();
  await expect(list(page)).toHaveCount(1);

  await server.answer({ path: '/api/prod/vehicles', code: 500, errorMessages: ['Down'] });
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(page.getByText('The vehicles could not be loaded.')).toBeVisible();
  await server.answerNormally();
  await page.getByRole('button', { name: 'Try again' }).click();
  // The search has to outlast the failure too: the retry brings one vehicle, not 45.
  await expect(list(page)).toHaveCount(1);
});

test('a vehicle without a place is followed from its first one', async ({ page }) => {
  // Read before the places are taken away, because afterwards no row counts as moving.
  const name = await page.locator('li.moving strong').first().textContent();
  await page.route(/prod\/vehicles\?/, async (route) => {
    const response = await route.fetch();
    const json = await response.json();
    // Empties the place and leaves the rest of the real answer, so the vehicles keep what is
    // needed to follow them.
    for (const vehicle of json.data.records) vehicle.ll = {};
    await route.fulfill({ response, json });
  });
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(page.locator('li.no-data')).toHaveCount(45);
  await page.getByRole('button', { name: `Last seen near: ${name}`, exact: true }).click();
  await expect(page.getByText('This vehicle has not sent a position yet.')).toBeVisible();
  // Closes the message, so that the count of 0 at the end can tell that following raised no new
  // one.
  await page.getByRole('alert').getByRole('button').click();
  await page.getByTitle(`Follow ${name} live`, { exact: true }).click();
  await expect.poll(() => place(page)).toMatch(/^28\.\d+,77/);
  await expect(page.getByRole('alert')).toHaveCount(0);
});

test('shows where a vehicle without a device stands, and follows nothing', async ({
  page,
  server,
}) => {
  const data = { page: 0, totalRecords: 1, records: [parkedBus] };
  await server.answer({ path: '/api/prod/vehicles', data });
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(list(page)).toHaveCount(1);
  await page.getByTitle(/^Follow .* live$/).click();
  await expect.poll(() => place(page)).toBe('28.42,77.04');
  await live(page).getByRole('button', { name: 'Trip' }).click();
  await expect(page.getByText('There is no device attached to this vehicle')).toBeVisible();
  // Without a device there is nothing to ask live positions for, so the request must not be sent
  // at all.
  expect(await server.requests('POST', '/api/prod/devices/location')).toHaveLength(0);
  await expect(page.locator('img[src=x]')).toHaveCount(0);
});

test('a parking fence is drawn where the vehicle stands by now', async ({ page, server }) => {
  const fence = page.getByLabel('Parking fence of School Bus 1', { exact: true });
  const path = '/api/prod/geofences/parking';
  await server.answer({ path: '/api/prod/location/getLast', code: 405, times: 1 });
  await fence.click();
  await expect(page.getByText('This vehicle has not sent a position yet.')).toBeVisible();
  await expect(fence).not.toBeChecked();
  // The request is still unanswered while the user leaves the list and returns, so the switch may
  // not show a fence that is not confirmed yet.
  await server.answer({ path, held: true, times: 1 });
  await fence.click();
  await page.getByRole('link', { name: 'Reports' }).click();
  await page.goBack();
  await expect(fence).not.toBeChecked();
  await server.answerNormally();
  await expect(page.getByText('Vehicle updated successfully')).toBeVisible();
  await expect(fence).toBeChecked();
  const [sent] = await server.requests('POST', path);
  expect(sent!.body).toMatchObject({ latitude: expect.stringMatching(/^28\./) });

  // It goes wherever the vehicle is by then.
  await server.answer({ path: '/api/prod/location/getLast', code: 405 });
  await fence.click();
  await expect.poll(() => server.requests('POST', `${path}/disable`)).toHaveLength(1);
  await expect(fence).not.toBeChecked();
});

test('the next user of the window finds nothing of the last one', async ({ page, server }) => {
  const search = page.getByPlaceholder('Search');
  await search.fill('School Bus 1');
  await search.press('Enter');
  const connection = page.waitForEvent('websocket');
  // Changing the hash keeps the same document, so whatever the page holds in memory lives on.
  await page.evaluate(() => (location.hash = '#/app/routedashboard'));
  await page.getByLabel('Vehicle', { exact: true }).selectOption({ index: 1 });
  await page.getByRole('option', { name: 'Route 1' }).click();
  await page.getByLabel('Shift').selectOption('Morning');
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.getByRole('button', { name: /^Follow the vehicle/ }).click();
  await expect(live(page).getByRole('heading')).toContainText('School Bus 1');
  // Starts listening before the logout, which has to close the socket of the first user.
  const closed = (await connection).waitForEvent('close');

  await live(page).getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Logout' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await closed;
  // Signs the second user in without loading the page anew, as a reload would wipe the very
  // leftovers this test looks for.
  await page.evaluate(
    (token) => {
      localStorage.setItem('auth-token', token);
      location.replace('#/app/vehicles');
    },
    await server.signIn('arjun'),
  );
  await expect(search).toHaveValue('');
  await expect(list(page).first()).toBeVisible();
  expect(await list(page).count()).toBeLessThan(45);
  await expect(live(page)).toBeHidden();

  // Goes back to an entry of the first user, whose vehicle the second one may not see.
  await page.goBack();
  await expect(page.getByText('No such vehicle')).toBeVisible();
  await expect(live(page)).toBeHidden();
});
