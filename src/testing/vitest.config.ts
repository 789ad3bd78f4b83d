import { defineConfig } from 'vitest/config';

// `ng test` adds the rest.
export default defineConfig({
  test: {
    // One worker runs all files in one window, in the time that eight take, which make a new
    // window for each file: what a file was still loading then failed in the next one.
    maxWorkers: 1,
    // Where days begin at another hour than in UTC, a mix-up of the two shows.
    env: { TZ: 'Asia/Kolkata' },
  },
});
