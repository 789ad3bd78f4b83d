/*
 * Opens an unknown address as a signed-in user and expects it to survive a reload.
 */
import { expect, test } from './test';

test('keeps the address of a signed-in window and shows its view after a reload', async ({
  page,
  signIn,
}) => {
  await signIn('meera');
  await page.goto('/#/app/nowhere');
  await expect(page.getByText('Error 404 - Page not found')).toBeVisible();
  await page.reload();
  await expect(page).toHaveURL(/#\/app\/nowhere$/);
});
