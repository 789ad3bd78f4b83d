/*
 * Prints the size of the scripts and styles that the sign-in page fetches, each compressed by
 * itself. The listener is there before the page opens, so the first files count too; passing the
 * target fails nothing.
 */
import { gzipSync } from 'node:zlib';

import { test } from '../../e2e/test';

test('what the sign-in page loads before it is at rest', async ({ page }) => {
  // What comes when the page is idle belongs to the screens behind the sign-in.
  await page.addInitScript(() => (window.requestIdleCallback = () => 0));
  const files: Promise<Buffer>[] = [];
  page.on('response', (response) => {
    if (/\.(js|css)$/.test(response.url())) files.push(response.body());
  });
  await page.goto('/');
  await page.locator('vk-login').waitFor();
  await page.waitForLoadState('networkidle');
  const bytes = (await Promise.all(files)).reduce((sum, file) => sum + gzipSync(file).length, 0);
  console.log(
    `Sign-in page, scripts and styles: ${(bytes / 1000).toFixed(0)} kB gzip (target 180)`,
  );
});
