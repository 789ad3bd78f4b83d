import { defineConfig } from 'vitest/config';

// The tests of `local/` and `scripts/`. Those of the application run with `ng test`.
export default defineConfig({
  test: {
    include: ['local/**/*.test.ts', 'scripts/**/*.test.mjs'],
    // They drive the whole fleet for days, and `npm test` builds the application meanwhile.
    testTimeout: 30_000,
  },
});
