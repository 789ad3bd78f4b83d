import { Injectable, type Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { interval, merge } from 'rxjs';

import type { EpochMs } from '../entity';
import { serverNow, serverTimeCorrected } from './server-time';

const TICK_MS = 10_000;

/** The first instant of a day, or of another so many days later. Where clocks change it isn't 00:00. */
export function startOfDay(day: Date, daysLater = 0): Date {
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() + daysLater);
}

/** The last instant of a day, which ends where the next one begins: it may have 23:59 twice. */
export function endOfDay(day: Date): Date {
  return new Date(startOfDay(day, 1).getTime() - 1);
}

/** One instant that names a day, also to a server that reckons in another zone. */
export function noonOf(day: Date): Date {
  return new Date(day.getFullYear(), day.getMonth(), day.getDate(), 12);
}

@Injectable({ providedIn: 'root' })
class Clock {
  readonly now = signal(serverNow());
  readonly today = computed(() => startOfDay(new Date(this.now())), {
    equal: (a, b) => +a === +b,
  });

  constructor() {
    // A timer for midnight would come late on a computer that slept.
    merge(interval(TICK_MS), serverTimeCorrected)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.now.set(serverNow()));
  }
}

/** The time that it is, a few seconds old at most: for ages that are on show. */
export function timeNow(): Signal<EpochMs> {
  return inject(Clock).now;
}

/** The day that it is, also on a page that stays open over midnight. */
export function today(): Signal<Date> {
  return inject(Clock).today;
}
