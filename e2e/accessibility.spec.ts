/*
 * Runs axe over the listed screens and over what opens from them, and checks besides that controls
 * stay in sight, that focus is neither covered nor unmarked, and that states show in forced
 * colours. Two tables become tests, one per entry: the first gives addresses, the second a view
 * and the buttons to press there. Both end in one shared helper, which needs a text that proves
 * the content has come. That helper changes the window size itself, so a test can't count on its
 * own size afterwards. Its axe and edge findings are soft, so one run reports the faults of
 * several sizes.
 */
import { AxeBuilder } from '@axe-core/playwright';
import type { Locator } from '@playwright/test';

import { openPhonebook } from './phonebook';
import { type Page, expect, test } from './test';

/** Each screen with a text that it shows once it is there. A new screen is one more line. */
const SCREENS = {
  'identity/login': 'Every vehicle, right where it is',
  'identity/otp/email': 'Email',
  nosession: 'session',
  'app/dashboard': 'Running',
  'app/vehicles': 'School Bus 1',
  'app/notification': 'Notification',
  'app/add-vehicles': 'Add',
  'app/reports': 'Submit',
  'app/devices': 'My Devices',
  'app/drivers': 'My Drivers',
  'app/fence': 'Fences',
  'app/add-fence': 'My Fences',
  'app/uploads': 'Bulk Operations',
  'app/users': 'Users',
  'app/routecreation': 'Routes',
  'app/create-route': 'Route',
  'app/stoppagetime': 'Stoppage Time',
  'app/routedashboard': 'Route Dashboard',
  'app/student': 'Students',
};

/**
 * What opens over a view or in its place: a text that it shows once it is there, and the buttons that
 * lead there.
 */
const OPENED: [view: string, text: string, ...buttons: (string | RegExp)[]][] = [
  ['vehicles', 'Battery Cells - 16', 'Follow Lake Boat Hansa live'],
  ['vehicles', 'Distance:', 'Follow Staff Bus Udyog live', 'Trip', 'Play'],
  ['vehicles', 'Generate Link', 'Share the location of School Bus 1'],
  ['vehicles', 'Vehicle Name', 'Edit School Bus 1'],
  ['fence', 'Edit Geofence', 'Edit Bal Niketan School'],
  ['drivers', 'Add Driver', 'Add'],
  ['drivers', 'Edit Driver Details', /^Edit /],
  ['drivers', 'Are you sure ?', /^Remove /],
  ['devices', 'Add Device', 'Add'],
  ['devices', 'Edit Device Details', /^Edit /],
  ['student', 'Add Student', 'Add'],
  ['student', 'Edit Student', /^Edit /],
  ['users', 'Add User', 'Add'],
  ['users', 'Update User', /^Edit /],
  ['phonebook', 'Phone Number', 'Add Contact'],
  ['phonebook', 'Phone Number', 'Edit Depot gate'],
  ['phonebook', 'Group Name', 'Groups', 'Add Group'],
  ['phonebook', 'Group Name', 'Groups', 'Edit Emergencies'],
];

/**
 * The tags choose the rules. An entry with enabled true adds a rule that the tags or axe's
 * defaults would leave out, and enabled false drops one that the tags bring in.
 */
const options = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  rules: {
    'label-content-name-mismatch': { enabled: true },
    'label-title-only': { enabled: true },
    'landmark-one-main': { enabled: true },
    'page-has-heading-one': { enabled: true },
    // The page keeps its size under two fingers, as in the phone package.
    'meta-viewport': { enabled: false },
  },
};

/** Buttons, links and fields beyond the right edge of what shows, which nobody looks for there. */
function outOfSight(page: Page): Promise<string[]> {
  // This runs in the browser, so it can use nothing from the module around it, and it returns
  // markup because elements can't cross over to the test.
  return page.evaluate(() => {
    // Takes the smallest right edge among the ancestors that clip, and the window's width at the
    // top. In a window 320 wide, a clipping frame that ends at 300 gives 300, while one with
    // visible overflow counts as Infinity and leaves 320. The walk stops at a dialog, since a
    // modal one lies in the top layer, where its ancestors don't clip it.
    const edge = (frame: Element | null): number => {
      if (!frame || frame instanceof HTMLDialogElement) return innerWidth;
      const { right } = frame.getBoundingClientRect();
      const clips = getComputedStyle(frame).overflowX !== 'visible';
      return Math.min(clips ? right : Infinity, edge(frame.parentElement));
    };
    // Map panes are left out, as their content is moved about by panning. The extra pixel forgives
    // fractions: with an edge of 320, a control that ends at 320.6 passes and one that ends at 322
    // is reported.
    return [...document.querySelectorAll('a[href], button, input, select')]
      .filter((control) => control.checkVisibility() && !control.closest('.leaflet-pane'))
      .filter((control) => control.getBoundingClientRect().right > edge(control.parentElement) + 1)
      .map(({ outerHTML }) => outerHTML);
  });
}

/**
 * The page must already be on its way to the content, and the text must match something at both
 * sizes. Being attached is enough, because the first match may be hidden in one of the layouts.
 */
async function expectNoFaults(page: Page, text: Locator) {
  for (const size of [
    { width: 1400, height: 900 },
    { width: 390, height: 844 },
  ]) {
    await page.setViewportSize(size);
    await expect(text.first()).toBeAttached();
    await expect(page.getByText('Loading…')).toHaveCount(0);
    // A new size can bring other content and new requests, so the waits are repeated for both
    // sizes. Without them axe might judge a half-filled page.
    await page.waitForLoadState('networkidle');
    const { violations } = await new AxeBuilder({ page }).options(options).analyze();
    const faults = violations.flatMap(({ help, nodes }) =>
      nodes.map(({ html }) => `${size.width} px: ${help}: ${html}`),
    );
    expect.soft(faults).toEqual([]);
  }
  // These widths get the edge check without axe. It polls because the layout may need a moment to
  // settle after the resize.
  for (const width of [320, 768, 1030]) {
    await page.setViewportSize({ width, height: 800 });
    await expect.soft.poll(() => outOfSight(page), `${width} px`).toEqual([]);
  }
}

for (const [address, text] of Object.entries(SCREENS)) {
  test(`everybody can use ${address}`, async ({ page, signIn }) => {
    // The sign-in screens and the one about a missing session must be seen signed out, so the
    // address decides who signs in.
    if (address.startsWith('app/')) await signIn('meera');
    await page.goto(`/#/${address}`);
    await expectNoFaults(page, page.getByRole('main').getByText(text));
  });
}

test('everybody can use the sign-in page of schools', async ({ page, server }) => {
  await server.tenant('school');
  await page.goto('/#/identity/school-login');
  await expectNoFaults(page, page.getByRole('main').getByText('School Code'));
});

test('the keyboard scrolls a page that holds nothing but text', async ({
  page,
  server,
  signIn,
}) => {
  const alert = { alertType: 'Ignition On', message: 'Taxi Neem was started', startTime: 0 };
  // Nine alerts without a button or link make a long list of plain text. Axe reports a scrolling
  // region that the keyboard can't get to, which is how the shared check covers this case.
  const data = { page: 0, totalRecords: 9, records: Array(9).fill(alert) };
  await server.answer({ path: '/api/prod/alerts/notifications', data });
  await signIn('meera');
  await page.goto('/#/app/notification');
  await expectNoFaults(page, page.getByText(alert.message));
});

test('the search above the vehicles covers none that the keyboard reaches', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  // A window of 320 by 256 is what 1280 by 1024 leaves at 400 % zoom. There the search takes up
  // much of the height.
  for (const height of [900, 256]) {
    await page.setViewportSize({ width: 320, height });
    await page.getByRole('button', { name: 'Edit Staff Bus Udyog' }).focus();
    for (let press = 0; press < 20; press++) {
      await page.keyboard.press('Shift+Tab');
      // The focus has to stay inside a list item for all 20 presses; if it left the list, this
      // locator would find nothing and the test would time out.
      const reached = page.locator('li :focus');
      // Asks what lies on top at the control's centre: for one at 10, 100 that is 40 by 20, the
      // point 30, 110. A child such as an icon counts as the control. Outside the window the
      // answer is null, which contains turns into false.
      const isInSight = await reached.evaluate((control) => {
        const { x, y, width, height } = control.getBoundingClientRect();
        return control.contains(document.elementFromPoint(x + width / 2, y + height / 2));
      });
      expect(isInSight, await reached.ariaSnapshot()).toBe(true);
    }
  }
});

for (const [view, text, ...buttons] of OPENED) {
  // The title is made of view and buttons, so two rows must differ in one of these; a different
  // text alone would give two tests the same title.
  test(`everybody can use ${view}: ${buttons.join(', ')}`, async ({ page, signIn }) => {
    await signIn('meera');
    if (view === 'phonebook') await openPhonebook(page);
    else await page.goto(`/#/app/${view}`);
    // The order of the buttons matters, as a later one may appear only after an earlier press.
    // With exact, 'Add' doesn't match a longer name; a regular expression ignores that option.
    for (const name of buttons) {
      await page.getByRole('button', { name, exact: true }).first().click();
    }
    await expectNoFaults(page, page.getByText(text));
  });
}

test('everybody can read the pages of a tenant with a light colour', async ({ page, signIn }) => {
  await page.route('**/css/default.css', (route) =>
    route.fulfill({ contentType: 'text/css', body: ':root { --vk-accent: #ffc220 }' }),
  );
  await page.goto('/#/identity/login');
  await page.getByRole('button', { name: 'Log In' }).click();
  await expectNoFaults(page, page.getByRole('main').getByText('Write to us'));
  await signIn('meera');
  // The next goto changes nothing but the hash, which loads no document. The reload makes the page
  // start again after the sign-in.
  await page.reload();
  await page.goto('/#/app/student');
  await expectNoFaults(page, page.getByRole('main').getByText('Students'));
});

test('a contrast theme shows what is open, chosen and switched on', async ({ page, signIn }) => {
  await page.emulateMedia({ forcedColors: 'active' });
  await signIn('meera');
  await page.goto('/#/app/reports');
  // Lets the browser turn the system colour into the rgb value of the current theme, because
  // toHaveCSS compares computed values.
  const chosen = await page.evaluate(() => {
    document.body.style.background = 'SelectedItem';
    return getComputedStyle(document.body).backgroundColor;
  });
  await page.getByRole('button', { name: 'Choose a date' }).first().click();
  for (const control of [
    page.locator('.ngb-dp-day > .bg-primary'),
    page.getByRole('button', { name: 'Day Report' }),
    page.getByRole('link', { name: 'Reports' }),
  ]) {
    await expect(control).toHaveCSS('background-color', chosen);
  }
  await page.goto('/#/app/vehicles');
  const ignition = page.getByRole('img', { name: 'Ignition off' }).first();
  await expect(ignition).toHaveCSS('background-image', /gradient/);
  await page.getByRole('button', { name: 'Edit School Bus 1' }).click();
  const alarm = page.getByRole('switch', { name: 'Device Disconnect' });
  await expect(alarm).toHaveCSS('background-color', chosen);
  await alarm.click();
  await expect(alarm).not.toHaveCSS('background-color', chosen);
});

test('a contrast theme shows what a wide table cuts', async ({ page, signIn }) => {
  await page.emulateMedia({ forcedColors: 'active' });
  await page.setViewportSize({ width: 390, height: 800 });
  await signIn('meera');
  await page.goto('/#/app/dashboard');
  await page.getByRole('button', { name: 'Running' }).click();
  const table = page.getByRole('region', { name: 'Vehicle Status Report' });
  const fade = () => table.evaluate((frame) => getComputedStyle(frame, '::after').backgroundImage);
  await expect.poll(fade).toContain('gradient');
});

test('a contrast theme, which leaves shadows out, shows where the focus is', async ({
  page,
  signIn,
}) => {
  await page.emulateMedia({ forcedColors: 'active' });
  await signIn('meera');
  for (const view of ['reports', 'uploads']) {
    await page.goto(`/#/app/${view}`);
    await expect(page.getByRole('main').getByRole('button').first()).toBeVisible();
    for (let press = 0; press < 30; press++) {
      await page.keyboard.press('Tab');
      const hidden = await page.evaluate(() => {
        // The outline of a select box is looked for on its outer frame, not on the input inside
        // that has the focus. When nothing in the page has the focus, the result is an empty text
        // and the press passes.
        const focused = document.querySelector(':focus');
        const frame = focused?.closest('.ng-select') ?? focused;
        return frame && getComputedStyle(frame).outlineStyle === 'none' ? frame.outerHTML : '';
      });
      expect.soft(hidden).toBe('');
    }
  }
});
