import { computed, signal } from '@angular/core';

import type { StoppagePoint } from '../../../entity';
import { type Stop, createPlacesFromStoppingPoints } from './stops';

/** A line of the panel. Its number stays its own; the first one has 0. */
interface StopBox {
  number: number;
  text: string;
  /** None until a place has been chosen. */
  stop?: Stop;
  /** The text with which it was. */
  chosen?: string;
}

/** What the panel holds: the route's name, and a box for each stop. */
export class RouteDraft {
  readonly routeName = signal('');
  readonly boxes = signal<readonly StopBox[]>([{ number: 0, text: '' }]);
  /** The stops in the order of travel, which is that of the panel. */
  readonly place = computed(() => this.boxes().flatMap(({ stop }) => stop ?? []));
  /** A new stop waits for its place; another one can be added; all is drawn as it will be saved. */
  readonly step = signal<'place' | 'stops' | 'fence'>('place');
  private indexCounter = 1;

  show(points: readonly StoppagePoint[]): void {
    const stops = points.map(createPlacesFromStoppingPoints);
    if (stops.length) {
      this.boxes.set(
        stops.map((stop, number) => ({ number, text: stop.name, stop, chosen: stop.name })),
      );
    }
    this.indexCounter = Math.max(1, stops.length);
    this.step.set('stops');
  }

  addBox(): void {
    const number = this.indexCounter++;
    this.boxes.update((boxes) => [...boxes, { number, text: '' }]);
    this.step.set('place');
  }

  removeBox(number: number): void {
    this.boxes.update((boxes) => boxes.filter((box) => box.number !== number));
  }

  write(number: number, text: string): void {
    this.changeBox(number, () => ({ text }));
  }

  choose(number: number, stop: Stop): void {
    this.changeBox(number, ({ text }) => ({ stop, chosen: text }));
  }

  /** Where a typed text is no place: the stop would be missing, or stay where it was. Else -1. */
  unchosen(): number {
    return this.boxes().findIndex(({ text, stop, chosen }) =>
      stop ? text !== chosen : text.trim(),
    );
  }

  private changeBox(number: number, change: (box: StopBox) => Partial<StopBox>): void {
    this.boxes.update((boxes) =>
      boxes.map((box) => (box.number === number ? { ...box, ...change(box) } : box)),
    );
  }
}
