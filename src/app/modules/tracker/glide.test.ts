/*
 * Checks the timing of `glide` with a fake clock and a bare marker that counts its moves. The maps
 * library is loaded first, because both the tests and `glide` build positions with it.
 * `matchMedia` is stubbed to report no wish for reduced motion; otherwise a glide would jump to
 * its end in one move.
 */
import { environment } from '../../../environments/environment';
import { type LatLng, loadMaps, maps } from '../../../platform/maps';
import { glide } from './glide';

describe('a gliding marker', () => {
  let position: LatLng;
  let moves: number;
  const marker = {
    getPosition: () => position,
    setPosition(to: LatLng) {
      position = to;
      moves++;
    },
  };
  const go = (lat: number, done: () => void) =>
    glide(marker, { to: { lat, lng: 77 }, steps: 100, delayMs: 10, done });

  beforeAll(() => loadMaps({ ...environment.maps, mapsKey: '' }));

  beforeEach(() => {
    vi.useFakeTimers();
    vi.stubGlobal('matchMedia', () => ({ matches: false }));
    position = new (maps().LatLng)(28, 77);
    moves = 0;
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it('arrives after 100 steps of 10 ms, and at once where it already stands', () => {
    const done = vi.fn();
    go(29, done);
    // The first move comes at once, without a timer, so 989 ms bring 1 + 98 moves and the
    // hundredth falls at 990 ms.
    vi.advanceTimersByTime(989);
    expect([moves, done.mock.calls.length]).toEqual([99, 0]);
    vi.advanceTimersByTime(1);
    expect([moves, done.mock.calls.length]).toEqual([100, 1]);
    expect(position.lat()).toBeCloseTo(29, 8);

    // Both steps are 0 here, so `done` runs without another move.
    go(position.lat(), done);
    expect([moves, done.mock.calls.length]).toEqual([100, 2]);
  });

  it('goes on from where it is when a new glide takes over', () => {
    const [first, second] = [vi.fn(), vi.fn()];
    go(29, first);
    vi.advanceTimersByTime(490);
    go(28, second);
    // After 490 ms the marker has made 50 moves and stands at 28.5; the new glide's first step of
    // -0.005 follows immediately.
    expect(position.lat()).toBeCloseTo(28.495, 5);
    vi.runAllTimers();
    expect(position.lat()).toBeCloseTo(28, 6);
    expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1]);
  });

  it('takes longer steps where timers run late', () => {
    go(29, () => undefined);
    // Moves the clock without running timers. The next move then sees 1010 ms gone, and 1010 / 20
    // makes it step 50 of 100.
    vi.setSystemTime(Date.now() + 1000);
    vi.advanceTimersByTime(10);
    expect(position.lat()).toBeCloseTo(28.5, 2);
  });
});
