/*
 * Measures how long the page is blocked when a customer is very large. The service is first told
 * to answer with thousands of made-up records; then the test signs in, walks through four views
 * and prints the longest task of each step. It only reports and sets no limit, and each view has
 * to be prepared before its measured step.
 */
import { test } from '../../e2e/test';
import { watchLongTasks } from './long-tasks';

/**
 * Builds a list from its index, which keeps the ids below unique; they start at 1.
 */
const many = <T>(count: number, one: (i: number) => T) =>
  Array.from({ length: count }, (_, i) => one(i));

test('3,000 clients, 5,000 vehicles, 500 routes, 20,000 students', async ({
  page,
  server,
  signIn,
}) => {
  const client = { totalDevice: 2, activeDevice: 1, tariff: 5, bill: 5 };
  const earning = many(3000, (i) => ({ ...client, client: { firstName: `Client ${i}` } }));
  const vehicles = many(5000, (i) => ({
    vehicleId: i + 1,
    deviceId: i + 1,
    vehicleDisplayName: `Bus ${i}`,
    vehicleNumber: `HR 26 ${i}`,
  }));
  const stop = { name: 'Gate', latitude: 28.4, longitude: 77, priority: 1, stoppageId: 1 };
  const routes = many(500, (i) => ({
    routeId: i + 1,
    routeName: `Road ${i}`,
    stoppagePoints: [stop],
  }));
  const stops = many(20, (i) => ({ address: `Stop ${i}`, stoppageTime: '07:00', time: 0 }));
  const students = many(20_000, (i) => ({
    userId: i + 1,
    studentName: `Student ${i}`,
    studentClass: `${i % 12}`,
  }));
  const answers: Record<string, unknown> = {
    billingsummary: { expense: {}, earning },
    vehicles: { records: vehicles },
    'vehicles/status': { start: 5000 },
    'vehicles/1/route': routes,
    route: { records: routes },
    'route/stoppage': {
      records: routes.map((route) => ({ ...route, stoppageTimeModelList: stops })),
    },
    'route/1/1/users': [],
    'school/1/users': students,
  };
  // The newest one that fits counts: the longer paths come last.
  for (const [path, data] of Object.entries(answers)) {
    // One after the other, as the order in which the answers arrive decides which one wins.
    await server.answer({ path: `/api/prod/${path}`, data });
  }
  await signIn('meera');
  await page.goto('/#/app/student');
  await page.getByRole('heading', { name: 'Students' }).waitFor();
  const longest = await watchLongTasks(page);
  const measure = async (name: string, act: () => Promise<unknown>) => {
    // Asking empties the list of tasks, so what came before this step, such as opening the view,
    // isn't counted.
    await longest();
    await act();
    // By the page's own clock: a long task is told of after it.
    await page.evaluate(() => new Promise((resolve) => setTimeout(resolve, 1500)));
    console.log(`${name}: the page waits ${await longest()} ms at most (0: less than 50)`);
  };
  // Changes only the hash, so the document stays loaded. A full load would take the observer and
  // its list of tasks with it.
  const open = (view: string) => page.evaluate((key) => (location.hash = `#/app/${key}`), view);
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  await measure('Home with 3,000 clients', () => open('dashboard'));
  await measure('A report on one of 5,000 vehicles', () => open('reports'));

  await open('routedashboard');
  const lines = page.getByLabel('Route', { exact: true });
  // The click puts the focus into the list, where Control+a then selects all 500 routes. None of
  // this is measured, only the press on Submit.
  await lines.getByRole('option').first().click();
  await lines.press('Control+a');
  await page.getByLabel('Shift').selectOption('Morning');
  await measure('The board of 500 routes', () => press('Submit'));

  await open('uploads');
  await press('Share Route');
  for (const label of ['Select Vehicle', 'Select Route', 'Select Stoppage', 'Select School']) {
    // Indexes count from 0, so this takes the second option of each list.
    await page.getByLabel(label).selectOption({ index: 1 });
  }
  await page.getByLabel('Select User(s)').click();
  await measure('All of 20,000 students', () => press('Select All'));
});
