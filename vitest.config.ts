import { defineConfig } from 'vitest/config';

// The tests of `local/`. Those of the application run with `ng test`.
export default defineConfig({
  test: {
    include: ['local/**/*.test.ts'],
    // They drive the whole fleet for a month, beside two builds when all is tested.
    testTimeout: 30_000,
  },
});
