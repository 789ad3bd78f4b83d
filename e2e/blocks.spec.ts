/*
 * Tries the app's tables, fields, messages and paging, mostly on a workbench page that a hook
 * opens, signed in, before each test. Tables are found by their position there, so moving one
 * changes what a test looks at, and the expected values rest on the rows which that page shows.
 * Exports go through one helper that presses a button and hands back the file's name, bytes and
 * text; the bytes feed the Excel reader and the text the CSV parser. Within the field tests the
 * steps build on each other, as the field keeps what the step before left in it.
 */
import { readFile } from 'node:fs/promises';
import type { Locator } from '@playwright/test';
import Papa from 'papaparse';
import readXlsxFile from 'read-excel-file/node';

import { expect, test } from './test';

// An init script has to be added before goto to be there when the page starts. It also runs in new
// frames, so the print view gets the empty print function too.
test.beforeEach(async ({ page, signIn }) => {
  // Some browsers print at once, and the print view goes then.
  await page.addInitScript(() => (window.print = () => undefined));
  await signIn('meera');
  await page.goto('/#/workbench');
});

test('exports all 10,000 rows: figures add up, texts stay texts', async ({ page }) => {
  const report = page.locator('vk-data-table').first();
  const headers = 'S No.,Vehicle,Start Point,End Point,Driver,Distance,Top speed (km/h),Map';
  const markup = '<img src=x onerror=alert(1)>';
  // The header is row 0, so this is the ninth record, the one compared below as csv[9] and
  // sheet[9]. Its 29.70 Km is exported as 29.7, without the unit.
  await expect(report.getByRole('row').nth(9)).toContainText('29.70 Km');

  // One character stands ahead of the headers, where a byte order mark goes, and slice(1) takes it
  // off. If the export stopped writing it, the S of 'S No.' would go instead and the header check
  // would fail.
  const csv = Papa.parse<string[]>((await save(report, 'CSV')).text.slice(1)).data;
  expect(csv).toHaveLength(10_001);
  expect(csv[0].join()).toBe(headers);
  expect(csv[9]).toEqual(['9', markup, 'Station', 'Depot', '----', '29.7', '64', '']);
  // Wherever a program may cut it, none of it is a formula.
  expect(csv[3][1]).toBe(" '=1+1;'=2+2 =3+3");

  const [{ data: sheet }] = await readXlsxFile((await save(report, 'Excel')).file);
  expect(sheet).toHaveLength(10_001);
  expect(sheet[0].join()).toBe(headers);
  expect(sheet[9]).toEqual([9, markup, 'Station', 'Depot', '----', 29.7, 64, null]);
  // An Excel cell has a type, so the text keeps its form and its line break. In the CSV the same
  // text got apostrophes before two of its equals signs, and a space in place of the break.
  expect(sheet[3][1]).toBe('=1+1;=2+2\n=3+3');
  const kilometres = sheet.slice(1).map((row) => row[5] as number);
  // Math.max would turn texts into numbers, so this check alone would pass for distances saved as
  // text. The one after it looks at the type.
  expect(Math.max(...kilometres)).toBe(8999);
  expect(kilometres.every((km) => typeof km === 'number')).toBe(true);

  await report.getByRole('button', { name: 'Print' }).click();
  const paper = page.frameLocator('iframe[title="Print view"]');
  await expect(paper.locator('tbody tr')).toHaveCount(10_000);
  // No image means that the markup in the vehicle's name was not taken for HTML; the next line
  // makes sure that the name wasn't simply dropped.
  await expect(paper.locator('img')).toHaveCount(0);
  await expect(paper.getByText(markup).first()).toBeAttached();
});

test('exports and copies card, phone and IMEI numbers as they are shown', async ({ page }) => {
  const swipes = page.locator('vk-data-table').nth(2);
  // The file name has dots where the title inside the sheet has colons, since some systems don't
  // allow colons in file names.
  const name = 'RFID_DATA_LOG_2017-3-4 0.0.0-2017-3-5 9.7.3';
  // These stay texts: as a number, 0004241610 would lose its three leading zeros.
  const numbers = ['0004241610', '356938035643809', 'Near Lakeside'];
  // The address is cut to 13 characters, the length of 'Near Lakeside', so that what follows it
  // doesn't matter.
  const cells = (row: unknown[]) => [row[4], row[5], `${row[6]}`.slice(0, 13)];
  await expect(swipes.getByRole('row').nth(2)).toContainText('Near Lakeside');
  await expect(swipes.getByRole('columnheader', { name: 'UserData' })).toHaveAttribute(
    'colspan',
    '2',
  );

  // Until all addresses are there, it says that some are missing.
  await expect.poll(async () => (await save(swipes, 'CSV')).name).toBe(`${name}.csv`);
  const excel = await save(swipes, 'Excel');
  // The same record stands at index 3 here, after the title and two header rows, at index 2 in the
  // CSV and at index 1 in the copied text. UserData spans two columns, which puts ApplicationData
  // at index 3 of its row.
  const [{ data: sheet }] = await readXlsxFile(excel.file);
  expect(excel.name).toBe(`${name}.xlsx`);
  expect(sheet[0][0]).toBe('RFID_DATA_LOG_2017-3-4 0:0:0-2017-3-5 9:7:3');
  expect([sheet[1][1], sheet[1][3]]).toEqual(['UserData', 'ApplicationData']);
  expect(sheet[3][1]).toBe('+91-9810012345');
  expect(cells(sheet[3])).toEqual(numbers);

  const csv = await save(swipes, 'CSV');
  expect(csv.name).toBe(`${name}.csv`);
  expect(cells(Papa.parse<string[]>(csv.text).data[2])).toEqual(numbers);

  await page.context().grantPermissions(['clipboard-read']);
  await swipes.getByRole('button', { name: 'Copy' }).click();
  await expect(swipes.getByRole('button', { name: 'Copied' })).toBeVisible();
  const copied = await page.evaluate(() => navigator.clipboard.readText());
  expect(cells(copied.split('\n')[1].split('\t'))).toEqual(numbers);
});

test('reads what is typed as a date, a month or a time, or says how to write it', async ({
  page,
}) => {
  // Days come first: 3/12/2026 is the third of December, which is month 11 for Date, and 805
  // becomes 08:05. The dates are built in the test's time zone, so the browser must use the same
  // one. Time has no latest value, so it leaves late out.
  for (const { field: label, typed, shown, value, problem, late } of [
    {
      field: 'To (last instant)',
      typed: '3/12/2026',
      shown: 'Dec 3, 2026',
      value: new Date(2026, 11, 3, 23, 59, 59, 999).toISOString(),
      problem: 'This is no date. Write it like 24/12/2026.',
      late: ['24/12/2099', 'The latest day is'],
    },
    {
      field: 'Month',
      typed: '2/2025',
      shown: 'February 2025',
      value: new Date(2025, 1).toISOString(),
      problem: 'This is no month. Write it like 12/2026.',
      late: ['12/2099', 'The latest month is'],
    },
    {
      field: 'Time of day',
      typed: '805',
      shown: '08:05',
      value: '08:05',
      problem: 'This is no time. Write it like 14:30.',
    },
  ]) {
    const field = page.getByLabel(label, { exact: true });
    // Angular sets this class once the user has changed the field. The locator is looked up anew
    // at each use, so it can be written down before anything is typed.
    const control = page.locator('vk-field', { has: field }).locator('.ng-dirty');
    await field.fill(typed);
    await field.blur();
    await expect(field).toHaveValue(shown);
    await expect(control.locator('+ code')).toHaveText(value);

    if (late) {
      await field.fill(late[0]);
      await field.blur();
      await expect(page.getByText(late[1])).toBeVisible();
      await expect(control).toHaveClass(/ng-invalid/);
    }

    // The problem may not show while somebody is still typing; Enter is what brings it up.
    // Emptying the field then removes both the problem and the stored value.
    await field.fill('tomorrow');
    await expect(page.getByText(problem)).toBeHidden();
    await field.press('Enter');
    await expect(page.getByText(problem)).toBeVisible();
    await expect(control).toHaveClass(/ng-invalid/);

    await field.fill('');
    await expect(page.getByText(problem)).toBeHidden();
    await expect(control).toHaveClass(/ng-valid/);
    await expect(control.locator('+ code')).toBeEmpty();
  }
});

test('a message that comes while another one goes stays', async ({ page }) => {
  // Only in a region that was there before do all screen readers hear of them.
  await expect(page.locator('vk-toast-area[aria-live]')).not.toHaveCSS('display', 'none');
  const messages = page.locator('.toast-message');
  await page.getByRole('button', { name: 'Success', exact: true }).click();
  // Both clicks happen in one go inside the browser, so the new message arrives before the old one
  // is gone. Two clicks from the test would leave time in between and miss the case.
  await messages.getByRole('button', { name: 'Close' }).evaluate((close: HTMLElement) => {
    const buttons = [...document.querySelectorAll('button')];
    buttons.find((button) => button.textContent === 'Info')!.click();
    close.click();
  });
  await expect(messages).toHaveClass(/info/);
  await messages.getByRole('button', { name: 'Close' }).click();
  await expect(messages).toHaveCount(0);
});

test('on a phone a refusal can be read when other messages follow', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  const messages = page.locator('.toast-message');
  for (const name of ['Error', 'Info', 'Success', 'Warning']) {
    await page.getByRole('button', { name, exact: true }).click();
  }
  // Four messages came and three show. The error came first and is closed first below, so it must
  // not be the one that gave way.
  await expect(messages.filter({ visible: true })).toHaveCount(3);
  // What lies under another one can't be pressed.
  for (const kind of ['error', 'warn', 'info', 'success']) {
    await page.locator(`.${kind}`).getByRole('button', { name: 'Close' }).click({ timeout: 5_000 });
  }
  await expect(messages).toHaveCount(0);
});

test('picks a month with the arrow keys', async ({ page, server }) => {
  const now = new Date(2026, 4, 20);
  // Server and page get the same day, and the reload lets the page start with it. Otherwise June
  // 2026 would be disabled or not depending on the day of the run.
  await server.shiftClock(now.getTime() - Date.now());
  await page.clock.setFixedTime(now);
  await page.reload();
  await page.getByRole('button', { name: 'Choose a month' }).press('Enter');
  await expect(page.getByRole('button', { name: 'May 2026' })).toBeFocused();
  await expect(page.getByRole('button', { name: 'June 2026' })).toBeDisabled();
  // The months stand three to a row: up from May is February, and right from there is March.
  for (const key of ['ArrowUp', 'ArrowRight', 'Enter']) await page.keyboard.press(key);
  await expect(page.getByLabel('Month', { exact: true })).toHaveValue('March 2026');
});

test('takes a phone number as people type and paste it', async ({ page }) => {
  const field = page.locator('vk-phone-field').first();
  const value = field.locator('+ code');

  await field.getByRole('textbox').focus();
  // Each line goes on with the number and the cursor that the one before left. In the first, the
  // eleventh digit, 7, finds no room; in the last, a Backspace in the middle leaves nine digits,
  // which is invalid.
  for (const [keys, stored] of [
    ['ControlOrMeta+A Delete 9 8 1 0 0 5 4 3 2 1 7', '+91-9810054321'],
    ['Backspace Backspace 6 5', '+91-9810054365'],
    ['Home ArrowRight Delete 7', '+91-7810054365'],
    ['ArrowRight ArrowRight ArrowRight Delete 9', '+91-7819054365'],
    ['ArrowRight ArrowRight ArrowRight ArrowRight Backspace', '+91-781905365 invalid'],
  ]) {
    for (const key of keys.split(' ')) await page.keyboard.press(key);
    await expect(value).toHaveText(stored);
  }

  // The order matters here too: 09810054321 loses its zero but keeps the +1 of the line before.
  // 0091 is read like +91, and 12025550143 as +1 with ten digits. +44 is not taken as a country,
  // so its twelve digits stay behind +1 and are invalid.
  for (const [pasted, stored] of [
    ['98100 54321', '+91-9810054321'],
    ['+1 (202) 555 0143', '+1-2025550143'],
    ['09810054321', '+1-9810054321'],
    ['0091 98100 54321', '+91-9810054321'],
    ['12025550143', '+1-2025550143'],
    ['+44 20 7946 0958', '+1-442079460958 invalid'],
  ]) {
    await field.getByRole('textbox').evaluate((input, text) => {
      const clipboardData = new DataTransfer();
      clipboardData.setData('text', text);
      // A paste event made by a script inserts nothing by itself, so the value can change only if
      // the field reads clipboardData and acts on it.
      const paste = new Event('paste', { cancelable: true });
      input.dispatchEvent(Object.assign(paste, { clipboardData }));
    }, pasted);
    await expect(value).toHaveText(stored);
  }

  // As the clipboard of a phone's keyboard does it.
  await page.keyboard.press('Control+A');
  // This sends an input event without key presses or a paste event, so the field has to cope with
  // the finished text.
  await page.keyboard.insertText('+91 98100 12345');
  await expect(value).toHaveText('+91-9810012345');
});

test('on a phone a card holds its long words, and a new page begins at its start', async ({
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 844 });
  const card = page.locator('vk-data-table').nth(3).getByRole('row').first();
  const address = await card.getByText('lakshminarayanan').boundingBox();
  const { x, width } = (await card.boundingBox())!;
  expect(address!.x + address!.width).toBeLessThan(x + width);

  await page.goto('/#/app/devices');
  await expect(page.getByRole('heading', { name: 'My Devices' })).toBeVisible();
  const rows = page.locator('tbody tr');
  const firstName = await rows.first().textContent();
  await page.getByRole('button', { name: 'Next page' }).click();
  await expect(rows.first()).not.toHaveText(firstName!);
  await expect(rows.first()).toBeInViewport();

  // The last page disables the button that led there.
  await page.getByRole('button', { name: 'Page 4' }).click();
  await page.getByRole('button', { name: 'Next page' }).press('Enter');
  await expect(page.getByRole('button', { name: 'Next page' })).toBeDisabled();
  await expect(rows.first()).toBeInViewport();
  // The pressed button is disabled now and can't keep the focus. Tab must go on from the start of
  // the rows, not from the place of that button.
  await page.keyboard.press('Tab');
  await expect(rows.first().getByRole('button').first()).toBeFocused();
});

async function save(table: Locator, button: string) {
  // The wait begins before the click, as a quick download could otherwise be over before anybody
  // listens.
  const [download] = await Promise.all([
    table.page().waitForEvent('download'),
    table.getByRole('button', { name: button }).click(),
  ]);
  const file = await readFile(await download.path());
  return { name: download.suggestedFilename(), file, text: file.toString('utf8') };
}
