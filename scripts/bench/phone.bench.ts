/*
 * Measures how the application feels on slow devices: how long loading the sign-in page blocks,
 * the longest task around signing in, and how soon a tap is painted. A script put in before the
 * page loads collects long tasks and clicks in a global, which the tests read after a pause. Times
 * are printed and fail nothing.
 */
import { type Page, test } from '../../e2e/test';

interface Seen {
  tasks: number[];
  taps: number[];
}

/** Notes each task above 50 ms, and each tap with the time until its next paint. */
const watch = () => {
  // The function is sent to the page as text, so it can't use anything declared outside it.
  const seen: Seen = { tasks: [], taps: [] };
  Object.assign(window, { seen });
  new PerformanceObserver((list) =>
    seen.tasks.push(...list.getEntries().map(({ duration }) => duration)),
  ).observe({ type: 'longtask', buffered: true });
  // One tap gives several events, and only its click is kept. Those under 16 ms aren't reported,
  // so a quick tap later reads as 0.
  new PerformanceObserver((list) =>
    seen.taps.push(
      ...list
        .getEntries()
        .filter(({ name }) => name === 'click')
        .map(({ duration }) => duration),
    ),
  ).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);
};
const seenOf = (page: Page) =>
  page.evaluate(() => {
    const { seen } = window as unknown as { seen: Seen };
    // Taps are removed once read, so each reading covers just the latest ones, while tasks stay
    // and cover the whole time since loading.
    return { task: Math.max(0, ...seen.tasks), tap: Math.max(0, ...seen.taps.splice(0)) };
  });

async function slowDown(page: Page, rate: number): Promise<void> {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate });
}

test('the sign-in page on a phone four times slower', async ({ browser, baseURL }) => {
  const blockedMs: number[] = [];
  for (let run = 0; run < 9; run++) {
    // Each in a browser that has kept nothing of the page.
    const page = await browser.newPage({ baseURL, viewport: { width: 390, height: 780 } });
    await page.addInitScript(watch);
    // Slowed down before the page is opened, so that loading it is slow as well.
    await slowDown(page, 4);
    await page.goto('/');
    await page.waitForTimeout(4000);
    const tasks = await page.evaluate(() => (window as unknown as { seen: Seen }).seen.tasks);
    // Only the part of each task above 50 ms counts as blocking: tasks of 80 and 120 ms give 30 +
    // 70 = 100.
    blockedMs.push(tasks.reduce((sum, ms) => sum + ms - 50, 0));
    await page.close();
  }
  // The fifth of nine sorted values is the median.
  const [median] = blockedMs.sort((a, b) => a - b).slice(4);
  console.log(
    `Sign-in page: blocked for ${median.toFixed(0)} ms before it is at rest (target 200)`,
  );
});

test('the longest task after signing in, on a laptop', async ({ page }) => {
  await page.addInitScript(watch);
  await page.goto('/');
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByLabel('User ID').fill('9810012345');
  await page.getByLabel('Password').fill('fleet-demo');
  await page.keyboard.press('Enter');
  await page.waitForURL('**/#/app/**');
  await page.waitForTimeout(5000);
  const { task } = await seenOf(page);
  console.log(`Longest task around signing in: ${task.toFixed(0)} ms (0: none over 50)`);
});

test('taps on a phone four times slower', async ({ page, signIn }) => {
  await signIn('meera');
  await page.setViewportSize({ width: 390, height: 780 });
  await page.addInitScript(watch);
  await page.goto('/#/app/vehicles');
  await page.waitForSelector('vk-vehicle-tile');
  await page.waitForTimeout(2000);
  // Only now, after the list has loaded and come to rest, so that just the taps are slow.
  await slowDown(page, 4);

  const live = page.getByTitle(/^Follow .* live$/).first();
  // The order matters, as each tap needs the view that the one before it left behind.
  const taps = {
    'Follow a vehicle': () => live.click(),
    Back: () => page.getByRole('button', { name: 'Back' }).first().click(),
    'Open the menu': () => page.getByRole('button', { name: 'Toggle navigation' }).click(),
    Reports: () => page.getByRole('link', { name: 'Reports' }).click(),
    'Open the menu again': () => page.getByRole('button', { name: 'Toggle navigation' }).click(),
    'My Vehicles': () => page.getByRole('link', { name: 'My Vehicles' }).click(),
  };
  for (const [name, tap] of Object.entries(taps)) {
    await tap();
    // The browser tells of a tap only after its paint, so the reading has to wait.
    await page.waitForTimeout(1500);
    console.log(`${name}: painted after ${(await seenOf(page)).tap} ms (target 100)`);
  }
});
