/*
 * Takes devices and drivers through their whole life in a browser: a record is added, found again
 * by search, changed and removed. `beforeEach` signs in first, so the tests start at their own
 * screen. Success is judged by the message and by the table row, which is looked up anew at each
 * check. The driver tests also bend what the server answers, through `server` or `page.route`, to
 * see how the screen copes with a slow, refused or lost answer.
 */
import { expect, test } from './test';

test.beforeEach(({ signIn }) => signIn('meera'));

test('a device is added, refused while its IMEI is taken, changed and removed', async ({
  page,
}) => {
  await page.goto('/#/app/devices');
  // Two clicks in a row must still leave one form: `form` is a strict locator, and filling a field
  // fails if two forms match.
  await page.getByRole('button', { name: 'Add', exact: true }).dblclick({ delay: 100 });
  const form = page.getByRole('complementary');
  await form.getByLabel('Device Name').fill("Rao's tracker");
  await form.getByLabel('IMEI Number').fill('860090000001901');
  await form.getByLabel('Protocol').selectOption('GT 06');
  await form.getByLabel('SIM Vendor Name').selectOption('Airtel');
  await form.getByLabel('Sim Number').fill('0899');
  // Typed key by key, so that the field handles every digit as it comes; `fill` would set the
  // whole value at once.
  await form.getByLabel('Mobile Number').pressSequentially('9876543210');
  await form.getByLabel('Installation Date').fill('10-12-2026');
  await form.getByLabel('Push Last Location').selectOption('RedBus');
  await form.getByRole('button', { name: 'Add Device' }).click();
  await expect(page.getByText('860090000001901 already')).toBeVisible();
  // The refusal has left the form open with its other values, so a free IMEI is all that the
  // second try needs.
  await form.getByLabel('IMEI Number').fill('860090000001999');
  await form.getByRole('button', { name: 'Add Device' }).click();
  await expect(page.getByText('Device added successfully')).toBeVisible();
  await expect(form).toBeHidden();

  await page.getByPlaceholder('Search').fill('860090000001999');
  await page.getByPlaceholder('Search').press('Enter');
  const row = page.getByRole('row', { name: "Rao's tracker" });
  await expect(row).toContainText('+91-9876543210');
  await expect(row).toContainText('Dec,10 2026');
  await row.getByRole('button', { name: 'Edit' }).click();
  // The option was chosen by its label 'RedBus', while the value behind it is 'redBus'.
  await expect(form.getByLabel('Push Last Location')).toHaveValue('redBus');
  await form.getByLabel('Description').fill('<b>Spare</b>');
  await form.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByText('Device updated successfully')).toBeVisible();
  // The tags must appear as plain text. Had the page taken them for markup, the row's text would
  // be just 'Spare'.
  await expect(row).toContainText('<b>Spare</b>');
  await row.getByRole('button', { name: 'Remove' }).dblclick();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByText('Device removed')).toBeVisible();
  await expect(dialog).toBeHidden();
  await expect(page.getByRole('status').getByText('No device found')).toBeVisible();
  // The search survives the removal, so 'No device found' speaks of this IMEI and not of an empty
  // list.
  await expect(page.getByPlaceholder('Search')).toHaveValue('860090000001999');
});

test('a driver is added, renamed and let go', async ({ page, server }) => {
  await page.goto('/#/app/drivers');
  await page.getByPlaceholder('Search').fill('nobody');
  await page.getByPlaceholder('Search').press('Enter');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  const form = page.getByRole('complementary');
  await form.getByLabel('Driver Name').fill('A. Rao');
  await form.getByLabel('RFID Number').fill('0000000042');
  await form.getByLabel('Mobile Number').pressSequentially('9876543210');
  await form.getByRole('button', { name: 'Add Driver' }).click();
  await expect(page.getByText('Driver added successfully')).toBeVisible();
  // The search for 'nobody' has to go once a driver is added, or the new row would stay hidden
  // behind it.
  await expect(page.getByPlaceholder('Search')).toHaveValue('');

  await page.getByPlaceholder('Search').fill('0000000042');
  await page.getByPlaceholder('Search').press('Enter');
  const row = page.getByRole('row', { name: '0000000042' });
  await row.getByRole('button', { name: 'Edit' }).click();
  const name = form.getByLabel('Driver Name');
  await name.fill('A. B. Rao');
  // Keeps the save under way until `answerNormally`, so that the next steps surely fall into it.
  await server.answer({ path: '/api/prod/drivers', held: true, times: 1 });
  await name.press('Enter');
  await expect(form.locator('[aria-busy]')).toBeVisible();
  // Neither these keys nor Escape may have an effect during the save: afterwards the form is still
  // open, with the name as it was sent.
  await page.keyboard.type('too late');
  await page.keyboard.press('Escape');
  await server.answerNormally();
  await expect(page.getByText('Driver updated successfully')).toBeVisible();
  await expect(row).toContainText('A. B. Rao');
  await expect(name).toHaveValue('A. B. Rao');
  await expect(name).toBeFocused();
  const [{ body }] = await server.requests('PUT', '/api/prod/drivers');
  // `JSON.stringify` keeps the order of the keys, so the pattern fixes the order of the fields as
  // well as their values. The mobile number goes out twice, bare and with its prefix.
  expect(JSON.stringify(body)).toMatch(
    /^{"name":"A. B. Rao","mobile":"9876543210","rfid":"0000000042","driverId":\d+,"mobileNumber":"\+91-9876543210"}$/,
  );
  await form.getByRole('button', { name: 'Close' }).click();

  const refusal = { times: 1, code: 500, errorMessages: ['On duty'] };
  await server.answer({ method: 'DELETE', path: '/api/prod/drivers', ...refusal });
  const removed = page.getByText('Driver removed');
  // The refusal is spent on the first round, so the same clicks succeed in the second. `count`
  // doesn't wait, hence it comes after the visible outcome: 0, then 1.
  for (const outcome of [page.getByText('On duty'), removed]) {
    await row.getByRole('button', { name: 'Remove' }).click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect(outcome).toBeVisible();
    expect(await removed.count()).toBe(outcome === removed ? 1 : 0);
  }
});

test('a driver whose answer got lost on the way stands in the list before a second try', async ({
  page,
}) => {
  await page.goto('/#/app/drivers');
  await page.getByPlaceholder('Search').fill('0000000042');
  await page.getByPlaceholder('Search').press('Enter');
  // A data row's name includes that of its Remove button, so a count of 0 means that no driver has
  // this RFID number yet.
  await expect(page.getByRole('row', { name: 'Remove' })).toHaveCount(0);
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByLabel('Driver Name').fill('A. Rao');
  await page.getByLabel('RFID Number').fill('0000000042');
  await page.getByLabel('Mobile Number').pressSequentially('9876543210');
  await page.route(/prod\/drivers$/, async (route) => {
    // The request does reach the server and the driver is stored; just the answer is replaced. The
    // pattern ends at `drivers`, so reading the list with a query string goes through untouched.
    await route.fetch();
    await route.fulfill({ status: 502, body: '<html>' });
  });
  await page.getByRole('button', { name: 'Add Driver' }).click();
  await expect(page.getByText('It is unknown whether this was done.')).toBeVisible();
  await expect(page.getByRole('row', { name: '0000000042' })).toBeVisible();
});
