import type { FastifyInstance } from 'fastify';
import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import { extname, join, resolve, sep } from 'node:path';

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpeg': 'image/jpeg',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.woff2': 'font/woff2',
};

/** Serves a built application. A missing file is a 404: only "/" gives the page itself. */
export function serveFiles(app: FastifyInstance, directory: string): void {
  const root = resolve(directory);
  app.get('/*', async (request, reply) => {
    const wanted = (request.params as { '*': string })['*'] || 'index.html';
    const path = resolve(join(root, wanted));
    const found = path.startsWith(root + sep) && (await stat(path).catch(() => undefined));
    if (!found || !found.isFile()) {
      return reply.callNotFound();
    }
    return reply
      .type(TYPES[extname(path)] ?? 'application/octet-stream')
      .header('content-length', found.size)
      .header('cache-control', 'no-cache')
      .send(createReadStream(path));
  });
}
