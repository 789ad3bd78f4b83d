import { DatePipe, DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import { KontsToKmphPipe } from '../../ui-components';
import type { ReplayFactor, TripPlayer } from '../trip-player';

/** Replays a trip: what the vehicle did at the point on show, its speed, and Play, Pause, Stop. */
@Component({
  selector: 'vk-replay-controls',
  imports: [DatePipe, DecimalPipe, KontsToKmphPipe],
  templateUrl: './replay-controls.component.html',
  styleUrl: './replay-controls.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReplayControlsComponent {
  readonly player = input.required<TripPlayer>();

  protected readonly factors: ReplayFactor[] = [1, 4, 8];
  protected readonly playing = computed(() => this.player().state() === 'playing');
  protected readonly paused = computed(() => this.player().state() === 'paused');
}
