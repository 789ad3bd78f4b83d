import type { FastifyInstance, FastifyReply } from 'fastify';
import { flag, number, oneOf, optional, read, text } from './core/fields';
import { brokerControl } from './broker';
import { clock } from './core/clock';
import { messages } from './core/messages';
import { sessions } from './core/sessions';
import { resetTables } from './core/table';
import { tenants } from './tenants';

/**
 * The control address of the test mode. `e2e/control.ts` is its client.
 *
 * POST   /control/reset     begins anew: records, sessions, rules, log, clock, tenant
 * POST   /control/rules     answers the next calls otherwise: a `Rule`
 * DELETE /control/rules     back to normal answers; held calls go on
 * GET    /control/requests  what the services received, oldest first: `LoggedRequest`s
 * GET    /control/messages  text messages and mails "sent", with their one-time passwords
 * POST   /control/clock     {shiftMs, isTold}: the server's clock runs that much ahead; answers
 *                           are dated or not
 * POST   /control/tenant    {name}: "fleet" or "school"
 * POST   /control/sessions/end  every token is unknown from now on
 * POST   /control/broker    {drop, down, credentialLifeMs, endMonitoring}: cuts the connections,
 *                           refuses new ones, shortens credentials, lets the monitoring run out
 */
export interface Rule {
  /** Any method without it. */
  method?: string;
  /** The beginning of the path, such as "/api/prod/vehicles". */
  path: string;
  /** How many calls it answers; all of them without it. */
  times?: number;
  /** Waits before it answers, or lets the service answer. */
  delayMs?: number;
  /** Waits until the answers are normal again. */
  held?: boolean;
  /** Leaves the call without an answer. */
  never?: boolean;
  /** HTTP status, 200 without it. */
  status?: number;
  /** Envelope of the answer. */
  code?: number;
  message?: string;
  data?: unknown;
  errorMessages?: string[];
  /** The whole answer as it stands, for one that is no envelope. */
  raw?: string;
}

export interface LoggedRequest {
  method: string;
  path: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  body: unknown;
  at: number;
}

let rules: Rule[] = [];
let log: LoggedRequest[] = [];
let held: (() => void)[] = [];

/** Logs each request and lets the rules answer it. */
export function obeyControl(app: FastifyInstance): void {
  app.addHook('preHandler', async (request, reply) => {
    const path = request.url.split('?')[0]!;
    if (!/^\/(iam|api|maps)\//.test(path)) {
      return undefined;
    }
    const { method, query, headers, body } = request;
    log.push({ method, path, query, headers, body, at: Date.now() } as LoggedRequest);
    const rule = rules.find((candidate) => matches(candidate, method, path));
    return rule && answer(rule, reply);
  });
}

function matches(rule: Rule, method: string, path: string): boolean {
  return (!rule.method || rule.method === method) && path.startsWith(rule.path);
}

async function answer(rule: Rule, reply: FastifyReply): Promise<unknown> {
  if (rule.times !== undefined && --rule.times <= 0) {
    rules = rules.filter((other) => other !== rule);
  }
  if (rule.never) {
    return reply.hijack();
  }
  if (rule.held) {
    await new Promise<void>((resolve) => held.push(resolve));
  }
  if (rule.delayMs) {
    await new Promise((resolve) => setTimeout(resolve, rule.delayMs));
  }
  const { status = 200, code, message = '', data = null, errorMessages, raw } = rule;
  if (raw !== undefined) {
    return reply.code(status).type('text/plain').send(raw);
  }
  if (code !== undefined || rule.status !== undefined || 'data' in rule) {
    return reply.code(status).send({ code: code ?? status, message, data, errorMessages });
  }
  return undefined;
}

export function controlOperations(app: FastifyInstance): void {
  app.post('/control/reset', async () => {
    // The records' dates follow from it.
    clock.shift(0);
    clock.isTold = true;
    resetTables();
    sessions.endAll();
    messages.reset();
    brokerControl.reset();
    tenants.choose('fleet');
    rules = [];
    held = [];
    log = [];
    return {};
  });

  app.post('/control/rules', async ({ body }) => {
    rules.unshift({ ...(body as Rule), path: read(body, { path: text }).path });
    return {};
  });
  app.delete('/control/rules', async () => {
    rules = [];
    held.splice(0).forEach((goOn) => goOn());
    return {};
  });

  app.get('/control/requests', async () => log);
  app.get('/control/messages', async () => messages.all());

  app.post('/control/clock', async ({ body }) => {
    const { shiftMs, isTold = true } = read(body, { shiftMs: number, isTold: optional(flag) });
    clock.shift(shiftMs);
    clock.isTold = isTold;
    return {};
  });
  app.post('/control/tenant', async ({ body }) => {
    tenants.choose(read(body, { name: oneOf('fleet', 'school') }).name);
    return {};
  });
  app.post('/control/sessions/end', async () => {
    sessions.endAll();
    return {};
  });
  app.post('/control/broker', async ({ body }) => {
    const order = read(body, {
      drop: optional(flag),
      down: optional(flag),
      credentialLifeMs: optional(number),
      endMonitoring: optional(flag),
    });
    if (order.down !== undefined) {
      brokerControl.setDown(order.down);
    }
    if (order.credentialLifeMs !== undefined) {
      brokerControl.setCredentialLife(order.credentialLifeMs);
    }
    if (order.endMonitoring) {
      brokerControl.endMonitoring();
    }
    if (order.drop || order.down) {
      brokerControl.drop();
    }
    return {};
  });
}
