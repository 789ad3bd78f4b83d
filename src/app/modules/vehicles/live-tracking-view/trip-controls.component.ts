/*
 * Passes a picked day or a wish to try again up to its parent and holds neither the date nor the
 * trip itself. Both come in as inputs, the trip inside a player that the parent loads.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';

import { ReplayControlsComponent } from '../../tracker/replay-controls/replay-controls.component';
import type { TripPlayer } from '../../tracker/trip-player';
import { DateFieldComponent } from '../../ui-components/date-field/date-field.component';

/** Picks a day and replays its trip. */
@Component({
  selector: 'vk-trip-controls',
  imports: [DateFieldComponent, FormsModule, ReplayControlsComponent],
  templateUrl: './trip-controls.component.html',
  styleUrl: './trip-controls.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TripControlsComponent {
  readonly player = input.required<TripPlayer>();
  readonly date = input.required<Date>();
  readonly maxDate = input.required<Date>();
  readonly isLoading = input(false);
  /** Whether there was a trip on this day isn't known. */
  readonly isFailed = input(false);
  readonly dayPicked = output<Date | null>();
  readonly retry = output<void>();

  /**
   * Concerns whichever day the player has loaded, not just today: no points give false, a single
   * one gives true.
   */
  protected readonly isTodayTripPresent = computed(() => this.player().points().length > 0);
}
