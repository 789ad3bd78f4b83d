import { defineConfig } from 'vitest/config';

// The tests of `local/`. Those of the application run with `ng test`.
export default defineConfig({ test: { include: ['local/**/*.test.ts'] } });
