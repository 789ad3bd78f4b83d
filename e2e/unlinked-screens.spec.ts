import type { StateDataResolverService } from '../src/app/utils/view-state';
import { expect, test } from './test';

declare const bench: { resolver: StateDataResolverService };

test('screens that only a view table of its own leads to: last position, vehicle cards', async ({
  page,
  server,
  signIn,
}) => {
  await signIn('meera');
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
