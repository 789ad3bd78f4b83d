/*
 * Hands the listener's functions to the phone's push plugin, which must be on the window by then.
 * The token is asked for without waiting for the answer about permission.
 */
import type { PushListener, PushMessage } from '.';

/** What the phone package's push plugin offers on the window. */
interface PushPlugin {
  grantPermission(done: () => void, failed: (reason: unknown) => void): void;
  getToken(done: (token: string) => void, failed: (reason: unknown) => void): void;
  onNotificationOpen(
    opened: (message: PushMessage) => void,
    failed: (reason: unknown) => void,
  ): void;
}

declare global {
  interface Window {
    pushPlugin?: PushPlugin;
  }
}

export function phonePush({ token, message }: PushListener): void {
  // Without a plugin the next line throws, which `listenForPush` catches and logs.
  const plugin = window.pushPlugin!;
  plugin.grantPermission(() => undefined, console.warn);
  plugin.getToken(token, console.warn);
  plugin.onNotificationOpen(message, () => undefined);
}
