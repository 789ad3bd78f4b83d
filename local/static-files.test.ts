/*
 * Checks what the server hands out of a built application and what it answers for the rest. Each
 * case writes a folder of its own and asks a fresh server through `inject`, so no port is opened.
 */
import { mkdtempSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { createServer } from './server';
import { CONTENT_SECURITY_POLICY } from './static-files';

// A row without `text` expects the sentence of the not-found handler.
it.each([
  { url: '/', status: 200, text: 'the page' },
  { url: '/assets/a.js', status: 200, text: 'a script' },
  { url: '/assets/tenant/demo/html/login.html', status: 404 },
  { url: '/assets', status: 404 },
  { url: '/..%2fsecret.txt', status: 404 },
])('answers $url with $status', async ({ url, status, text }) => {
  const folder = mkdtempSync(join(tmpdir(), 'static-'));
  mkdirSync(join(folder, 'app/assets'), { recursive: true });
  // Lies beside the served folder, so the path that climbs out of it points to a file that does
  // exist.
  writeFileSync(join(folder, 'secret.txt'), 'secret');
  writeFileSync(join(folder, 'app/index.html'), 'the page');
  writeFileSync(join(folder, 'app/assets/a.js'), 'a script');

  const app = await createServer({ staticDir: join(folder, 'app') });
  const answer = await app.inject(url);
  expect(answer.statusCode).toBe(status);
  expect(answer.body).toContain(text ?? 'There is no GET');
  await app.close();
});

it.each(['README.md', 'angular.json'])('%s names the policy that the tests run under', (file) => {
  // The names are relative, so the tests must be started in the folder that holds both files.
  expect(readFileSync(file, 'utf8')).toContain(CONTENT_SECURITY_POLICY);
});
