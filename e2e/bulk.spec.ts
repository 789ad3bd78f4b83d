/*
 * Goes through the bulk operations of one view: moving and sharing vehicles, uploading devices and
 * users, and mapping students to a stop. Each test signs in, opens that view and works on a part
 * of it. The server helper plays two roles: it prepares refusals, lost answers or data before the
 * press that needs them, and afterwards it gives back the requests, so that a test can compare
 * what was sent with what was chosen. Where answers for one path overlap, the order of the calls
 * matters, because the one added last is used first.
 */
import { readSheet } from 'read-excel-file/node';
import writeXlsxFile from 'write-excel-file/node';
import { expect, test } from './test';

test('moves vehicles to another user and counts them; a refusal or no answer keeps the choice', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/uploads');
  const from = page.getByLabel('From');
  const [fromUserId] = await from.selectOption({ index: 1 });
  await page.getByRole('button', { name: 'Show Vehicles' }).dblclick();
  const theirs = page.getByLabel('Vehicles of this user').locator('option');
  const chosen = page.getByLabel('Chosen vehicles').locator('option');
  await expect(theirs.first()).toBeVisible();
  const [first, , third] = await theirs.allInnerTexts();
  await theirs.nth(0).click();
  await theirs.nth(2).click();
  await page.getByRole('button', { name: 'Choose' }).click();
  // The expected order is not that of the clicks: the third vehicle stands before the first.
  await expect(chosen).toHaveText([third!, first!]);

  const transfer = page.getByRole('button', { name: 'Transfer' });
  await expect(transfer).toBeDisabled();
  const to = page.getByLabel('To', { exact: true });
  await expect(to.locator('option', { hasText: 'Meera' })).toBeDisabled();
  const [toUserId] = await to.selectOption({ index: 2 });
  const path = '/api/prod/vehicles/shift';
  await server.answer({ path, times: 1, code: 500 });
  await server.answer({ path, times: 1, status: 502, raw: '<html>' });
  // The 502 was added last and comes first, as 'No answer from the server'; the 500 follows as
  // 'Error'. Then neither is left and the transfer works. The question names 2 vehicles all three
  // times, which shows that a failure didn't empty the choice.
  for (const outcome of ['No answer from the server', 'Error', '2 vehicle(s) transfered']) {
    await transfer.click();
    await expect(page.getByText('Do you want to transfer 2 Vehicle(s)')).toBeVisible();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect(page.getByText(outcome, { exact: true })).toBeVisible();
  }
  await expect(chosen).toHaveCount(0);
  await expect(from).toHaveValue('');
  // The first request is one that failed, but it carries the same two users, taken from the values
  // that selectOption returned.
  const [{ body }] = await server.requests('POST', path);
  expect(body).toMatchObject({ fromUserId, toUserId });
});

test('shares vehicles with all chosen users, and takes all chosen ones away again', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/uploads');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const from = page.getByLabel('From');
  const buses = page.getByLabel('Vehicles of this user').locator('option', { hasText: 'City Bus' });
  const open = async (tab: string, button: string) => {
    await press(tab);
    await expect(page.getByRole('button', { name: button, exact: true })).toBeVisible();
  };
  // The number is the user's place in the From list. Plain clicks have to add to the choice and
  // not replace it; the counts at the end of the test would show the difference.
  const chooseBuses = async (user: number) => {
    await from.selectOption({ index: user });
    await press('Show Vehicles');
    await expect(buses).toHaveCount(2);
    for (const bus of await buses.all()) await bus.click();
    await press('Choose');
  };
  const confirm = async (button: string) => {
    await press(button);
    await press('Yes');
    // The form empties itself when the order has gone through. Waiting for that keeps the next
    // step from starting while the request is under way.
    await expect(from).toHaveValue('');
  };

  await open('Share Vehicle', 'Share');
  await chooseBuses(1);
  const others = page.getByLabel('To', { exact: true }).locator('option');
  for (const i of [1, 2]) await others.nth(i).click();
  await confirm('Share');

  await open('UnShare Vehicle', 'UnShare');
  // Finding two buses with both of these users also proves that the sharing before reached them.
  for (const user of [2, 3]) {
    await chooseBuses(user);
    await confirm('UnShare');
  }
  const orders = await server.requests('POST', '/api/prod/vehicles/unshare');
  // Taking away sends one order per user, and each must name both buses, hence 2 and 2.
  const taken = orders.map(({ body }) => (body as { vehicleIds: string[] }).vehicleIds.length);
  expect(taken).toEqual([2, 2]);
});

test('uploads devices from a spreadsheet; its bad rows can be fetched', async ({
  page,
  context,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/uploads');
  await page.getByRole('button', { name: 'Upload Devices' }).click();
  // Browsers block a window that comes long after the press.
  await server.answer({ path: '/api/prod/devices/downloadtemplate', times: 1, never: true });
  // With an answer that never comes, the window can show its text only if the press itself opens
  // it. Both this wait and the one for the file chooser begin before the click, so that the event
  // isn't missed.
  const template = context.waitForEvent('page');
  await page.getByRole('button', { name: 'here', exact: true }).click();
  await expect((await template).getByText('Your file is on its way.')).toBeVisible();

  const upload = async (name: string, buffer: Buffer) => {
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: 'Click here to upload a file' }).click();
    await (await chooser).setFiles({ name, mimeType: '', buffer });
    await expect(page.getByText(`You want to upload ${name}`)).toBeVisible();
    await page.getByRole('button', { name: 'Yes' }).click();
  };
  // The name ends like that of a real spreadsheet, so the refusal must come from the content.
  await upload('notes.xlsx', Buffer.from('no spreadsheet'));
  await expect(page.getByText('This file is no Excel file')).toBeVisible();

  // Writes each cell as text, so the long IMEI and SIM numbers reach the server digit by digit.
  const row = (...texts: string[]) => texts.map((value) => ({ type: String, value }));
  const devices = await writeXlsxFile([
    row('Name', 'IMEI', 'Equipment type', 'Protocol', 'SIM vendor', 'SIM number', 'Mobile number'),
    row('New 1', '861000000000011', 'device', 'gt06', 'airtel', '8991012345', '9811100011'),
    row('New 2', 'not a number', 'device', 'gt06', 'airtel', '8991012346', '9811100012'),
  ]).toBuffer();
  await upload('my devices.xlsx', devices);
  await expect(page.getByText('File is received successfully')).toBeVisible();
  const entry = page.getByRole('row', { name: 'my devices.xlsx' });
  await expect(entry).toBeVisible();
  // The file is worked on after it was received, so the list is refreshed until the counts are
  // there: 2 rows, 1 taken and 1 refused for its IMEI.
  await expect(async () => {
    await page.getByRole('button', { name: 'Refresh' }).click();
    await expect(entry).toContainText(/xlsx\s*2\s*1\s*1/, { timeout: 2000 });
  }).toPass();
  // Listens on the whole context, so it doesn't matter in which window the file with the errors is
  // fetched.
  const refused = context.waitForEvent('response', (file) => file.url().includes('errors.xlsx'));
  await entry.getByRole('button', { name: '1' }).click();
  expect((await refused).status()).toBe(200);

  // The file that never came won't come any more.
  await page.getByRole('button', { name: 'Logout' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect.poll(async () => (await template).isClosed(), { timeout: 5_000 }).toBe(true);
});

test('maps students to a stop; what did not change is not sent', async ({
  page,
  server,
  signIn,
}) => {
  await server.answer({ path: '/api/prod/school', times: 1, code: 500, errorMessages: ['Down'] });
  await signIn('meera');
  await page.goto('/#/app/uploads');
  await page.getByRole('button', { name: 'Share Route' }).click();
  // selectOption wants a whole label or value, so the option is found by a part of its text and
  // then chosen by its value.
  const pick = async (label: string, text: string | RegExp) => {
    const list = page.getByLabel(label);
    const option = list.locator('option', { hasText: text }).first();
    await list.selectOption((await option.getAttribute('value'))!);
  };
  await pick('Select Vehicle', 'School Bus 1');
  await pick('Select Route', 'Route 1');
  const share = page.getByRole('button', { name: 'Share', exact: true });
  await share.click();
  await expect(page.getByText('No change in mapping')).toBeVisible();
  const stop = page.getByLabel('Select Stoppage');
  const [chosen] = await stop.selectOption({ index: 1 });
  // The first request for the schools was set to fail. Fetching them again must not reset the stop
  // that was chosen in the meantime.
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(stop).toHaveValue(chosen!);
  await page.getByLabel('Select School').selectOption({ index: 1 });
  const users = page.getByLabel('Select User(s)');
  await users.click();
  // A press on an option turns it over: one user is added, and the other, mapped before, is taken
  // out. The request below must hold just these two ids; a user that nobody touched would make the
  // lists longer and fail the comparison.
  for (const name of [/^Kabir Dutta/, /^Diya Shetty/]) {
    await page.getByRole('option', { name }).click();
  }
  await page.keyboard.press('Escape');
  await share.click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByText('Stoppage Shared')).toBeVisible();
  const [mapping] = await server.requests('POST', '/api/prod/route/mapping/user');
  expect(mapping!.body).toMatchObject({ mapUserIds: [1016], unmapUserIds: [1002] });
  // All choices begin anew.
  await expect(page.getByLabel('Select Vehicle')).toHaveValue('-1');
  await expect(page.getByLabel('Select Route')).toBeHidden();
});

test('shows what became of uploaded users, and saves it, whichever part comes late or not at all', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/uploads');
  await page.getByRole('button', { name: 'Bulk User Registration' }).click();
  await expect(page.getByText('Nothing was uploaded yet')).toBeVisible();

  const batch = { bulkId: 7, fileName: 'parents.xlsx', uploadDate: null };
  const record = (mobile: string, studentName: string, comment: string) => ({
    userBean: { mobile, applicationData: { studentName, addmissionNumber: '0042' } },
    comment,
  });
  const path = '/iam/prod/user/bulk';
  // Set after the empty list was seen, so the batch can only appear because the view asks again
  // after the upload.
  await server.answer({ path, code: 200, data: [{ ...batch, totalRecords: 3 }] });
  const registered = [record('9810000001', '=1+1', 'Registered')];
  await server.answer({ path: `${path}/7/success`, code: 200, data: registered });
  // Added after the good answer for the same path, so it covers that one once. The first look at
  // the registered users fails, and 'Try again' gets them.
  await server.answer({ path: `${path}/7/success`, times: 1, code: 500 });
  // The second record has no user at all. It must still give a row: an empty cell in the table and
  // null in the saved file.
  const refused = [record('12', 'Gita', 'Ten digits'), { comment: 'Nothing in this row' }];
  await server.answer({ path: `${path}/7/failed`, code: 200, data: refused });
  // The answer to the upload is lost, but the file has arrived.
  await server.answer({ path: `${path}/upload`, status: 504, raw: '<html>' });
  await page.getByLabel('Select Group').selectOption('Parent');
  const file = { name: batch.fileName, mimeType: '', buffer: Buffer.from('') };
  await page.locator('vk-upload input').setInputFiles(file);
  await page.getByRole('button', { name: 'Yes' }).click();
  // The batch has no upload date, which the table shows as dashes.
  await expect(page.getByRole('row', { name: 'parents.xlsx' })).toContainText('----');
  await page.getByRole('button', { name: '3', exact: true }).click();
  const mobiles = page.locator('vk-data-table tbody td:nth-child(2)');
  // The refused users show although the other half failed to load; trying again adds the
  // registered one below them and keeps these.
  await expect(mobiles).toHaveText(['12', '']);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(mobiles).toHaveText(['12', '', '9810000001']);

  const saving = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Excel' }).click();
  const saved = await saving;
  expect(saved.suggestedFilename()).toBe('BULK_USER_UPLOAD.xlsx');
  // Two rows stand above the headers in the saved sheet and are skipped.
  const [, , headers, ...rows] = await readSheet(await saved.path());
  const wanted = ['Sno.', 'mobile', 'addmissionNumber', 'studentName', 'comment'];
  // Columns are looked up by their header, so their order in the file is free.
  const places = wanted.map((header) => headers!.indexOf(header));
  // The numbering starts at 0 and is text, and =1+1 comes back as the name it was, not as a result
  // of 2.
  expect(rows.map((row) => places.map((place) => row[place]))).toEqual([
    ['0', '12', '0042', 'Gita', 'Ten digits'],
    ['1', null, null, null, 'Nothing in this row'],
    ['2', '9810000001', '0042', '=1+1', 'Registered'],
  ]);
});
