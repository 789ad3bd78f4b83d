import { DatePipe, DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import type { VehicleRecord } from '../../../../entity';
import { listStatus } from '../../../tracker';
import { KontsToKmphPipe, TimeAgoDirective } from '../../../ui-components';
import { VehicleBatteryPipe } from '../../pipes/vehicle-battery.pipe';
import { reading } from '../../readings';
import { STATUS_LOOKS } from '../../status-looks';
import { addressOf } from './address-of';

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
  protected readonly status = computed(() => listStatus(this.last()));
  protected readonly look = computed(() => STATUS_LOOKS[this.status()]);
  /** Devices that are wired to the engine. */
  protected readonly isTeltonika = computed(() => this.last()?.protocol === 'teltonika');
  protected readonly hasVoltage = computed(
    () => this.isTeltonika() || this.last()?.protocol === 'orlix',
  );
  protected readonly address = addressOf(this.last);
  protected readonly reading = reading;
}
