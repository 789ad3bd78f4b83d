/*
 * Draws, saves, reopens and changes fences and routes on the map, and compares what the user sees
 * with the requests that the server logged. Many tests make one call fail or come late and then go
 * on in the same page, because what matters is which route or shape the next save sends. `choose`,
 * `drawRoute` and `tool` do the common steps. A route is saved in two calls, first the route and
 * then the batch of its fences, so a failure between the two leaves a route without fences.
 */
import { createFence, drag, fingers, middleOf, pointOf } from './map';
import { expect, type Page, test } from './test';

/**
 * Exact, because a name otherwise matches any button that contains it, and a locator with several
 * hits fails.
 */
const tool = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** The polygons that the server was sent, each with its method. */
type Sent = { method: string; body: { polygon: unknown } };
/**
 * Reduces logged requests to pairs of method and polygon, so that saves can be compared without
 * the other fields.
 */
const shapes = (sent: Sent[]) => sent.map(({ method, body }) => [method, body.polygon]);

test('a fence is drawn, saved, opened and changed, also across the date line', async ({
  page,
  context,
  server,
  signIn,
}) => {
  // 0.01 degrees west of the date line, so a shape drawn around this point reaches across it.
  const home = { latitude: -17, longitude: 179.99 };
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation(home);
  await signIn('meera');
  await page.goto('/#/app/fence');
  await page.getByRole('link', { name: 'Add' }).click();
  await page.getByLabel('Name').fill('Pier');
  const save = tool(page, 'Save');
  const middle = await pointOf(page, { lat: home.latitude, lng: home.longitude });
  for (const kind of ['circle', 'rectangle']) {
    await tool(page, `Draw ${kind}`).click();
    // Starts 100 pixels left of and 50 above the place and goes twice as far, which leaves the
    // place in the centre of the box.
    await drag(page, { x: middle.x - 100, y: middle.y - 50 }, { x: 200, y: 100 });
  }
  await expect(page.getByLabel('Fence', { exact: true })).toHaveValue('circle, rectangle');
  // Two shapes are drawn, and a fence is saved with one. After the circle is deleted, Save works.
  await expect(save).toBeDisabled();
  await tool(page, 'Circle 1').press('Enter');
  await tool(page, 'Delete selected fence').click();
  await save.click();
  await expect(page.getByText('Geofence Created')).toBeVisible();

  await page.getByRole('searchbox').fill('Pier');
  await tool(page, 'Edit Pier').click();
  await expect(page.getByLabel('Fence', { exact: true })).toHaveValue('rectangle');
  // Saved without a change on purpose: the polygon read from the server must go back exactly as it
  // was created.
  await save.click();
  await expect(page.getByText('Geofence Updated')).toBeVisible();
  await drag(page, tool(page, 'Side east'), { x: 50, y: 0 });
  // Nobody knows whether it was done. What was drawn stays for the next try.
  const path = '/api/prod/geofences';
  // A gateway's error page says nothing about whether the change was stored. The rule counts once,
  // so the same save succeeds on the second try.
  await server.answer({ method: 'PUT', path, status: 504, raw: '<html>', times: 1 });
  await save.click();
  await expect(page.getByText('It is unknown whether this was done.')).toBeVisible();
  await save.click();
  const sent = async () =>
    (await server.requests(undefined, path)).filter((one) => one.method !== 'GET');
  // One POST and three PUTs: unchanged, answered with 504, and repeated. Polled because nothing on
  // the page was awaited after the last save.
  await expect.poll(async () => (await sent()).length).toBe(4);

  // The gap skips the PUT that got the 504; the repeated one is checked instead.
  const [created, same, , wider] = shapes((await sent()) as never);
  const ring = (shape: unknown) => (shape as { coordinates: number[][][] }).coordinates[0];
  // Points are latitude first. The corners run north-west, north-east, south-east, so the second
  // gives the east side and the third the south side.
  const [[north, west], [, east], [south]] = ring(created[1]);
  expect([created[0], same[0]]).toEqual(['POST', 'PUT']);
  expect(same[1]).toEqual(created[1]);
  // Past 180 degrees the longitude continues from -180: a point at 180.05 is written -179.95. West
  // is therefore the larger number here.
  expect([north > south, west > 179.9, east < -179.9]).toEqual([true, true, true]);
  expect(ring(wider[1])[0]).toEqual([north, west]);
  // Both values lie beyond the line, so further east is again the larger number, as -179.94 is to
  // -179.95.
  expect(ring(wider[1])[1][1]).toBeGreaterThan(east);
});

test('a fence is removed after a question, and a list that fails can be read again', async ({
  page,
  server,
  signIn,
}) => {
  await server.answer({
    path: '/api/prod/geofences',
    times: 1,
    code: 500,
    errorMessages: ['Down'],
  });
  await signIn('meera');
  await page.goto('/#/app/fence');
  await tool(page, 'Try again').click();
  await page.getByRole('searchbox').fill('Hospital');
  const rows = page.locator('tbody tr');
  // Neither the removal nor the look at what is left of the list succeeds.
  await server.answer({
    path: '/api/prod/geofences',
    times: 2,
    code: 500,
    errorMessages: ['Busy'],
  });
  // In the first round the removal fails and then the reading of the list, which uses up both
  // failures, and the 2 rows stay on screen. The second round succeeds and leaves 1.
  for (const left of [2, 1]) {
    await tool(page, 'Remove District Hospital').click();
    await tool(page, 'Yes').click();
    await expect(page.getByText(left === 2 ? 'Busy' : 'Geofence Removed')).toBeVisible();
    // The question closes after a failure too, so that the second round can ask it again.
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(rows).toHaveCount(left);
  }
  await expect(page.getByRole('row', { name: 'District Hospital' })).toHaveCount(0);
  // Those of a route are changed with it.
  await page.getByRole('searchbox').fill('route geofence');
  await expect(page.getByText('Nothing matches your search.')).toBeVisible();
});

test('a vehicle is told to report a fence, and gets one along its road', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  await page.getByRole('button', { name: 'Edit' }).first().click();
  const fence = page.getByRole('combobox', { name: 'Fence' });
  await fence.fill('District');
  await fence.press('Enter');
  await page.locator('vk-device-geofence').getByRole('button', { name: 'Add' }).click();
  await tool(page, 'Remove District Hospital').click();
  await tool(page, 'Yes').click();
  await expect(page.getByText('Alert removed')).toBeVisible();
  await expect(tool(page, 'Remove District Hospital')).toHaveCount(0);
  const [attached] = await server.requests('POST', '/api/prod/devices');
  // The fence goes out as a list of ids, even for a single one, and the id is a text.
  expect(attached.body).toEqual({ geofenceid: ['8'], description: '', status: 'A' });

  await page.locator('vk-route-geofence-alert').getByRole('button').click();
  await choose(page, 'From', 'Chowk Market');
  // Directions need both ends; one chosen place is not enough.
  await expect(tool(page, 'Get Direction')).toBeDisabled();
  await choose(page, 'To', 'Town Hall');
  await tool(page, 'Get Direction').click();
  await expect(page.getByRole('list', { name: 'Directions' })).toContainText('Head');
  // A road alone cannot be saved. The corridor made from it is what gets stored.
  await expect(tool(page, 'Save')).toBeDisabled();
  await tool(page, 'Create Fence').click();
  const corridor = page.locator('[data-shape=polygon]');
  // The outline before the road is pulled, kept to show later that the pull left no trace.
  const outline = await corridor.getAttribute('d');
  // The road is pulled aside, then asked for anew: the late answer to the pull changes nothing.
  await server.answer({ path: '/maps/services/directions', delayMs: 800, times: 1 });
  // Set up before the drag so that this is the pull's own request, the one delayed by 800 ms, and
  // not that of the button pressed next.
  const pull = page.waitForRequest(/directions/);
  await drag(page, tool(page, 'Drag route'), { x: 60, y: 100 });
  await tool(page, 'Get Direction').click();
  // Without this wait the fence could be made before the late answer arrives, and the test would
  // pass without having met the case.
  await (await pull).response();
  await tool(page, 'Create Fence').click();
  await expect(corridor).toHaveAttribute('d', outline!);
  await tool(page, 'Save').click();
  await page.getByRole('searchbox').fill('route geofence');
  await expect(page.getByRole('row', { name: 'Chowk Market to Town Hall' })).toBeVisible();
  // The path begins with a slash, so part 0 is empty: "", "api", "prod", "devices", and then the
  // device at index 4.
  const device = attached.path.split('/')[4];
  const [{ body }] = await server.requests('POST', '/api/prod/geofences');
  expect(body).toMatchObject({ name: `${device} route geofence`, polygon: { type: 'polygon' } });
});

/**
 * Fills a box, takes the first suggestion that fits and returns once the details of the place have
 * arrived. The name has to fit a suggestion, or the click waits until the test times out.
 */
async function choose(page: Page, box: string, place: string): Promise<void> {
  await page.getByRole('combobox', { name: box, exact: true }).fill(place);
  // Until then nobody knows where it lies.
  const details = page.waitForResponse(/services\/places\/./);
  await page.getByRole('option', { name: place }).first().click();
  await details;
}

/** Begins a new route from the market to the town hall. */
async function drawRoute(page: Page, name: string): Promise<void> {
  await page.goto('/#/app/add-route-defination');
  await page.getByLabel('Route Name').fill(name);
  await choose(page, 'Stop 1', 'Chowk Market');
  await tool(page, 'Add a stop').click();
  await choose(page, 'Stop 2', 'Town Hall');
}

test('a route of searched places is saved with its fences, in spite of a failure, and changed', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/routecreation');
  await page.getByRole('link', { name: 'Add' }).click();
  for (const [i, place] of ['Chowk Market', 'City Mall', 'Town Hall', 'Power House'].entries()) {
    // The first box is already there; each further place needs a new one.
    if (i) await tool(page, 'Add a stop').click();
    await choose(page, `Stop ${i + 1}`, place);
  }
  // City Mall goes and the later stops move up, so the box added next is number 4 again.
  await tool(page, 'Remove stop 2').click();
  await tool(page, 'Add a stop').click();
  const last = page.getByRole('combobox', { name: 'Stop 4' });
  // Typed but not chosen, so the box has a text and no position. The message below must name this
  // stop.
  await last.fill('Chowk');
  // The list of places would lie over the button.
  await page.getByRole('option', { name: 'Chowk' }).first().waitFor();
  await last.press('Escape');
  await createFence(page);
  await expect(page.getByText('Please choose stop 4 from the list of places')).toBeVisible();
  await tool(page, 'Close').click();
  await tool(page, 'Remove stop 4').click();
  // The focus moves to the stop before the removed one instead of getting lost with the removed
  // button.
  await expect(page.getByRole('combobox', { name: 'Stop 3' })).toBeFocused();
  await page.getByLabel('Route Name').fill('Night round');
  await createFence(page);
  await server.answer({
    path: '/api/prod/geofences/batch',
    times: 1,
    code: 500,
    errorMessages: ['Down'],
  });
  await tool(page, 'Save').click();
  await expect(page.getByText('Down')).toBeVisible();
  // Its fences are not stored yet: it stays.
  await page.getByRole('link', { name: 'Add' }).click();
  await tool(page, 'Save').click();
  // Reported as created although this save already carried the id: for the user it completes the
  // first attempt.
  await expect(page.getByText('Route Created')).toBeVisible();
  await page.getByRole('link', { name: 'Add' }).click();
  // With route and fences stored, the same link now empties the form, which it refused to do
  // above.
  await expect(page.getByLabel('Route Name')).toHaveValue('');

  await page.goto('/#/app/routecreation');
  await page.getByRole('searchbox').fill('Night');
  await tool(page, 'Edit Night round').click();
  // Stop 4 was removed before saving, so three of the boxes come back.
  await expect(page.getByRole('combobox', { name: /^Stop/ })).toHaveCount(3);
  await expect(page.locator('path[data-route]')).toBeVisible();
  // Over an empty box the road leads nowhere else.
  await tool(page, 'Add a stop').click();
  await tool(page, 'Remove stop 4').click();
  await expect(page.locator('[data-shape=polygon]')).toBeVisible();
  await createFence(page);
  await tool(page, 'Save').click();
  await expect(page.getByText('Route Updated')).toBeVisible();

  const routes = await server.requests('POST', '/api/prod/route/addroute');
  const bodies = routes.map(({ body }) => body as { routeId?: number; stoppagePoints: object[] });
  const [{ routeId, stoppagePoints }] = bodies.slice(-1);
  // The first save has no id. The second, after the fences failed, uses the id from the first
  // answer and so does not create the route twice. The third is the change.
  expect(bodies.map((body) => body.routeId)).toEqual([undefined, routeId, routeId]);
  expect(bodies[0].stoppagePoints).toEqual(stoppagePoints);
  const batches = await server.requests(undefined, '/api/prod/geofences/batch');
  // The failed POST is repeated as a POST, because no fences existed yet. Once they are stored,
  // they are changed by PUT.
  expect(batches.map(({ method }) => method)).toEqual(['POST', 'POST', 'PUT']);
  const fences = batches.map(({ body }) => (body as { geofenceData: object[] }).geofenceData);
  // One circle for each of the three stops, and the corridor.
  expect(fences[2]).toHaveLength(4);
  // Nothing was touched: the stored corridor and circles go back as they came.
  const shapesOf = (batch: object[]) => batch.map((fence) => (fence as Sent['body']).polygon);
  expect(shapesOf(fences[2])).toEqual(shapesOf(fences[1]));
});

test('a new route whose answer got lost is stored once, and gets its fences when it is opened', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await drawRoute(page, 'Lost round');
  const circles = page.locator('[data-shape=circle]');
  await expect(circles).toHaveCount(2);
  await createFence(page);
  // The service says "done", and no id.
  await page.route('**/route/addroute', async (route) => {
    // `route.fetch` lets the real server store the route; just the answer given to the page is
    // replaced. The route thus exists while the page has no id for it.
    await route.fulfill({ response: await route.fetch(), json: { code: 200, data: null } });
  });
  await tool(page, 'Save').click();
  await expect(page.getByText('It is unknown whether this was done.')).toBeVisible();
  // Saves from here on need the true answers again.
  await page.unrouteAll();

  await page.goto('/#/app/routecreation');
  await page.getByRole('searchbox').fill('Lost');
  await tool(page, 'Edit Lost round').click();
  await expect(page.locator('path[data-route]')).toBeVisible();
  // Without an id the first save could not send fences, so the stored route opens with none.
  await expect(circles).toHaveCount(0);
  await createFence(page);
  await expect(circles).toHaveCount(2);
  await tool(page, 'Save').click();
  await expect(page.getByText('Route Updated')).toBeVisible();
  const batches = await server.requests(undefined, '/api/prod/geofences/batch');
  // The single batch belongs to the second save, and it is a POST since there was nothing to
  // change.
  expect(batches.map(({ method }) => method)).toEqual(['POST']);
});

test('after a route whose fences failed the next one is drawn over it, and is not lost when a colleague removes it', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  const name = page.getByLabel('Route Name');
  // Stores a route whose fences are refused once, and closes the message, so the form is left with
  // a route that exists only in part.
  const saveWithoutFences = async () => {
    const rule = { code: 500, errorMessages: ['Down'], times: 1 };
    await server.answer({ path: '/api/prod/geofences/batch', ...rule });
    await tool(page, 'Save').click();
    await expect(page.getByText('The route is stored, but not its fences: Down')).toBeVisible();
    await tool(page, 'Close').click();
  };
  await drawRoute(page, 'Early round');
  await createFence(page);
  await saveWithoutFences();
  // Another name and another stop make it another route: it must be saved without the id of "Early
  // round", or it would overwrite that one.
  await name.fill('Late round');
  await choose(page, 'Stop 2', 'Power House');
  await createFence(page);
  await saveWithoutFences();
  const routes = await server.requests('POST', '/api/prod/route/addroute');
  // Neither save carries an id, so two routes were created.
  expect(routes.map(({ body }) => (body as { routeId?: number }).routeId)).toEqual([
    undefined,
    undefined,
  ]);

  // A token of its own lets the test call the service directly, as a colleague would, while the
  // page knows nothing of it.
  const headers = { 'auth-token': await server.signIn('meera') };
  const listed = await page.request.get('/api/prod/route?p=0&ps=100&st=Late', { headers });
  const [{ routeId }] = (await listed.json()).data.records;
  await page.request.delete(`/api/prod/route/${routeId}`, { headers });
  await tool(page, 'Save').click();
  // The page still had the id of the deleted route. Saving must create the route again, not end
  // with an update of something that is gone.
  await expect(page.getByText('Route Created')).toBeVisible();

  // A name that is refused and taken back is no other name.
  await name.fill('Last round');
  await createFence(page);
  // Kept as a constant because the same refusal is used again after the colleague's change.
  const refusal = { code: 400, errorMessages: ['Not now'], times: 1 };
  await server.answer({ path: '/api/prod/route/addroute', ...refusal });
  await tool(page, 'Save').click();
  await expect(page.getByText('Not now')).toBeVisible();
  await name.fill('Late round');
  await choose(page, 'Stop 2', 'Town Hall');
  await createFence(page);
  await tool(page, 'Save').click();
  // Between the two saves the name was different for a while, but that save was refused. The route
  // is still the stored one and is updated.
  await expect(page.getByText('Route Updated')).toBeVisible();

  // Nor is one that a colleague has given it.
  const stored = async () => {
    const all = await page.request.get('/api/prod/route?p=0&ps=100&st=round', { headers });
    return (await all.json()).data.records as { routeId: number; routeName: string }[];
  };
  // The highest id belongs to the route created last, the one open on the page. The others are
  // kept to be counted at the end.
  const [{ routeId: id }, ...others] = (await stored()).sort((a, b) => b.routeId - a.routeId);
  const read = await page.request.get(`/api/prod/route/${id}`, { headers });
  const [{ stoppagePoints }] = (await read.json()).data;
  const data = { routeId: id, routeName: 'Their round', stoppagePoints };
  // Changes the name and sends the stops back as they were read, so the page's copy differs from
  // the stored route by its name alone.
  await page.request.post('/api/prod/route/addroute', { headers, data });
  await server.answer({ path: '/api/prod/route/addroute', ...refusal });
  await tool(page, 'Save').click();
  // After the refusal the form shows the name now stored, so the next save does not mistake the
  // old one for a new route.
  await expect(name).toHaveValue('Their round');
  await choose(page, 'Stop 2', 'Power House');
  await createFence(page);
  await tool(page, 'Save').click();
  await expect(page.getByText('Route Updated')).toBeVisible();
  // The same number as before: the route was changed and no second one added. Their new name still
  // contains "round", so the search finds it.
  expect(await stored()).toHaveLength(1 + others.length);
});

test('a route whose new stops were stored without fences gets new ones, not those of its old stops', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  const [circles, corridor] = ['circle', 'polygon'].map((shape) =>
    page.locator(`[data-shape=${shape}]`),
  );
  const open = async () => {
    await page.goto('/#/app/routecreation');
    await tool(page, 'Edit Route 1 Sectors').click();
    await expect(page.locator('path[data-route]')).toBeVisible();
  };
  await open();
  await expect(corridor).toBeVisible();
  // Taken from the untouched route. One stop is exchanged and none added, so the new fences must
  // have as many circles.
  const count = await circles.count();
  await choose(page, 'Stop 2', 'Power House');
  await createFence(page);
  // The route with its new stop is stored, but its fences on the server are still those of the old
  // stop.
  await server.answer({ path: '/api/prod/geofences/batch', times: 1, code: 500 });
  await tool(page, 'Save').click();
  await expect(page.getByRole('alert')).toBeVisible();

  await open();
  // The stored fences do not fit the stops any more and are not shown. `or` joins both locators,
  // so neither circles nor a corridor may be there.
  await expect(circles.or(corridor)).toHaveCount(0);
  await createFence(page);
  await expect(circles).toHaveCount(count);
  // Who leaves while the route is still read for it has saved it all the same.
  await server.answer({ method: 'GET', path: '/api/prod/route/', delayMs: 500, times: 1 });
  await tool(page, 'Save').click();
  // Leaves during the half second in which the route is being read. The save must run to its end
  // without the page that began it.
  await page.goto('/#/app/fence');
  await expect(page.getByText('Route Updated')).toBeVisible();
  const batches = await server.requests('PUT', '/api/prod/geofences/batch');
  // The log also holds the refused batch, which shows what was wanted. Its second fence must have
  // the same polygon as in the batch that was accepted.
  const [wanted, stored] = batches.map(({ body }) => (body as { geofenceData: object[] }).geofenceData[1]); // prettier-ignore
  expect(stored).toHaveProperty('polygon', (wanted as Sent['body']).polygon);
});

test("a vehicle's track shows on the map of a route", async ({ page, server, signIn }) => {
  await signIn('meera');
  await page.goto('/#/app/add-route-defination');
  await expect(tool(page, 'Trip')).toBeDisabled();
  await page.getByLabel('Vehicle').selectOption({ index: 3 });
  const map = page.getByRole('region', { name: 'Map' });
  // Remembered to show that the map moves to the track once it is loaded.
  const view = await map.getAttribute('data-view');
  await tool(page, 'Trip').click();
  await expect(page.locator('[data-shape=polyline][stroke=black]')).toBeAttached();
  // The marks at the two ends of the track carry a time in their names, which tells them from
  // other pictures on the map.
  const ends = page.getByRole('img', { name: / (AM|PM) / });
  await expect(ends).toHaveCount(2);
  await expect(map).not.toHaveAttribute('data-view', view!);
  await server.answer({ path: '/api/prod/devices', code: 405, times: 1 });
  await tool(page, 'Trip').click();
  await expect(page.getByText('No trip found.')).toBeVisible();
  // The failed search also clears the earlier track, so that the message and the map do not
  // contradict each other.
  await expect(ends).toHaveCount(0);
});

test.describe('with a finger', () => {
  // `touchscreen.tap` throws unless the context was made with `hasTouch`.
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true });

  test("a finger moves the map of a route, and a stop's circle once it is tapped, also under the corridor", async ({
    page,
    signIn,
  }) => {
    await signIn('meera');
    await drawRoute(page, 'Round');
    await createFence(page);
    const map = page.getByRole('region', { name: 'Map' });
    await map.scrollIntoViewIfNeeded();
    const { swipe } = await fingers(page);
    const circle = (number: number) => page.locator('[data-shape=circle]').nth(number - 1);
    const corner = page.getByRole('button', { name: /^Corner/ }).nth(3);
    const places = async () => [await middleOf(circle(1)), await middleOf(corner)];
    const [start, end] = await places();
    // The distance between a circle and a corner of the corridor stays the same when the whole map
    // moves and changes when one of them is dragged.
    const apart = { x: end.x - start.x, y: end.y - start.y };
    // Neither part was tapped before, so a swipe that begins on it must move the map. The view
    // changes, and the distance holds to within half a pixel.
    for (const part of [circle(2), corner]) {
      const view = await map.getAttribute('data-view');
      await swipe(await middleOf(part), { x: 0, y: 40 });
      expect(await map.getAttribute('data-view')).not.toBe(view);
      const [one, other] = await places();
      expect(other.x - one.x).toBeCloseTo(apart.x, 0);
      expect(other.y - one.y).toBeCloseTo(apart.y, 0);
    }
    const [view, drawn] = [
      await map.getAttribute('data-view'),
      await page.locator('[data-shape=polygon]').getAttribute('d'),
    ];

    // Read anew, because the two swipes above have moved the circle on the screen.
    const { x, y } = await middleOf(circle(1));
    await page.touchscreen.tap(x, y);
    // Starts 5 pixels beside the centre: the circle must move by the 60 pixels of the swipe and
    // not jump to the finger first.
    await swipe({ x: x + 5, y }, { x: -60, y: 0 });
    expect((await middleOf(circle(1))).x).toBeCloseTo(x - 60, 0);
    // Just the tapped circle moved. The corridor lying over it and the map are as they were before
    // the tap.
    expect(await page.locator('[data-shape=polygon]').getAttribute('d')).toBe(drawn);
    expect(await map.getAttribute('data-view')).toBe(view);
  });
});
