import { type Page, test as base, expect } from '@playwright/test';

import { createServer } from '../local/server';
import { controlOf } from './control';

export { expect } from '@playwright/test';
export type { Page };

/**
 * When every test begins, for the service, the pages and the test itself: at an hour at which most
 * of the fleet drives. `TOWN_TIME=2028-02-29T23:58` tries another one.
 */
const START = new Date(process.env['TOWN_TIME'] ?? '2026-12-16T17:00');

/** Puts the clock ahead and lets it run on. Timers keep their pace. */
export function moveClock(ms: number): void {
  globalThis.Date = new Proxy(Date, {
    construct: (date, args, target) =>
      Reflect.construct(date, args.length ? args : [date.now() + ms], target),
    get: (date, key) => (key === 'now' ? () => date.now() + ms : Reflect.get(date, key)),
  });
}

/** Ends an act-as session. Its window may be gone before the press that closes it is told as done. */
export async function stopActing(window: Page): Promise<void> {
  await window.getByRole('button', { name: 'Logout' }).click();
  const yes = window.getByRole('button', { name: 'Yes' });
  await Promise.all([window.waitForEvent('close'), yes.click().catch(() => undefined)]);
}

/**
 * A browser test with a fleet service of its own, which also serves the application. `server`
 * steers it; it begins anew for every test.
 */
export const test = base.extend<
  {
    server: ReturnType<typeof controlOf>;
    signIn: (userName: string) => Promise<void>;
    time: void;
    policy: void;
  },
  { origin: string }
>({
  origin: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads what a fixture needs from it
    async ({}, use) => {
      const service = await createServer({ testMode: true, staticDir: 'dist/test/browser' });
      const origin = await service.listen({ port: 0, host: '127.0.0.1' });
      await use(origin);
      await service.close();
    },
    { scope: 'worker' },
  ],

  baseURL: ({ origin }, use) => use(origin),

  time: [
    async ({ context }, use) => {
      const machineDate = Date;
      const ahead = START.getTime() - Date.now();
      moveClock(ahead);
      await context.addInitScript(moveClock, ahead);
      await use();
      globalThis.Date = machineDate;
    },
    { auto: true },
  ],

  server: [
    async ({ origin, time: _ }, use) => {
      const server = controlOf(origin);
      await server.reset();
      await use(server);
    },
    { auto: true },
  ],

  /** Whatever the pages do, they keep to the policy that they are served with and miss no file. */
  policy: [
    async ({ context }, use) => {
      const breaches: string[] = [];
      context.on('response', (response) => {
        if (response.status() === 404 && response.url().includes('/assets/')) {
          breaches.push(`missing: ${response.url()}`);
        }
      });
      context.on('console', (message) => {
        if (message.text().includes('Content Security Policy')) breaches.push(message.text());
      });
      await use();
      expect(breaches).toEqual([]);
    },
    { auto: true },
  ],

  /** Gives the browser a session, as the sign-in page would, before the first page opens. */
  signIn: async ({ context, server }, use) => {
    await use(async (userId) => {
      const token = await server.signIn(userId);
      await context.addInitScript(
        ([key, value]) => {
          // Once for the window: a test may sign out.
          if (!sessionStorage.getItem('signed-in')) localStorage.setItem(key, value);
          sessionStorage.setItem('signed-in', 'yes');
        },
        ['auth-token', token],
      );
    });
  },
});
