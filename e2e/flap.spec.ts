import { expect, test } from './test';

test('a form beside the list works by keyboard alone', async ({ page, signIn }) => {
  await signIn('meera');
  await page.goto('/#/app/vehicles');
  const opener = page.getByRole('button', { name: 'Share the location of School Bus 1' });
  await opener.focus();
  await page.keyboard.press('Enter');
  const form = page.getByRole('complementary');
  await expect(form).toBeFocused();

  const calendar = form.getByRole('button', { name: 'Choose a date' }).first();
  await calendar.focus();
  await page.keyboard.press('Enter');
  await expect(page.locator('.ngb-dp-day:focus')).toBeVisible();
  await page.keyboard.press('Enter');
  await expect(form.getByLabel('From')).not.toHaveValue('');

  await page.keyboard.press('Escape');
  await expect(page.getByRole('grid')).toBeHidden();
  await expect(calendar).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(form).toBeHidden();
  await expect(opener).toBeFocused();
});
