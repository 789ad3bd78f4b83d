import { DecimalPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  input,
} from '@angular/core';

import { knotsToKmh } from '../../../utils';
import { timeText } from '../../ui-components/pipes/time-text';
import type { ReplayFactor, TripPlayer } from '../trip-player';

/** Replays a trip: what the vehicle did at the point on show, its speed, and Play, Pause, Stop. */
@Component({
  selector: 'vk-replay-controls',
  imports: [DecimalPipe],
  templateUrl: './replay-controls.component.html',
  styleUrl: './replay-controls.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReplayControlsComponent {
  readonly player = input.required<TripPlayer>();
  /** Shows the speed with decimals, not as whole km/h. */
  readonly exact = input(false, { transform: booleanAttribute });

  protected readonly factors: ReplayFactor[] = [1, 4, 8];
  protected readonly time = computed(() => timeText(this.player().point()?.time, 'HH:mm:ss'));
  protected readonly speedKmh = computed(() => {
    const speed = knotsToKmh(this.player().point()?.speed) || 0;
    return this.exact() ? speed : Math.floor(speed);
  });
  protected readonly playing = computed(() => this.player().state() === 'playing');
  protected readonly paused = computed(() => this.player().state() === 'paused');
}
