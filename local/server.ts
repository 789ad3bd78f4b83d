/*
 * Puts together the Fastify application that answers in place of the fleet service; listening is
 * left to the caller. Shared state is set up first, then the hooks for all answers, then the
 * operations of each domain, and last the static files. Tables and tenant belong to the process
 * and not to the application, so a second call starts them afresh for the first application too.
 */
import fastify, { type FastifyInstance } from 'fastify';
import { controlOperations, obeyControl } from './control';
import { envelopeOf } from './core/answers';
import { clock } from './core/clock';
import { keepMapsIn } from './core/kept-map';
import { service } from './core/services';
import { resetTables } from './core/table';
import { domains } from './domains';
import { vehicleRecord, vehicles } from './fleet';
import { compress, serveFiles } from './static-files';
import { tenants, type TenantName } from './tenants';

/** In characters. */
const WORTH_COMPRESSING = 1000;

export interface ServerOptions {
  /** Opens the control address, with which tests steer the answers. */
  testMode?: boolean;
  /** A built application to serve at "/". */
  staticDir?: string;
  /** Keeps people signed in over a restart. */
  stateDir?: string;
  tenant?: TenantName;
}

export async function createServer(options: ServerOptions = {}): Promise<FastifyInstance> {
  resetTables();
  keepMapsIn(options.stateDir);
  tenants.choose(options.tenant ?? 'fleet');
  // Works out the day's driving now, not while the first visitor waits.
  vehicles.all().forEach(vehicleRecord);

  // Bodies may have 30 MiB, where Fastify allows 1 MiB by default. Connections are closed by
  // force, or `close` could wait for clients that keep theirs open.
  const app = fastify({ bodyLimit: 30 * 1024 * 1024, forceCloseConnections: true });
  openToOtherOrigins(app);
  dateAnswers(app);
  compressAnswers(app);
  answerErrors(app);
  if (options.testMode) {
    obeyControl(app);
    controlOperations(app);
  }
  const services = {
    iam: service(app, '/iam/prod/'),
    api: service(app, '/api/prod/'),
    app,
  };
  for (const domain of domains) {
    await domain(services);
  }
  // These answer under a wildcard, which Fastify tries only when no more exact route fits, so they
  // do not hide the operations.
  if (options.staticDir) {
    serveFiles(app, options.staticDir);
  }
  return app;
}

/** The phone package has an origin of its own. */
function openToOtherOrigins(app: FastifyInstance): void {
  app.addHook('onRequest', async (request, reply) => {
    // Scripts of another origin cannot read the `date` header unless it is exposed.
    reply
      .header('access-control-allow-origin', '*')
      .header('access-control-expose-headers', 'date');
    // A browser's preflight request ends here: returning the sent reply keeps Fastify from looking
    // for a route.
    if (request.method === 'OPTIONS') {
      return reply
        .header('access-control-allow-methods', 'GET, POST, PUT, DELETE')
        .header('access-control-allow-headers', request.headers['access-control-request-headers'])
        .code(204)
        .send();
    }
    return undefined;
  });
}

/** Node.js would date them by the machine's clock. */
function dateAnswers(app: FastifyInstance): void {
  app.addHook('onSend', async (_request, reply) => {
    // Switches off the header that Node.js adds by itself. When `isTold` is false the answer thus
    // has no date at all.
    reply.raw.sendDate = false;
    if (clock.isTold) reply.header('date', new Date(clock.now()).toUTCString());
  });
}

/** Files are compressed where they are served. */
function compressAnswers(app: FastifyInstance): void {
  app.addHook('onSend', async (request, reply, answer) => {
    // Exactly 1000 characters still go out as they are. The buffers that `serveFiles` sends are
    // not strings and pass untouched.
    const isText = typeof answer === 'string' && answer.length > WORTH_COMPRESSING;
    if (!isText || !/\bgzip\b/.test(request.headers['accept-encoding'] ?? '')) return answer;
    reply.header('content-encoding', 'gzip').header('vary', 'accept-encoding');
    return compress(answer);
  });
}

function answerErrors(app: FastifyInstance): void {
  // Errors that `envelopeOf` recognises bring their own status and envelope. Of the others, those
  // below 500 show their text, while the rest, including any without a status, are logged and
  // answered with a general sentence.
  app.setErrorHandler<Error & { statusCode?: number }>((error, _request, reply) => {
    const known = envelopeOf(error);
    if (known) {
      return reply.code(known.httpStatus).send(known.envelope);
    }
    const status = error.statusCode ?? 500;
    if (status >= 500) {
      console.error(error);
    }
    const message = status < 500 ? error.message : 'Something went wrong here';
    return reply.code(status).send({ code: status, message, data: null, errorMessages: [message] });
  });
  // Also reached from `serveFiles` when a file is missing. The query is cut off, so `/x?a=1` is
  // reported as `/x`.
  app.setNotFoundHandler((request, reply) => {
    const message = `There is no ${request.method} ${request.url.split('?')[0]}`;
    return reply.code(404).send({ code: 404, message, data: null, errorMessages: [message] });
  });
}
