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

export async function middleOf(element: Locator): Promise<{ x: number; y: number }> {
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Drags from a place to another, or from an element's middle by so many pixels. */
export async function drag(
  page: Page,
  from: Locator | { x: number; y: number },
  by: { x: number; y: number },
): Promise<void> {
  const start = 'boundingBox' in from ? await middleOf(from) : from;
  await page.mouse.move(start.x, start.y);
  await page.mouse.down();
  await page.mouse.move(start.x + by.x, start.y + by.y, { steps: 4 });
  await page.mouse.up();
}

/** What fingers do on a touch screen, each at a point of the page. */
export async function fingers(page: Page) {
  const browser = await page.context().newCDPSession(page);
  const touch = (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    ...points: { x: number; y: number }[]
  ) =>
    browser.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: points.map((point, id) => ({ ...point, id })),
    });
  const swipe = async ({ x, y }: { x: number; y: number }, by: { x: number; y: number }) => {
    await touch('touchStart', { x, y });
    for (const part of [0.3, 0.6, 1]) {
      await touch('touchMove', { x: x + part * by.x, y: y + part * by.y });
    }
    await touch('touchEnd');
  };
  return { touch, swipe };
}

/** Draws the fence of a route. A press that comes before its road draws none. */
export async function createFence(page: Page): Promise<void> {
  await page.locator('path[data-route]').waitFor();
  await page.getByRole('button', { name: 'Create Fence' }).click();
}
