/*
 * Measures the map on the workbench page, which puts its parts into a global that the tests drive
 * from inside the page. One test times 500 markers from the call to the painted map and then looks
 * for long tasks while panning; the other times single steps of a moving marker. Results are
 * printed beside their targets, and missing one fails nothing.
 */
import { type Page, test } from '../../e2e/test';
import type { MapMarkerDTO } from '../../src/app/entity';
import type { MapsPlatform } from '../../src/platform/maps';
import { watchLongTasks } from './long-tasks';

/** What the workbench page for maps offers. */
interface Bench {
  shown: { set(map: 'live' | 'fleet'): void };
  mapManager: { addMarkers(markers: MapMarkerDTO[]): void; clearMarkers(): void };
  fleet(count: number): MapMarkerDTO[];
  maps(): MapsPlatform;
  current: { marker: { setPosition(position: unknown, course: number): void } };
}
/**
 * Exists only in the page, so it can be used only in functions passed to evaluate or
 * waitForFunction.
 */
declare const bench: Bench;

const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1];

const report = (name: string, value: number, target: number) =>
  console.log(`${name}: ${value.toFixed(3)} ms (target ${target})`);

/**
 * The global has to be there before a map is chosen, and the map has to be idle before anything is
 * measured.
 */
async function open(page: Page, map: 'live' | 'fleet'): Promise<void> {
  await page.goto('/#/workbench/maps');
  await page.waitForFunction(() => 'bench' in window);
  await page.evaluate((name) => bench.shown.set(name), map);
  await page.locator('[data-state=idle]').waitFor();
}

test.beforeEach(({ signIn }) => signIn('meera'));

test('500 vehicles on the fleet map', async ({ page }) => {
  await open(page, 'fleet');
  const shownMs = await page.evaluate(async () => {
    // The frame callback runs before painting; the timeout set in it fires after, so this resolves
    // once the frame is done.
    const painted = () =>
      new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve, 0)));
    const fleet = bench.fleet(500);
    const runs: number[] = [];
    for (let i = 0; i < 7; i++) {
      bench.mapManager.clearMarkers();
      // Lets the work of clearing settle, so that it doesn't count towards the next run.
      await new Promise((resolve) => setTimeout(resolve, 500));
      const start = performance.now();
      bench.mapManager.addMarkers(fleet);
      while (!document.querySelector('.map-cluster')) await painted();
      runs.push(performance.now() - start);
    }
    return runs;
  });
  report('From the list to the painted map', median(shownMs), 100);

  // So far in that all of them stand alone.
  for (let i = 0; i < 3; i++) {
    await page.getByRole('button', { name: 'Zoom in' }).click();
    await page.locator('[data-state=idle]').waitFor();
  }
  // Begins after zooming, whose tasks would otherwise be counted as panning.
  const longest = await watchLongTasks(page);
  await page.mouse.move(900, 300);
  await page.mouse.down();
  await page.mouse.move(300, 600, { steps: 80 });
  await page.mouse.up();
  await page.waitForTimeout(500);
  report('Longest task over 50 ms while panning, 0 for none', await longest(), 0);
});

test('a gliding vehicle', async ({ page }) => {
  await open(page, 'live');
  const stepMs = await page.evaluate(() => {
    const { marker } = bench.current;
    const { LatLng } = bench.maps();
    return Array.from({ length: 9 }, () => {
      const start = performance.now();
      // A single step is too short for the clock, so 2000 are timed together and averaged. Each
      // position differs from the last by about 1 cm, some 22 m in all.
      for (let i = 0; i < 2000; i++) marker.setPosition(new LatLng(28.42 + i * 1e-7, 77.04), 40);
      return (performance.now() - start) / 2000;
    });
  });
  report('One step of a glide', median(stepMs), 0.1);
});
