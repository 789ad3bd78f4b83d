/*
 * Checks which session a window acts for, and what it shows once that session is refused, replaced
 * or removed. Tokens are written straight into local storage: `auth-token` for the own session,
 * `acting_<slot>` for an act-as session, whose slot is the number in an address such as
 * `#/2/app/dashboard`. Second windows belong to the same context and so share that storage. The
 * return of a page from the browser's history is imitated by dispatched `pageshow` and `pagehide`
 * events, and the recorded profile requests tell when a page has asked again whose session it has.
 */
import { expect, test } from './test';

const PROFILE = '/api/prod/users/profile';
const ROLES = '/iam/prod/group';

test('ends an act-as session that is refused, twice at once, and no other', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  // Runs at each load before the page's own scripts. The look at the hash keeps the dead token
  // from being put back when another address is loaded.
  await page.addInitScript(() => {
    if (location.hash.startsWith('#/2/')) localStorage.setItem('acting_2', 'ended-long-ago');
  });
  await page.goto('/#/2/app/dashboard');
  await expect(page.getByText('This session is terminated')).toBeVisible();
  await expect(page.getByText('Session Timed Out')).toBeVisible();
  await expect(page).toHaveURL(/#\/nosession$/);
  const refused = [
    ...(await server.requests('GET', PROFILE)),
    ...(await server.requests('GET', ROLES)),
  ];
  // Two requests in all, both with the dead token: the second refusal must neither cause a third
  // request nor hit the own session.
  expect(refused.map(({ headers }) => headers['auth-token'])).toEqual(
    Array(2).fill('ended-long-ago'),
  );
  const stored = await page.evaluate(() => ({ ...localStorage }));
  // Only `acting_2` is gone. The own session is not to blame for the refusal and stays.
  expect(Object.keys(stored)).toEqual(['auth-token']);
});

test('starts again where the own session is refused', async ({ page, server, signIn }) => {
  await signIn('meera');
  // By its file name, as in the phone package, where no server finds the page of a folder.
  await page.goto('/index.html#/app/dashboard');
  await expect(page.getByRole('main')).toBeVisible();
  await server.endSessions();
  await page.reload();
  // The path keeps `/index.html`: starting again at `/` would find no page where files are not
  // served by folder.
  await expect(page).toHaveURL(/\/index.html#\/identity\/login$/);
  await expect(page.getByText('Session Timed Out')).toBeVisible();
});

test('a refused navigation cancels itself and nothing else', async ({ page, signIn }) => {
  await page.goto('/#/nosession');
  await page.getByRole('link', { name: 'here' }).click();
  await expect(page).toHaveURL(/#\/identity\/login$/);
  await page.goto('/#/identity');
  await expect(page).toHaveURL(/#\/identity\/login$/);

  // The password can't be set by the code yet: the link leads nowhere, and what was typed stays.
  await page.goto('/#/identity/otp/email');
  await page.getByLabel('Email').fill('meera@marigold.example');
  await page.getByText('Already have OTP?').click();
  // Nobody is signed in, so this address is refused. The old one must come back without the form
  // being built anew, which would lose the typed address.
  await page.evaluate(() => (location.hash = '#/app/reports'));
  await expect(page).toHaveURL(/#\/identity\/otp\/email$/);
  await expect(page.getByLabel('Email')).toHaveValue('meera@marigold.example');

  // After a sign-out, Back leads out of the application.
  await page.goto('about:blank');
  await signIn('meera');
  await page.goto('/#/app/reports');
  await page.getByRole('button', { name: 'Logout' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL(/#\/identity\/login$/);
  // The first Back still ends at the sign-in screen and must not bring the reports back; the
  // second reaches `about:blank`.
  await page.goBack();
  await expect(page).toHaveURL(/#\/identity\/login$/);
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test('keeps nothing of a user when another one signs in or out at a second window', async ({
  page,
  context,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  const admin = page.getByRole('button', { name: 'Admin' });
  const search = page.getByRole('searchbox');
  await expect(admin).toBeVisible();
  await search.fill('bus');
  const other = await context.newPage();
  // Local storage belongs to an origin, so the second window needs some page of the application
  // before it can write there.
  await other.goto('/#/nosession');
  // Written from the other window on purpose: browsers send the `storage` event to the other
  // windows of the origin, not to the one that wrote.
  const store = async (key: string, token: string) =>
    other.evaluate(([name, value]) => localStorage.setItem(name!, value!), [key, token]);
  const lookUps = async () => (await server.requests('GET', PROFILE)).length;

  // The same user again: all stays as it is, and what the old token is refused is asked anew.
  const before = await lookUps();
  // The refusal takes a second, so the new token is stored while the request with the old one is
  // still under way.
  await server.answer({ path: '/api/prod/vehicles', times: 1, status: 403, delayMs: 1000 });
  await search.press('Enter');
  const anew = await server.signIn('meera');
  await store('auth-token', anew);
  // One look-up for the new token is enough to find that the user is the same. The search text
  // below shows that the page was not rebuilt.
  await expect.poll(lookUps).toBe(before + 1);
  await expect(page.getByRole('dialog', { name: 'Loading' })).toBeHidden();
  await expect(search).toHaveValue('bus');
  const listed = async () => (await server.requests('GET', '/api/prod/vehicles')).at(-1)?.headers;
  // The last listing carries the new token: the refused request was repeated instead of ending the
  // session.
  await expect.poll(async () => (await listed())?.['auth-token']).toBe(anew);

  // A save has still to read the record when another user signs in.
  await page.getByRole('button', { name: 'My Profile' }).click();
  const profile = page.getByRole('dialog', { name: 'My Profile' });
  await profile.getByLabel('Name', { exact: true }).fill('Mia');
  // Slow answers keep the save at its reading step while the other user's token is stored. Without
  // the delay it might be through before the switch.
  await server.answer({ path: PROFILE, times: 2, status: 500, delayMs: 1500 });
  await server.answer({ path: PROFILE, times: 1, delayMs: 1000 });
  const reads = await lookUps();
  await profile.getByRole('button', { name: 'Update', exact: true }).click();
  // Shows that the save has sent its read, not that it was answered. The token must change between
  // the two.
  await expect.poll(lookUps).toBe(reads + 1);
  const arjun = await server.signIn('arjun');
  await store('auth-token', arjun);
  await expect(page.getByRole('dialog', { name: 'Loading' })).toBeVisible();
  await expect(page.getByText('School Bus 1', { exact: true })).toBeHidden();
  await expect(page.getByText('Taxi Neem', { exact: true })).toBeVisible();
  await expect(admin).toBeHidden();
  const writers = (await server.requests('PUT', PROFILE)).map(({ headers }) => headers);
  // A save begun by one user must not go out under the token of the next, or it would overwrite
  // the wrong profile.
  expect(writers.filter((headers) => headers['auth-token'] === arjun)).toEqual([]);

  // Back to the page as it was left, which another one has taken the place of meanwhile.
  await page.evaluate(
    (token) => {
      // A window gets no `storage` event for its own writing, so only the `pageshow` after it can
      // make the page compare the tokens.
      localStorage.setItem('auth-token', token);
      dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
    },
    await server.signIn('meera'),
  );
  await expect(page.getByText('School Bus 1', { exact: true })).toBeVisible();

  await other.evaluate(() => localStorage.removeItem('auth-token'));
  await expect(page).toHaveURL(/#\/identity\/login$/);
});

test('a window whose address names another session shows that one, and acts for nobody else', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/nosession');
  // The place in the list becomes the slot: Arjun is in `acting_0`, Farah in `acting_1`.
  await page.evaluate(
    (tokens) => tokens.forEach((token, slot) => localStorage.setItem(`acting_${slot}`, token)),
    [await server.signIn('arjun'), await server.signIn('farah')],
  );
  // A new hash loads no new document, so the window itself has to notice that the address names
  // another session.
  const open = (address: string) => page.evaluate((hash) => (location.hash = hash), address);
  const user = page.getByText('Logged in as');
  await open('#/0/app/dashboard');
  await expect(user).toContainText('Arjun by Meera');
  await open('#/1/app/dashboard');
  await expect(user).toContainText('Farah by Meera');
  await open('#/app/dashboard');
  await expect(user).toContainText('as Meera');
  // One step back is `#/1/app/dashboard`, two are `#/0/app/dashboard`, so Arjun must show again.
  await page.evaluate(() => history.go(-2));
  await expect(user).toContainText('Arjun by Meera');
});

test('a page that Back brings without its session is empty and starts anew, each time', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  const bus = page.getByText('School Bus 1', { exact: true });
  await expect(bus).toBeVisible();
  // Without options `persisted` is false, unlike in the tests that imitate a page kept whole by
  // the browser.
  const tell = (event: string) =>
    page.evaluate((name) => dispatchEvent(new PageTransitionEvent(name)), event);
  await tell('pagehide');
  await expect(bus).toBeHidden();
  await tell('pageshow');
  await expect(bus).toBeVisible();

  // Removed by the window itself, so no `storage` event tells the page. It finds out at the next
  // `pageshow`.
  await page.evaluate(() => localStorage.removeItem('auth-token'));
  // The first time the next page doesn't come.
  const next = ({ pathname }: URL) => pathname === '/';
  // A browser that gets status 204 stays on the page it has. That is how the restart fails once
  // without an error page.
  await page.route(next, (route) => route.fulfill({ status: 204 }), { times: 1 });
  // The wait begins before the event that causes the request; begun after it, it could miss the
  // answer.
  const isAsked = page.waitForResponse((answer) => answer.status() === 204);
  await tell('pageshow');
  await isAsked;
  // Stricter than hidden: the vehicles must have left the document, since the session that could
  // see them is gone.
  await expect(bus).toHaveCount(0);
  // A restart that failed must not count as done. This event has to ask for the page again.
  await tell('pageshow');
  await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible();
});

test('a page that Back brings is covered until the server knows its session, however long', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  await expect(page.getByText('School Bus 1', { exact: true })).toBeVisible();
  const search = page.getByRole('searchbox');
  await search.fill('bus');
  const comeBack = () =>
    page.evaluate(() => dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true })));
  await server.answer({ path: PROFILE, status: 500 });
  // Not every refusal is the server's.
  await server.answer({ path: PROFILE, status: 404, raw: '<html>', times: 1 });
  const lookUps = async () => (await server.requests('GET', PROFILE)).length;
  const before = await lookUps();
  await comeBack();
  const cover = page.getByRole('dialog', { name: 'Loading' });
  // At least three further look-ups, so the page has kept asking after failed ones instead of
  // giving up or signing the user out.
  await expect.poll(lookUps).toBeGreaterThan(before + 2);
  await expect(cover).toBeVisible();
  await server.answerNormally();
  await expect(cover).toBeHidden();
  // The text is still there, so the page was only covered and not built anew.
  await expect(search).toHaveValue('bus');
  // That there is no profile is an answer.
  await server.answer({ path: PROFILE, code: 405 });
  const asked = await lookUps();
  await comeBack();
  // Waits for the look-up first, as the cover is also hidden before the page has reacted to the
  // event.
  await expect.poll(lookUps).toBeGreaterThan(asked);
  await expect(cover).toBeHidden();
  await expect(search).toHaveValue('bus');
  await server.answerNormally();
  await server.endSessions();
  await comeBack();
  await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible();
});

test('leads to the sign-in screen where the session ends while the page starts', async ({
  page,
}) => {
  await page.addInitScript(() => {
    let reads = 0;
    // The counter is 0 at the first read, which gives 'token'; each later one gives null. To the
    // page the session is there when it looks first and gone when it looks again.
    Storage.prototype.getItem = () => (reads++ ? null : 'token');
  });
  await page.goto('/#/app/vehicles');
  await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible();
});

test('shows the own session where a second window has ended the act-as session', async ({
  page,
  context,
  server,
  signIn,
}) => {
  await signIn('meera');
  const other = await context.newPage();
  await other.goto('/#/nosession');
  await other.evaluate(
    (token) => localStorage.setItem('acting_0', token),
    await server.signIn('arjun'),
  );
  await page.goto('/#/0/app/vehicles');
  await expect(page.getByText('Taxi Neem', { exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Admin' })).toBeHidden();
  await other.evaluate(() => localStorage.removeItem('acting_0'));
  // The act-as address is left for the own dashboard, not for the own list of vehicles.
  await expect(page).toHaveURL(/#\/app\/dashboard$/);
  await expect(page.getByRole('button', { name: 'Admin' })).toBeVisible();
});

// Only slot 2 gets a token below. `#/2/app` can therefore be completed within its session, while
// `#/0/app` names a session that doesn't exist and falls back to the own dashboard.
for (const { cut, shown } of [
  { cut: '#/app', shown: '#/app/vehicles' },
  { cut: '#/0/app', shown: '#/app/dashboard' },
  { cut: '#/2/app', shown: '#/2/app/vehicles' },
]) {
  test(`a cut address, ${cut}, leads to ${shown}`, async ({ page, server, signIn }) => {
    await signIn('meera');
    await page.goto('/#/nosession');
    const token = await server.signIn('arjun');
    await page.evaluate((value) => localStorage.setItem('acting_2', value), token);
    // From the page before, the next address would be a mere change of hash. Leaving first makes
    // it a fresh load.
    await page.goto('about:blank');
    await page.goto(`/${cut}`);
    // Waits for the page that the address led to, because the hash is then read once, without
    // retries.
    await expect(page.getByRole('heading', { name: /My Vehicles|Home/ })).toBeAttached();
    expect(new URL(page.url()).hash).toBe(shown);
  });
}

test('leaves a signed-out window on a page that is open to all', async ({ page, server }) => {
  // Once it is answered, the second page leads on to the sign-in screen itself.
  await server.answer({ path: '/iam/prod/verify/email', never: true });
  for (const address of ['shared/device/some-token', 'identity/verify/email/some-token']) {
    await page.goto('about:blank');
    // Asked for before the page opens, so the answer can't be missed. Checking the address any
    // earlier would prove little, as the page might still be about to leave it.
    const policies = page.waitForResponse('**/application/policies');
    await page.goto(`/#/${address}`);
    await policies;
    await expect(page.locator('router-outlet').first()).toBeAttached();
    await expect(page).toHaveURL(new RegExp(`#/${address}$`));
  }
  // Only the second address verifies anything, so there is one request for the two pages.
  await expect.poll(() => server.requests('POST', '/iam/prod/verify/email')).toHaveLength(1);

  await page.goto('about:blank');
  await page.goto('/#/nosession/nothing-here');
  await expect(page).toHaveURL(/#\/identity\/login$/);
});
