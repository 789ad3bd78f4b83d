/*
 * Tests the users page, the own profile and the payment pages through the forms, as a person would
 * fill them in. The service keeps what a test saves, so later steps rely on earlier ones: the
 * registered user signs in, changes the password and signs in again. Failures are set on the
 * service before the step that should meet them, and the long user list is supplied in the browser
 * instead.
 */
import { writeFile } from 'node:fs/promises';

import { expect, test } from './test';

test('registers a user, who signs in and takes a new password; a taken name keeps the form', async ({
  page,
  browser,
  baseURL,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/users');
  await page.getByRole('button', { name: 'Add' }).click();
  // The button that opened the form has the same name; the one of the form comes later in the
  // document.
  const add = page.getByRole('button', { name: 'Add', exact: true }).last();
  await expect(add).toBeDisabled();
  await page.getByLabel('Full Name').fill('Asha Verma');
  // Sends single key presses, as typing does, so the suggestion has to follow the number as it
  // grows.
  await page.getByLabel('Mobile Number').pressSequentially('9876543210');
  // Most users sign in by their number, so that is the first suggestion.
  await expect(page.getByLabel('User Name')).toHaveValue('9876543210');
  // A name that is taken already, for the refusal further down.
  await page.getByLabel('User Name').fill('arjun');
  await page.getByLabel('Country code').press('Tab');
  await page.getByLabel('New Password').fill('bus-depot-7');
  await page.getByLabel('Confirm Password').fill('bus-depot-8');
  await page.getByLabel('Group').selectOption('Dispatcher');
  await page.getByLabel('Company', { exact: true }).selectOption('Other');
  await page.getByLabel('Tariff').fill('12.50');
  await expect(page.getByText('New password and confirm password must match.')).toBeVisible();
  await page.getByLabel('New Password').fill('bus-depot-8');
  // A new company has a name.
  await expect(add).toBeDisabled();
  await page.getByLabel('Company Name').fill('Verma & Sons');
  await add.click();
  await expect(page.getByText('You want to add Asha Verma to system')).toBeVisible();
  // The answer is held back until `answerNormally`, which keeps the dialog busy long enough to
  // press Escape in it. Neither the refusal nor the filled form may be lost by that.
  await server.answer({ path: '/iam/prod/user/register', held: true, times: 1 });
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByRole('dialog').locator('[aria-busy]')).toBeVisible();
  await page.keyboard.press('Escape');
  await server.answerNormally();
  await expect(page.getByText('The user name arjun is taken')).toBeVisible();

  // Only the name is changed; all other fields must still hold what was entered before the
  // refusal.
  await page.getByLabel('User Name').fill('asha');
  await add.click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByText('User added successfully')).toBeVisible();
  const row = page.getByRole('row', { name: 'Asha Verma' });
  await expect(row).toContainText('Verma & Sons');
  await expect(row).toContainText('12.50');

  // A page from `browser` gets a context of its own, so the session of `meera` does not reach it.
  // It has to be closed by the test itself.
  const other = await browser.newPage({ baseURL });
  const enter = async (password: string) => {
    await other.getByRole('button', { name: 'Log In' }).first().click();
    // The number serves as user ID although the user name is now `asha`.
    await other.getByLabel('User ID').fill('9876543210');
    await other.getByLabel('Password').fill(password);
    await other.getByLabel('Password').press('Enter');
    await expect(other).toHaveURL(/#\/app\/vehicles$/);
  };
  await other.goto('/');
  await enter('bus-depot-8');
  await other.getByRole('button', { name: 'My Profile' }).click();
  const profile = other.getByRole('dialog', { name: 'My Profile' });
  await profile.getByRole('button', { name: 'Update Password' }).click();
  await profile.getByLabel('New Password').fill('night-bus-9');
  await profile.getByLabel('Confirm Password').fill('night-bus-9');
  await profile.getByRole('button', { name: 'Update', exact: true }).click();
  await expect(other.getByText('Password Updated')).toBeVisible();
  // Nothing is left that could get lost.
  await profile.getByRole('button', { name: 'My Profile' }).click();
  await profile.getByLabel('Name', { exact: true }).fill('Asha V.');
  await profile.getByRole('button', { name: 'Update', exact: true }).click();
  await expect(profile).toBeHidden();
  await other.getByRole('button', { name: 'Logout' }).click();
  await other.getByRole('button', { name: 'Yes' }).click();
  await enter('night-bus-9');
  await other.close();
});

test('changes what a user pays, after a second try', async ({ page, server, signIn }) => {
  await server.answer({ path: '/api/prod/users/3', times: 1, code: 500, errorMessages: ['Down'] });
  await signIn('meera');
  await page.goto('/#/app/users');
  await page.getByRole('row', { name: 'Nisha' }).getByRole('button', { name: 'Edit' }).click();
  await expect(page.getByRole('heading', { name: 'Internal Server Error' })).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByLabel('Tariff').press('ControlOrMeta+A');
  // Typed key by key over the selected text, because `fill` refuses such a value in a number
  // field. A wrong tariff must be called invalid, not missing.
  await page.keyboard.type('20-25');
  await expect(page.getByText('Please enter valid tariff.')).toBeVisible();
  await expect(page.getByText('*Required')).toBeHidden();
  await page.getByLabel('Tariff').fill('1234.505');
  await page.getByLabel('Tariff').hover();
  // Turning the wheel over a focused number field can step its value. The amount sent below shows
  // that it stayed as typed.
  await page.mouse.wheel(0, 100);
  await page.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByText('Updated successfully')).toBeVisible();
  // 1234.505 is rounded to two places, giving 1234.51, and the body holds nothing but the tariff
  // and the user.
  expect((await server.requests('PUT', '/api/prod/users'))[0]!.body).toEqual({
    tariff: 1234.51,
    userId: '3',
  });
  await page.getByRole('button', { name: 'Close' }).first().click();
  await expect(page.getByRole('row', { name: 'Nisha' })).toContainText('1,234.51');
});

test('finds one of two thousand users, without drawing them all', async ({ page, signIn }) => {
  await signIn('meera');
  const data = Array.from({ length: 2000 }, (_, i) => ({ userId: i, email: `${i}@fleet.example` }));
  // The pattern has to match the whole address, so requests below `users/`, such as the profile,
  // still go to the service.
  await page.route('**/api/prod/users', (route) => route.fulfill({ json: { code: 200, data } }));
  await page.goto('/#/app/users');
  await expect(page.getByText('1–10 of 2,000')).toBeVisible();
  await page.getByLabel('Search').fill('1999@');
  // The numbers run from 0 to 1999, so `1999@` fits one address only. The array of one entry also
  // demands that exactly one row is left.
  await expect(page.locator('tbody tr')).toHaveText([/1999@fleet.example/]);
});

test('takes a new name and picture for the own profile', async ({ page, signIn }) => {
  await signIn('meera');
  await page.goto('/#/app/users');
  await page.getByRole('button', { name: 'My Profile' }).click();
  const profile = page.getByRole('dialog', { name: 'My Profile' });
  const choose = async (name: string, bytes: number) => {
    // A browser tells nothing of a file that is chosen already, whatever is in it by now.
    const file = test.info().outputPath(name);
    await writeFile(file, Buffer.alloc(bytes));
    // The wait begins before the click, or the chooser could open unnoticed.
    const chooser = page.waitForEvent('filechooser');
    await profile.getByRole('button', { name: 'Change Image' }).click();
    await (await chooser).setFiles(file);
  };
  // The first file is too large as well, yet the refusal names its type, so the type counts before
  // the size. The limit is 500 × 1024 = 512,000 bytes: 512,001 is refused here, and 512,000 is
  // accepted below.
  for (const [name, bytes, refusal] of [
    ['me.gif', 600_000, 'Please upload you can only select .PNG, .JPG or .JPEG files'],
    ['me.png', 512_001, 'Please upload a image which is less than 500 KB in size'],
  ] as const) {
    await choose(name, bytes);
    await expect(page.getByText(refusal)).toBeVisible();
    await page.getByRole('button', { name: 'Ok' }).click();
  }
  // Same name and path as the refused file but one byte shorter, so choosing a file again after a
  // refusal must work.
  await choose('me.png', 512_000);
  await expect(profile.locator('img')).toHaveAttribute('src', /^data:image\/png;base64,/);

  await profile.getByLabel('Name', { exact: true }).fill('Meera K.');
  await profile.getByRole('button', { name: 'Update', exact: true }).click();
  await expect(page.getByText('User Profile Updated')).toBeVisible();
  await expect(profile).toBeHidden();
  // After a reload the name can no longer come from the memory of the page.
  await page.reload();
  await page.getByRole('button', { name: 'My Profile' }).click();
  await expect(profile.getByLabel('Name', { exact: true })).toHaveValue('Meera K.');
});

test('payment pages open signed out, whatever stands behind their address', async ({ page }) => {
  for (const address of ['payments', 'payments/begin', 'payments/begin/A/B']) {
    // Addresses that differ only after the `#` would keep the document; going through a blank page
    // makes each one a fresh start.
    await page.goto('about:blank');
    await page.goto(`/#/${address}`);
    await expect(page.getByRole('heading', { name: 'Like It !' })).toBeVisible();
    await expect(page).toHaveURL(/#\/payments\/plan$/);
  }
  await page.getByRole('link', { name: 'Select Plan Have It !' }).click();
  await expect(page.getByRole('heading', { name: 'Begin Payment' })).toBeVisible();
});
