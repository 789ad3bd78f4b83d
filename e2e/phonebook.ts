import type { ApplicationLayoutService } from '../src/app/utils';
import type { Page } from './test';

declare const bench: { layout: ApplicationLayoutService };

/** Opens the phonebook where it belongs, beside a screen. No view of the menu has a button for it. */
export async function openPhonebook(page: Page): Promise<void> {
  await page.goto('/#/workbench/maps');
  await page.waitForFunction(() => 'bench' in window);
  await page.evaluate(() => (location.hash = '#/app/users'));
  await page.getByText('Arjun').first().waitFor();
  await showPhonebook(page);
}

/** In place of whatever the left flap shows. */
export function showPhonebook(page: Page): Promise<void> {
  return page.evaluate(() => bench.layout.openFlap('PhonebookDashboardComponent'));
}
