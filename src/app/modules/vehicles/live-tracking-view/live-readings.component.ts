/*
 * Derives what the template shows of a followed vehicle from its last position. The chain starts
 * at the vehicle input, so a new record from the parent updates the look, the age of the speed and
 * the protocol flags together. A missing speed is read as 0 and gets the look of that speed. An
 * address is looked up on request only.
 */
import { DatePipe, DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import type { VehicleRecord } from '../../../entity';
import { timeNow } from '../../../utils';
import { movingStatus } from '../../tracker/vehicle-state';
import { KontsToKmphPipe } from '../../ui-components/pipes/konts-to-kmph.pipe';
import { TimeAgoDirective } from '../../ui-components/directives/time-ago.directive';
import { addressLookup } from '../address-lookup';
import { VehicleBatteryPipe } from '../pipes/vehicle-battery.pipe';
import { isSpeedOld, reading } from '../readings';
import { STATUS_LOOKS } from '../status-looks';

/** The instruments of a vehicle that is followed live. */
@Component({
  selector: 'vk-live-readings',
  imports: [DatePipe, DecimalPipe, KontsToKmphPipe, TimeAgoDirective, VehicleBatteryPipe],
  templateUrl: './live-readings.component.html',
  styleUrl: './live-readings.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveReadingsComponent {
  readonly vehicle = input.required<VehicleRecord>();

  protected readonly last = computed(() => this.vehicle().ll);
  /** As the picture on the map has it. */
  protected readonly look = computed(
    () => STATUS_LOOKS[movingStatus(reading(this.last()?.speedKPH))],
  );
  private readonly now = timeNow();
  /**
   * Depends on the clock as well as on the position, so a speed can turn old while no message
   * comes: the last one said moving, but listStatus by now gives stopped or no-data.
   */
  protected readonly isOld = computed(() => isSpeedOld(this.last(), this.now()));
  /** Devices that are wired to the engine. */
  protected readonly isTeltonika = computed(() => this.last()?.protocol === 'teltonika');
  protected readonly hasVoltage = computed(
    () => this.isTeltonika() || this.last()?.protocol === 'orlix',
  );
  protected readonly lookup = addressLookup();
  protected readonly reading = reading;

  protected resolveAddress(): void {
    // The position is taken at the moment of asking; without one nothing is asked.
    const last = this.last();
    if (last) this.lookup.ask(last);
  }
}
