import type { LoggedRequest, Rule } from '../local/control';
import type { Message } from '../local/core/messages';
import type { TenantName } from '../local/tenants';

/** Steers the local service of a browser test: `const server = controlOf('http://127.0.0.1:4300')`. */
export function controlOf(base: string) {
  const call = async <T = unknown>(method: string, path: string, body?: unknown): Promise<T> => {
    const response = await fetch(`${base}/control/${path}`, {
      method,
      headers: body === undefined ? {} : { 'content-type': 'application/json' },
      body: JSON.stringify(body),
    });
    if (!response.ok) {
      throw new Error(`${method} /control/${path}: ${response.status} ${await response.text()}`);
    }
    return (await response.json()) as T;
  };

  return {
    /** Signs an account of the README in, past the sign-in page, and returns its session token. */
    signIn: async (userId: string) => {
      const response = await fetch(`${base}/iam/prod/session/login`, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ userId, password: 'fleet-demo', loginUsing: 'username' }),
      });
      return ((await response.json()) as { data: string }).data;
    },

    /** Begins anew: records, sessions, rules, log, clock, tenant, broker. */
    reset: () => call('POST', 'reset'),

    /**
     * Answers the next calls otherwise. The newest rule that fits a call counts.
     * `answer({ path: '/api/prod/vehicles', times: 1, code: 500, errorMessages: ['Down'] })`
     */
    answer: (rule: Rule) => call('POST', 'rules', rule),
    answerNormally: () => call('DELETE', 'rules'),

    /** What the server received, oldest first. */
    requests: async (method?: string, path = '') =>
      (await call<LoggedRequest[]>('GET', 'requests')).filter(
        (request) => (!method || request.method === method) && request.path.startsWith(path),
      ),

    /** The newest text message or mail that was "sent" to a number or an address. */
    lastMessage: async (to: string) => {
      const messages = await call<Message[]>('GET', 'messages');
      return messages.filter((message) => message.to === to).at(-1)!;
    },

    tenant: (name: TenantName) => call('POST', 'tenant', { name }),
    endSessions: () => call('POST', 'sessions/end'),
    /** Puts the server's clock ahead. With `isTold: false` its answers have no date. */
    shiftClock: (shiftMs: number, { isTold = true } = {}) =>
      call('POST', 'clock', { shiftMs, isTold }),

    broker: (order: {
      /** Cuts all connections once. */
      drop?: boolean;
      /** Cuts them and refuses new ones until it is false again. */
      down?: boolean;
      /** For credentials issued from now on. */
      credentialLifeMs?: number;
      /** Listeners get "expired" until they ask for monitoring again. */
      endMonitoring?: boolean;
    }) => call('POST', 'broker', order),
  };
}
