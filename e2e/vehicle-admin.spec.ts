/*
 * Drives the vehicle pages in a browser as the user meera. The first test takes one bus through
 * its whole life, so its steps build on each other: the device chosen at the start gives it live
 * data, and deleting the bus at the end has to free that device. The second test holds back an
 * answer to see whether it reaches the wrong page. The third swaps the user's roles and compares
 * the headings of the cards. The server fixture holds, replaces or lists requests, so no test has
 * to rely on timing.
 */
import { type Page, expect, test } from './test';

const engine = (page: Page, state: 'ON' | 'OFF') =>
  page.getByRole('button', { name: `Engine ${state}` });
const yes = (page: Page) => page.getByRole('button', { name: 'Yes' }).click();

test('a bus is bought, equipped, stopped, and sold', async ({ page, server, signIn }) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  // Playwright matches names by substring unless exact is set, so without it any button whose name
  // merely contains "add" would match as well.
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  const form = page.getByRole('complementary');
  await form.getByLabel('Vehicle Name').fill('Bus 46');
  await form.getByLabel('Vehicle Type').selectOption('Bus');
  await form.getByLabel('Model').selectOption('School Bus');
  await form.getByLabel('Registration Number').fill('VP 07 NEW 1');
  await form.getByLabel('Device').selectOption({ label: 'Spare tracker 2 - 860090000001902' });
  await form.getByRole('button', { name: 'Add' }).click();
  await expect(page.getByText('Vehicle Created')).toBeVisible();
  // Later steps look up Vehicle Name on the whole page, so the form has to be gone first or the
  // label could match twice.
  await expect(form).toBeHidden();
  // With its device it is on the road at once.
  const tile = page.locator('vk-vehicle-tile', { hasText: 'Bus 46' });
  await expect(tile).toContainText('KM/h');

  await page.getByTitle('Edit Bus 46').click();
  await page.getByLabel('Vehicle Name').fill('Bus 47');
  await page.getByLabel('Route', { exact: true }).fill('lake');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Add', exact: true }).first().click();
  await expect(page.getByText('Route Added')).toBeVisible();
  // The new name is not saved yet.
  await page.getByRole('button', { name: 'Update' }).first().click();
  await expect(page.getByText('Vehicle updated successfully')).toBeVisible();
  // The name was typed before the route was added. This shows that adding a route did not reset
  // the unsaved field.
  await expect(page.getByLabel('Vehicle Name')).toHaveValue('Bus 47');
  const routes = page.locator('vk-vehicle-route-mapping li');
  await routes.getByRole('button').click();
  await yes(page);
  await expect(page.getByText('Route removed')).toBeVisible();

  // Everything that it drives counts as too fast.
  await page.getByRole('switch', { name: 'Speed (KM/h)' }).click();
  // 50 is the lowest limit that validSettings in local/alert-settings.ts accepts; 49 would be
  // refused.
  await page.getByLabel('Speed (KM/h), limit').fill('50');
  await page.getByRole('switch', { name: 'Ignition' }).click();
  await page.getByLabel('Get alerts on').selectOption('SMS');
  await page.getByRole('button', { name: 'Update' }).last().click();
  await expect(page.getByText('Alerts Updated')).toBeVisible();
  // First settings for a device go to a path that ends in /alert; a later change is a PUT with the
  // id of the settings behind it.
  const alerts = (await server.requests('POST')).find(({ path }) => path.endsWith('/alert'));
  expect(alerts!.body).toMatchObject({ notifyIgnition: true, notificationType: 'SMS' });

  await engine(page, 'OFF').click();
  await yes(page);
  await expect(engine(page, 'OFF')).toBeDisabled();
  await page.getByRole('link', { name: 'Dashboard' }).click();
  // The stopped bus is looked for under Idle, which also leaves the list filtered until All is
  // clicked further down.
  await page.getByRole('button', { name: 'Idle' }).click();
  await page.getByTitle('Edit Bus 47').click();
  await engine(page, 'ON').click();
  await yes(page);
  await expect(engine(page, 'ON')).toBeDisabled();
  // Waits for the routes card first. A count of 0 would also pass while the card is still loading.
  await expect(page.getByLabel('Route', { exact: true })).toBeVisible();
  await expect(routes).toHaveCount(0);

  await page.getByRole('button', { name: 'Delete' }).click();
  await yes(page);
  await expect(page.getByText('Vehicle removed')).toBeVisible();
  await page.getByRole('button', { name: 'All', exact: true }).click();
  // Another bus has to be listed before the deleted one is checked, as toBeHidden also passes on
  // an empty list.
  await expect(page.getByTitle('Edit School Bus 1')).toBeVisible();
  await expect(page.getByTitle('Edit Bus 47')).toBeHidden();
  // Its device is free again.
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(form.getByLabel('Device')).toContainText('Spare tracker 2');
});

test('a late answer about one vehicle never shows on the page of another', async ({
  page,
  server,
  signIn,
}) => {
  await server.answer({ path: '/api/prod/vehicles/101', times: 1, held: true });
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  // The wait starts before the click, so that the request can't slip by. It is awaited only after
  // the held answer is let go.
  const late = page.waitForRequest(/vehicles\/101$/);
  await page.getByTitle('Edit School Bus 1').click();
  await expect(page.getByText('Loading…')).toBeVisible();
  await page.getByRole('link', { name: 'Dashboard' }).click();
  await page.getByTitle('Edit School Bus 2').click();
  await expect(page.getByLabel('Vehicle Name')).toHaveValue('School Bus 2');
  await server.answerNormally();
  // Waits until the late answer has reached the browser; the same check as before then shows that
  // it changed nothing.
  await (await late).response();
  await expect(page.getByLabel('Vehicle Name')).toHaveValue('School Bus 2');
});

test('each card needs its role, and the page opens without any', async ({
  page,
  server,
  signIn,
}) => {
  const headings = () => page.getByRole('heading', { level: 2 }).allTextContents();
  // Each role with the heading of its card, in the order of the page: the first check compares the
  // whole list, order included.
  const cards = {
    FETCH_ONE_VEHICLE: 'Vehicle Details',
    FETCH_ONE_DEVICE: 'Device Manager',
    AUTOPARKING_GEOFENCE: 'Auto Parking',
    MAP_UNMAP_ROUTE: 'Routes',
    FETCH_DEVICE_ALERT_PREFERENCES: 'Alerts',
    IMMOBILIZER: 'Immobilizer',
    ROUTE_GEOFENCE: 'Route Geofence',
  };
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  await page.getByTitle('Edit School Bus 1').click();
  await expect.poll(headings).toEqual(Object.values(cards));
  await page.setViewportSize({ width: 390, height: 844 });
  const pageHeight = await page.evaluate(() => document.documentElement.scrollHeight);
  expect(pageHeight, 'only the content scrolls').toBe(844);
  for (const width of [1400, 390]) {
    await page.setViewportSize({ width, height: 844 });
    for (const [role, heading] of Object.entries(cards)) {
      // Replaces the roles for one request, which the reload uses up, so each round has to set its
      // own.
      await server.answer({ path: '/iam/prod/group', method: 'GET', times: 1, data: [role] });
      await page.reload();
      await expect.poll(headings).toEqual([heading]);
    }
  }
});
