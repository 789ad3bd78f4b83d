/*
 * Checks what a page makes of records that change behind its back, and of answers that come late,
 * refused or not at all. The `colleague` fixture calls the API directly with a token of its own,
 * so a test can change the stored data between two steps on the page. `server` and `page.route`
 * hold, delay or replace answers, which fixes the order in which both sides meet. The results are
 * then read twice where it matters: on the page, and from the server through `colleague`.
 */
import type { GeofenceRecord, GeofenceShape, RouteRecord } from '../src/app/entity';
import { createFence } from './map';
import { openPhonebook } from './phonebook';
import { type Page, expect, test as base } from './test';

/**
 * `T` is the caller's word for what comes back; nothing checks it at run time.
 */
type Call = <T = unknown>(method: string, path: string, body?: unknown) => Promise<T>;

/** What another manager of the same account does meanwhile, on a computer of his own. */
const test = base.extend<{ colleague: Call }>({
  colleague: async ({ baseURL, server, signIn }, use) => {
    // A test that asks for `colleague` is thereby signed in on its page too. The tests without it
    // have to call `signIn` themselves.
    await signIn('meera');
    const token = await server.signIn('meera');
    await use(async <T>(method: string, path: string, body?: unknown) => {
      // Runs in Node and not in the browser, so the handlers of `page.route` never see these
      // calls. Without a `body`, `JSON.stringify` gives undefined and nothing is sent, as a GET
      // requires.
      const answer = await fetch(`${baseURL}/api/prod/${path}`, {
        method,
        headers: { 'auth-token': token, 'content-type': 'application/json' },
        body: JSON.stringify(body),
      });
      const { code, data, errorMessages } = await answer.json();
      // The outcome stands in the `code` of the answer's body. Throwing here ends the test at the
      // step that was refused, instead of at a later check that would be harder to explain.
      if (code !== 200) throw new Error(`${method} ${path}: ${errorMessages}`);
      return data as T;
    });
  },
});

/**
 * The fields that the tests read. Whatever else the server sends stays in the object at run time,
 * and goes back with it when a test spreads the vehicle into a PUT. The spare devices are read
 * with this type too, just for their `deviceId`.
 */
interface Vehicle {
  vehicleId: number;
  deviceId: number;
  vehicleNumber: string;
}

/**
 * Matches a part of the text and ignores case. It waits for the text to appear, but fails if
 * several elements show it.
 */
const told = (page: Page, text: string) => expect(page.getByText(text)).toBeVisible();

/**
 * Takes the first hit of a page of one. Without a hit it returns undefined in spite of the `!`,
 * and the caller fails when it reads a field.
 */
async function vehicleNamed(colleague: Call, name: string): Promise<Vehicle> {
  const path = `vehicles?p=0&ps=1&st=${encodeURIComponent(name)}`;
  const { records } = await colleague<{ records: Vehicle[] }>('GET', path);
  return records[0]!;
}

/** Puts the device of School Bus 1 into another bus, and a spare one in its place. */
async function moveDevice(colleague: Call): Promise<{ moved: number; spare: number }> {
  const [bus, other] = [
    await vehicleNamed(colleague, 'School Bus 1'),
    await vehicleNamed(colleague, 'School Bus 2'),
  ];
  const { records } = await colleague<{ records: Vehicle[] }>('GET', 'devices/unmapped?p=0&ps=1');
  const mappingStartDate = Date.now();
  // The order matters: School Bus 1 must get the spare device first, which frees its old one for
  // School Bus 2. If the buses have devices 1 and 2 and the spare is 9, the calls give 9 to the
  // first and then 1 to the second. `bus` was read before, so it still names device 1.
  for (const [{ vehicleId }, { deviceId }] of [
    [bus, records[0]!],
    [other, bus],
  ]) {
    await colleague('POST', 'vehicles/devices', { vehicleId, deviceId, mappingStartDate });
  }
  // `moved` now drives School Bus 2, and `spare` drives School Bus 1.
  return { moved: bus.deviceId, spare: records[0]!.deviceId };
}

test('a device that drives another vehicle by now is not stopped', async ({
  page,
  colleague,
  server,
}) => {
  await page.goto('/#/app/vehicles');
  await page.getByTitle('Edit School Bus 1', { exact: true }).click();
  const stop = page.getByRole('button', { name: 'Engine OFF' });
  await expect(stop).toBeVisible();
  // The page has already loaded the old device, so its button still belongs to that one when the
  // exchange happens.
  const { moved } = await moveDevice(colleague);
  // With that the page reads the vehicle, and no other device's settings.
  await page.getByLabel('Vehicle Name').fill('Bus 1');
  await page.getByRole('button', { name: 'Update' }).first().click();
  await told(page, 'Vehicle updated successfully');
  await stop.click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await told(page, 'This vehicle has another device now.');
  // The message alone would not prove that the engine was spared; this shows that no command went
  // out to the moved device.
  expect(await server.requests('POST', `/api/prod/devices/${moved}/mobilizer`)).toEqual([]);
});

test('an engine that a colleague has stopped can be started', async ({
  page,
  colleague,
  server,
}) => {
  // Has to come before the page loads, so that the page's timers are set on this clock and
  // `runFor` can move them.
  await page.clock.install();
  await page.goto('/#/app/vehicles');
  await page.getByTitle('Edit School Bus 1', { exact: true }).click();
  const start = page.getByRole('button', { name: 'Engine ON' });
  await expect(start).toBeDisabled();
  const { deviceId } = await vehicleNamed(colleague, 'School Bus 1');
  const command = { engineResume: false, engineStop: true };
  await colleague('POST', `devices/${deviceId}/mobilizer`, { command });
  // Thirty seconds pass at once, in which the page has to ask for the state by itself; nothing on
  // it was clicked.
  await page.clock.runFor(30_000);
  await expect(start).toBeEnabled();

  // A reading from before the command comes after it, and the command is stored a little later.
  const path = `/api/prod/devices/${deviceId}`;
  // A reading in which the engine is still stopped. The state is a JSON text within the record, so
  // it is encoded apart.
  const data = [{ deviceId, immobilizer: JSON.stringify(command) }];
  await server.answer({ method: 'GET', path, data, held: true });
  // The wait starts before the clock moves, or the request could be gone before anybody looks for
  // it.
  const isAsked = page.waitForRequest(`**${path}`);
  await page.clock.runFor(30_000);
  await isAsked;
  // The order is now: the reading was asked for, the engine is started, and then the old reading
  // arrives. If the page believed it, the start button would be enabled again.
  await start.click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(start).toBeDisabled();
  await server.answerNormally();
  // Nothing tells when the page has drawn it, if it does.
  await page.waitForTimeout(1000);
  // With a longer timeout the check would be retried, and a wrong state that a later reading
  // corrects would pass.
  await expect(start).toBeDisabled({ timeout: 1 });

  // The screen is left and opened anew while a command is under way.
  await server.answer({ method: 'POST', path, held: true });
  const stop = page.getByRole('button', { name: 'Engine OFF' });
  await stop.click();
  const isSent = page.waitForRequest(`**${path}/mobilizer`);
  await page.getByRole('button', { name: 'Yes' }).click();
  await isSent;
  await page.goBack();
  await page.getByTitle('Edit School Bus 1', { exact: true }).click();
  // The command is still unanswered, so the reopened screen shows the engine as running.
  await expect(stop).toBeEnabled();
  await server.answerNormally();
  // The answer must reach the screen that is open now, although the command was given on the one
  // that was left.
  await expect(stop).toBeDisabled();
});

test('a list of fences that was read before a switch does not undo it', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  const fence = page.getByLabel('Parking fence of School Bus 1', { exact: true });
  await expect(fence).toBeVisible();
  // Answered as things stand now, but not yet.
  let release = () => {};
  // A promise runs its function at once, so `release` is the real one before any request can come.
  const isReleased = new Promise<void>((resolve) => (release = resolve));
  // Meets the list, with or without a query, but not a single fence such as `/geofences/1`.
  const fences = /\/geofences(\?|$)/;
  await page.route(fences, async (route) => {
    const response = await route.fetch();
    await isReleased;
    // The page may have asked anew instead.
    await route.fulfill({ response }).catch(() => undefined);
  });
  // A refused switch has the list read anew.
  await server.answer({ path: '/api/prod/location/getLast', code: 405, times: 1 });
  // Set up before the click that leads to the request. The first click is refused and starts the
  // reading; the second one succeeds while that reading is still on its way.
  const isRead = page.waitForRequest(fences);
  await fence.click();
  await isRead;
  await fence.click();
  await told(page, 'Vehicle updated successfully');
  // Waiting for the answer begins before it is released, and `finished` then waits for its body,
  // so the page has surely been given the old list.
  const answer = page.waitForResponse(fences);
  release();
  await (await answer).finished();
  // Nothing tells when the page has drawn it, if it does.
  await page.waitForTimeout(1000);
  // The old list has the fence switched off. Had it replaced the newer state, the box would be
  // empty again.
  await expect(fence).toBeChecked();
});

test('a vehicle is followed by the device that it has now', async ({ page, colleague, server }) => {
  await page.goto('/#/app/vehicles');
  const follow = page.getByTitle('Follow School Bus 1 live', { exact: true });
  await expect(follow).toBeVisible();
  // The table was drawn before this, so what it knows of School Bus 1 is the old device.
  const { spare } = await moveDevice(colleague);
  await follow.click();
  // The newest request counts. It is undefined until there is one, which `poll` simply tries
  // again.
  const followed = async () =>
    (await server.requests('POST', '/api/prod/devices/location/monitor')).at(-1)?.body;
  await expect.poll(followed).toMatchObject({ searchParameter: { uniqueId: `${spare}` } });
});

test('what two managers change of one vehicle is both stored', async ({ page, colleague }) => {
  await page.goto('/#/app/vehicles');
  await page.getByTitle('Edit School Bus 1', { exact: true }).click();
  const name = page.getByLabel('Vehicle Name');
  // Makes sure that the form holds the old record before the colleague changes it. Loaded any
  // later, it would have the new number from the start and the test would prove nothing.
  await expect(name).toHaveValue('School Bus 1');
  const bus = await vehicleNamed(colleague, 'School Bus 1');
  // The PUT carries the whole vehicle with one field changed. The page must not answer in kind
  // with its older copy, or the registration number would be lost.
  await colleague('PUT', `vehicles/${bus.vehicleId}`, { ...bus, vehicleNumber: 'VP 07 NEW 1' });
  await name.fill('Bus 1');
  await page.getByRole('button', { name: 'Update' }).first().click();
  await told(page, 'Vehicle updated successfully');
  await expect(page.getByLabel('Registration Number')).toHaveValue('VP 07 NEW 1');
  expect((await vehicleNamed(colleague, 'Bus 1')).vehicleNumber).toBe('VP 07 NEW 1');
});

test('a new vehicle whose device was taken stays as colleagues corrected it, and comes anew if they removed it', async ({
  page,
  colleague,
}) => {
  await page.goto('/#/app/vehicles');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  const form = page.getByRole('complementary');
  const [name, device] = [form.getByLabel('Vehicle Name'), form.getByLabel('Device')];
  const add = form.getByRole('button', { name: 'Add' });
  // Chooses a device, lets the colleague take it, and only then presses Add. `moveDevice` takes
  // the first spare one, and the check of the field's value makes sure that this is the one
  // chosen. The refusal has to empty the field and lock the button until another device is picked.
  const addWithTakenDevice = async () => {
    await device.selectOption({ index: 1 });
    const { spare } = await moveDevice(colleague);
    await expect(device).toHaveValue(`${spare}`);
    await add.click();
    await expect(device).toHaveValue('');
    await expect(add).toBeDisabled();
  };
  await name.fill('Bus 46');
  await form.getByLabel('Vehicle Type').selectOption('Bus');
  await form.getByLabel('Model').selectOption('School Bus');
  await form.getByLabel('Registration Number').fill('VP 07 NEW 1');
  await addWithTakenDevice();
  await told(page, 'This device is mapped to School Bus 1');

  // The vehicle exists although its device was refused: it is stored first and given its device
  // after that.
  const bus = await vehicleNamed(colleague, 'Bus 46');
  const path = `vehicles/${bus.vehicleId}`;
  await colleague('PUT', path, { ...bus, vehicleNumber: 'VP 07 NEW 2' });
  // The second Add must change the stored vehicle and not make another one. The form still says
  // 'VP 07 NEW 1', but that was not typed again, so the colleague's 'VP 07 NEW 2' has to stay; the
  // same `vehicleId` shows that it is one record.
  await name.fill('Bus 47');
  await addWithTakenDevice();
  const { vehicleId, vehicleNumber } = await vehicleNamed(colleague, 'Bus 47');
  expect([vehicleId, vehicleNumber]).toEqual([bus.vehicleId, 'VP 07 NEW 2']);

  // The form still remembers the vehicle that is removed here. Add has to notice that and create a
  // new one, this time with a device that nobody takes.
  await colleague('DELETE', path, {});
  await device.selectOption({ index: 1 });
  await add.click();
  await told(page, 'Vehicle Created');
  expect((await vehicleNamed(colleague, 'Bus 47')).deviceId).toBeTruthy();
});

test('a contact that has gone leaves the groups that it was chosen for', async ({
  page,
  colleague,
}) => {
  await openPhonebook(page);
  const flap = page.getByRole('complementary');
  const press = (name: string) => flap.getByRole('button', { name, exact: true }).click();
  // The contact `goneId` is removed after the choice and right before Save, so the page still
  // believes in it. Escape closes the list of options, which would otherwise lie over the form.
  const saveWith = async (contacts: string[], goneId: number, outcome: string) => {
    await flap.getByLabel('Contacts').click();
    for (const name of contacts) await page.getByRole('option', { name }).click();
    await page.keyboard.press('Escape');
    await colleague('DELETE', `contacts/${goneId}`, {});
    await press('Save');
    await told(page, outcome);
  };
  await press('Groups');
  await press('Add Group');
  await flap.getByLabel('Group Name').fill('Night');
  await flap.getByLabel('Group Description').fill('Whom guards call');
  await saveWith(['Depot gate', 'Tyre service'], 1, 'No such contact');
  // The refused save removes the missing contact from the choice and keeps the rest, so pressing
  // Save once more is enough.
  await expect(flap.locator('.chosen')).toHaveText('Tyre service');
  await press('Save');
  await told(page, 'Group Added');

  await press('Groups');
  await press('Edit Emergencies');
  await page.getByRole('button', { name: 'Close' }).last().click();
  // Its form reads the contacts anew before it sends anything.
  await saveWith(['Tyre service'], 2, 'Group Updated');
  // No refusal came this time: the contact was dropped before the group was sent, and the first
  // Save went through.
  await expect(flap.locator('.chosen')).toHaveText('Breakdown lorry, District Hospital');
});

test('a form that is opened again during its own slow save shows what was saved', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/users');
  const form = page.getByRole('complementary');
  const edit = page.getByRole('button', { name: 'Edit Arjun' });
  const tariff = form.getByLabel('Tariff');
  await edit.click();
  await tariff.fill('77');
  // Holds the save, so that the form can be closed and opened again while the new tariff isn't
  // stored yet.
  await server.answer({ method: 'PUT', path: '/api/prod/users', held: true, times: 1 });
  await form.getByRole('button', { name: 'Update' }).click();
  await form.getByRole('button', { name: 'Close' }).click();
  await edit.click();
  // An empty field would pass the next check too, before the form has loaded at all.
  await expect(tariff).not.toHaveValue('');
  await expect(tariff).not.toHaveValue('77');
  await server.answerNormally();
  await told(page, 'Updated successfully');
  // Nobody touches the reopened form: the finished save itself must bring the new value into it.
  await expect(tariff).toHaveValue('77');
});

test('the last save counts, also when an earlier one of the same value is slow', async ({
  page,
  colleague,
  server,
}) => {
  const form = page.getByRole('complementary');
  const { deviceId } = await vehicleNamed(colleague, 'School Bus 1');
  const alerts = `devices/${deviceId}/alert`;
  let saves = 0;
  // Counts the saves that the server has answered to the page. The colleague's calls run outside
  // the browser and don't add to it.
  page.on('response', (answer) => (saves += answer.request().method() === 'PUT' ? 1 : 0));
  // The same course on two screens that are held at different points: for users it is the PUT
  // itself, for vehicles a GET that comes after the click on Save and before the value is stored.
  for (const { view, open, close, field, save, slow, stored } of [
    {
      view: 'users',
      open: page.getByRole('button', { name: 'Edit Arjun' }),
      close: form.getByRole('button', { name: 'Close' }),
      field: form.getByLabel('Tariff'),
      save: form.getByRole('button', { name: 'Update' }),
      slow: { method: 'PUT', path: '/api/prod/users' },
      stored: async () => (await colleague<{ tariff: number }>('GET', 'users/2')).tariff,
    },
    {
      view: 'vehicles',
      open: page.getByTitle('Edit School Bus 1', { exact: true }),
      close: page.getByRole('link', { name: 'Dashboard' }),
      field: page.getByLabel('Speed (KM/h), limit'),
      save: page.getByRole('button', { name: 'Update' }).last(),
      slow: { method: 'GET', path: '/api/prod/vehicles/' },
      // The limit is read from the alerts of the device, as it isn't a field of the vehicle.
      stored: async () =>
        (await colleague<{ records: { speedLimit: number }[] }>('GET', alerts)).records[0]!
          .speedLimit,
    },
  ]) {
    await page.goto(`/#/app/${view}`);
    await open.click();
    await field.fill('77');
    // The save of 77 is stuck from here on, while 88 is typed and saved in the reopened form. Once
    // both are free, 77 must not be stored after 88.
    await server.answer({ ...slow, held: true, times: 1 });
    await save.click();
    await close.click();
    await open.click();
    await expect(field).not.toHaveValue('');
    await field.fill('88');
    await save.click();
    await server.answerNormally();
    // Both PUTs must be answered before the stored value means anything; after the first one alone
    // it could be 77 or not yet final.
    await expect.poll(() => saves).toBe(2);
    expect(await stored()).toBe(88);
    // The listener outlives the round, so the second screen has to start from zero again.
    saves = 0;
  }
});

test('a new name leaves a picture alone that was changed elsewhere', async ({
  page,
  colleague,
}) => {
  await page.goto('/#/app/vehicles');
  await page.getByRole('button', { name: 'My Profile' }).click();
  const panel = page.getByRole('dialog', { name: 'My Profile' });
  await panel.getByLabel('Name', { exact: true }).fill('Meera K');
  const picture = 'data:image/png;base64,iVBORw0KGgo=';
  // The colleague sets a picture and a first name. The page has changed the name alone, so its
  // 'Meera K' may win over 'Mia', but the picture has to stay.
  const update = { b64ImageData: picture, deleteimageflag: 'false', profile: { firstname: 'Mia' } };
  await colleague('PUT', 'users/profile', update);
  // Once it is saved, it can't be read anew.
  await page.route(/users\/profile$/, async (save) => {
    // Readings carry a query and fail from the moment the save goes out; those before it still
    // work. The page must therefore get by without a fresh profile and still report success.
    await page.route(/users\/profile\?/, (reading) => reading.abort());
    await save.continue();
  });
  await panel.getByRole('button', { name: 'Update', exact: true }).click();
  await told(page, 'User Profile Updated');
  const profile = await colleague('GET', 'users/profile');
  expect(profile).toMatchObject({ imageencoded: picture, profile: { firstname: 'Meera K' } });
});

test('a picture that is chosen during an earlier slow save is stored too', async ({
  page,
  colleague,
  server,
}) => {
  await page.goto('/#/app/vehicles');
  const bar = page.getByRole('navigation', { name: 'Main' });
  const open = () => bar.getByRole('button', { name: 'My Profile' }).click();
  const panel = page.getByRole('dialog', { name: 'My Profile' });
  const update = panel.getByRole('button', { name: 'Update', exact: true });
  await open();
  await panel.getByLabel('Name', { exact: true }).fill('Meera K');
  // A delay instead of `held`: the answer comes by itself after two seconds, enough to close the
  // panel, open it again and choose a file.
  await server.answer({ method: 'PUT', path: '/api/prod/users/profile', delayMs: 2000, times: 1 });
  await update.click();
  await panel.getByRole('button', { name: 'Close' }).click();
  await open();
  const buffer = Buffer.from('iVBORw0KGgo=', 'base64');
  await panel
    .locator('input[type=file]')
    .setInputFiles({ name: 'a.png', mimeType: 'image/png', buffer });
  // The first save ends after the file was chosen. It must not clear that choice, since the next
  // Update is what sends it.
  await told(page, 'User Profile Updated');
  await update.click();
  const stored = () => colleague('GET', 'users/profile');
  // The page has to turn the file's bytes back into the same base64 text, with the type in front.
  const imageencoded = 'data:image/png;base64,iVBORw0KGgo=';
  await expect.poll(stored).toMatchObject({ imageencoded, profile: { firstname: 'Meera K' } });
});

/**
 * One stop of a route as `route/all` lists it. The time belongs to the shift named in `metaData`,
 * so both have to be read together.
 */
interface Stop {
  routeName: string;
  stoppageTime: string;
  metaData: { shift: string };
}
const TIMES = 'route/stoppage/time';

/** The first route on the screen, and what is stored of it. */
async function openTimes(page: Page, colleague: Call) {
  // Reads anew with every call, so the checks see what is stored at that moment; `stops` keeps the
  // state from before the test's changes.
  const stored = async () => (await colleague<Stop[][]>('GET', 'route/all'))[0]!;
  const stops = await stored();
  await page.goto('/#/app/stoppagetime');
  await page.getByLabel('Route Name').selectOption(stops[0]!.routeName);
  const times = page.getByLabel('Stoppage Time');
  // There must be a field for every stop before a test picks one by its position.
  await expect(times).toHaveCount(stops.length);
  return {
    stops,
    times,
    submit: page.getByRole('button', { name: 'Submit' }),
    timesNow: async () => (await stored()).map(({ stoppageTime }) => stoppageTime),
    /** What a colleague stores: other times from the first stop on. */
    store: async (others: string[], shift?: string) => {
      // All stops are sent, but a place without a new time keeps the stored one: `store(['07:01',
      // '07:05'])` changes two stops. The shift stays as well, unless one is given.
      const rows = (await stored()).map(({ stoppageTime, metaData, ...stop }, i) => ({
        ...stop,
        stoppageTime: others[i] ?? stoppageTime,
        metaData: { ...metaData, shift: shift ?? metaData.shift },
      }));
      await colleague('POST', TIMES, rows);
    },
  };
}

test('times that two managers set for one route are both stored, and none moves to another stop', async ({
  page,
  colleague,
  server,
}) => {
  const { stops, times, submit, timesNow, store } = await openTimes(page, colleague);
  // Happens after the page has read the route. Its save must send 07:01 for the first stop without
  // setting the second one back.
  await store([stops[0]!.stoppageTime, '07:02']);
  await times.first().fill('07:01');
  await submit.click();
  await told(page, 'Time updated successfully');
  await expect(times.nth(1)).toHaveValue('07:02');
  expect((await timesNow()).slice(0, 2)).toEqual(['07:01', '07:02']);

  // A time that was refused and taken back is no change.
  const sent = { method: 'POST', path: `/api/prod/${TIMES}`, times: 1 };
  await server.answer({ ...sent, code: 400, errorMessages: ['Not now'] });
  await times.nth(1).fill('07:58');
  await submit.click();
  await told(page, 'Not now');
  await store(['07:01', '07:05']);
  // 07:02 is what the page had before the refused 07:58, so the field counts as untouched and has
  // to take the colleague's 07:05.
  await times.nth(1).fill('07:02');
  await submit.click();
  await expect(times.nth(1)).toHaveValue('07:05');

  // Nobody knows whether it was done. All that was typed stays, and can be taken back.
  const lost = { ...sent, status: 502, raw: '<html>' };
  await server.answer(lost);
  await times.first().fill('07:59');
  await times.last().fill('08:59');
  await submit.click();
  await told(page, 'It is unknown whether this was done.');
  await expect(times.first()).toHaveValue('07:59');
  // Stores 07:59 as if the lost save had arrived in part. Typing 07:01 again then looks like no
  // change against the older reading, but must be sent, because the server may hold 07:59.
  await store(['07:59']);
  await times.first().fill('07:01');
  await submit.click();
  // 08:59 was typed before the lost answer and not again, so it has to go out with this later
  // save.
  await expect.poll(async () => (await timesNow()).at(-1)).toBe('08:59');
  expect((await timesNow())[0]).toBe('07:01');
  // Until then the page reads the route once more.
  await expect(submit).toBeVisible();

  // The colleague removes the first stop, so the others each move up one place.
  const [{ routeName, stoppagePoints }] = await colleague<RouteRecord[]>('GET', 'route/1');
  await colleague('POST', 'route/addroute', {
    routeId: 1,
    routeName,
    stoppagePoints: stoppagePoints!.slice(1),
  });
  await times.first().fill('07:03');
  await times.nth(1).fill('07:04');
  await submit.click();
  await told(page, 'This route has other stops now.');
  // One field fewer: 07:03 goes with the stop it was typed for, and 07:04 follows its own stop
  // from the second place to the first.
  await expect(times).toHaveCount(stops.length - 1);
  // Three calls of `store` and five of the six submits make eight. The last submit sent nothing,
  // as the stops no longer matched.
  expect((await server.requests('POST', `/api/prod/${TIMES}`)).length).toBe(8);
  // What is typed for the others stays with them.
  await expect(times.first()).toHaveValue('07:04');
});

test('the times of one shift never pass for those of another one', async ({ page, colleague }) => {
  const { stops, times, submit, timesNow, store } = await openTimes(page, colleague);
  await page.getByLabel('Evening').check();
  // No evening times are known yet, so the fields go on showing the morning's, with a note that
  // says so.
  await told(page, 'These are the times of "Morning".');
  await page.getByLabel('Morning').check();
  await expect(page.getByText('These are the times of')).toBeHidden();

  // By now the server tells the evening's times.
  await store(['17:01', '17:02'], 'Evening');
  await times.first().fill('07:01');
  await submit.click();
  // The first submit stops as a warning and stores nothing. What was typed stays, and a second
  // submit carries it out.
  await told(page, 'Somebody has saved the times of "Evening" meanwhile.');
  expect((await timesNow())[0]).toBe('17:01');
  await expect(times.first()).toHaveValue('07:01');
  await submit.click();
  await told(page, 'Time updated successfully');
  // The second stop gets the morning's time and not 17:02, which belongs to the evening: the page
  // must not mix the two when it fills in what wasn't typed.
  expect((await timesNow()).slice(0, 2)).toEqual(['07:01', stops[1]!.stoppageTime]);

  // These times can be shown: they are those of the chosen shift.
  await page.getByLabel('Evening').check();
  await expect(times.nth(1)).toHaveValue('17:02');
  await times.nth(1).fill('17:22');
  await store(['17:01', '17:02', '17:03'], 'Evening');
  await submit.click();
  // The first submit brings in the times that the colleague has stored for the same shift, and
  // 17:22 stays as typed.
  await expect(times.first()).toHaveValue('17:01');
  await expect(page.getByText('These are the times of')).toBeHidden();
  await submit.click();
  // 17:01 and 17:03 come from the colleague, 17:22 from the page. From the fourth stop on, nobody
  // has changed anything.
  await expect.poll(timesNow).toEqual(['17:01', '17:22', '17:03', ...stops.slice(3).map((s) => s.stoppageTime)]); // prettier-ignore
});

test('each shift keeps its own times, and what was typed for it', async ({ page, colleague }) => {
  const { stops, times, submit, timesNow, store } = await openTimes(page, colleague);
  const from = page.getByLabel('From');
  const shift = (name: string) => page.getByLabel(name, { exact: true });
  // The morning's times as they were before anything is typed; the checks below compare against
  // them.
  const [morning, other] = [stops.map((stop) => stop.stoppageTime), 'These are the times of'];
  const mornings = await from.inputValue();

  // Many type the times first, and choose their shift then.
  await from.fill('16:30');
  await shift('Evening').check();
  await told(page, `${other} "Morning". Please check each of them for "Evening".`);
  // A value typed before the shift is chosen goes along to that shift, and isn't reset by the
  // choice.
  await expect(from).toHaveValue('16:30');
  await times.first().fill('17:01');
  await shift('Morning').check();
  await expect(times.first()).toHaveValue(morning[0]!);
  await expect(page.getByText(other)).toBeHidden();
  // Puts the morning's own value back, so that no change is left waiting for that shift.
  await from.fill(mornings);

  // A save reads the morning's times, and stores the evening's.
  await store([morning[0]!, '07:02']);
  await shift('Evening').check();
  await submit.click();
  await told(page, 'Time updated successfully');
  await expect(submit).toBeVisible();
  // The second stop has the old morning time and not the colleague's 07:02: the evening is stored
  // as its fields showed it.
  expect(await timesNow()).toEqual(['17:01', ...morning.slice(1)]);
  await expect(page.getByText('may be old')).toBeHidden();

  await shift('Morning').check();
  await expect(times.first()).toHaveValue(morning[0]!);
  await expect(page.getByText('may be old')).toBeHidden();
  await times.last().fill('08:59');
  await submit.click();
  await expect(page.getByText('may be old')).toBeHidden();
  // 07:02 comes from the reading that the evening's save made. Without keeping it for the morning,
  // this save would bring back the older time.
  await expect.poll(timesNow).toEqual([morning[0], '07:02', ...morning.slice(2, -1), '08:59']);
  await expect(submit).toBeVisible();
  await shift('Evening').check();
  await expect(times.first()).toHaveValue('17:01');
});

test('a weight that a scanner types is stored whole', async ({ page, colleague, server }) => {
  // Has to be in place before `openTimes` loads the page.
  await server.answer({ path: '/iam/prod/group', data: ['DOZUDAVODI_STOPPAGE_METADATA'] });
  const { submit } = await openTimes(page, colleague);
  const weight = page.getByLabel('Weight').first();
  // It leaves the field before the page is drawn anew.
  await weight.evaluate((field: HTMLInputElement) => {
    // Setting `value` from a script raises no event, so each one is sent by hand, all in one go
    // without a pause for the page. The last text is '1 25', and '125' must be stored: the space
    // is dropped, but no digit.
    for (const typed of ['1', '1 ', '1 2', '1 25']) {
      field.value = typed;
      field.dispatchEvent(new Event('input', { bubbles: true }));
    }
    field.dispatchEvent(new Event('change', { bubbles: true }));
  });
  await submit.click();
  await told(page, 'Time updated successfully');
  const [[stop]] = await colleague<[[Stop]]>('GET', 'route/all');
  expect(stop.metaData).toMatchObject({ weight: '125' });
});

test('a fence that one manager renames while another one draws it anew becomes both, and its map shows it', async ({
  page,
  colleague,
}) => {
  const path = 'geofences/1';
  // The shape is stored as JSON text. It is parsed here so that it can be compared by its content,
  // and sent back as an object.
  const stored = async () => {
    const { polygon, ...fence } = await colleague<GeofenceRecord>('GET', path);
    return { ...fence, polygon: JSON.parse(polygon as string) as GeofenceShape };
  };
  const first = await stored();
  await page.goto('/#/app/fence');
  await page.getByRole('searchbox').fill(first.name!);
  const edit = page.getByRole('button', { name: `Edit ${first.name}`, exact: true });
  const [name, shape] = [page.getByLabel('Name'), page.getByLabel('Fence', { exact: true })];
  const save = page.getByRole('button', { name: 'Save' });
  await edit.click();
  // Waits for the old circle in the form, so that the colleague's polygon surely comes after the
  // page has read the fence.
  await expect(shape).toHaveValue('circle');

  const polygon = {
    type: 'polygon',
    coordinates: [[[28.41, 77.04], [28.42, 77.04], [28.42, 77.05], [28.41, 77.05]]], // prettier-ignore
  };
  await colleague('PUT', path, { ...first, polygon });
  await name.fill('Yard');
  await save.click();
  await told(page, 'Geofence Updated');
  // The save sends the new name and takes over the other shape, and the form has to show it
  // without being opened again.
  await expect(shape).toHaveValue('polygon');
  expect(await stored()).toMatchObject({ name: 'Yard', polygon });

  await colleague('PUT', path, { ...first, name: 'Yard (north)' });
  await page.reload();
  // The colleague has stored a name that the form itself doesn't accept. It must say so as soon as
  // it loads, before Save is pressed.
  await told(page, 'Please enter valid name.');
});

test('a route that one manager renames keeps the stops and fences that another one draws', async ({
  page,
  colleague,
  server,
}) => {
  const route = async () => (await colleague<RouteRecord[]>('GET', 'route/1'))[0]!;
  const fences = () => colleague<GeofenceRecord[]>('GET', 'route/1/geofence');
  /** As another editor would: the route, then all of its fences. */
  const dropLastStop = async (routeName: string) => {
    const points = (await route()).stoppagePoints!.slice(0, -1);
    // Read before the route is stored with fewer stops. `priorityId` in the shape ties a fence to
    // its stop and is passed on as `stoppageTimeId`.
    const kept = (await fences()).map((fence) => {
      const polygon = JSON.parse(fence.polygon as string) as GeofenceShape;
      return { name: 'Route fence', polygon, routeId: 1, stoppageTimeId: polygon.priorityId };
    });
    await colleague('POST', 'route/addroute', { routeId: 1, routeName, stoppagePoints: points });
    // Drops the fence of the stop that has gone. With four stops left, a fence with 5 is taken
    // out, while one without a number belongs to the route as a whole and stays.
    const geofenceData = kept.filter(({ stoppageTimeId: i }) => !i || i <= points.length);
    await colleague('PUT', 'geofences/batch', { geofenceData });
  };
  const [{ routeName }, { length }] = [await route(), await fences()];
  await page.goto('/#/app/routecreation');
  await page.getByRole('button', { name: `Edit ${routeName}` }).click();
  const [name, stops] = [page.getByLabel('Route Name'), page.getByRole('combobox', { name: /^Stop/ })]; // prettier-ignore
  const circles = page.locator('[data-shape=circle]');
  const press = (button: string) => page.getByRole('button', { name: button, exact: true }).click();
  // One of the fences is the route's own and isn't a circle; the others are the stops' circles.
  await expect(circles).toHaveCount(length - 1);

  await dropLastStop(routeName);
  await name.fill('Night round');
  await createFence(page);
  await press('Save');
  await told(page, 'Route Updated');
  // The colleague's shorter list is taken over along with the new name: one circle for the dropped
  // stop and one fence for the route itself are what is missing from `length`.
  await expect(circles).toHaveCount(length - 2);
  await expect(stops).toHaveCount(length - 2);
  expect(await fences()).toHaveLength(length - 1);
  expect(await route()).toMatchObject({ routeName: 'Night round' });

  // Both have changed the stops.
  await dropLastStop('Day round');
  await press('Remove stop 2');
  await createFence(page);
  await press('Save');
  await told(page, 'Somebody has changed this route meanwhile.');
  // `length` less the two stops that the colleague has dropped. The page's own removal was not
  // stored, since there is no telling how to join two changes of the stops.
  expect(await fences()).toHaveLength(length - 2);

  // Opened again during its own slow save.
  await page.goBack();
  await press('Edit Day round');
  await expect(name).toHaveValue('Day round');
  await press('Remove stop 2');
  await createFence(page);
  await server.answer({ path: '/api/prod/geofences/batch', delayMs: 3000, times: 1 });
  await press('Save');
  await page.goBack();
  await press('Edit Day round');
  // The route began with `length - 1` stops; the colleague dropped two and this page one.
  await expect(stops).toHaveCount(length - 4);
  await told(page, 'Route Updated');
  await expect(circles).toHaveCount(length - 4);

  // A name that was sent without an answer is stored after all, and taken back.
  const { stoppagePoints } = await route();
  // The answer is replaced by an error page and the route stays unchanged, so the colleague's call
  // below can play the command that arrives late.
  const lost = { path: '/api/prod/route/addroute', status: 504, raw: '<html>', times: 1 };
  await server.answer(lost);
  await name.fill('Wrong');
  await createFence(page);
  await press('Save');
  await told(page, 'It is unknown whether this was done.');
  await colleague('POST', 'route/addroute', { routeId: 1, routeName: 'Wrong', stoppagePoints });
  // 'Day round' is the name that the page read at first, but it has to be sent all the same: after
  // a lost answer, 'Wrong' may be what is stored.
  await name.fill('Day round');
  await press('Save');
  await expect.poll(route).toMatchObject({ routeName: 'Day round' });

  // One that was only sent along is nobody's change.
  const unanswered = page.waitForResponse((answer) => answer.status() === 504);
  // Here the name wasn't touched, so 'Day round' merely went along with the lost save. The next
  // save must not defend it against the colleague's 'Late round'.
  await server.answer(lost);
  await press('Save');
  await unanswered;
  await colleague('POST', 'route/addroute', {
    routeId: 1,
    routeName: 'Late round',
    stoppagePoints,
  });
  await press('Save');
  await expect(name).toHaveValue('Late round');
});

test('a stop that one manager removes stays removed, also if another one could not read what he had saved', async ({
  page,
  colleague,
  server,
}) => {
  const route = async () => (await colleague<RouteRecord[]>('GET', 'route/1'))[0]!;
  const { routeName } = await route();
  await page.goto('/#/app/routecreation');
  const press = (button: string) => page.getByRole('button', { name: button, exact: true }).click();
  await press(`Edit ${routeName}`);
  // The route's own fence must be on the map before anything is changed.
  await expect(page.locator('[data-shape=polygon]')).toBeVisible();

  await press('Remove stop 2');
  await createFence(page);
  const failed = page.waitForResponse((answer) => answer.status() === 500);
  await page.route('**/geofences/batch', async (batch) => {
    // Set while the fences are being sent, so that the failure hits the reading after the save and
    // not one before it.
    await server.answer({ path: '/api/prod/route/1', times: 1, status: 500 });
    await batch.continue();
  });
  await press('Save');
  await told(page, 'Route Updated');
  // The colleague asks for the same path next. Without this wait he could use up the single
  // failure instead of the page.
  await failed;
  const { stoppagePoints } = await route();
  // One stop fewer than the page has just stored. The page couldn't read its result, but must
  // still notice that this is not its own work.
  const fewer = stoppagePoints!.slice(0, -1);
  await colleague('POST', 'route/addroute', { routeId: 1, routeName, stoppagePoints: fewer });
  await press('Remove stop 2');
  await createFence(page);
  await press('Save');
  await told(page, 'Somebody has changed this route meanwhile.');
  expect((await route()).stoppagePoints).toHaveLength(fewer.length);
});

test('what one manager draws of a route outlasts a save of another one that was refused, or not read', async ({
  page,
  colleague,
  server,
}) => {
  const route = async () => (await colleague<RouteRecord[]>('GET', 'route/1'))[0]!;
  const shapes = async () =>
    (await colleague<GeofenceRecord[]>('GET', 'route/1/geofence')).map(
      ({ polygon }) => JSON.parse(polygon as string) as GeofenceShape,
    );
  const { routeName, stoppagePoints } = await route();
  await page.goto('/#/app/routecreation');
  const press = (button: string) => page.getByRole('button', { name: button, exact: true }).click();
  const open = async () => {
    await press(`Edit ${routeName}`);
    await expect(page.locator('[data-shape=polygon]')).toBeVisible();
  };
  await open();
  await press('Remove stop 2');
  await createFence(page);
  const fewer = stoppagePoints!.slice(0, -1);
  await page.route(
    '**/route/addroute',
    async (command) => {
      // Stored while the page's save is under way, and the page's own command never reaches the
      // server.
      await colleague('POST', 'route/addroute', { routeId: 1, routeName, stoppagePoints: fewer });
      await command.fulfill({ json: { code: 400, errorMessages: ['Not now'] } });
    },
    { times: 1 },
  );
  await press('Save');
  await told(page, 'Not now');
  // The refused save must not make the page take the colleague's stops for what it started from,
  // or this second try would overwrite them.
  await press('Save');
  await told(page, 'Somebody has changed this route meanwhile.');
  expect((await route()).stoppagePoints).toHaveLength(fewer.length);

  // Gives the route all its stops back, so that the second half begins as the first did.
  await colleague('POST', 'route/addroute', { routeId: 1, routeName, stoppagePoints });
  await page.goBack();
  await open();
  await createFence(page);
  const failed = page.waitForResponse((answer) => answer.status() === 500);
  await page.route(
    '**/geofences/batch',
    async (batch) => {
      await server.answer({ path: '/api/prod/route/1', times: 1, status: 500 });
      await batch.continue();
    },
    { times: 1 },
  );
  await press('Save');
  await told(page, 'Route Updated');
  await failed;
  const geofenceData = (await shapes()).map((polygon) => ({
    name: 'Route fence',
    polygon: polygon.radius ? { ...polygon, radius: '333' } : polygon,
    routeId: 1,
    stoppageTimeId: polygon.priorityId,
  }));
  await colleague('PUT', 'geofences/batch', { geofenceData });
  await page.getByLabel('Route Name').fill('Night round');
  // The wait has to exist before Save is pressed; the stored shapes are compared after the fences
  // were answered.
  const saved = page.waitForResponse('**/geofences/batch');
  await press('Save');
  await saved;
  expect(await route()).toMatchObject({ routeName: 'Night round' });
  // The page knew just its own older shapes, as its reading had failed. Renaming the route must
  // not send those over the colleague's.
  expect((await shapes())[0]).toMatchObject({ radius: '333' });
});

test('students are not put on a stop that has become another one', async ({
  page,
  colleague,
  server,
}) => {
  await page.goto('/#/app/uploads');
  await page.getByRole('button', { name: 'Share Route' }).click();
  const { vehicleId } = await vehicleNamed(colleague, 'School Bus 1');
  const [route] = await colleague<RouteRecord[]>('GET', `vehicles/${vehicleId}/route`);
  await page.getByLabel('Select Vehicle').selectOption(`${vehicleId}`);
  await page.getByLabel('Select Route').selectOption(`${route!.routeId}`);
  await page.getByLabel('Select Stoppage').selectOption({ index: 1 });
  await page.getByLabel('Select School').selectOption({ index: 1 });
  await page.getByLabel('Select User(s)').click();
  // 'Select All' is also a part of 'UnSelect All', so several elements may match; `first` settles
  // on one, where a strict locator would fail.
  await page.getByText('UnSelect All').or(page.getByText('Select All')).first().click();
  await page.keyboard.press('Escape');

  const { routeId, routeName } = route!;
  const [{ stoppagePoints }] = await colleague<RouteRecord[]>('GET', `route/${routeId}`);
  // Without the first stop the others move up, so the place that was chosen on the page now
  // belongs to another stop.
  const others = stoppagePoints!.slice(1);
  await colleague('POST', 'route/addroute', { routeId, routeName, stoppagePoints: others });
  await page.getByRole('button', { name: 'Share', exact: true }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await told(page, 'Nothing was changed.');
  // The refusal has to come before anything is sent; the message alone would not show that.
  expect(await server.requests('POST', '/api/prod/route/mapping/user')).toEqual([]);
});
