/*
 * Checks that a stopped vehicle stands still and later resumes its way from the same place, late
 * by the time it stood. Each newcomer goes through two holds while the clock is moved by hand.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';

import { clock, MINUTE } from './core/clock';
import { resetTables } from './core/table';
import { at, fixes, releaseEngine, stopEngine } from './driving';
import { newcomers } from './world';

beforeAll(() => {
  // An hour at which all of them drive. It stands still: on a busy machine they would drive on
  // between two lines.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 16, 17) });
  // The table of holds has no seeds, so a reset leaves every engine free to run.
  resetTables();
});
afterAll(() => {
  clock.shift(0);
  vi.useRealTimers();
});

it('a vehicle whose engine is stopped stands, and goes on from there', () => {
  const ahead = (minutes: number) => {
    clock.shift(minutes * MINUTE);
    return clock.now();
  };
  for (const { id } of newcomers) {
    const start = ahead(0);
    const place = ({ latitude, longitude } = at(id, clock.now())!) => [latitude, longitude];
    const stopped = place();
    stopEngine(id);
    ahead(20);
    expect(place()).toEqual(stopped);
    expect(at(id, clock.now())).toMatchObject({ speedKnots: 0, ignition: false });
    releaseEngine(id);
    expect(at(id, clock.now())!.time).toBe(clock.now());

    // No fix may fall into the hold: one planned a minute after the start is reported at minute
    // 21.
    const later = fixes(id, start - MINUTE, ahead(30)).filter(({ time }) => time > start);
    expect(later[0]!.time).toBeGreaterThanOrEqual(start + 20 * MINUTE);
    expect(Math.abs(later[0]!.latitude - stopped[0]!)).toBeLessThan(0.01);
    expect(place()).not.toEqual(stopped);

    stopEngine(id);
    ahead(40);
    releaseEngine(id);
    // At minute 45 the holds of 20 and 10 minutes leave the vehicle where it was planned to be at
    // minute 15.
    expect(ahead(45) - at(id, clock.now())!.time).toBeLessThan(MINUTE);
  }
});
