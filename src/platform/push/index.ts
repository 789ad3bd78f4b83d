import type { Environment } from '../../environments/environment.types';
import { phonePush } from './phone-push';
import { webPush } from './web-push';

export interface PushMessage {
  notification?: { title?: string; body?: string };
}

export interface PushListener {
  /** The address under which the push service reaches this device; again when it changes. */
  token(token: string): void;
  /** A message that arrived while the application is open. */
  message(message: PushMessage): void;
}

/**
 * Listens with the push client of this build until the result is called. Failures are logged:
 * the application works without push messages.
 */
export function listenForPush({ build, push }: Environment, listener: PushListener): () => void {
  // Neither the phone's plugin nor an answer under way can be called off.
  let isListening = true;
  const whileListening: PushListener = {
    token: (token) => isListening && listener.token(token),
    message: (message) => isListening && listener.message(message),
  };
  let stop: (() => void) | undefined;
  const start = () => {
    try {
      if (build === 'app') phonePush(whileListening);
      else if (push) stop = webPush(push, whileListening);
    } catch (error) {
      console.warn('An error occurred while retrieving token. ', error);
    }
  };
  // The phone has its plugins by then. Whoever listens later than that hears it at once.
  if (build === 'app') document.addEventListener('deviceready', start);
  else start();
  return () => {
    isListening = false;
    document.removeEventListener('deviceready', start);
    stop?.();
  };
}
