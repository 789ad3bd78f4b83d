import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { RoleKey } from '../../src/app/entity';
import { ANSWER_FIELDS, ANY } from '../answer-fields';
import type { UserRow } from '../users';
import { Refusal, refuse, success } from './answers';
import { sessions } from './sessions';

/** One request, as the operations of the domains see it. */
export interface Call {
  user: UserRow;
  token: string;
  params: Record<string, string>;
  query: Record<string, string | undefined>;
  headers: Record<string, string | undefined>;
  body: unknown;
}

/** Answers with the data of the envelope. `refuse` and `nothing` end it early. */
type Operation<C = Call> = (call: C) => unknown;
type Add<C = Call> = (path: string, operation: Operation<C>) => void;

interface Methods<C> {
  get: Add<C>;
  post: Add<C>;
  put: Add<C>;
  delete: Add<C>;
}

/** With the right that it takes: "anybody" may read, and change what is his alone. */
type AddGuarded = (path: string, right: RoleKey | 'anybody', operation: Operation) => void;

export interface Service {
  get: Add;
  post: AddGuarded;
  put: AddGuarded;
  delete: AddGuarded;
  /** Operations for everybody, signed in or not. */
  open: Methods<Omit<Call, 'user' | 'token'>>;
}

export interface Services {
  iam: Service;
  api: Service;
  /** For answers without an envelope. */
  app: FastifyInstance;
}

/** A file's worth of operations. `domains.ts` lists them all. */
export type Domain = (services: Services) => void | Promise<void>;

export function service(app: FastifyInstance, base: string): Service {
  const { get, post, put, delete: remove } = methods(app, base, signedIn);
  return {
    get,
    post: guarded(post),
    put: guarded(put),
    delete: guarded(remove),
    open: methods(app, base, plain),
  };
}

function guarded(add: Add): AddGuarded {
  return (path, right, operation) =>
    add(path, (call) =>
      right === 'anybody' || call.user.roles.includes(right)
        ? operation(call)
        : refuse('You may not do this'),
    );
}

function methods<C>(
  app: FastifyInstance,
  base: string,
  callOf: (request: FastifyRequest) => C,
): Methods<C> {
  const add =
    (method: 'GET' | 'POST' | 'PUT' | 'DELETE'): Add<C> =>
    (path, operation) =>
      app.route({
        method,
        url: base + path,
        handler: async (request: FastifyRequest, reply: FastifyReply) =>
          reply
            .type('application/json')
            .send(asDeclared(`${method} ${path}`, await operation(callOf(request)))),
      });
  return { get: add('GET'), post: add('POST'), put: add('PUT'), delete: add('DELETE') };
}

/** Objects leave with the fields that their call declares, at any depth. */
function asDeclared(call: string, data: unknown): string {
  const fields = ANSWER_FIELDS[call];
  if (fields === undefined && typeof data === 'object' && data) {
    throw new Error(`answer-fields.ts does not say what ${call} answers`);
  }
  const named = ['code', 'message', 'data', ...(fields ?? '').split(' ')];
  return JSON.stringify(success(data), fields === ANY ? null : named);
}

function plain(request: FastifyRequest): Omit<Call, 'user' | 'token'> {
  const { params, query, headers, body } = request;
  return { params, query, headers, body } as Omit<Call, 'user' | 'token'>;
}

function signedIn(request: FastifyRequest): Call {
  const token = `${request.headers['auth-token'] ?? ''}`;
  const user = sessions.userOf(token);
  if (!user) {
    throw new Refusal(['Please sign in'], 403, 403);
  }
  return { ...plain(request), user, token };
}
