import type { Page } from '../../e2e/test';

/**
 * Notes each task above 50 ms from now on. What it returns tells the longest one since it was last
 * asked, 0 for none.
 */
export async function watchLongTasks(page: Page): Promise<() => Promise<number>> {
  const seen = await page.evaluateHandle(() => {
    const tasks: number[] = [];
    new PerformanceObserver((list) =>
      tasks.push(...list.getEntries().map(({ duration }) => duration)),
    ).observe({ entryTypes: ['longtask'] });
    return tasks;
  });
  return () => seen.evaluate((tasks) => Math.max(0, ...tasks.splice(0)));
}
