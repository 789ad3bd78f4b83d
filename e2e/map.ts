import type { Locator, Page } from '@playwright/test';

import { pagePoint } from '../src/platform/maps/testing';

/** Where a place lies on the page, once the map is at rest: `page.mouse.click(x, y)`. */
export async function pointOf(
  page: Page,
  place: { lat: number; lng: number },
  map: Locator = page.getByRole('region', { name: 'Map' }),
): Promise<{ x: number; y: number }> {
  await map.and(page.locator('[data-state=idle]')).waitFor();
  const view = await map.getAttribute('data-view');
  return pagePoint(view!, (await map.boundingBox())!, place);
}

/** Drags from a place to another, or from an element's middle by so many pixels. */
export async function drag(
  page: Page,
  from: Locator | { x: number; y: number },
  by: { x: number; y: number },
): Promise<void> {
  let start = from as { x: number; y: number };
  if ('boundingBox' in from) {
    const { x, y, width, height } = (await from.boundingBox())!;
    start = { x: x + width / 2, y: y + height / 2 };
  }
  await page.mouse.move(start.x, start.y);
  await page.mouse.down();
  await page.mouse.move(start.x + by.x, start.y + by.y, { steps: 4 });
  await page.mouse.up();
}

/** Draws the fence of a route. A press that comes before its road draws none. */
export async function createFence(page: Page): Promise<void> {
  await page.locator('path[data-route]').waitFor();
  await page.getByRole('button', { name: 'Create Fence' }).click();
}
