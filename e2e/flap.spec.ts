/*
 * Checks where the keyboard focus goes, and what covers what, when forms, calendars, questions and
 * messages lie over a list. The tests sign in first, go to a list by its hash address and find
 * elements by role and accessible name, so a changed label fails here too. Where the layout
 * matters, the window is shrunk to the size of a phone and the outcome is read from bounding boxes
 * or from clicks that must get through. Answers out of the ordinary are set on `server` before the
 * page that asks for them is opened.
 */
import { openPhonebook } from './phonebook';
import { expect, test } from './test';

test('a form beside the list works by keyboard alone', async ({ page, signIn }) => {
  await signIn('meera');
  // The fake clock has to be in place before the page loads, or the timer that reloads the list
  // would run on real time and could not be forwarded below.
  await page.clock.install();
  await page.goto('/#/app/vehicles');
  const opener = page.getByRole('button', { name: 'Share the location of School Bus 1' });
  await opener.focus();
  await page.keyboard.press('Enter');
  const form = page.getByRole('complementary', { name: 'Share Location' });
  await expect(form).toBeFocused();

  const calendar = form.getByRole('button', { name: 'Choose a date' }).first();
  await calendar.focus();
  await page.keyboard.press('Enter');
  // The second Enter goes to whatever has the focus, so a focused day must be there before it is
  // pressed.
  await expect(page.locator('.ngb-dp-day:focus')).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(form.getByLabel('From')).not.toHaveValue('');

  const next = form.getByLabel('To', { exact: true });
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await expect(next).toBeFocused();
  await expect(page.getByRole('grid')).toBeHidden();

  await calendar.focus();
  await page.keyboard.press('Enter');
  // This Escape may take the calendar and no more: the form has to stay, as its button gets the
  // focus back.
  await page.keyboard.press('Escape');
  await expect(page.getByRole('grid')).toBeHidden();
  await expect(calendar).toBeFocused();

  // Meanwhile the list draws its buttons anew.
  const reload = page.waitForResponse(/prod\/vehicles\?/);
  // Fifteen minutes and one second, enough to set off the reload of the list. The wait for the
  // answer began before it, so that a quick one is not missed.
  await page.clock.fastForward('15:01');
  await reload;
  await page.keyboard.press('Escape');
  await expect(form).toBeHidden();
  // `opener` is a locator and looks the button up again, so this holds for the button of the
  // redrawn list too.
  await expect(opener).toBeFocused();
});

test('Escape closes nothing beneath what refuses it', async ({ page, signIn, server }) => {
  // Whoever has no name is asked for it, whatever he does.
  const data = { userid: 1, profile: {} };
  // The held answer comes after the form is open; otherwise the profile dialog would be there
  // first and nothing could lie beneath it.
  await server.answer({ path: '/api/prod/users/profile', code: 200, data, held: true });
  await signIn('meera');
  await page.goto('/#/app/drivers');
  await page.getByRole('button', { name: 'Edit' }).first().click();
  const form = page.locator('aside').getByRole('heading', { name: 'Edit Driver' });
  await expect(form).toBeVisible();
  await server.answerNormally();
  await expect(page.getByRole('dialog', { name: 'My Profile' })).toBeVisible();
  // By the fifth the browser asks all that is open.
  for (let press = 0; press < 6; press++) await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog', { name: 'My Profile' })).toBeVisible();
  await expect(form).toBeAttached();
});

test('a calendar can be used on a phone held sideways', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 667, height: 331 });
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  await page.getByRole('button', { name: 'Share the location of School Bus 1' }).click();
  await page.getByRole('button', { name: 'Choose a date' }).first().click();
  // What takes no focus leaves it open.
  await page.locator('.ngb-dp-weekday').first().click();
  await page.getByText('Time', { exact: true }).click();
  // Four digits without a colon: 2345 must end up as 23:45 behind the date.
  await page.keyboard.type('2345');
  await page.keyboard.press('Enter');
  await expect(page.getByLabel('From')).toHaveValue(/ 23:45$/);
});

test('on a phone a message covers neither a form nor a question', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 390, height: 480 });
  await signIn('meera');
  await page.goto('/#/app/drivers');
  await page.getByRole('button', { name: 'Edit' }).first().click();
  const form = page.getByRole('complementary');
  await form.getByLabel('Driver Name').fill('Harish');
  await form.getByRole('button', { name: 'Update' }).click();
  const message = page.getByText('Driver updated successfully');
  const close = (await form.getByRole('button', { name: 'Close' }).boundingBox())!;
  // Polled, because the message may not be visible or in its place at once. Its upper edge must
  // lie above the lower edge of the Close button, not further down over the fields.
  await expect
    .poll(async () => (await message.boundingBox())?.y)
    .toBeLessThan(close.y + close.height);

  await form.getByRole('button', { name: 'Close' }).click();
  await page.getByRole('button', { name: 'Remove' }).first().click();
  const question = (await page.getByRole('dialog', { name: 'Are you sure ?' }).boundingBox())!;
  const { y, height } = (await message.boundingBox())!;
  // The same message is still open and must now end above the question: with y 10 and height 40,
  // the question has to begin below 50.
  expect(y + height).toBeLessThan(question.y);
});

test('on a phone held sideways a message leaves the buttons of My Vehicles free', async ({
  page,
  signIn,
  server,
}) => {
  await page.setViewportSize({ width: 667, height: 331 });
  await signIn('meera');
  await server.answer({ path: '/api/prod/location/getLast', code: 405 });
  await page.goto('/#/app/vehicles');
  await page.getByLabel('Parking fence of School Bus 1', { exact: true }).click();
  const message = page.getByText('This vehicle has not sent a position yet.');
  const { y, height } = (await page.getByRole('button', { name: 'Add' }).boundingBox())!;
  await expect.poll(async () => (await message.boundingBox())?.y).toBeGreaterThan(y + height);
});

test('a pressed button that goes away hands on the focus', async ({ page, signIn }) => {
  // Focus and Enter instead of a click, so that the button surely has the keyboard focus when it
  // goes away.
  const press = async (name: string | RegExp) => {
    await page.getByRole('button', { name }).first().focus();
    await page.keyboard.press('Enter');
  };
  await signIn('meera');
  await page.goto('/#/app/fence');
  const remove = page.getByRole('button', { name: /^Remove / });
  // The row after the one to be removed. Its name is read beforehand, because the removal moves it
  // from index 3 to index 2.
  const next = page.getByRole('row').filter({ has: remove }).nth(3);
  const name = await next.getByRole('cell').nth(1).textContent();
  await remove.nth(2).focus();
  await page.keyboard.press('Enter');
  await press('Yes');
  // On its button the next press would hit a fence that nobody chose.
  const row = page.getByRole('row', { name: name! });
  await expect(row).toBeFocused();
  await expect(row).toHaveCSS('outline-style', 'solid');
  await page.locator('vk-toast-area').getByRole('button', { name: 'Close' }).press('Enter');
  await expect(row).toBeFocused();

  await page.getByRole('link', { name: 'Add' }).click();
  await press('India');
  await expect(page.getByRole('heading', { name: 'Add Geofence' })).toBeVisible();
  // Tab shows where the focus was left: from the right place the next stop is the name field.
  await page.keyboard.press('Tab');
  await expect(page.getByLabel('Name')).toBeFocused();

  await page.goto('/#/app/vehicles');
  await press(/^Follow Staff Bus/);
  await press('Trip');
  await expect(page.getByRole('button', { name: 'Play' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Pause' })).toBeFocused();
  await press('Live Traking');
  await expect(page.getByRole('button', { name: 'Trip' })).toBeFocused();

  await openPhonebook(page);
  await press('Add Contact');
  await expect(page.getByRole('heading', { name: 'Add Contact' })).toBeVisible();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Back' })).toBeFocused();
});
