/*
 * Checks that the app holds up when the browser itself interferes: a translator that replaces text
 * nodes, and printing. For the first, a function is added as an init script, so it runs before the
 * app's code and goes on watching while the test changes dates, pages and vehicles. The second
 * switches between screen and print media, since the controls can be pressed only on the screen.
 */
import { expect, test } from './test';

/** What a translator does to a page, and goes on doing: new elements take the place of its texts. */
function translate(): void {
  // Having font in this list ends the game: the observer also sees the elements put in here, and
  // without it their texts would be wrapped again without end.
  const left = 'head, script, style, textarea, svg, font, [translate="no"]';
  const translateIn = (root: Node) => {
    // The texts are collected before any is replaced, because replacing the current node would
    // lose the walker its place. The root is added by hand, since nextNode leaves it out and a
    // changed text is itself the root.
    const texts = [root];
    const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
    while (walker.nextNode()) texts.push(walker.currentNode);
    for (const text of texts) {
      if (!(text instanceof Text) || !text.data.trim() || text.parentElement?.closest(left)) {
        continue;
      }
      const element = document.createElement('font');
      element.textContent = text.data;
      text.replaceWith(element);
    }
  };
  new MutationObserver((changes) => {
    for (const { target, addedNodes } of changes) [target, ...addedNodes].forEach(translateIn);
  }).observe(document, { childList: true, characterData: true, subtree: true });
}

test('a page that the browser translates goes on showing what is so', async ({
  page,
  context,
  signIn,
}) => {
  await context.addInitScript(translate);
  await signIn('meera');
  await page.goto('/#/app/reports');
  await expect(page.locator('font').getByText('Submit')).toBeVisible();
  await page.getByLabel('Vehicle').selectOption({ index: 3 });

  await page.getByRole('button', { name: 'Choose a date' }).first().click();
  await page.getByLabel('Select month').selectOption({ label: 'Nov' });
  const days = page.locator('.ngb-dp-day:not(.hidden)');
  await expect(days.nth(9)).toHaveAttribute('aria-label', /November/);
  // The translator leaves attributes alone, so aria-label tells which day is really meant and the
  // visible number is compared with it.
  for (const day of await days.all()) {
    const date = new Date((await day.getAttribute('aria-label'))!);
    await expect(day).toHaveText(`${date.getDate()}`);
  }
  await days.getByText('20', { exact: true }).click();

  await page.getByRole('button', { name: 'Submit' }).click();
  const starts = page.getByRole('row').locator('td:nth-child(4)');
  await expect(starts).toHaveCount(10);
  const firstPage = await starts.allInnerTexts();
  await page.getByRole('button', { name: 'Page 2' }).click();
  await expect(page.getByText(/^11–20 of/)).toBeVisible();
  for (const start of await starts.allInnerTexts()) expect(firstPage).not.toContain(start);

  await page.getByRole('link', { name: 'My Vehicles' }).click();
  await page.locator('li.moving').first().getByTitle(/live$/).click();
  const speed = page.getByRole('dialog').locator('.speed dd');
  const before = await speed.innerText();
  // If the app went on writing to a text node that the translator took out, the old speed would
  // stay on the screen.
  await expect(speed).not.toHaveText(before);
  await page.getByRole('button', { name: 'Back' }).click();

  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByLabel('Vehicle Type').selectOption('Bus');
  await page.getByLabel('Model').selectOption({ label: 'School Bus' });
});

test('paper has every vehicle and no button, and the one that is followed once', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  const tiles = page.locator('vk-vehicle-tile');
  await expect(tiles).toHaveCount(45);
  await page.emulateMedia({ media: 'print' });
  await expect(page.getByRole('region', { name: 'Map' })).toBeHidden();
  await expect(page.getByRole('button', { name: /^(Follow|Edit|Search|Logout)/ })).toHaveCount(0);
  await expect(tiles.last()).toContainText('Old Tempo');

  await page.emulateMedia({ media: 'screen' });
  await page.getByRole('button', { name: 'My Profile' }).click();
  await page.emulateMedia({ media: 'print' });
  await expect(page.getByLabel('Email')).toBeVisible();
  await page.emulateMedia({ media: 'screen' });
  await page.keyboard.press('Escape');
  await page
    .getByTitle(/^Follow .* live$/)
    .first()
    .click();
  await expect(page.getByRole('button', { name: 'Trip' })).toBeVisible();
  // Latin-1 gives one character per byte, so the raw PDF can be searched. The word boundary keeps
  // /Type /Pages, the page tree, out of the count.
  const paper = (await page.pdf()).toString('latin1');
  expect(paper.match(/\/Type \/Page\b/g)).toHaveLength(1);
});
