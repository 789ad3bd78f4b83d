/*
 * Browser tests for getting into the application and for getting on when something on the way does
 * not come: the sign-in service, a script, the view table, a worker or the profile. Files are held
 * back in the browser with `page.route`, service answers are changed through `server.answer`, and
 * most tests then press "Try again" once the fault is gone. `bundleWith` finds the built script to
 * hold back and `withhold` blocks it until its result is called. Routes and sessions have to be
 * set before the `goto` that needs them. The tests read `dist/test/browser`, so the application
 * must be built first, and `openssl` must be on the path.
 */
import { execFileSync } from 'node:child_process';
import { readFileSync, readdirSync } from 'node:fs';

import { type Page, expect, test } from './test';

const PROFILE = '/api/prod/users/profile';

/** A view's data as any tool writes it that knows the pass phrase. */
function segment(data: unknown): string {
  // `-a -A` gives Base64 on a single line; without `-A` openssl would break it into lines. The
  // salt is random, so two calls with the same data give different text, and a test has to keep
  // the address it made to compare with it.
  const args = ['enc', '-aes-256-cbc', '-md', 'md5', '-pass', 'pass:#', '-a', '-A'];
  const text = execFileSync('openssl', args, { input: JSON.stringify(data), encoding: 'utf8' });
  // Base64 may contain `/`, which would begin another part of the address. It is replaced before
  // the encoding, because afterwards it would read `%2F` and no longer be found. The encoding then
  // takes care of `+` and `=`.
  return encodeURIComponent(text.replaceAll('/', 'SLASH'));
}

test('keeps the address of a signed-in window, its data included, over a reload', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  const address = `/#/app/dashboard/${segment({ key: 'vehicle-status-report' })}`;
  await page.goto(address);
  await expect(page.getByRole('main')).toBeVisible();
  await page.reload();
  await expect(page.getByRole('main')).toBeVisible();
  expect(page.url()).toContain(address);
});

test('opens a view without its data where the address was cut', async ({ page, signIn }) => {
  await signIn('meera');
  // The last escape has one digit instead of two, so `decodeURIComponent` throws on this segment.
  await page.goto('/#/app/dashboard/%E0%A4%A');
  await expect(page.locator('.main-dashboard-ui')).toBeAttached();
  expect(page.url()).toContain('/#/app/dashboard/');
});

test('shows every view from its top', async ({ page, signIn }) => {
  await signIn('meera');
  // Nine widgets of the full width of 12 stand below each other, which makes the view tall enough
  // to scroll. Both views look the same, so a count of widgets alone cannot tell them apart.
  const tallView = (key: string) => ({
    key,
    layout: { width: 12, children: Array(9).fill({ width: 12, widget: 'ShareVehicleComponent' }) },
  });
  await page.route('**/config/routes.json', (route) =>
    route.fulfill({ json: { code: 200, data: [tallView('one'), tallView('two')] } }),
  );
  await page.goto('/#/app/one');
  const content = page.getByRole('main');
  await expect(content.locator('vk-share-vehicle')).toHaveCount(9);
  for (const view of ['two', 'one', 'two', 'one']) {
    // Keeps hold of a widget of the view that is about to go. Waiting until it is hidden shows
    // that the old view has left; otherwise its own nine widgets could satisfy the count that
    // follows.
    const last = await content.locator('vk-share-vehicle').first().elementHandle();
    await content.evaluate((element) => (element.scrollTop = 500));
    await page.evaluate((key) => (location.hash = `#/app/${key}`), view);
    await expect(page).toHaveURL(new RegExp(`${view}$`));
    await last!.waitForElementState('hidden');
    await expect(content.locator('vk-share-vehicle')).toHaveCount(9);
    // Polled, as the position may be put back only after the widgets are drawn.
    await expect.poll(() => content.evaluate((element) => element.scrollTop)).toBe(0);
  }
});

test('tells of a tenant or an identity service that does not answer, and tries again', async ({
  page,
  server,
}) => {
  // The failure is used up by one request, so the press on "Try again" already meets the normal
  // answer.
  await server.answer({ path: '/iam/prod/tenant/application/policies', times: 1, status: 500 });
  await page.goto('/');
  await expect(page.getByText('The sign-in page could not be opened.')).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page).toHaveURL(/#\/identity\/login$/);

  // A tenant can be refused in two ways: by a failed HTTP status, or by an answer that carries a
  // code and messages of its own. Both have to end at the same text.
  for (const refusal of [{ status: 500 }, { code: 404, errorMessages: ['Unknown tenant'] }]) {
    await server.answer({ path: '/iam/prod/tenant/application/profile', times: 1, ...refusal });
    await page.reload();
    await expect(page.getByText('Unauthorized Access')).toBeVisible();
  }
});

test('waits for a first page that is slow, and tells of one that cannot be fetched', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  let lose = () => {};
  // A promise runs its function at once, so `lose` is the real resolver before the route below is
  // set.
  const isLost = new Promise<void>((resolve) => (lose = resolve));
  const bundle = bundleWith('vk-application-layout');
  // The request hangs until `lose()` is called and fails then, so one load goes through both
  // states: slow first, lost afterwards.
  await page.route(bundle, (route) => isLost.then(() => route.abort()));
  const viewTable = page.waitForResponse('**/config/routes.json');
  // By default `goto` waits for the load event, which the held script could keep back. `commit`
  // returns as soon as the answer begins to arrive.
  await page.goto('/', { waitUntil: 'commit' });
  await viewTable;
  await expect(page.getByText('almost done')).toBeVisible();
  lose();
  await expect(page.getByText('The page could not be opened.')).toBeVisible();
  await page.unroute(bundle);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('main')).toContainText('School Bus 1');
});

test('offers another try when one of the first files does not come', async ({ page, signIn }) => {
  await signIn('meera');
  // Only the first request is aborted, so the second try gets the script without an `unroute`.
  await page.route('**/main-*.js', (route) => route.abort(), { times: 1 });
  await page.goto('/#/app/drivers');
  await expect(page.getByText('The page could not be opened.')).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('heading', { name: 'My Drivers' })).toBeVisible();
});

/** The file with the code in which a word stands. */
function bundleWith(word: string): string {
  // The names of built files are not known beforehand, so the file is found by its content. The
  // word must stand alone between quotes: `app-vehicle-list` does not match inside
  // `'app-vehicle-list-item'`. It goes into the expression unescaped, so it should hold no special
  // characters.
  const built = 'dist/test/browser';
  const quoted = new RegExp(`["'\`]${word}["'\`]`);
  const bundle = readdirSync(built).find(
    (file) => /js$/.test(file) && quoted.test(readFileSync(`${built}/${file}`, 'utf8')),
  )!;
  expect(bundle).toBeTruthy();
  return `**/${bundle}`;
}

/** Keeps the code away in which a word stands, until the result is called. */
async function withhold(page: Page, word: string): Promise<() => Promise<void>> {
  const bundle = bundleWith(word);
  // Every request is aborted, further tries included, until the returned function takes the route
  // away.
  await page.route(bundle, (route) => route.abort());
  return () => page.unroute(bundle);
}

test('a first visit asks for the code of its view beside the first script, not after it', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  const isAsked = page.waitForRequest(bundleWith('app-driver-list'));
  // The main script is held until the code of the view has been requested. If only the main script
  // asked for that code, each would wait for the other and the test would run into its time limit.
  await page.route('**/main-*.js', async (route) => {
    await isAsked;
    await route.continue();
  });
  await page.goto('/#/app/drivers');
  await expect(page.getByRole('heading', { name: 'My Drivers' })).toBeVisible();
});

test('a view whose code cannot be fetched offers another try', async ({ page, signIn }) => {
  await signIn('meera');
  const release = await withhold(page, 'app-vehicle-list');
  await page.goto('/#/app/vehicles');
  const missing = page.getByText('This part of the page could not be loaded.');
  await expect(missing).toBeVisible();

  // Without a server there would be no page at all.
  await page.route('**/index.html', (route) => route.abort());
  const tryAgain = page.getByRole('button', { name: 'Try again' });
  // With `index.html` blocked, this try must leave the page standing: the message about the server
  // appears and the first notice stays.
  await tryAgain.click();
  await expect(page.getByText('No answer from the server')).toBeVisible();
  await expect(missing).toBeVisible();

  // Both blocks have to go before the last press, since it needs the page as well as the code of
  // the view.
  await page.unroute('**/index.html');
  await release();
  await tryAgain.click();
  await expect(page.getByRole('main')).toContainText('School Bus 1');
});

test('a newer version under an open page: what is loaded late offers another try, which keeps what was typed until the user agrees', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  const workers = '**/worker-*.js';
  // Two kinds of late code are gone at once: workers answer 404, and the script with
  // `legendselectchanged` is aborted.
  await page.route(workers, (route) => route.fulfill({ status: 404 }));
  const release = await withhold(page, 'legendselectchanged');
  const missing = page.getByText('A part of the application could not be loaded.');
  const tryAgain = page.getByRole('button', { name: 'Try again' });

  await page.goto('/#/app/dashboard');
  await expect(page.getByText('The chart could not be loaded.').first()).toBeVisible();
  await expect(tryAgain.first()).toBeVisible();
  await page.goto('/#/workbench');
  await page.getByRole('button', { name: 'Excel' }).first().click();
  await expect(missing).toBeVisible();

  // The ground of the map.
  await page.goto('/#/app/vehicles');
  // The `goto` above changes only the part after `#`, which keeps the document and any notice in
  // it. The reload clears the notice of the Excel export, so the next one comes from this view.
  await page.reload();
  await expect(missing).toBeVisible();
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  const name = page.getByLabel('Vehicle Name');
  await name.fill('Bus 99');
  await tryAgain.click();
  // Declining must leave the typed name alone; agreeing further down loads the page again, and the
  // form is gone.
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(name).toHaveValue('Bus 99');

  await page.unroute(workers);
  await release();
  await tryAgain.click();
  await page.getByRole('button', { name: 'Load again' }).click();
  await expect(name).toBeHidden();
  await expect(page.getByRole('main')).toContainText('School Bus 1');
  await expect(missing).toBeHidden();
});

test('another try asks before it takes what stands in no form', async ({ page, signIn }) => {
  await signIn('meera');
  // The code of the profile stays away for both rounds; it is what brings up "Try again" over each
  // view.
  await withhold(page, 'vk-my-profile');
  const tryAgain = page.getByRole('button', { name: 'Try again' });
  // Each key is the view in the address, each function makes one unsaved change there: a typed
  // text in one, a switch in the other.
  const change = {
    'add-route-defination': () => page.getByLabel('Route Name').fill('Night round'),
    vehicles: async () => {
      await page.getByTitle('Edit School Bus 1').click();
      await page.getByRole('switch', { name: 'SOS' }).click();
    },
  };
  for (const [view, make] of Object.entries(change)) {
    await page.goto(`/#/app/${view}`);
    await make();
    await page.getByRole('button', { name: 'My Profile' }).click();
    await tryAgain.click();
    await expect(page.getByText('Changes that are not saved yet will be lost.')).toBeVisible();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await page.getByRole('button', { name: 'Close' }).click();
  }
});

test('who signs in after the connection was gone for a moment gets in with another try', async ({
  page,
}) => {
  const release = await withhold(page, 'vk-application-layout');
  // Listens before the page opens, because the script is requested while the visitor is still on
  // the sign-in page. Waiting for the failure ensures that the sign-in comes after a fetch that
  // has already failed.
  const fetchedAhead = page.waitForEvent('requestfailed');
  await page.goto('/');
  await fetchedAhead;
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByLabel('User ID').fill('9810012345');
  await page.getByLabel('Password').fill('fleet-demo');
  await page.getByLabel('Password').press('Enter');
  await expect(page.getByText('The page could not be opened.')).toBeVisible();
  await release();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('School Bus 1').first()).toBeVisible();
});

test('reads a missing view table again', async ({ page, signIn }) => {
  await signIn('meera');
  const table = '**/config/routes.json';
  await page.route(table, (route) => route.fulfill({ status: 503 }));
  await page.goto('/#/app/dashboard');
  const missing = page.getByRole('heading', { name: 'Error 404 - Page not found' });
  await expect(missing).toBeVisible();
  await page.unroute(table);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(missing).toBeHidden();
  await expect(page.locator('.main-dashboard-ui')).toBeAttached();
});

test('shows the frame without a profile, says so and loads it again', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  // The body is HTML where JSON is expected, and only for one request, so the second try gets the
  // real profile.
  await server.answer({ path: PROFILE, times: 1, raw: '<html>Gateway</html>' });
  // Home would ask for the profile too.
  await page.goto('/#/app/devices');
  const notice = page.getByText('Your profile could not be loaded');
  await expect(notice).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(notice).toBeHidden();
});
