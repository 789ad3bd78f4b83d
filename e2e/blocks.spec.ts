import { inflateRawSync } from 'node:zlib';
import { readFile } from 'node:fs/promises';
import Papa from 'papaparse';

import { expect, test } from './test';

test.beforeEach(async ({ page, signIn }) => {
  await signIn('meera');
  await page.goto('/#/workbench');
});

test('exports all 10,000 rows, and what looks like a formula or markup as text', async ({
  page,
}) => {
  const report = page.locator('vk-data-table').first();
  const save = async (name: string) => {
    const [download] = await Promise.all([
      page.waitForEvent('download'),
      report.getByRole('button', { name }).click(),
    ]);
    return readFile(await download.path());
  };

  const csv = Papa.parse<string[]>((await save('CSV')).toString('utf8').slice(1)).data;
  expect(csv).toHaveLength(10_001);
  expect(csv[0]).toEqual([
    'S No.',
    'Vehicle',
    'Start Point',
    'End Point',
    'Driver',
    'Distance',
    'Top speed (km/h)',
    'Map',
  ]);
  expect(csv[9]).toEqual([
    '9',
    '<img src=x onerror=alert(1)>',
    'Station',
    'Depot',
    '----',
    '29.7 km',
    '64',
    '',
  ]);
  expect(csv[3][1]).toBe("'=1+1");

  const sheet = unzip(await save('Excel'), 'xl/worksheets/sheet1.xml');
  expect(sheet.match(/<row /g)).toHaveLength(10_001);
  expect(sheet).not.toContain('<f>');
  expect(sheet, 'numbers can be added up').toContain('<c r="G10"><v>64</v></c>');

  await report.getByRole('button', { name: 'Print' }).click();
  const paper = page.frameLocator('iframe[title="Print view"]');
  await expect(paper.locator('tbody tr')).toHaveCount(10_000);
  await expect(paper.locator('img')).toHaveCount(0);
  await expect(paper.getByText('<img src=x onerror=alert(1)>').first()).toBeAttached();
});

test('takes a typed, a picked and an emptied date', async ({ page }) => {
  const field = page.getByLabel('To (last instant)');
  const value = page.locator('vk-date-field', { has: field }).locator('+ code');

  await field.fill('3 dec 2026');
  await field.blur();
  await expect(field).toHaveValue('Dec 3, 2026');
  expect(new Date((await value.textContent())!).getTime()).toBe(
    new Date(2026, 11, 3, 23, 59, 59, 999).getTime(),
  );
  await field.fill('31 feb 2026');
  await expect(field).toHaveClass(/form-control/);
  await expect(page.locator('vk-date-field', { has: field })).toHaveClass(/ng-invalid/);
  await field.fill('');
  await field.blur();
  await expect(value).toBeEmpty();
  await expect(page.locator('vk-date-field', { has: field })).toHaveClass(/ng-valid/);
});

test('takes a phone number as people type and paste it', async ({ page }) => {
  const field = page.locator('vk-phone-field').first();
  const value = field.locator('+ code');

  await field.getByRole('textbox').focus();
  for (const [keys, stored] of [
    ['Control+A Delete 9 8 1 0 0 5 4 3 2 1 7', '+91-9810054321'],
    ['Backspace Backspace 6 5', '+91-9810054365'],
    ['Home ArrowRight Delete 7', '+91-7810054365'],
    ['ArrowRight ArrowRight ArrowRight Delete 9', '+91-7819054365'],
    ['ArrowRight ArrowRight ArrowRight ArrowRight Backspace', '+91-781905365 invalid'],
  ]) {
    for (const key of keys.split(' ')) await page.keyboard.press(key);
    await expect(value).toHaveText(stored);
  }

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
      input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }));
    }, pasted);
    await expect(value).toHaveText(stored);
  }
});

test('a list searches on its page, and its dialog waits until a removed row is gone', async ({
  page,
}) => {
  const list = page.locator('vk-sample-list');
  await list.getByPlaceholder('Search').fill('Imran');
  await list.getByPlaceholder('Search').press('Enter');
  await expect(list.locator('tbody tr').nth(1)).toContainText('Imran 6');

  await list.getByRole('button', { name: 'Remove' }).first().click();
  const dialog = page.getByRole('dialog', { name: 'Are you sure ?' });
  await dialog.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByText('Driver removed')).toBeVisible();
  await expect(dialog).toBeHidden();
  await expect(list.locator('tbody tr').nth(2)).toContainText('Anil 4');
});

/** One file of a zip archive, found by its place in the directory at the end. */
function unzip(zip: Buffer, name: string): string {
  for (let at = zip.indexOf('PK\x01\x02'); at >= 0; at = zip.indexOf('PK\x01\x02', at + 4)) {
    const nameLength = zip.readUInt16LE(at + 28);
    if (zip.toString('utf8', at + 46, at + 46 + nameLength) !== name) continue;
    const start = zip.readUInt32LE(at + 42);
    const data = start + 30 + zip.readUInt16LE(start + 26) + zip.readUInt16LE(start + 28);
    return inflateRawSync(zip.subarray(data, data + zip.readUInt32LE(at + 20))).toString('utf8');
  }
  throw new Error(`No ${name} in the archive`);
}
