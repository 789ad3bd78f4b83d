/*
 * Times two screens as a user meets them, a report table and a map replay, and prints the figures
 * to the console. Both tests start signed in, open a report, let the `server` fixture answer with
 * made-up data and measure with the page's own clock. No duration is checked, so a slow page shows
 * in the printed line alone. The expectations only make sure that the page has reached the state
 * that the next step needs.
 */
import type { StopReportRow, TripPoint } from '../../src/app/entity';
import { type Page, expect, test } from '../../e2e/test';

/**
 * Sorts the given array itself, not a copy. Nine values give the one at index 4; of an even count
 * it is the upper of the two in the middle.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1];

const stops = (count: number): StopReportRow[] =>
  Array.from({ length: count }, (_, i) => ({
    endAddress: `${i}, Lakeside Road, Varelipur 122104`,
    trip_end_lat: 28.42,
    trip_end_long: 77.04,
    trip_end_time: Date.now() - i * 60_000,
    stop_duration: '00:12:30',
  }));

async function openReport(page: Page, name: string): Promise<void> {
  await page.goto('/#/app/reports');
  const tab = page.getByRole('button', { name, exact: true });
  await tab.click();
  // Until then "Vehicle" is that of the report before.
  await expect(tab).toHaveAttribute('aria-current');
  await page.getByLabel('Vehicle').selectOption({ index: 3 });
}

/** Counts the frames that the page draws in a second, and the longest time between two. */
const frames = (page: Page, ms: number) =>
  page.evaluate(async (duration) => {
    // The promise hands its `resolve` to `requestAnimationFrame` as the callback, so the awaited
    // value is the time stamp of the frame.
    const start = await new Promise(requestAnimationFrame);
    const times = [start];
    while (times.at(-1)! < start + duration) {
      times.push(await new Promise(requestAnimationFrame));
    }
    // `slice(1)` shifts the list by one, so `times[i]` is the frame before: 0, 16, 50 give gaps of
    // 16 and 34.
    const gaps = times.slice(1).map((time, i) => time - times[i]);
    gaps.sort((a, b) => a - b);
    return { median: gaps[gaps.length >> 1], longest: gaps.at(-1)! };
  }, ms);

test.beforeEach(({ signIn }) => signIn('meera'));

test('a report of 10,000 rows beside one of 100', async ({ page, server }) => {
  await page.addInitScript(() => {
    const { parse } = JSON;
    // Each call overwrites `reading`, so afterwards it tells of the latest text that was parsed.
    // As an init script it is in place before the page's own scripts run.
    JSON.parse = (...text) => {
      const start = performance.now();
      const value = parse(...text);
      const end = performance.now();
      Object.assign(window, { reading: { ms: end - start, end } });
      return value;
    };
  });
  await openReport(page, 'Stop Report');
  const reading: number[] = [];
  const times: Record<number, number[]> = { 100: [], 10_000: [] };
  for (let run = 0; run < 9; run++) {
    // Taking the sizes in turn spreads the warming up of the page over both, instead of charging
    // it to one.
    for (const rows of [100, 10_000]) {
      const path = '/api/prod/reports/stopsreport';
      await server.answer({ path, times: 1, data: { records: stops(rows) } });
      const { readMs, drawnMs } = await page.evaluate(async () => {
        const table = (part = '') => document.querySelector(`vk-data-table ${part}`);
        const drawn = new Promise<number>((resolve) => {
          // Both can happen within one frame: the old table leaves, the new one is drawn.
          let isGone = !table();
          const look = new MutationObserver(() => {
            isGone ||= !table();
            if (!isGone || !table('td')) return;
            look.disconnect();
            resolve(performance.now());
          });
          // Observing has to start before the click, or a quick change of tables could pass
          // unseen.
          look.observe(document.body, { childList: true, subtree: true });
        });
        document.querySelector<HTMLElement>('button[type=submit]')!.click();
        const drawnAt = await drawn;
        const { ms, end } = (window as unknown as { reading: { ms: number; end: number } }).reading;
        // Drawing is counted from the end of reading the answer, so neither the request nor the
        // parsing is part of it.
        return { readMs: ms, drawnMs: drawnAt - end };
      });
      times[rows].push(drawnMs);
      if (rows > 100) reading.push(readMs);
      await expect(page.getByText(`of ${rows.toLocaleString('en-US')}`)).toBeVisible();
    }
  }
  const [small, large] = [median(times[100]), median(times[10_000])];
  console.log(
    `First page of a report: 10,000 rows take ${large.toFixed(0)} ms, 100 rows ` +
      `${small.toFixed(0)} ms, after ${median(reading).toFixed(0)} ms in which their answer is read`,
  );

  for (const name of ['CSV', 'Excel']) {
    const start = Date.now();
    // Waiting starts before the click, as a download that comes at once would otherwise be missed.
    const saved = page.waitForEvent('download');
    await page.getByRole('button', { name }).click();
    // A block longer than the 200 ms still counts in full: the loop ends only with the frame that
    // follows it.
    const { longest } = await frames(page, 200);
    await saved;
    const seconds = ((Date.now() - start) / 1000).toFixed(1);
    console.log(
      `${name} of 10,000 rows: ${seconds} s, the page waits ${longest.toFixed(0)} ms at most`,
    );
  }
});

test('a trip of 10,000 points, replayed at 8x', async ({ page, server }) => {
  // One point each 5 seconds makes a trip of almost 14 hours, with speeds that swing between 5 and
  // 35.
  const data: TripPoint[] = Array.from({ length: 10_000 }, (_, i) => ({
    latitude: 28.4 + 0.04 * Math.sin(i / 900),
    longitude: 77 + i * 1e-5,
    speed: 20 + 15 * Math.sin(i / 40),
    time: Date.now() + i * 5000,
    dist: 0.01,
  }));
  await openReport(page, 'Day Report');
  await page.getByRole('button', { name: 'Submit' }).click();
  await server.answer({ path: '/api/prod/devices', method: 'POST', data: { data, speed: 60 } });
  await page.getByRole('button', { name: 'Preview on Map' }).first().click();
  await page.getByRole('button', { name: 'Play' }).click();
  await page.getByRole('button', { name: '8x' }).click();
  const { median: usual, longest } = await frames(page, 10_000);
  console.log(
    `Replay at 8x of 10,000 points: a frame each ${usual.toFixed(1)} ms, ${longest.toFixed(0)} ms at most`,
  );
});
