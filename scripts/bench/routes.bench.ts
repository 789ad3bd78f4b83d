/*
 * Measures how long the page is blocked while a fence corner, and then the map, is dragged on a
 * busy route. The data is stored through the API first, then the page signs in, opens the route
 * and starts a fence. Only after that does the watch for long tasks begin, and its longest one is
 * printed after each kind of drag.
 */
import { test } from '../../e2e/test';
import { places } from '../../local/world';
import { watchLongTasks } from './long-tasks';

test('dragging a route of 100 stops with its fences, 200 others stored', async ({
  page,
  signIn,
  server,
  origin,
}) => {
  const token = await server.signIn('meera');
  const create = (path: string, body: unknown) =>
    fetch(`${origin}/api/prod/${path}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json', 'auth-token': token },
      body: JSON.stringify(body),
    });
  // Starts again at the first place when the list is used up, so several fences may share one.
  const at = (i: number) => places[i % places.length]!;
  for (let i = 0; i < 200; i++) {
    const polygon = {
      type: 'circle',
      radius: '150',
      coordinates: [[[at(i).latitude, at(i).longitude]]],
    };
    const fence = { name: `Fence ${i}`, description: '', geofenceType: 'alert', status: 'A' };
    await create('geofences', { ...fence, polygon });
  }
  const stoppagePoints = Array.from({ length: 100 }, (_, i) => {
    const { name, latitude, longitude } = at(i);
    return { name, latitude, longitude };
  });
  await create('route/addroute', { routeName: 'Hundred', stoppagePoints });

  await signIn('meera');
  await page.goto('/#/app/routecreation');
  await page.getByRole('searchbox').fill('Hundred');
  await page.getByRole('button', { name: 'Edit Hundred' }).click();
  await page.getByRole('combobox', { name: 'Stop 100' }).waitFor();
  await page.getByRole('button', { name: 'Create Fence' }).click();
  await page.locator('[data-shape=polygon]').waitFor({ state: 'attached' });
  await page.getByRole('button', { name: 'Zoom in' }).click();
  // Lets the work of loading and zooming finish before the watch starts, so that it isn't taken
  // for dragging.
  await page.waitForTimeout(2000);
  const longest = await watchLongTasks(page);

  const corner = await page.locator('.map-handle:not(.map-handle-new)').evaluateAll((all) => {
    const middle = { x: innerWidth / 2, y: innerHeight / 2 };
    const places = all.map((one) => one.getBoundingClientRect());
    // Picks a corner right of the middle and less than 100 pixels above or below it. With none
    // there the test stops here. The 8 pixels added below move the pointer from the edge of the
    // handle into it.
    const { x, y } = places.find((at) => at.x > middle.x && Math.abs(at.y - middle.y) < 100)!;
    return { x: x + 8, y: y + 8 };
  });
  await page.mouse.move(corner.x, corner.y);
  await page.mouse.down();
  await page.mouse.move(corner.x + 100, corner.y, { steps: 60 });
  await page.mouse.up();
  await page.waitForTimeout(500);
  console.log(`Longest task while a corner is dragged: ${await longest()} ms (0: none over 50)`);

  const { x, y } = (await page.getByRole('region', { name: 'Map' }).boundingBox())!;
  for (let i = 0; i < 4; i++) {
    await page.mouse.move(x + 20, y + 20);
    await page.mouse.down();
    // Each pass pulls the map 400 pixels right and 100 down, in 40 small moves as a hand would.
    await page.mouse.move(x + 420, y + 120, { steps: 40 });
    await page.mouse.up();
    await page.waitForTimeout(500);
  }
  console.log(`And while the map is: ${await longest()} ms`);
});
