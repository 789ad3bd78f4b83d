/*
 * Takes users through the sign-in form and the screens around it: expired and one-time passwords,
 * mailed links and the check of a mobile number. The tests start signed out and tell success by
 * the address `#/app/vehicles`, and several also look at the keys in local storage, which must
 * hold no session before a login is accepted. Moments that are too short to meet by chance are
 * stretched by holding requests in `page.route` until the test lets them go.
 */
import { expect, test, type Page } from './test';

const LOGIN = '/iam/prod/session/login';

/**
 * Sorted, as the order of keys in local storage is up to the browser.
 */
const storedKeys = (page: Page) => page.evaluate(() => Object.keys(localStorage).sort());

/**
 * The form must be open already. `getByLabel` fails on two matches, so no second field with
 * 'Password' in its label may be there.
 */
async function fillIn(page: Page, mode: string, userId: string, password: string): Promise<void> {
  await page.getByRole('radio', { name: mode }).check();
  await page.getByLabel('User ID').fill(userId);
  await page.getByLabel('Password').fill(password);
}

test('signs in by mobile number, with the keyboard alone', async ({ page, server }) => {
  // Gives Back a known place to return to at the end of the test.
  await page.goto('about:blank');
  await page.goto('/');
  await expect(page.getByText('Marigold Fleet', { exact: true })).toBeVisible();
  await page.keyboard.press('Tab');
  // The key stays down for 100 ms, so its release can fall into the form that it has just opened.
  // That must not count as an attempt to send the empty form.
  await page.keyboard.press('Enter', { delay: 100 });
  await expect(page.getByLabel('User ID')).toBeFocused();
  await expect(page.getByText('Please enter correct mobile number')).toBeHidden();
  // Nine digits, one too few. The '5' typed below completes the number, and the message has to go
  // at once.
  await page.keyboard.type('981001234');
  await expect(page.getByText('Please enter correct mobile number')).toBeVisible();
  await page.keyboard.type('5');
  await expect(page.getByText('Please enter correct mobile number')).toBeHidden();
  await page.keyboard.press('Tab');
  await page.keyboard.type('fleet-demo');
  await page.keyboard.press('Enter');

  await expect(page).toHaveURL(/#\/app\/vehicles$/);
  const [login] = await server.requests('POST', LOGIN);
  // The ten typed digits are sent with the country code before them.
  expect(login!.body).toEqual({
    userId: '+91-9810012345',
    password: 'fleet-demo',
    loginUsing: '',
    staySigned: true,
  });

  // Back leads to where the user came from, past the sign-in page.
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
  // A user who is signed in has no use for the form and is led on.
  await page.goto('/#/identity/login');
  await expect(page).toHaveURL(/#\/app\/vehicles$/);
});

test('takes an Enter that comes while the page is busy with the last letter', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  await fillIn(page, 'UserName', 'meera', '');
  // Keeps the page busy for 200 ms at each input, so that the Enter arrives before the last text
  // has been dealt with.
  await page.getByLabel('Password').evaluate((field) =>
    field.addEventListener('input', () => {
      const end = performance.now() + 200;
      while (performance.now() < end);
    }),
  );
  // Neither waits for the other. Awaited one by one, the Enter would come only after the busy
  // time.
  await Promise.all([page.keyboard.insertText('fleet-demo'), page.keyboard.press('Enter')]);
  await expect(page).toHaveURL(/#\/app\/vehicles$/);
});

test('shows that the application is on its way over a slow connection', async ({ page }) => {
  // Else it would be fetched before the user has typed the password.
  await page.addInitScript(() => (window.requestIdleCallback = () => 0));
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  await fillIn(page, 'UserName', 'meera', 'fleet-demo');
  let release = () => {};
  // The function given to a Promise runs at once, so `release` is already the real one when it is
  // called below.
  const released = new Promise<void>((resolve) => (release = resolve));
  // Set after the form has opened, so it holds back only the scripts that are fetched from here
  // on.
  await page.route('**/*.js', (route) => released.then(() => route.continue()));
  await page.getByLabel('Password').press('Enter');
  await expect(page.getByText('almost done')).toBeVisible();
  release();
  await expect(page.getByRole('link', { name: 'Home' })).toBeVisible();
  await expect(page.getByText('almost done')).toBeHidden();
});

test('takes what a password manager has filled in before the form opens', async ({ page }) => {
  await page.goto('/');
  // The blanks around the name must be dropped, and the mode must follow from the text, as nobody
  // picks one here.
  for (const [field, text] of [
    ['#login-user-id', ' meera '],
    ['#login-password', 'fleet-demo'],
  ]) {
    // Sets the value and sends a single `input` event, without focus or keys, so code that listens
    // only for key presses would miss it.
    await page.locator(field).evaluate((input: HTMLInputElement, value) => {
      input.value = value;
      input.dispatchEvent(new Event('input', { bubbles: true }));
    }, text);
  }
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page.getByRole('radio', { name: 'UserName' })).toBeChecked();
  // The button that opened the form has the same name, hence the search within the form.
  await page.locator('form').getByRole('button', { name: 'Log In' }).click();
  await expect(page).toHaveURL(/#\/app\/vehicles$/);
});

test('takes the country code out of a number that was pasted', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  const code = page.getByLabel('Country code');
  // Starts from another code than +91, so that the change made by a pasted number can be seen.
  await code.selectOption('+1');
  const send = page.locator('form').getByRole('button', { name: 'Log In' });
  // As contacts on phones and computers write them, some with marks that nobody sees.
  for (const number of [
    '98100-12345',
    '(981) 001-2345',
    '098100 12345',
    '\u202a981.001.2345\u202c',
  ]) {
    // All four come down to 9810012345 once blanks, marks and, in the third, the leading 0 are
    // taken away.
    await fillIn(page, 'Mobile', number, 'fleet-demo');
    await expect(send).toBeEnabled();
    // Disables the button between two numbers. Otherwise it could still be enabled from the last
    // one, and the check would pass without the new number being read.
    await fillIn(page, 'Mobile', '+65 8123 4567', 'fleet-demo');
    await expect(send).toBeDisabled();
  }
  for (const number of ['919810012345', '+91 98100 12345', '+91-98100-12345']) {
    // The round before has turned the code into +91, so it is set back; else the next check would
    // hold from the start. In '919810012345' the first two of twelve digits are the code.
    await code.selectOption('+1');
    await fillIn(page, 'Mobile', number, 'fleet-demo');
    await expect(code).toHaveValue('+91');
  }
  await page.getByLabel('Password').press('Enter');
  await expect(page).toHaveURL(/#\/app\/vehicles$/);
});

test('keeps what was typed after a refusal, and takes only a text for a token', async ({
  page,
  server,
}) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  // Typed into the open form, a name doesn't change the mode: it is still taken for a mobile
  // number, and the message says so. The user has to pick the mode.
  await page.getByLabel('User ID').pressSequentially('meeraa');
  await page.keyboard.press('Backspace');
  await page.getByLabel('Password').fill('fleet-demo');
  await expect(page.getByText('Please enter correct mobile number')).toBeVisible();
  await expect(page.locator('form').getByRole('button', { name: 'Log In' })).toBeDisabled();

  await fillIn(page, 'Email', 'first.last@marigold.example', 'wrong');
  await page.getByLabel('Password').press('Enter');
  await expect(page.getByText('The user or the password is wrong')).toBeVisible();
  await expect(page.getByLabel('User ID')).toHaveValue('first.last@marigold.example');

  // Says that all went well but brings no token. The page must treat this as a failure.
  await server.answer({ path: LOGIN, times: 1, code: 200 });
  await page.getByLabel('Password').press('Enter');
  await expect(page.getByText('Server Error')).toBeVisible();
  await expect(page).toHaveURL(/#\/identity\/login$/);
  // Storing a missing token would leave the text 'undefined' under its key, which later looks like
  // a session.
  expect(await storedKeys(page)).toEqual([]);
});

test('a fault in placing messages brings no further ones', async ({ page }) => {
  // Any call of `checkVisibility` throws from here on, which is the fault that placing a message
  // runs into.
  await page.addInitScript(() => Reflect.deleteProperty(Element.prototype, 'checkVisibility'));
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  await fillIn(page, 'UserName', 'meera', 'wrong');
  await page.getByLabel('Password').press('Enter');
  await expect(page.getByText('The user or the password is wrong')).toBeVisible();
  await page.getByLabel('User ID').click();
  // Long before the first one goes.
  await expect(page.getByRole('alert')).toHaveCount(1, { timeout: 5_000 });
});

test('stays as it is while it sends, and shows that it does', async ({ page }) => {
  await page.setViewportSize({ width: 1024, height: 800 });
  await page.goto('/');
  const opener = page.getByRole('button', { name: 'Log In' }).first();
  await opener.click();
  await fillIn(page, 'UserName', 'meera', 'wrong');
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  // Holds the login back, so that there is time to look at the form and disturb it while it sends.
  await page.route(`**${LOGIN}`, (route) => isAnswered.then(() => route.continue()));
  await page.getByLabel('User ID').press('Enter');
  const spinner = page.locator('form .spinner-border');
  // Asks for the measured width, since a spinner can be in the document and still take up no room.
  await expect.poll(() => spinner.boundingBox().then((box) => box?.width)).toBeGreaterThan(10);
  // Neither the typing nor the click on the opener may change the form before the answer is there:
  // 'meera' has to remain.
  await page.keyboard.type('arjun');
  await opener.click();
  answer();
  await expect(page.getByText('The user or the password is wrong')).toBeVisible();
  await expect(page.getByLabel('User ID')).toHaveValue('meera');
});

test('begins no session for somebody who has left the page', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  await fillIn(page, 'UserName', 'meera', 'fleet-demo');
  let letGo = () => {};
  const hasLeft = new Promise<void>((resolve) => (letGo = resolve));
  await page.route(`**${LOGIN}`, async (route) => {
    await hasLeft;
    await route.continue();
  });
  // Begun before the request goes out, since the answer is let go only after the user has left.
  const answered = page.waitForResponse(`**${LOGIN}`);
  await page.getByLabel('Password').press('Enter');
  // Cancel is disabled while the form sends, so this shows that the login is under way.
  await expect(page.getByRole('button', { name: 'Cancel' })).toBeDisabled();
  // Changes only the hash. The document lives on and with it the request, whose answer will still
  // arrive.
  await page.goto('/#/identity/otp/email');
  await expect(page.getByRole('heading', { name: 'Marigold', exact: true })).toBeVisible();
  letGo();
  // Waits for the whole answer. Without this the storage might be found empty merely because
  // nothing had come yet.
  await (await answered).finished();
  await page.getByRole('link', { name: 'Login' }).click();
  await expect(page).toHaveURL(/#\/identity\/login$/);
  // The password was right, so only the user's leaving can have kept the token out of the storage.
  expect(await storedKeys(page)).toEqual([]);
});

test('asks for a new password when the old one has run out', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  await fillIn(page, 'UserName', 'nisha', 'first-day');
  // Two buttons have this name by now; the last one is in the form.
  await page.getByRole('button', { name: 'Log In' }).last().click();

  const dialog = page.getByRole('dialog', { name: 'Reset Password' });
  await expect(dialog.getByLabel('User ID')).toHaveValue('nisha');
  await dialog.getByLabel('Old Password').fill('not-this-one');
  // Filled while the new password is still empty, so the two differ. Entering the same text there
  // clears the way for Reset.
  await dialog.getByLabel('Confirm Password').fill('second-day');
  await expect(dialog.getByText('Password and confirm password must match')).toBeVisible();
  await dialog.getByLabel('New Password').fill('second-day');
  await dialog.getByRole('button', { name: 'Reset' }).click();
  // A wrong old password leaves the dialog open with its fields, so only that one is corrected
  // below.
  await expect(page.getByText('The user or the password is wrong')).toBeVisible();
  await expect(page.getByText('Password changed successfully')).toBeHidden();

  await dialog.getByLabel('Old Password').fill('first-day');
  await dialog.getByRole('button', { name: 'Reset' }).click();
  await expect(page.getByText('Password changed successfully')).toBeVisible();
  await expect(dialog).toBeHidden();
  // A changed password is not a sign-in: the user still has to log in with the new one.
  expect(await storedKeys(page)).toEqual([]);

  await expect(page.getByLabel('Password')).toBeFocused();
  // The field was emptied by the page and not by the user, so it must not complain yet.
  await expect(page.getByText('Please enter your password')).toBeHidden();
  await page.keyboard.type('second-day');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/#\/app\/vehicles$/);
});

test('signs a parent in with a one-time password', async ({ page, server }) => {
  // Has to come before the page is opened, as the form with School Code and Admission Id belongs
  // to this tenant.
  await server.tenant('school');
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByLabel('School Code').fill('SARANYA');
  // With a blank it is another child's.
  await page.getByLabel('Admission Id').fill('10 42');
  await page.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByText('invalid Admission Id')).toBeVisible();
  await page.getByLabel('Admission Id').fill('1042');
  await page.getByLabel('Admission Id').press('Enter');

  await expect(page.getByLabel('Enter OTP')).toBeFocused();
  await page.keyboard.type('wrong');
  await page.keyboard.press('Enter');
  const refusal = page.getByText('The one-time password is wrong or too old');
  await expect(refusal).toBeVisible();
  // The code is read from the last message sent to the parent's number, which the user never
  // typed.
  await page.getByLabel('Enter OTP').fill((await server.lastMessage('+91-9810067890')).otp);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/#\/app\/vehicles$/);
  // The refusal must go soon after the successful sign-in, not stay on the first page that the
  // parent sees.
  await expect(refusal).toBeHidden({ timeout: 3000 });
});

test('ends the act-as sessions of the last user, who may still be signed in elsewhere', async ({
  page,
}) => {
  const actAs = () => {
    // Slot 2 is left out, so a clean-up that stops at the first empty slot would leave `acting_3`
    // behind.
    for (const slot of [0, 1, 3]) localStorage.setItem(`acting_${slot}`, 'token');
  };
  await page.addInitScript(actAs);
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  // No login has been sent yet, so the old sessions must already go when the form is reached.
  expect(await storedKeys(page)).toEqual([]);
  // Puts them back while the form is open, as another window could. The login has to remove them a
  // second time.
  await page.evaluate(actAs);
  await fillIn(page, 'UserName', 'arjun', 'fleet-demo');
  await page.getByLabel('Password').press('Enter');
  await expect(page).toHaveURL(/#\/app\/vehicles$/);
  expect(await storedKeys(page)).toEqual(['auth-token']);
});

test('opens a mailed link in a fresh browser, once', async ({ page, server }) => {
  await page.goto('/#/identity/otp/email');
  await page.getByLabel('Email').fill('meera@marigold.example');
  await page.getByRole('button', { name: 'Reset Password' }).click();
  await expect(page.getByText('OTP Send On Email')).toBeVisible();

  const { linkToken } = await server.lastMessage('meera@marigold.example');
  // The same link is opened twice: the first time verifies the address, the second is refused.
  // Both end at the sign-in screen.
  for (const outcome of ['Verification Successful', 'This link is wrong or too old']) {
    await page.goto('about:blank');
    await page.goto(`/#/identity/verify/email/${linkToken}`);
    await expect(page.getByText(outcome)).toBeVisible();
    await expect(page).toHaveURL(/#\/identity\/login$/);
  }
  // Back must not pass through the address of the link again, which would send its token once
  // more.
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
  // One request for each opening; going back has added none.
  expect(await server.requests('POST', '/iam/prod/verify/email')).toHaveLength(2);
});

test('verifies a mobile number', async ({ page, server }) => {
  await page.goto('/#/identity/verify/mobile');
  await page.getByRole('button', { name: 'Verify' }).click();
  await expect(page.getByText('Please enter valid mobile number')).toBeVisible();
  await server.answer({ path: '/iam/prod/verify/mobile', times: 1, code: 200 });
  await page.getByLabel('Country code').selectOption('+1');
  await page.getByLabel('Mobile Number').pressSequentially('9810012345');
  await page.getByLabel('One Time Passcode (OTP)').fill('123456');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Mobile Number Verified')).toBeVisible();
  const [request] = await server.requests('POST', '/iam/prod/verify/mobile');
  // The chosen code is joined to the number by a hyphen, as in the login.
  expect(request!.body).toEqual({ mobile: '+1-9810012345', otp: '123456' });
});
