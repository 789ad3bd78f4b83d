import { DestroyRef, Injectable, type Signal, inject, signal } from '@angular/core';

import { serverNow } from './server-time';

const MINUTE_MS = 60_000;

/** The first instant of a day, or of another so many days later. Where clocks change it isn't 00:00. */
export function startOfDay(day: Date, daysLater = 0): Date {
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() + daysLater);
}

/** The last instant of a day, which ends where the next one begins: it may have 23:59 twice. */
export function endOfDay(day: Date): Date {
  return new Date(startOfDay(day, 1).getTime() - 1);
}

const dayNow = () => startOfDay(new Date(serverNow()));

@Injectable({ providedIn: 'root' })
class Calendar {
  readonly today = signal(dayNow(), { equal: (a, b) => +a === +b });

  constructor() {
    // A timer for midnight would come late on a computer that slept.
    const clock = setInterval(() => this.today.set(dayNow()), MINUTE_MS);
    inject(DestroyRef).onDestroy(() => clearInterval(clock));
  }
}

/** The day that it is, also on a page that stays open over midnight. */
export function today(): Signal<Date> {
  return inject(Calendar).today;
}
