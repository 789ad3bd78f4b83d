/*
 * Starts the local server from environment variables, on the loopback address, and closes it
 * before the process exits on SIGINT or SIGTERM.
 */
import { fileURLToPath } from 'node:url';
import { createServer } from './server';

const { PORT = '4300', TEST_MODE, STATIC_DIR, TENANT } = process.env;
const testMode = TEST_MODE === '1';

/**
 * Test mode gets no state directory. Otherwise its name holds the port, so servers on different
 * ports keep separate state.
 */
const app = await createServer({
  testMode,
  staticDir: STATIC_DIR,
  tenant: TENANT === 'school' ? 'school' : 'fleet',
  stateDir: testMode
    ? undefined
    : fileURLToPath(new URL(`../node_modules/.cache/local-${PORT}`, import.meta.url)),
});
await app.listen({ port: Number(PORT), host: '127.0.0.1' });
console.log(`Fleet service ready on http://127.0.0.1:${PORT}`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => app.close().then(() => process.exit()));
}
