/*
 * Runs reports the way users do: choose one, fill in its form, submit, then page, draw a graph,
 * replay a trip, print or save. Downloaded files are parsed and held against the cells on the
 * screen. A report has to be opened before its fields are filled, as the fields change with it,
 * and the wait for a download has to begin before the click that causes it. Back, Escape and
 * changes of window size come in between, to see that what the user chose is kept.
 */
import { readFile } from 'node:fs/promises';
import type { Locator } from '@playwright/test';
import Papa from 'papaparse';
import { readSheet } from 'read-excel-file/node';

import type { TripWindowRequest } from '../src/app/entity';
import { type Page, expect, test } from './test';

/**
 * One flat list, row by row, of what is there at that moment. It does not wait, so the table has
 * to be drawn before.
 */
const cells = (page: Page) => page.locator('vk-data-table tbody td').allInnerTexts();

async function openReport(page: Page, name: string): Promise<void> {
  await page.goto('/#/app/reports');
  const tab = page.getByRole('button', { name, exact: true });
  await tab.click();
  // Until then the fields are those of the report before.
  await expect(tab).toHaveAttribute('aria-current');
}

/** A date so many days ago, as people type it. */
function day(ago: number): string {
  // Local date parts without leading zeros; `getMonth` counts from 0, hence the 1 added. 5 March
  // 2024 becomes `2024-3-5`.
  const date = new Date(Date.now() - ago * 86_400_000);
  return `${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()}`;
}

test('a manager looks at trips of a month, and his report stands as he left it', async ({
  page,
  signIn,
  server,
}) => {
  await signIn('meera');
  await openReport(page, 'Day Report');
  await page.getByLabel('Vehicle').selectOption({ index: 3 });
  await page.getByLabel('From').fill(day(29));
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.locator('vk-pager').getByText('2', { exact: true }).click();
  await expect(page.getByText(/^11–20 of/)).toBeVisible();
  const shown = await cells(page);

  // Its file says what it is about, whatever was chosen for the next one since.
  await page.getByLabel('Vehicle').selectOption({ index: 4 });
  // Begun before the click and awaited after it, as a download that nobody waits for yet could be
  // missed. The name must carry School Bus 3, chosen when submitting, not the vehicle chosen
  // since.
  const saved = page.waitForEvent('download');
  await page.getByRole('button', { name: 'CSV' }).click();
  const file = (await saved).suggestedFilename();
  expect(file).toMatch(/^Day Report - School Bus 3 .+ - \w+ \d+, \d+ - \w+ \d+, \d+\.csv$/);

  // Where the table scrolls sideways.
  await page.setViewportSize({ width: 1100, height: 900 });
  await page.getByRole('button', { name: 'Graph' }).nth(1).click();
  await expect(page.locator('vk-speed-time-chart canvas')).toBeVisible();
  await expect(page.getByRole('img', { name: /Highest speed: [1-9].* km/ })).toBeVisible();
  await expect(page.getByLabel('From')).toBeHidden();
  await page.getByRole('button', { name: 'Close the graph' }).click();
  await expect(page.getByRole('button', { name: 'Graph' }).nth(1)).toBeFocused();
  // The focus went back to a button in a table wider than the window. That must not leave the
  // table scrolled sideways, so this column has to be wholly in sight.
  const first = page.getByRole('columnheader', { name: 'Driver Name' });
  await expect(first).toBeInViewport({ ratio: 1 });

  // Some browsers give pressed buttons no focus.
  await page.setViewportSize({ width: 1100, height: 400 });
  const last = page.getByRole('button', { name: 'Graph' }).last();
  await page.getByRole('region').focus();
  await last.scrollIntoViewIfNeeded();
  const place = await last.boundingBox();
  // `dispatchEvent` fires the click without moving the focus, which stays on the region. The way
  // back to this row can then not rely on a focused button, yet its box must come out the same.
  await last.dispatchEvent('click');
  await expect(page.locator('vk-speed-time-chart canvas')).toBeVisible();
  await page.goBack();
  await expect(last).toBeVisible();
  await expect.poll(() => last.boundingBox()).toEqual(place);

  await page.getByRole('button', { name: 'Preview on Map' }).nth(1).click();
  const viewer = page.getByRole('dialog', { name: 'Trip' });
  await viewer.getByRole('button', { name: 'Play' }).click();
  await viewer.getByRole('button', { name: '8x' }).click();
  // The lookahead refuses `Distance: 0 km` but lets `0.4 km` and `12 km` pass, so this waits until
  // the playback has covered some way.
  await expect(viewer.locator('dl')).toContainText(/Distance:\s*(?!0\s)[\d.]+\skm/);
  const [trip] = (await server.requests('POST', '/api/prod/devices')).slice(-1);
  const { startTime, endTime } = trip!.body as TripWindowRequest;
  // The map asks for one trip, not for the month of the report. 12 hours are 43,200,000 ms; a trip
  // from 8:00 to 9:30 takes 5,400,000.
  expect(Number(endTime) - Number(startTime)).toBeLessThan(12 * 3_600_000);
  await page.goBack();
  await expect(viewer).toBeHidden();
  await expect(page).toHaveURL(/reports$/);

  expect(await cells(page)).toEqual(shown);
  // One request in all: paging, the graph, the map and Back work on the rows already loaded.
  expect(await server.requests('POST', '/api/prod/reports')).toHaveLength(1);

  // On paper, which is narrow.
  await page.emulateMedia({ media: 'print' });
  await page.setViewportSize({ width: 794, height: 1123 });
  await expect(page.getByRole('columnheader', { name: 'Distance' })).toBeVisible();
});

test('Back and Escape close what is on top, which costs no press of Back later', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/drivers');
  await page.getByRole('link', { name: 'Reports' }).click();
  await page.getByLabel('Vehicle').selectOption({ index: 3 });
  await page.getByRole('button', { name: 'Submit' }).click();
  const opener = page.getByRole('button', { name: 'Graph' }).first();
  await opener.click();
  const graph = page.locator('vk-speed-time-chart canvas');
  await expect(graph).toBeVisible();
  await page.getByRole('button', { name: 'My Profile' }).click();
  const profile = page.getByRole('dialog', { name: 'My Profile' });
  await expect(profile).toBeVisible();
  // Back takes the upper of two open things alone. Escape then takes the graph and returns the
  // focus, on which the Enter below relies.
  await page.goBack();
  await expect(profile).toBeHidden();
  await expect(graph).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(opener).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(graph).toBeVisible();
  await page.getByRole('link', { name: 'My Vehicles' }).click();
  const follow = page.getByRole('button', { name: /^Follow Staff Bus/ }).first();
  await follow.click();
  const live = page.getByRole('dialog', { name: 'Live tracking' });
  await expect(live).toBeVisible();
  // The address changes without a click in the menu while the dialog is open. That has to close
  // the dialog, and Back and Forward must then move between the two views without a stop for it.
  await page.evaluate(() => (location.hash = '#/app/devices'));
  await expect(live).toBeHidden();
  await page.goBack();
  await expect(follow).toBeVisible();
  await page.goForward();
  await expect(follow).toBeHidden();
  await expect(page).toHaveURL(/devices$/);
  await page.goBack();
  // So soon a click would pass for the second one of a double click.
  await follow.press('Enter');
  await expect(live).toBeVisible();
  await page.reload();
  // The views were visited in the order drivers, reports, vehicles. One Back for each must do,
  // even after a reload with the dialog open, so neither graph, profile nor dialog may leave a
  // stop behind.
  for (const view of ['reports', 'drivers']) {
    await expect(page.getByRole('main')).toBeVisible();
    await page.goBack();
    await expect(page).toHaveURL(new RegExp(`${view}$`));
  }
});

test("the graph's figures stay within a phone's window, also when it is turned", async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  await openReport(page, 'Day Report');
  await page.getByLabel('Vehicle').selectOption({ index: 3 });
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.setViewportSize({ width: 844, height: 390 });
  await page.getByRole('button', { name: 'Graph' }).first().click();
  const chart = page.locator('vk-speed-time-chart canvas');
  const { width } = (await chart.boundingBox())!;
  // Near the right edge the figures have the least room beside the pointer: on a canvas 800 px
  // wide it stands at 760.
  await chart.hover({ position: { x: width - 40, y: 100 } });
  await expect(page.getByText('speedLimit')).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 390, height: 844 });
  const content = page.getByRole('main');
  // The chart may follow the turn with a delay, so its width is polled. After that, 0 below means
  // that main has nothing to scroll sideways.
  await expect.poll(() => chart.boundingBox().then((box) => box!.width)).toBeLessThan(390);
  expect(await content.evaluate((main) => main.scrollWidth - main.clientWidth)).toBe(0);
});

test('a number to call stands whole in its line, on paper too', async ({ page, signIn }) => {
  // The view to print goes once it is printed, which some browsers say at once.
  await page.addInitScript(() => (window.print = () => undefined));
  await signIn('meera');
  await openReport(page, 'Attendance Report');
  await page.getByLabel('Vehicle').selectOption({ index: 2 });
  await page.getByLabel('Route').selectOption({ index: 2 });
  await page.getByRole('button', { name: 'Submit' }).click();
  // A range over the text has one rectangle for each line it takes. A number broken after the
  // hyphen of `+91-` would give 2.
  const lines = (number: Locator) =>
    number.first().evaluate((cell) => {
      const text = document.createRange();
      text.selectNodeContents(cell);
      return text.getClientRects().length;
    });
  await page.getByRole('button', { name: 'Print' }).click();
  const paper = page.frameLocator('iframe[title="Print view"]');
  expect(await lines(paper.getByText(/^\+91-\d{10}$/))).toBe(1);

  // Printed by the browser, the view is as wide and as long as what it holds.
  await page.emulateMedia({ media: 'print' });
  await page.setViewportSize({ width: 718, height: 500 });
  expect(await lines(page.getByText(/^\+91-\d{10}$/))).toBe(1);
  // The window is 500 px high, so the document itself has to grow with the rows instead of
  // scrolling them inside a part of it.
  expect(await page.evaluate(() => document.documentElement.scrollHeight)).toBeGreaterThan(900);
});

test('what a report saves is what it shows, and adds up', async ({ page, signIn }) => {
  await signIn('meera');
  await openReport(page, 'Device Summary Report');
  await page.getByLabel('From').fill(day(700));
  await page.getByRole('button', { name: 'Submit' }).click();
  const save = async (name: string) => {
    const [download] = await Promise.all([
      page.waitForEvent('download'),
      page.getByRole('button', { name }).click(),
    ]);
    return readFile(await download.path());
  };
  const csv = Papa.parse<string[]>((await save('CSV')).toString('utf8').slice(1)).data;
  const shown = await cells(page);
  // Row 0 holds the column headings. Rows 1 to 10 are the first page, laid out flat to match
  // `cells`. The equal lengths further down show that neither file ends before the other.
  expect(csv.slice(1, 11).flat()).toEqual(shown);
  const excel = await readSheet(await save('Excel'));
  expect(excel.slice(1, 11).flat()).toEqual(shown);
  expect(excel).toHaveLength(csv.length);

  await openReport(page, 'Monthly Summary Report');
  await page.getByRole('button', { name: 'Submit' }).click();
  const rows = await readSheet(await save('Excel'));
  const distances = (await cells(page)).filter((text) => text.endsWith(' Km'));
  // The sheet holds the distance, its last column, as a number that can be summed. Written as the
  // table does it, 1234.5 becomes `1,234.50 Km`.
  const figures = rows.slice(1, 11).map((row) => row.at(-1));
  const asShown = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2 });
  expect(figures.map((km) => `${asShown.format(km as number)} Km`)).toEqual(distances);
  // Some vehicles never drove.
  const [, ...lines] = Papa.parse<string[]>((await save('CSV')).toString('utf8')).data;
  // Keeps whatever is no speed other than zero: `0`, an empty cell and `----` stay, `42` goes. The
  // set must then be `----` alone, so neither a 0 nor a gap may show for a vehicle that never
  // drove.
  const speeds = lines.map((line) => line[5]).filter((speed) => !Number(speed));
  expect(new Set(speeds)).toEqual(new Set(['----']));
});

test('a report that is not whole says so, on the screen and in its files', async ({
  page,
  server,
  signIn,
}) => {
  // 25 rows arrive while the total speaks of 70,529, and from that difference the notice has to
  // come.
  const records = Array.from({ length: 25 }, (_, i) => ({ endAddress: `${i}, Lakeside Road` }));
  const data = { records, totalRecords: 70_529 };
  await server.answer({ path: '/api/prod/reports/stopsreport', data });
  await signIn('meera');
  await openReport(page, 'Stop Report');
  await page.getByLabel('Vehicle').selectOption({ index: 3 });
  await page.getByRole('button', { name: 'Submit' }).click();
  const part = 'Only the first 25 of 70,529 rows';
  await expect(page.getByText(part)).toBeVisible();
  await expect(page.getByText('1–10 of the first 25')).toBeVisible();

  const saved = page.waitForEvent('download');
  await page.getByRole('button', { name: 'CSV' }).click();
  const file = await saved;
  // A plain string is looked for as a part of the name. The first line of the file repeats the
  // notice, so it outlasts a renaming.
  expect(file.suggestedFilename()).toMatch(`${part}.csv`);
  expect((await readFile(await file.path(), 'utf8')).split('\n')[0]).toContain(part);
});

test('an IMEI leads to what its device sent last; Back leads to the vehicles again', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  await openReport(page, 'Vehicle Status Report');
  await page.getByLabel('Vehicle Status').selectOption('Idle');
  await page.getByRole('button', { name: 'Submit' }).click();
  // A locator looks anew each time it is used. After the search and after Back it means the first
  // row of that moment, which must hold the same IMEI again.
  const imei = page.locator('vk-data-table tbody tr').first().getByRole('button');
  const text = await imei.innerText();
  const search = page.getByLabel('Search');
  await search.fill(text);
  await page.getByRole('button', { name: 'Submit' }).click();
  // Numbers that can be pressed scroll like the others: held, they would cover the names.
  await page.setViewportSize({ width: 320, height: 800 });
  const name = (await page.getByRole('columnheader', { name: 'User Name' }).boundingBox())!;
  const beside = () => imei.boundingBox().then((box) => box!.x);
  // The IMEI must not start left of where the name ends: with a heading from 0 to 120 px, it
  // starts at 120 or beyond.
  await expect.poll(beside).toBeGreaterThanOrEqual(name.x + name.width);
  await page.setViewportSize({ width: 1400, height: 900 });
  await imei.click();
  await expect(page.getByLabel('IMEI Number').last()).toHaveValue(text);
  await expect(page.getByLabel('Latitude')).toHaveValue(/^28\.\d+$/);
  await page.goBack();
  await expect(imei).toHaveText(text);
  await expect(page.getByLabel('Vehicle Status', { exact: true })).toHaveValue('Idle');
  await expect(search).toHaveValue(text);
});

test('an IMEI and a figure lead to no report that the user may not see', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('farah');
  await openReport(page, 'Vehicle Status Report');
  await page.getByRole('button', { name: 'Submit' }).click();
  const table = page.locator('vk-data-table tbody');
  // Waiting for 15 digits makes sure that rows are there, as an empty table would have no buttons
  // either.
  await expect(table).toContainText(/\d{15}/);
  await expect(table.getByRole('button')).toHaveCount(0);

  const data = ['HOME', 'VEHICLE_STATUS', 'REPORTS'];
  await server.answer({ path: '/iam/prod/group', method: 'GET', data });
  await page.goto('/#/app/dashboard');
  // Going to the dashboard changes only the hash and loads no page. The reload makes the app ask
  // for the roles again.
  await page.reload();
  const cards = page.locator('vk-live-status-cards');
  await expect(cards).toContainText('Running');
  await expect(cards.getByRole('button')).toHaveCount(0);
});

test('a dispatcher finds the tabs of his roles alone, also on a phone', async ({
  page,
  signIn,
}) => {
  await signIn('arjun');
  await page.goto('/#/app/reports');
  // The list has to match entirely, so a tab of any other role would fail it. On a phone a select
  // offers the reports instead, and its hidden options are left out of the comparison.
  await expect(page.locator('vk-role-tabs .nav-link')).toHaveText(['Day Report', 'More..']);
  await page.setViewportSize({ width: 390, height: 844 });
  const choices = page.getByRole('combobox', { name: 'Reports' });
  await expect(choices).toHaveValue('day-report');
  await expect(choices.locator('option:not([hidden])')).toHaveText(['Day Report']);
});
