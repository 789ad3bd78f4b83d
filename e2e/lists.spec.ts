/*
 * Runs one scenario for three lists: search, edit the entry found, save, and go back before the
 * server has the change. The list must show the old name first and the new one once the writing is
 * let through, with the search text still in place.
 */
import { expect, test } from './test';

for (const { list, wanted, label, buttons } of [
  { list: 'vehicles', wanted: 'School Bus 3', label: 'Vehicle Name', buttons: ['Update'] },
  { list: 'fence', wanted: 'District Hospital', label: 'Name', buttons: ['Save'] },
  {
    list: 'routecreation',
    wanted: 'Route 3 Old Town',
    label: 'Route Name',
    buttons: ['Create Fence', 'Save'],
  },
]) {
  test(`back in ${list}: the search stands, and a change shows when it is confirmed`, async ({
    page,
    signIn,
  }) => {
    const button = (name: string) => page.getByRole('button', { name, exact: true }).first();
    await signIn('meera');
    await page.goto(`/#/app/${list}`);
    const search = page.getByRole('searchbox');
    await search.fill(wanted);
    await search.press('Enter');
    await button(`Edit ${wanted}`).click();
    await page.getByLabel(label, { exact: true }).fill(`${wanted} B`);

    let goOn = () => undefined as void;
    const isBack = new Promise<void>((resolve) => (goOn = resolve));
    await page.route('**/api/**', async (route) => {
      // Reads pass at once and writes wait for `goOn`, so the list can load its old state while
      // the change is under way.
      if (route.request().method() !== 'GET') await isBack;
      await route.continue();
    });
    for (const name of buttons) await button(name).click();
    await page.goBack();
    await expect(button(`Edit ${wanted}`)).toBeVisible();
    goOn();
    await expect(button(`Edit ${wanted} B`)).toBeVisible();
    await expect(search).toHaveValue(wanted);
  });
}
