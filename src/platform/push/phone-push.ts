import type { PushClient, PushMessage } from '.';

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

export const phonePush: PushClient = (listener) => {
  // The plugin can't be told to stop.
  let isListening = true;
  try {
    const plugin = window.pushPlugin!;
    plugin.grantPermission(() => undefined, console.warn);
    plugin.getToken((token) => isListening && listener.token(token), console.warn);
    plugin.onNotificationOpen(
      (message) => isListening && listener.message(message),
      () => undefined,
    );
  } catch (error) {
    console.warn('An error occurred while retrieving token. ', error);
  }
  return () => (isListening = false);
};
