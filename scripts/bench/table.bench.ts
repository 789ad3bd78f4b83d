/*
 * Times the table alone on the workbench page, from the call of `showRows` until the next frame is
 * over, and prints how many times longer 10,000 rows take than 100.
 */
import { expect, test } from '../../e2e/test';

test('a report of 10,000 rows beside one of 100', async ({ page, signIn }) => {
  await signIn('meera');
  await page.goto('/#/workbench');
  const report = page.locator('vk-data-table').first();
  await report.waitFor();
  const times: Record<number, number[]> = { 100: [], 10_000: [] };
  for (let run = 0; run < 9; run++) {
    for (const rows of [100, 10_000]) {
      const ms = await page.evaluate(async (count) => {
        const start = performance.now();
        (window as unknown as { showRows(count: number): void }).showRows(count);
        // The frame callback runs before the page is painted and the timeout set in it afterwards,
        // so layout and painting are normally included.
        await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
        return performance.now() - start;
      }, rows);
      times[rows].push(ms);
      await expect(report).toContainText(`of ${rows.toLocaleString('en-US')}`);
    }
  }
  // Index 4 is the median of the nine sorted runs.
  const [small, large] = [times[100], times[10_000]].map((all) => all.sort((a, b) => a - b)[4]);
  console.log(`First page of a report: 10,000 rows take ${(large / small).toFixed(2)} x 100 rows`);
});
