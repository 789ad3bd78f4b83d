/*
 * Subscribes the browser to push messages and passes on what the service worker reports. The
 * subscription is sent as the token at the start and again whenever the worker says that it was
 * refreshed.
 */
import type { PushSettings } from '../../environments/environment.types';
import type { PushListener, PushMessage } from '.';

/** What the service worker (src/push-worker.js) tells its pages. */
type WorkerNews = { push: PushMessage } | { tokenRefreshed: true };

/** Push messages of the browser itself, received by a service worker. The result ends it. */
export function webPush(settings: PushSettings, listener: PushListener): () => void {
  const sendToken = async (complaint: string) => {
    try {
      const token = await currentToken(settings);
      // Null means that notifications aren't granted: no token is sent and nothing is logged.
      if (token) listener.token(token);
    } catch (error) {
      console.warn(complaint, error);
    }
  };
  const hear = ({ data }: MessageEvent<WorkerNews>) => {
    if ('push' in data) listener.message(data.push);
    else sendToken('Unable to retrieve refreshed token ');
  };

  Notification.requestPermission().then(
    (answer) => console.info(`Notification permission ${answer}.`),
    (reason) => console.warn('Unable to get permission to notify. ', reason),
  );
  sendToken('An error occurred while retrieving token. ');
  navigator.serviceWorker.addEventListener('message', hear);
  // Takes off only the message handler. A `sendToken` under way may still finish, which
  // `listenForPush` covers by ignoring tokens after its stop.
  return () => navigator.serviceWorker.removeEventListener('message', hear);
}

async function currentToken({ applicationServerKey }: PushSettings): Promise<string | null> {
  // Checked first, so that without permission no worker is registered.
  if (Notification.permission !== 'granted') return null;
  await navigator.serviceWorker.register('push-worker.js');
  // Only a worker that runs can subscribe.
  const { pushManager } = await navigator.serviceWorker.ready;
  const subscription = await pushManager.subscribe({ userVisibleOnly: true, applicationServerKey });
  // The token is the whole subscription as JSON text.
  return JSON.stringify(subscription);
}
