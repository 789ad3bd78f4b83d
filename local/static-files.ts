import type { FastifyInstance } from 'fastify';
import { readFile, stat } from 'node:fs/promises';
import { extname, join, resolve, sep } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';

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

export const compress = promisify(gzip);

/**
 * What the pages may load and run. The README gives it to deployments. Angular puts styles into the
 * page, libraries start workers from texts of their own, and a tenant's notice may hold pictures of
 * any server.
 */
export const CONTENT_SECURITY_POLICY = [
  "default-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: https:",
  "worker-src 'self' blob:",
  "object-src 'none'",
  "base-uri 'self'",
  "form-action 'self'",
  "frame-ancestors 'self'",
].join('; ');

/**
 * Serves a built application, compressed as a deployment would. A missing file is a 404: only "/"
 * gives the page itself.
 */
export function serveFiles(app: FastifyInstance, directory: string): void {
  const root = resolve(directory);
  const compressed = new Map<string, Promise<Buffer>>();
  app.get('/*', async (request, reply) => {
    const wanted = (request.params as { '*': string })['*'] || 'index.html';
    const path = resolve(join(root, wanted));
    const found = path.startsWith(root + sep) && (await stat(path).catch(() => undefined));
    if (!found || !found.isFile()) {
      return reply.callNotFound();
    }
    reply
      .type(TYPES[extname(path)] ?? 'application/octet-stream')
      .header('cache-control', 'no-cache')
      .header('content-security-policy', CONTENT_SECURITY_POLICY);
    const isText = /\.(css|html|js|json|svg|txt)$/.test(path);
    if (!isText || !/\bgzip\b/.test(request.headers['accept-encoding'] ?? '')) {
      return reply.send(await readFile(path));
    }
    const version = `${path} ${found.mtimeMs}`;
    if (!compressed.has(version)) compressed.set(version, readFile(path).then(compress));
    return reply
      .header('content-encoding', 'gzip')
      .header('vary', 'accept-encoding')
      .send(await compressed.get(version));
  });
}
