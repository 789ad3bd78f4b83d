/*
 * Tests screens that are reached in unusual ways: views that only an extended view table names,
 * and the phonebook in the flap at the side. The first test adds its views to the table on its way
 * to the browser and opens them through the `bench` object of the page. The second goes through
 * contacts and groups in one session, where each step builds on what the step before has saved.
 */
import type { StateDataResolverService } from '../src/app/utils/view-state';
import { openPhonebook, showPhonebook } from './phonebook';
import { expect, test } from './test';

/**
 * Exists only in the page, so it may be used only inside functions that the browser runs.
 */
declare const bench: { resolver: StateDataResolverService };

test('screens that only a view table of its own leads to: last position, vehicle cards', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  // The real table is fetched and extended, so the views it already has stay available.
  await page.route('**/stub/config/routes.json', async (route) => {
    const answer = await route.fetch();
    const table = await answer.json();
    for (const widget of ['VehicleTrackerComponent', 'DashboardVehicleListComponent']) {
      const layout = { width: 12, children: [{ width: 12, widget }] };
      table.data.push({ key: widget, hideMap: true, layout });
    }
    await route.fulfill({ json: table });
  });
  await page.goto('/#/workbench/maps');
  await page.waitForFunction(() => 'bench' in window);
  // The function runs in the browser and cannot see variables of the test, so view and data travel
  // as one array argument. That array mixes types, hence the cast.
  const show = (view: string, data: unknown) =>
    page.evaluate(([view, data]) => bench.resolver.gotoState(view as string, data), [view, data]);

  await show('VehicleTrackerComponent', { vehicleId: 121 });
  await expect(page.getByText(/Current Status : (Moving|Idle)/)).toBeVisible();
  await expect(page.getByText(/Last seen near : .*Varelipur/)).toBeVisible();
  await expect(page.getByRole('img', { name: 'Last known position' })).toBeInViewport();

  await show('DashboardVehicleListComponent', null);
  await expect(page.getByRole('article')).toHaveCount(10);
  await expect(page.getByRole('article').first()).toContainText('School Bus 1');

  await server.answer({ path: '/api/prod/location/getLast', code: 405 });
  await show('VehicleTrackerComponent', { vehicleId: 121 });
  await expect(page.getByRole('heading', { name: 'No Data' })).toBeVisible();
});

test('the phonebook in the left flap: a new contact joins a group and is removed', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
  await openPhonebook(page);
  const flap = page.getByRole('complementary');
  // Looks only inside the flap and for the exact name, so a button elsewhere on the page cannot be
  // pressed by mistake.
  const press = (name: string) => flap.getByRole('button', { name, exact: true }).click();

  await press('Add Contact');
  await flap.getByLabel('Name').fill('Night desk');
  await flap.getByLabel('Country code').selectOption('+1');
  await flap.getByLabel('Phone Number').fill('2025550123');
  await press('Add Contact');
  await expect(flap.getByRole('link', { name: '+1-2025550123' })).toBeVisible();

  await press('Groups');
  // Saved without its members, it would lose them.
  const group = { contactGroupId: 1, groupName: 'Emergencies', groupDescription: 'First' };
  // This group comes without members, and only once. The form must show "No Data" instead of
  // letting it be saved; opened again, it gets the full group.
  await server.answer({ path: '/api/prod/contactgroups/1', times: 1, data: [group] });
  await press('Edit Emergencies');
  await expect(flap.getByText('No Data')).toBeVisible();
  await showPhonebook(page);
  await press('Groups');
  await press('Edit Emergencies');
  await flap.getByLabel('Contacts').click();
  // Looked for in the whole page, as the list of options need not be drawn inside the flap.
  await page.getByRole('option', { name: 'Night desk' }).click();
  await page.keyboard.press('Escape');
  await press('Save');
  await expect(page.getByText('Group Updated')).toBeVisible();
  await press('Back');
  await press('Groups');
  await expect(flap.getByRole('listitem').filter({ hasText: 'Emergencies' })).toContainText('3');

  await press('Remove Emergencies');
  await page.getByRole('button', { name: 'Yes Delete' }).click();
  await expect(flap.getByRole('button', { name: 'Edit Emergencies' })).toBeHidden();

  // The news comes also to whoever has gone on meanwhile.
  await press('Contacts');
  await press('Remove Night desk');
  // Half a second leaves time to change to the drivers before the answer to the removal arrives.
  await server.answer({ method: 'DELETE', path: '/api/prod/contacts', delayMs: 500 });
  await page.getByRole('button', { name: 'Yes Delete' }).click();
  await page.evaluate(() => (location.hash = '#/app/drivers'));
  await expect(page.getByRole('heading', { name: 'My Drivers' })).toBeVisible();
  await expect(page.getByText('Contact removed')).toBeVisible();
});
