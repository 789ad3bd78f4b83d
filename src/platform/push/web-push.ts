import type { PushSettings } from '../../environments/environment.types';
import type { PushClient, PushListener, PushMessage } from '.';

/** What the service worker (src/push-worker.js) tells its pages. */
type WorkerNews = { push: PushMessage } | { tokenRefreshed: true };

/** Push messages of the browser itself, received by a service worker. */
export function webPush({ applicationServerKey }: PushSettings): PushClient {
  return (listener) => {
    if (!('serviceWorker' in navigator) || !('PushManager' in window)) return () => undefined;
    const registration = navigator.serviceWorker.register('push-worker.js');

    const currentToken = async (): Promise<string | null> => {
      if (Notification.permission !== 'granted') return null;
      const { pushManager } = await registration;
      const subscription = await pushManager.subscribe({
        userVisibleOnly: true,
        applicationServerKey,
      });
      return JSON.stringify(subscription);
    };
    const hear = ({ data }: MessageEvent<WorkerNews>) => {
      if ('push' in data) listener.message(data.push);
      else send(listener, currentToken(), 'Unable to retrieve refreshed token ');
    };

    Notification.requestPermission().then(
      (answer) => console.info(`Notification permission ${answer}.`),
      (reason) => console.warn('Unable to get permission to notify. ', reason),
    );
    send(listener, currentToken(), 'An error occurred while retrieving token. ');
    navigator.serviceWorker.addEventListener('message', hear);
    return () => navigator.serviceWorker.removeEventListener('message', hear);
  };
}

async function send(
  listener: PushListener,
  token: Promise<string | null>,
  complaint: string,
): Promise<void> {
  try {
    const text = await token;
    if (text) listener.token(text);
  } catch (error) {
    console.warn(complaint, error);
  }
}
