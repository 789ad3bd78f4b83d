/*
 * Turns a trip's trace into chart points and shows them in a panel with a close button. The points
 * are computed from the trip input, so another trip redraws the chart. Closing only emits an
 * event, and the parent has to take the panel away. Keyboard focus moves to the close button on
 * opening and goes back to where it was once the panel is destroyed.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';

import type { TripTrace } from '../../../entity';
import { closedByBack, focusPlace, knotsToKmh, onCloseRequest, returnFocus } from '../../../utils';
import { type SpeedGraphPoint, SpeedTimeChartComponent } from './speed-time-chart.component';

/** The speed over a trip, in the place of the report that it was opened from. */
@Component({
  selector: 'vk-speed-graph',
  imports: [SpeedTimeChartComponent],
  template: `
    <button
      #cross
      type="button"
      class="btn-close"
      aria-label="Close the graph"
      (click)="close()"
    ></button>
    <vk-speed-time-chart [speedGraphData]="points()" />
  `,
  styles: `
    :host {
      display: block;
    }

    .btn-close {
      display: block;
      margin: 0 0 0.5rem auto;
    }
  `,
  host: { class: 'vk-panel' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SpeedGraphComponent {
  readonly trip = input.required<TripTrace>();
  readonly closed = output<void>();

  protected readonly points = computed(() => speedGraphPoints(this.trip()));
  protected readonly close = closedByBack(() => this.closed.emit());
  private readonly cross = viewChild.required<ElementRef<HTMLElement>>('cross');

  constructor() {
    // Has to be read before the next step moves the focus, or the way back would lead to the close
    // button itself.
    const opener = focusPlace();
    // The button exists only after the first render, so a required viewChild cannot be read any
    // earlier.
    afterNextRender(() => this.cross().nativeElement.focus());
    const destroyRef = inject(DestroyRef);
    // What onCloseRequest returns is run on destruction, so it must stay a function that ends the
    // listening.
    destroyRef.onDestroy(onCloseRequest(() => this.close()));
    // The report is back by then.
    destroyRef.onDestroy(() => setTimeout(() => returnFocus(opener)));
  }
}

/** Positions without a time have no place on the time axis. */
export function speedGraphPoints({ data, speed: speedLimit }: TripTrace): SpeedGraphPoint[] {
  // A time of 0, a missing one or one that is no number is dropped. A speed that cannot be
  // converted counts as 0 and becomes '0.00'; 10 knots become '18.52'. The limit is not converted
  // and is repeated on each point.
  return data
    .filter(({ time }) => Number(time))
    .map(({ time, speed }) => ({
      date: Number(time),
      speed: (knotsToKmh(speed) || 0).toFixed(2),
      speedLimit,
    }));
}
