/*
 * Measures the live side of the application in a real browser: refreshing a list of 100 vehicles,
 * showing a position that has just arrived, and memory while a vehicle is followed. The first two
 * take their times inside the page, by its own clock, and print medians; the third reads the
 * browser's counters over the devtools protocol. All of them start signed in, and the last two
 * share the step that opens a moving vehicle.
 */
import { type Page, test } from '../../e2e/test';
import type { PaginationResponse, VehicleRecord } from '../../src/app/entity';

/** Minutes of following a vehicle: `MINUTES=10 npm run bench` for a long look. */
const MINUTES = Number(process.env['MINUTES'] ?? 1);

/**
 * Sorts the given array itself. Of 7 values it takes index 3; of an even number, the upper of the
 * middle two.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1];

test.beforeEach(({ signIn }) => signIn('meera'));

/**
 * Needs at least one vehicle that is moving at the time, or the click waits until it times out.
 */
async function followMoving(page: Page): Promise<void> {
  await page.goto('/#/app/vehicles');
  await page
    .locator('li.moving')
    .getByTitle(/^Follow .* live$/)
    .first()
    .click();
}

test('100 vehicles on the home screen', async ({ page, server }) => {
  await page.goto('/#/app/vehicles');
  await page.waitForSelector('vk-vehicle-tile');
  // Real records have to be fetched before the rule below replaces this very answer. They are
  // repeated until there are 100, with new ids from 5000 on so that no two rows share one.
  const { records } = await page.evaluate(async () => {
    const headers = { 'auth-token': localStorage.getItem('auth-token')! };
    const answer = await fetch('/api/prod/vehicles?p=0&ps=100&st=', { headers });
    return (await answer.json()).data as PaginationResponse<VehicleRecord>;
  });
  await server.answer({
    path: '/api/prod/vehicles',
    // Long enough for a frame without the old rows.
    delayMs: 100,
    data: {
      page: 0,
      totalRecords: 100,
      records: Array.from({ length: 100 }, (_, index) => ({
        ...records[index % records.length],
        vehicleId: 5000 + index,
      })),
    },
  });

  // All in the page: a look from outside would take longer than what it measures.
  const runs = await page.evaluate(async () => {
    const markers = '.map [data-at], .map .map-cluster';
    const count = (selector: string) => document.querySelectorAll(selector).length;
    const nextFrame = () => new Promise(requestAnimationFrame);
    const refresh = async () => {
      // Starts with 0, so that the maximum is 0 when there was no long task.
      const tasks = [0];
      const observer = new PerformanceObserver((list) =>
        tasks.push(...list.getEntries().map(({ duration }) => duration)),
      );
      observer.observe({ type: 'longtask' });
      // Otherwise the search below would find the request of an earlier round.
      performance.clearResourceTimings();
      // Marks what is on the map now, so that a marker without the mark must have been drawn after
      // the refresh.
      document.querySelectorAll(markers).forEach((marker) => marker.setAttribute('data-old', ''));
      document.querySelector<HTMLElement>('app-vehicle-list button:has(.fa-refresh)')!.click();

      // The old rows have to go first, or they would be taken for the new ones.
      while (count('vk-vehicle-tile')) await nextFrame();
      while (!count('vk-vehicle-tile')) await nextFrame();
      const [listAt, rows] = [performance.now(), count('vk-vehicle-tile')];
      while (!count(`:is(${markers}):not([data-old])`)) await nextFrame();
      const mapAt = performance.now();
      // Leaves time for long tasks that follow the drawing, and for the observer to be told of
      // them.
      await new Promise((resolve) => setTimeout(resolve, 700));
      observer.disconnect();

      const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      // Counts from the end of the answer, on the same clock as performance.now(), so the delay of
      // 100 ms isn't part of the result.
      const { responseEnd } = requests.find(({ name }) => name.includes('/vehicles?'))!;
      return {
        rows,
        listMs: listAt - responseEnd,
        mapMs: mapAt - responseEnd,
        longestMs: Math.max(...tasks),
      };
    };
    const all = [];
    for (let run = 0; run < 9; run++) all.push(await refresh());
    // The first two of nine rounds warm up, which leaves seven for the median.
    return all.slice(2);
  });
  const [listMs, mapMs, longestMs] = (['listMs', 'mapMs', 'longestMs'] as const).map((name) =>
    median(runs.map((run) => run[name])).toFixed(0),
  );
  // The fewest rows that any round showed in its first frame: less than 100 means the list came in
  // parts.
  const firstRows = Math.min(...runs.map(({ rows }) => rows));
  console.log(
    `100 vehicles after their answer: ${firstRows} rows at once after ${listMs} ms, markers after ` +
      `${mapMs} ms; longest task ${longestMs} ms (0: none over 50)`,
  );
});

test('a live position on its way to the screen', async ({ page }) => {
  // Has to run before the page's own scripts, so that the application opens its connection with
  // the replaced class.
  await page.addInitScript(() => {
    const moves: [moveMs: number, frameMs: number][] = [];
    let arrived = 0;
    Object.assign(window, {
      moves,
      WebSocket: class extends WebSocket {
        constructor(...args: ConstructorParameters<typeof WebSocket>) {
          super(...args);
          // Added in the constructor, so it runs before any listener the application adds to the
          // socket, and the time is taken before the message is handled.
          this.addEventListener('message', () => (arrived = performance.now()));
        }
      },
    });
    new MutationObserver(() => {
      // Without an open dialog nothing is followed yet. The arrival stays noted until a marker
      // moves with one open.
      if (!arrived || !document.querySelector('dialog')) return;
      const since = arrived;
      // Only the first move after a message counts; the later steps of the same glide find 0 here
      // and are ignored.
      arrived = 0;
      const moveMs = performance.now() - since;
      requestAnimationFrame(() => moves.push([moveMs, performance.now() - since]));
    }).observe(document, { subtree: true, attributeFilter: ['data-at'] });
  });
  await followMoving(page);
  // Gives false, and so keeps waiting, until there are six moves, then the moves themselves.
  const moves = await page.waitForFunction(() => {
    const { moves } = window as unknown as { moves: [number, number][] };
    return moves.length >= 6 && moves;
  });
  const [moveMs, frameMs] = [0, 1].map(async (part) =>
    median(((await moves.jsonValue()) as [number, number][]).map((move) => move[part])).toFixed(1),
  );
  console.log(
    `Live position: the vehicle moves ${await moveMs} ms after the message, in the frame ` +
      `${await frameMs} ms after it (target: the next frame, 17)`,
  );
});

test('memory while a vehicle is followed', async ({ page, context }) => {
  // Grows with the time of following, plus a minute for loading and measuring.
  test.setTimeout((MINUTES + 1) * 60_000);
  const devtools = await context.newCDPSession(page);
  await devtools.send('Performance.enable');
  const measure = async () => {
    // Garbage is collected first, so that the numbers show what is still held and not what merely
    // waits to be freed.
    for (let i = 0; i < 3; i++) await devtools.send('HeapProfiler.collectGarbage');
    const { metrics } = await devtools.send('Performance.getMetrics');
    const value = (name: string) => metrics.find((metric) => metric.name === name)!.value;
    return `${(value('JSHeapUsedSize') / 1e6).toFixed(1)} MB, ${value('Nodes')} nodes`;
  };
  await followMoving(page);
  // 15 of every 60 seconds are the first quarter, and the 45 below the rest: for 10 minutes, 150 s
  // and then 450 s.
  await page.waitForTimeout(MINUTES * 15_000);
  const early = await measure();
  await page.waitForTimeout(MINUTES * 45_000);
  console.log(
    `Following for ${MINUTES} min: ${early} after a quarter, ${await measure()} at the end`,
  );
});
