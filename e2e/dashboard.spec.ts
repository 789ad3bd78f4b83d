/*
 * Checks the dashboard in a browser while the local server is told to answer late, wrongly or not
 * at all. The first tests compare figures, layout and totals with what the server sent. The long
 * last test opens windows that act as other users and follows their sessions through keys in
 * `localStorage`, which the windows share. Rules for the server are set before the step that
 * causes the call, as a call already answered is not affected.
 */
import { type Page, expect, stopActing, test } from './test';

const STATUS = '/api/prod/vehicles/status';
const BILLING = '/api/prod/billingsummary';

test('a card lists as many vehicles as it counts', async ({ page, signIn }) => {
  await signIn('meera');
  await page.goto('/#/app/dashboard');
  const card = page.getByRole('button', { name: 'No Data(Previous Months)' });
  const count = await card.locator('.count').innerText();
  // With a count of 0 the comparison with the rows below would hold for an empty table and prove
  // nothing.
  expect(Number(count)).toBeGreaterThan(0);
  await card.click();
  await expect(page.getByLabel('Vehicle Status')).toHaveValue('Never Data');
  await expect(page.locator('tbody tr')).toHaveCount(Number(count));
  // On a narrow screen the reports are offered in a select box, so the current one is read from
  // its checked option.
  await page.setViewportSize({ width: 390, height: 844 });
  const tab = page.getByRole('combobox', { name: 'Reports' }).locator('option:checked');
  await expect(tab).toHaveText('Vehicle Status Report');
});

for (const [view, name] of [
  ['dashboard', 'Stopped'],
  ['vehicles', 'Refresh'],
]) {
  test(`"${name}" stays where it is while pictures and permissions come`, async ({
    page,
    server,
    signIn,
  }) => {
    await server.answer({ path: '/iam/prod/group', delayMs: 1500 });
    // The promise's executor runs at once, so `sendPictures` is the real resolver before any
    // picture is asked for.
    let sendPictures = () => {};
    const isSeen = new Promise<void>((resolve) => (sendPictures = resolve));
    await page.route('**/*.png', (route) => isSeen.then(() => route.continue()));
    await signIn('meera');
    // Waiting for the load event would never end here: the pictures are held back until
    // `sendPictures` is called further down.
    await page.goto(`/#/app/${view}`, { waitUntil: 'commit' });
    const button = page.getByRole('button', { name });
    await expect(button).toBeVisible();
    const place = await button.boundingBox();
    sendPictures();
    // Idle means that the released pictures and the permissions, late by 1.5 seconds, have both
    // arrived. Measured earlier, the place could still change afterwards.
    await page.waitForLoadState('networkidle');
    expect(await button.boundingBox()).toEqual(place);
  });
}

test('many clients stand on pages; their sum is that of all', async ({ page, server, signIn }) => {
  const client = { totalDevice: 2, activeDevice: 1, tariff: 5, bill: 5 };
  const earning = Array.from({ length: 120 }, (_, i) => ({
    ...client,
    client: { firstName: `Client ${i + 1}` },
  }));
  await server.answer({ path: BILLING, data: { expense: {}, earning } });
  await signIn('meera');
  await page.goto('/#/app/dashboard');
  await page.getByRole('button', { name: 'Page 2' }).click();
  const rows = page.getByRole('region', { name: 'Billing Expected Earnings' }).getByRole('row');
  // A page takes 100 clients, so 20 of the 120 are left for the second: 20 rows, the header and
  // the sum make 22.
  await expect(rows).toHaveCount(22);
  await expect(rows.nth(1)).toHaveText(/^101\s*Client 101/);
  // The sum covers both pages: 120 times 5 is 600, while the 20 clients shown here would give 100.
  await expect(rows.last()).toContainText('₹ 600');
  await page.emulateMedia({ media: 'print' });
  await expect(page.getByText('Page 2 of 2')).toBeVisible();
});

test('shows no figures that nobody knows, and looks again after two minutes', async ({
  page,
  server,
  signIn,
}) => {
  // The rule set last wins while it has calls left. So the first status call fails with 500 and
  // later ones get these figures; likewise the first billing call gets the odd list and later ones
  // code 405.
  await server.answer({ path: STATUS, data: { start: 4, idle: null } });
  await server.answer({ path: STATUS, times: 1, status: 500 });
  await server.answer({ path: BILLING, code: 405 });
  await server.answer({ path: BILLING, times: 1, data: [{ earning: [] }] });
  // Must come before the page loads, or its timers would run on the real clock and `runFor` could
  // not move them.
  await page.clock.install();
  await signIn('meera');
  await page.goto('/#/app/dashboard');
  await expect(page.getByText('The vehicles could not be counted.')).toBeVisible();
  await expect(page.getByText('The chart contains no data')).toBeHidden();
  await expect(page.getByRole('button', { name: 'Running' })).toBeHidden();
  await expect(page.getByText('Profit*')).toBeHidden();
  await page.getByRole('button', { name: 'Try again' }).last().click();
  await expect(page.getByRole('img', { name: 'Bad' })).toBeVisible();
  // One second more than the two minutes after which the page asks again.
  await page.clock.runFor(121_000);
  await expect(page.getByRole('button', { name: 'Running' })).toContainText('4');
  // `idle` came as null within a good answer and counts as 0, unlike a failed answer, which shows
  // no cards at all.
  await expect(page.getByRole('button', { name: 'Idle' })).toContainText('0');
  await page.clock.runFor(300_000);
  // The failed call and the one that succeeded. Five further minutes bring no third.
  expect(await server.requests('GET', STATUS)).toHaveLength(2);
});

test('one odd tariff costs neither the other cells nor the totals', async ({
  page,
  server,
  signIn,
}) => {
  const rows = [{ tariff: 'free', bill: 0 }, { tariff: {} }, { tariff: 150, bill: '1500' }];
  await server.answer({ path: BILLING, data: { earning: rows, expense: { totalbill: 900 } } });
  await server.answer({ path: STATUS, data: { no_status: '2', never_data: '3' } });
  await signIn('meera');
  await page.goto('/#/app/dashboard');
  // Row 0 is the header, so 1 to 3 are the three tariffs and 4 is the sum.
  const line = (nth: number) => page.getByRole('row').nth(nth);
  await expect(line(1)).toContainText('₹ free');
  await expect(line(3)).toContainText('₹ 150.00');
  // The text "1500" is added as a number, and the row without a bill adds nothing: 0 + 1500.
  await expect(line(4)).toContainText('₹ 1500');
  await expect(page.getByText('₹ 900')).toHaveCount(2);
  // 2 and 3 arrive as texts and must be added, not joined to "23".
  await expect(page.getByRole('img', { name: 'Vehicles:' })).toHaveAccessibleName(/No Data 5$/);
});

test('acts as users in windows of their own; one that ends or is blocked leaves no session', async ({
  page,
  context,
  server,
  signIn,
}) => {
  // What is still on its way covers nothing.
  await server.answer({ path: BILLING, never: true });
  await signIn('meera');
  await page.goto('/#/app/dashboard');
  // Chooses a user in the dialog and submits. The option is found by its visible name, but
  // selected by its value, since its full label may hold more than the name. Submit has to be
  // disabled until then.
  const actAs = async (name: string) => {
    await page.getByRole('button', { name: 'change' }).click();
    const submit = page.getByRole('button', { name: 'Submit' });
    await expect(submit).toBeDisabled();
    const option = page.getByRole('option', { name });
    const id = (await option.getAttribute('value'))!;
    await page.getByLabel('User', { exact: true }).selectOption(id);
    await submit.click();
  };
  // Each acting session has a key `acting_` plus its slot, the same number that stands in the
  // address of its window.
  const slots = () =>
    page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('acting_')));

  const windows: Page[] = [];
  for (const [slot, name] of ['Arjun', 'Kabir'].entries()) {
    // The wait starts before the click; a window that opened sooner would be missed.
    const opened = context.waitForEvent('page');
    await actAs(name);
    const other = await opened;
    await expect(other.getByText(`Logged in as ${name} by Meera`)).toBeVisible();
    await expect(other).toHaveURL(new RegExp(`#/${slot}/app/dashboard$`));
    await expect(other.getByRole('button', { name: 'Admin' })).toBeHidden();
    windows.push(other);
  }

  const [arjun, kabir] = windows as [Page, Page];
  await stopActing(arjun);
  // Ending one session frees slot 0 and leaves slot 1 alone, so Kabir's window can go on loading
  // vehicles below.
  expect(await slots()).toEqual(['acting_1']);
  await kabir.getByRole('link', { name: 'My Vehicles' }).click();
  await expect(kabir.getByText('Parcel Van 1', { exact: true })).toBeVisible();

  // No window without a token, and no session without a window.
  await server.answer({ path: '/iam/prod/session/actas', times: 1, data: null });
  await actAs('Farah');
  const unable = page.getByText('Unable to open dashboard for Farah');
  await expect(unable).toBeVisible();
  // The window opened for Farah has to close again, which may take a moment; the first page and
  // Kabir's remain.
  await expect.poll(() => context.pages()).toEqual([page, kabir]);
  // The dialog beneath stays open with Farah chosen, which is why the next steps press Submit
  // without `actAs`.
  await page.getByRole('button', { name: 'Close' }).last().click();

  // Who closes the window himself is told nothing of blocked ones.
  await server.answer({ path: '/iam/prod/session/actas', times: 1, held: true });
  const opened = await page.evaluateHandle(() => {
    const windows: (Window | null)[] = [];
    const { open } = window;
    // `push` returns the new length, so minus 1 is the index of the window just stored. The caller
    // still gets the real window, and the test can look at it through the handle.
    window.open = (...args) => windows[windows.push(open(...args)) - 1]!;
    return windows;
  });
  const waiting = context.waitForEvent('page');
  await page.getByRole('button', { name: 'Submit' }).click();
  await (await waiting).close();
  // The page that opened it hears of it a little later.
  await expect.poll(() => opened.evaluate(([window]) => window?.closed)).toBe(true);
  // Comes after the opener has seen the window closed. Sooner, the answer could arrive while the
  // window still seemed open, and another case would be tested.
  await server.answerNormally();
  await expect(unable).toBeVisible();
  await expect(page.getByRole('dialog', { name: 'Alert' })).toBeHidden();
  await page.getByRole('button', { name: 'Close' }).last().click();

  // Null is what a browser returns for a blocked window. The replacement lasts as long as the
  // document, so it also blocks the later submits.
  await page.evaluate(() => (window.open = () => null));
  await page.getByRole('button', { name: 'Submit' }).click();
  const blocked = page.getByRole('dialog', { name: 'Alert' });
  await blocked.getByRole('button', { name: 'Cancel' }).click();
  await expect(unable).toBeVisible();
  expect(await slots()).toEqual(['acting_1']);
  await page.getByRole('button', { name: 'Submit' }).click();
  const farah = context.waitForEvent('page');
  // A link that the user clicks opens the window without `window.open`, so it works in spite of
  // the replacement.
  await blocked.getByRole('link', { name: 'Open' }).click();
  await expect((await farah).getByText('Logged in as Farah by Meera')).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();

  // Without a new list the last one serves.
  await server.answer({ path: '/api/prod/users', times: 1, code: 500, errorMessages: ['Down'] });
  await page.getByRole('button', { name: 'change' }).click();
  await expect(page.getByText('Your users could not be loaded.')).toBeVisible();
  await page.getByLabel('User', { exact: true }).selectOption({ index: 1 });
  await expect(page.getByRole('button', { name: 'Submit' })).toBeEnabled();
  await page.getByRole('dialog').getByRole('button', { name: 'Try again' }).click();
  // Reading the list anew drops the choice made from the old one.
  await expect(page.getByRole('button', { name: 'Submit' })).toBeDisabled();

  // Another view takes the link away.
  await page.getByLabel('User', { exact: true }).selectOption({ index: 1 });
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(blocked).toBeVisible();
  // Kabir, Farah and the session that waits behind the blocked window.
  expect(await slots()).toHaveLength(3);
  await page.goto('/#/app/vehicles');
  // Changing the view ends the waiting session, whose link can no longer be clicked; the two with
  // windows stay.
  await expect.poll(slots).toHaveLength(2);
});
