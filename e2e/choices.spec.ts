/*
 * Drives the choice fields of the workbench page in a real browser: a long searchable list, a
 * grouped list of many and a plain list box. Each test starts signed in on that page, because the
 * hook runs first. The tests act through keyboard and mouse, then compare two views of the same
 * field: the options now open, read by `choices`, and the value it holds, read by `held`.
 */
import { AxeBuilder } from '@axe-core/playwright';

import { type Page, expect, test } from './test';

test.beforeEach(async ({ page, signIn }) => {
  await signIn('meera');
  await page.goto('/#/workbench');
});

const choices = (page: Page) => page.getByRole('listbox', { name: 'Choices' }).getByRole('option');
/**
 * The control and its `code` element are siblings somewhere inside one `vk-field`, so the field is
 * found by the label it contains and the value is read from there.
 */
const held = (page: Page, field: string) =>
  page.locator('vk-field', { has: page.getByLabel(field, { exact: true }) }).locator('code');

test('finds one of 10,000 choices by a part of its name, by keyboard alone', async ({ page }) => {
  const route = page.getByLabel('One of 10,000 routes');
  await route.focus();
  await page.keyboard.type('HILL</b> 99');
  // Typed in capitals and found in mixed case. The tags must appear as text: a name inserted as
  // HTML would lose them here.
  await expect(choices(page).first()).toHaveText('<b>Hill</b> 99');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(held(page, 'One of 10,000 routes')).toHaveText('989');
  await expect(choices(page)).toHaveCount(0);
});

test('who types further down a list sees which choice Enter takes', async ({ page }) => {
  for (const field of ['One of 10,000 routes', 'Students']) {
    await page.getByLabel(field).click();
    // The wheel scrolls whatever lies under the mouse, so the pointer has to be over the list
    // first.
    await choices(page).first().hover();
    await page.mouse.wheel(0, 900);
    // Proves that the list did scroll; otherwise the marked choice would be in view without any
    // effort.
    await expect(choices(page).first()).not.toBeInViewport();
    await page.keyboard.type('a');
    await expect(page.locator('.ng-option-marked')).toBeInViewport();
    await page.keyboard.press('Escape');
  }
});

test('picks some of many: by group, all, none, and with all that assistive tools need', async ({
  page,
}) => {
  const students = page.getByLabel('Students');
  await students.click();
  await students.fill('7 b');
  // 15 students and the heading of their class, which is an option too.
  await expect(choices(page)).toHaveCount(16);
  const axe = new AxeBuilder({ page }).include('section.fields').include('.ng-dropdown-panel');
  // Runs while the panel is open, since a closed list has no options to examine.
  expect((await axe.analyze()).violations).toEqual([]);

  for (const name of ['7 B', 'Imran Khan - 7 B - 1011', 'Asha Rao - 7 B - 1003']) {
    await choices(page).getByText(name, { exact: true }).click();
  }
  // Held in the order of the clicks, Imran (11) before Asha (3). The click on the heading leaves
  // no other student of the class held.
  await expect(held(page, 'Students')).toHaveText('11,3');
  // Without `exact` the name would also match "UnSelect All", and a locator with two hits fails.
  const all = page.getByRole('button', { name: 'Select All', exact: true });
  const none = page.getByRole('button', { name: 'UnSelect All' });
  await all.click();
  // With a filter set, the button takes just what matches, now in the order of the list: 3, 7, 11
  // and so on up to 59.
  await expect(held(page, 'Students')).toHaveText(/^3,7,11,.*,59$/);
  await students.fill('');
  await all.click();
  await expect(held(page, 'Students')).toHaveText(/^0,1,2,.*,59$/);
  await students.fill('7 b');
  await none.click();
  // Taking away under the filter spares the rest: 3 and 59 are gone, 2, 4 and 58 stay.
  await expect(held(page, 'Students')).toHaveText(/^0,1,2,4,.*,58$/);
  await students.fill('');
  await none.click();
  await expect(held(page, 'Students')).toBeEmpty();
});

test('who picks several by name types one after the other', async ({ page }) => {
  const students = page.getByLabel('Students');
  await students.click();
  for (const name of ['Asha', 'Imran']) {
    // Typed without another click on the field, so a pick must leave the focus in it and the
    // search text empty.
    await page.keyboard.type(name);
    // Two of a class stand below each other once the list is filtered.
    await expect(choices(page).nth(2)).toContainText(name);
    await choices(page).getByText(name).first().click();
  }
  await expect(held(page, 'Students')).toHaveText('0,8');
  // The picks share the field with the input, which must keep room to type.
  expect((await students.boundingBox())!.width).toBeGreaterThan(60);
  await students.click();
  await page.keyboard.type('Ravi');
  await expect(students).toHaveValue('Ravi');
});

test('a list box keeps what was picked before, in the order of the list', async ({ page }) => {
  const lines = page.getByLabel('Some of a few').getByRole('option');
  for (const line of [3, 0, 2, 3]) await lines.nth(line).click();
  await expect(held(page, 'Some of a few')).toHaveText('0,2');
  // The range starts at the line clicked last, 3, although that click took it out: 3 to 6 join 0
  // and 2.
  await lines.nth(6).click({ modifiers: ['Shift'] });
  await expect(held(page, 'Some of a few')).toHaveText('0,2,3,4,5,6');
});
