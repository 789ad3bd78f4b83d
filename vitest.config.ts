import { defineConfig } from 'vitest/config';

// The tests of `local/` and `scripts/`. Those of the application run with `ng test`.
export default defineConfig({
  resolve: { preserveSymlinks: true },
  test: {
    include: ['local/**/*.test.ts', 'scripts/**/*.test.mjs'],
    // They drive the whole fleet for days, on a machine that may be busy: only what hangs ends here.
    testTimeout: 300_000,
    hookTimeout: 300_000,
  },
});
