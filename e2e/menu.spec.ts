/*
 * Drives the toolbar and what it opens in a browser, against a server whose answers the tests can
 * change. Each test signs in as the same user and sets what differs through `server.answer`, which
 * has to come before the load or click that asks for the data. Entries are found by role and
 * accessible name, so their wording is part of what is tested. The session lives in localStorage,
 * which is read directly to see what logging out or the end of an act-as session leaves behind.
 */
import { type Page, expect, stopActing, test } from './test';

const bar = (page: Page) => page.locator('vk-toolbar');
/**
 * The key goes in as an argument because the function runs in the browser, where it cannot see the
 * variables of the test. A key that is not stored gives null.
 */
const token = (page: Page, key = 'auth-token') =>
  page.evaluate((name) => localStorage.getItem(name), key);

/** The texts of the visible entries. */
async function entries(page: Page): Promise<string[]> {
  const texts = await bar(page).locator('.entry:visible').allInnerTexts();
  // A count at the end of an entry is dropped: "Alerts 12" becomes "Alerts", so the expected lists
  // need not know it.
  return texts.map((text) => text.replace(/\s+\d+$/, '').trim());
}

for (const { who, roles, menu } of [
  {
    who: 'all roles',
    menu: 'Home, My Vehicles, Reports, Admin, My Profile, Alerts, Help, Logout',
  },
  {
    who: 'few roles',
    roles: ['REPORTS', 'HELP', 'ADD_DRIVER', 'STUDENT'],
    menu: 'Reports, My Profile, Help, Logout',
  },
  { who: 'no role', roles: [], menu: 'My Profile, Logout' },
]) {
  test(`offers a user with ${who} just that`, async ({ page, signIn, server }) => {
    // An empty list is truthy, so "no role" gets its own answer too, while "all roles" leaves the
    // server's usual one. It is set before the sign-in, so that the app cannot have read the usual
    // roles first.
    if (roles) await server.answer({ path: '/iam/prod/group', code: 200, data: roles });
    await signIn('meera');
    await page.goto('/#/app/reports');
    // `entries` reads once and does not wait, so Logout, the last entry of all three menus, is
    // waited for first.
    await expect(bar(page).getByRole('button', { name: 'Logout' })).toBeVisible();
    expect((await entries(page)).join(', ')).toBe(menu);
  });
}

test('works by keyboard alone', async ({ page, signIn }) => {
  await signIn('meera');
  await page.goto('/#/app/reports');
  const admin = page.getByRole('button', { name: 'Admin' });
  const drivers = page.getByRole('link', { name: 'Drivers' });
  await admin.focus();
  await page.keyboard.press('Enter');
  await expect(drivers).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(drivers).toBeHidden();
  await expect(admin).toBeFocused();

  // Escape has folded the menu and given the focus back to Admin. From there two presses have to
  // unfold it again and arrive at Drivers.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('ArrowDown');
  await expect(drivers).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/#\/app\/drivers$/);
  await expect(page.getByRole('status').getByText('My Drivers')).toBeAttached();
  await expect(drivers).toBeHidden();
  await admin.click();
  await expect(drivers).toHaveAttribute('aria-current', 'page');

  await page.getByRole('button', { name: 'My Profile' }).press('Enter');
  const profile = page.getByRole('dialog', { name: 'My Profile' });
  await expect(profile.getByLabel('Email')).toHaveValue('meera@marigold.example');
  await page.keyboard.press('Escape');
  await expect(profile).toBeHidden();
  await expect(page.getByRole('button', { name: 'My Profile' })).toBeFocused();

  await page.keyboard.press('Enter');
  await expect(profile).toBeVisible();
  await page.goBack();
  await expect(profile).toBeHidden();
});

test.describe('on a phone', () => {
  // Without `hasTouch` Playwright refuses `tap()`. The size holds for this group until a test sets
  // another.
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true });

  test('unfolds by touch and folds when a view is chosen', async ({ page, signIn, server }) => {
    await server.answer({
      path: '/api/prod/alerts/notifications/count',
      code: 200,
      data: { totalRecords: 0 },
    });
    await signIn('meera');
    await page.goto('/#/app/vehicles');
    const toggle = page.getByRole('button', { name: 'Toggle navigation' });
    await expect(toggle).toContainText('0');

    await toggle.tap();
    const unfolded = 'My Vehicles,Reports,Admin,Alerts,Help,Logout';
    // Polled because `entries` reads only the moment, and the menu may still be unfolding. Home
    // and My Profile are not among the entries at this width.
    await expect.poll(async () => (await entries(page)).join()).toBe(unfolded);
    await page.getByRole('button', { name: 'Admin' }).tap();
    await expect(page.getByRole('link', { name: 'Bulk Operations' })).toBeHidden();
    await page.getByRole('link', { name: 'Fences' }).tap();
    await expect(page).toHaveURL(/#\/app\/fence$/);
    await expect(page.getByRole('navigation', { name: 'Main' })).toBeHidden();

    // The shown view is a choice too.
    await toggle.tap();
    await page.getByRole('button', { name: 'Admin' }).tap();
    // The address already ends in `/app/fence`, so this tap does not change the hash. Folding must
    // therefore not depend on a navigation.
    await page.getByRole('link', { name: 'Fences' }).tap();
    await expect(page.getByRole('navigation', { name: 'Main' })).toBeHidden();
  });

  test('a profile that is on its way can be closed', async ({ page, signIn, server }) => {
    await page.setViewportSize({ width: 667, height: 331 });
    await signIn('meera');
    await page.goto('/#/app/vehicles');
    await expect(page.getByText('School Bus 1')).toBeVisible();
    // Set only once the vehicles are there, so that nothing the start needs is left hanging. From
    // here on the profile gets no answer and the dialog stays at Loading….
    await server.answer({ path: '/api/prod/users/profile', never: true });
    await page.getByRole('button', { name: 'Hello' }).tap();
    const profile = page.getByRole('dialog', { name: 'My Profile' });
    await expect(profile.getByText('Loading…')).toBeVisible();
    await profile.getByRole('button', { name: 'Close' }).tap();
    await expect(profile).toBeHidden();
  });

  test('a day stands whole in its field, with its time', async ({ page, signIn }) => {
    await signIn('meera');
    await page.goto('/#/app/create-route');
    const field = page.getByLabel('From', { exact: true });
    for (const width of [390, 600, 844, 900]) {
      await page.setViewportSize({ width, height: 390 });
      // What the text needs beyond the room it has: 158 px of text in a field of 150 px gives 8,
      // and 0 means that nothing is cut off. The message below tells which width failed.
      const cut = await field.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth);
      expect(cut, `${width} px`).toBe(0);
    }
  });

  for (const { opener, first } of [
    { opener: 'Show Map', first: 'Hide Map' },
    { opener: 'Toggle navigation', first: 'My Vehicles' },
  ]) {
    test(`the keyboard stays in what "${opener}" lays over the view`, async ({ page, signIn }) => {
      await signIn('meera');
      await page.goto('/#/app/vehicles');
      const button = page.getByRole('button', { name: opener });
      await button.press('Enter');
      // Tab has to wait for this. An inert main takes no focus, so the first Tab reaches the
      // control named by `first`, and the four after it may land anywhere but in the view.
      await expect(page.getByRole('main')).toHaveAttribute('inert');
      await page.keyboard.press('Tab');
      await expect(page.locator(':focus')).toHaveAccessibleName(first);
      for (let press = 0; press < 4; press++) {
        await page.keyboard.press('Tab');
        await expect(page.locator('main :focus')).toHaveCount(0);
      }
      await page.keyboard.press('Escape');
      await expect(button).toBeFocused();
    });
  }

  test('Escape and Back close what is on top, whatever came up last', async ({ page, signIn }) => {
    await signIn('meera');
    await page.goto('/#/app/vehicles');
    await page.getByRole('button', { name: 'Show Map' }).tap();
    await page.setViewportSize({ width: 844, height: 390 });
    await page
      .getByRole('button', { name: /^Follow Staff Bus/ })
      .first()
      .tap();
    const live = page.getByRole('dialog', { name: 'Live tracking' });
    await expect(live).toBeVisible();
    // Narrowing the window brings the map up again, now later than the dialog. Escape must still
    // take the dialog and leave the map, whose Hide Map is tapped next.
    await page.setViewportSize({ width: 390, height: 800 });
    await expect(page.getByRole('group', { name: 'Map', includeHidden: true })).toBeAttached();
    await page.keyboard.press('Escape');
    await expect(live).toBeHidden();
    await page.getByRole('button', { name: 'Hide Map' }).tap();

    await page.getByRole('button', { name: 'Toggle navigation' }).tap();
    await page.getByRole('button', { name: 'Admin' }).tap();
    await expect(page.getByRole('main')).toHaveAttribute('inert');
    // As from a phone's Back, the browser hears of it and the page of no key.
    await page.evaluate(() =>
      addEventListener('keydown', (key) => key.isTrusted && key.stopImmediatePropagation(), true),
    );
    // Each press takes one layer: the first folds Admin and leaves My Vehicles in sight, the
    // second folds the navigation.
    await page.keyboard.press('Escape');
    await expect(page.getByRole('link', { name: 'Drivers' })).toBeHidden();
    await expect(page.getByRole('link', { name: 'My Vehicles' })).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(page.getByRole('link', { name: 'My Vehicles' })).toBeHidden();
  });
});

test('logs out once that is confirmed and done', async ({ page, signIn, server }) => {
  // The clock must be replaced before the page sets its timers, or the wait for an answer could
  // not be skipped below.
  await page.clock.install();
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  const logout = page.getByRole('button', { name: 'Logout' });
  const dialog = page.getByRole('dialog');
  const calls = () => server.requests('GET', '/iam/prod/session/logout');

  await logout.click();
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await expect(dialog).toBeHidden();
  expect(await calls()).toHaveLength(0);

  await server.answer({
    path: '/iam/prod/session/logout',
    times: 1,
    code: 500,
    errorMessages: ['Try later'],
  });
  await logout.click();
  await dialog.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByText('Try later')).toBeVisible();
  await expect(dialog).toBeHidden();

  await server.answer({ path: '/iam/prod/session/logout', times: 1, never: true });
  await logout.click();
  await dialog.getByRole('button', { name: 'Yes' }).click();
  // The second request has to be on its way before time is moved. 31 seconds on, the app has given
  // up on it and the user is still signed in: same view, token kept.
  await expect.poll(async () => (await calls()).length).toBe(2);
  await page.clock.fastForward('00:31');
  const message = page.getByText('Please check your connection and try again.');
  await expect(message).toBeVisible();
  await expect(dialog).toBeHidden();
  await expect(page).toHaveURL(/#\/app\/vehicles$/);
  expect(await token(page)).toBeTruthy();

  await page.evaluate(() => localStorage.setItem('acting_0', 'token'));
  await logout.click();
  await dialog.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL(/#\/identity\/login$/);
  expect(await token(page)).toBeNull();
  expect(await calls()).toHaveLength(3);
  // The next user finds neither messages nor sessions.
  await expect(message).toBeHidden({ timeout: 5_000 });
  await expect.poll(() => token(page, 'acting_0')).toBeNull();
});

test('makes up for what could not be read at the start', async ({ page, signIn, server }) => {
  await server.tenant('school');
  const count = '/api/prod/alerts/notifications/count';
  await server.answer({ path: count, code: 200, data: { totalRecords: 12 } });
  // The answer set last is used first, and once; then the one before it applies again. So the
  // count fails at the start and shows as ?, without an alert, and going to Home reads it anew as
  // 12.
  await server.answer({ path: count, times: 1, status: 500 });
  await signIn('meera');
  await page.goto('/#/app/reports');
  const alerts = page.getByRole('link', { name: 'Alerts' });
  await expect(alerts).toContainText('?');
  await expect(page.getByRole('alert')).toHaveCount(0);
  await page.getByRole('link', { name: 'Home' }).click();
  await expect(alerts).toContainText('12');
  // It grows while somebody looks elsewhere.
  await server.answer({ path: count, code: 200, data: { totalRecords: 18 } });
  await alerts.click();
  await expect(alerts).toContainText('18');

  // The policies name the sign-in page.
  await server.answer({ path: '/iam/prod/tenant/application/policies', times: 1, status: 500 });
  await page.reload();
  await page.getByRole('button', { name: 'Logout' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL(/#\/identity\/school-login$/);
});

test('ends an act-as session with its window', async ({ page, signIn }) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  const own = await token(page);
  // As the list of users opens it.
  const [window] = await Promise.all([
    page.waitForEvent('popup'),
    page.evaluate(() => {
      // The number ties the two together: the window at `/#/2/…` belongs to the token under
      // `acting_2`. Windows of one origin share localStorage, so the token is there when the
      // window opens.
      localStorage.setItem('acting_2', localStorage.getItem('auth-token')!);
      open('/#/2/app/vehicles');
    }),
  ]);
  await window.getByRole('link', { name: 'Reports' }).click();
  await expect(window).toHaveURL(/#\/2\/app\/reports$/);
  await expect(window.getByRole('link', { name: 'Reports' })).toHaveClass(/active/);

  await stopActing(window);
  expect(await token(page, 'acting_2')).toBeNull();
  expect(await token(page)).toBe(own);
});

test('an empty profile is one that could not be loaded', async ({ page, signIn, server }) => {
  await server.answer({ path: '/api/prod/users/profile', data: null });
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  await page.getByRole('button', { name: 'My Profile' }).click();
  const profile = page.getByRole('dialog', { name: 'My Profile' });
  await expect(profile.getByText('Your profile could not be loaded.')).toBeVisible();
  await server.answerNormally();
  await profile.getByRole('button', { name: 'Try again' }).click();
  await expect(profile.getByLabel('Email')).toHaveValue('meera@marigold.example');

  await server.answer({ path: '/iam/prod/group', data: ['CHANGE_PASSWORD'] });
  await page.reload();
  await page.getByRole('button', { name: 'My Profile' }).click();
  await expect(profile.getByLabel('New Password')).toBeVisible();
});

test('asks a user without a name for one, once it is known that he may enter it', async ({
  page,
  signIn,
  server,
}) => {
  await server.answer({ path: '/api/prod/users/profile', code: 200, data: { userid: 1 } });
  // While the roles are unknown, the app cannot tell whether the user may enter a name. Try again
  // gets the usual roles, and then the dialog opens by itself.
  await server.answer({ path: '/iam/prod/group', status: 500, times: 1 });
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  const profile = page.getByRole('dialog', { name: 'My Profile' });
  await page.getByRole('alert').getByRole('button', { name: 'Try again' }).click();
  await expect(profile).toBeVisible();
  await expect(profile.getByRole('button', { name: 'Close' })).toBeHidden();
  // Two presses, because Chromium lets a page refuse the first Escape on a modal dialog but may
  // close it on a second one in a row.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await expect(profile).toBeVisible();
});
