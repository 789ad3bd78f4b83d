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

/** Starts to listen; the result ends it. */
export type PushClient = (listener: PushListener) => () => void;

const none: PushClient = () => () => undefined;

/** The push client of this build. It logs its failures: the application works without it. */
export function pushClient({ build, push }: Environment): PushClient {
  if (build === 'app') return phonePush;
  return push ? webPush(push) : none;
}
