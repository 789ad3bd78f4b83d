/*
 * Drives `TripPlayer` with a clock turned by hand, so that state, index, distance and timer period
 * can be checked tick by tick without waiting. The set of running timers also shows whether the
 * player ended its old clock.
 */
import { type Clock, TripPlayer } from './trip-player';

/** A clock that the test turns. */
function handClock() {
  const running = new Set<{ periodMs: number; tick: () => void }>();
  const clock: Clock = (periodMs, tick) => {
    const timer = { periodMs, tick };
    running.add(timer);
    return () => running.delete(timer);
  };
  const turn = (times = 1) => {
    for (let i = 0; i < times; i++) running.forEach(({ tick }) => tick());
  };
  return { clock, turn, periods: () => [...running].map(({ periodMs }) => periodMs) };
}

/**
 * The first `dist`, 9, is not counted because the sum starts at the first point; 0.5 and the text
 * '0.25' make 0.75.
 */
const trip = [9, 0.5, '0.25'].map((dist, index) => ({
  latitude: 28,
  longitude: 77 + index,
  speed: 10,
  time: index,
  dist,
}));

it('replays a trip to its end, once and again', () => {
  const { clock, turn, periods } = handClock();
  const player = new TripPlayer(clock);
  player.play();
  expect(player.state()).toBe('stopped');

  player.load(trip);
  for (let round = 0; round < 2; round++) {
    player.play();
    expect(player.distanceKm()).toBe(0);
    // Swaps the running timer for one of 100 / 8 = 12.5 ms; a second period in the list would mean
    // that the old one still ticks.
    player.setFactor(8);
    expect(periods()).toEqual([12.5]);
    turn(2);
    expect([player.state(), player.distanceKm()]).toEqual(['playing', 0.75]);
    // Index 2 is the last point, so this third tick moves nothing: it ends the replay and resets
    // the factor.
    turn();
    expect([player.state(), player.index(), player.factor()]).toEqual(['ended', 2, 1]);
    expect(periods()).toEqual([]);
  }
});

it('goes on from where it was paused', () => {
  const { clock, turn, periods } = handClock();
  const player = new TripPlayer(clock);
  player.load(trip);
  player.play();
  turn();
  player.pause();
  turn();
  expect([player.state(), player.index()]).toEqual(['paused', 1]);
  player.play();
  turn();
  expect(player.index()).toBe(2);
  player.load(trip.slice(1));
  expect([player.state(), periods()]).toEqual(['stopped', []]);
});
