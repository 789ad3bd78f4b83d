/*
 * Follows a shared vehicle by its link, first through a real share of one hour, then with prepared
 * answers that hold nothing to show. The share is made by plain HTTP calls with the owner's token,
 * while the page has to identify itself by the token of the link alone. Time in the page is moved
 * by `page.clock` and time at the server by `server.shiftClock`, so expiry is brought about at the
 * server and noticed at the page's next request.
 */
import type { PaginationResponse, VehicleRecord } from '../src/app/entity';
import { expect, test } from './test';

const TRACK = '/api/prod/vehicles/track';

/** Shares a vehicle as its owner would, for an hour. */
async function shareVehicle(origin: string, token: string): Promise<string> {
  const call = async <T>(path: string, body?: object): Promise<T> => {
    // Without a body this is a GET. `JSON.stringify(undefined)` gives undefined, so `fetch` is
    // handed no body, which it would refuse for a GET.
    const answer = await fetch(`${origin}/api/prod/${path}`, {
      method: body ? 'POST' : 'GET',
      headers: { 'auth-token': token, 'content-type': 'application/json' },
      body: JSON.stringify(body),
    });
    return ((await answer.json()) as { data: T }).data;
  };
  const { records } = await call<PaginationResponse<VehicleRecord>>('vehicles');
  // Takes the first vehicle that has an `ll`. If there were none, the destructuring would throw
  // here.
  const { deviceId } = records.find(({ ll }) => ll)!;
  // Starts a second ago, so the share is already running when the link is opened, and ends
  // 3,600,000 ms, one hour, from now.
  const period = { startDate: Date.now() - 1000, endDate: Date.now() + 3_600_000 };
  return call(`devices/${deviceId}/share`, period);
}

test('follows a shared vehicle until its link expires', async ({ page, origin, server }) => {
  await page.clock.install();
  await page.goto(await shareVehicle(origin, await server.signIn('meera')));
  await expect(page.getByText('Shared Car')).toBeVisible();

  const position = { latitude: '28.42', longitude: '77.04', course: '90', speedKPH: '21.6' };
  await server.answer({ path: TRACK, times: 1, data: { ...position, deviceTime: Date.now() } });
  await page.clock.runFor(10_000);
  await expect(page.locator('.car-image')).toHaveAttribute('src', /car-x-running/);
  await expect(page.locator('[data-at]')).toHaveAttribute('data-at', '28.42,77.04');

  // With "Auto Zoom" off the map stays where it is.
  await page.getByRole('button', { name: 'Auto Zoom' }).click();
  // These 2 seconds and the 8 below make up the ten between two requests, so the new answer is in
  // place before the third one.
  await page.clock.runFor(2_000);
  await server.answer({ path: TRACK, times: 1, data: { ...position, latitude: '28.43' } });
  await page.clock.runFor(8_000);
  await expect(page.locator('[data-at]')).toHaveAttribute('data-at', '28.43,77.04');
  // The marker has moved to 28.43 while the view still begins with 28.42.
  await expect(page.getByRole('region')).toHaveAttribute('data-view', /^28.42/);

  // One that fails after a newer answer ends nothing.
  await server.answer({ path: TRACK, times: 1, status: 500, raw: 'Down', held: true });
  await page.clock.runFor(10_000);
  // One request at the start and one after each ten seconds: this is the fourth, whose answer is
  // held back while the fifth overtakes it.
  await expect.poll(() => server.requests('GET', TRACK)).toHaveLength(4);
  await server.answer({ path: TRACK, times: 1, data: position });
  await page.clock.runFor(10_000);
  await expect(page.locator('[data-at]')).toHaveAttribute('data-at', '28.42,77.04');
  const late = page.waitForResponse((answer) => answer.status() === 500);
  await server.answerNormally();
  await late;
  await page.clock.runFor(10_000);
  // The position has changed again, so the late failure didn't stop the page from asking.
  await expect(page.locator('[data-at]')).not.toHaveAttribute('data-at', '28.42,77.04');

  // Two hours go past the end of a share that lasts one.
  await server.shiftClock(2 * 3_600_000);
  await page.clock.runFor(10_000);
  await expect(page.getByText('Trip sharing request is not available now.')).toBeVisible();
  await page.clock.runFor(60_000);
  // Requests one to six came at 0, 10, 20, 30, 40 and 50 seconds, and the seventh at 60 learned of
  // the expiry. Another minute must add none.
  expect(await server.requests('GET', TRACK)).toHaveLength(7);
});

test('says so when there is nothing to see', async ({ page, server, signIn }) => {
  await signIn('meera');
  const toast = page.getByText('Unable to get location');
  const again = page.getByRole('button', { name: 'Try again' });
  // A number, but no place on earth: latitudes end at 90.
  const beyond = { latitude: 2842, longitude: 77.04 };
  const nothing = 'Trip sharing request is not available now.';
  const lost = 'This vehicle has not sent a position yet.';
  // `text` and `isToast` are what the page should show; the rest is the answer itself. Only the
  // unreadable answer offers another try, as the others are valid replies that a repetition
  // wouldn't change.
  for (const { isToast, text = nothing, ...answer } of [
    { data: { latitude: '0.0', longitude: '0.0' }, text: lost, isToast: false },
    { data: null, isToast: false },
    { data: { latitude: null, longitude: null }, isToast: false },
    { data: beyond, isToast: false },
    { data: 'here', isToast: false },
    { raw: '<html>Gateway</html>', isToast: true },
  ]) {
    await server.answer({ path: TRACK, ...answer });
    await page.goto('/#/shared/device/a-token');
    // From the second round on the address is the same, so the reload makes sure that the page
    // starts over with the new answer.
    await page.reload();
    await expect(page.getByText(text)).toBeVisible();
    await expect(toast).toBeVisible({ visible: isToast });
    await expect(again).toBeVisible({ visible: isToast });
  }
  await server.answer({ path: TRACK, data: { latitude: '28.42', longitude: '77.04' } });
  // The last round has left its failure on the page, so the button is still there to be used.
  await again.click();
  await expect(page.getByText('Shared Car')).toBeVisible();
  await server.answerNormally();
  // The link is all that counts, also in a window that is signed in.
  for (const { headers } of await server.requests('GET', TRACK)) {
    expect(headers).toMatchObject({ 'sharing-auth-token': 'a-token' });
    expect(headers).not.toHaveProperty('auth-token');
  }
});
