import { computed, signal } from '@angular/core';

import type { TripPoint, TripRow } from '../../entity';

export type ReplayState = 'stopped' | 'playing' | 'paused' | 'ended';
export type ReplayFactor = 1 | 4 | 8;

/** Calls back again and again until the returned function is called. */
export type Clock = (periodMs: number, tick: () => void) => () => void;

const POINT_MS = 100;

const browserClock: Clock = (periodMs, tick) => {
  const timer = setInterval(tick, periodMs);
  return () => clearInterval(timer);
};

/**
 * Replays a trip point by point, whatever the time between the points was. It knows no map:
 * `replayMarker` moves the vehicle. Call `stop` when the screen goes.
 */
export class TripPlayer {
  readonly points = signal<readonly TripPoint[]>([]);
  readonly state = signal<ReplayState>('stopped');
  readonly factor = signal<ReplayFactor>(1);
  /** The point on which the vehicle stands. */
  readonly index = signal(0);

  readonly point = computed<TripPoint | undefined>(() => this.points()[this.index()]);
  /** From the first point to the one on show. */
  readonly distanceKm = computed(() => this.distances()[this.index()] ?? 0);
  /** A vehicle and its readings are on show. */
  readonly isShown = computed(() => this.state() !== 'stopped');

  private readonly distances = computed(() => {
    let sum = 0;
    return this.points().map(({ dist }, index) => (sum += index ? Number(dist) || 0 : 0));
  });
  private stopClock: () => void = () => undefined;

  constructor(private readonly clock: Clock = browserClock) {}

  load(points: readonly TripPoint[]): void {
    this.stop();
    this.points.set(points);
  }

  /** Starts from the first point, or goes on after a pause. */
  play(): void {
    if (!this.points().length || this.state() === 'playing') return;
    if (this.state() !== 'paused') this.index.set(0);
    this.run();
  }

  pause(): void {
    if (this.state() !== 'playing') return;
    this.stopClock();
    this.state.set('paused');
  }

  stop(): void {
    this.stopClock();
    this.state.set('stopped');
    this.factor.set(1);
    this.index.set(0);
  }

  setFactor(factor: ReplayFactor): void {
    this.factor.set(factor);
    if (this.state() === 'playing') this.run();
  }

  private run(): void {
    this.stopClock();
    this.stopClock = this.clock(POINT_MS / this.factor(), () => this.step());
    this.state.set('playing');
  }

  private step(): void {
    if (this.index() + 1 < this.points().length) {
      this.index.update((index) => index + 1);
      return;
    }
    this.stopClock();
    this.factor.set(1);
    this.state.set('ended');
  }
}

/** The rows of a current trip as points. */
export function tripPoints(rows: readonly TripRow[]): TripPoint[] {
  return rows.map(([latitude, longitude, time, speed, dist]) => ({
    latitude,
    longitude,
    time,
    speed: speed ?? 0,
    dist: dist ?? 0,
  }));
}
