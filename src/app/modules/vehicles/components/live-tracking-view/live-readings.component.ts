import { DatePipe, DecimalPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';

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

  private readonly now = signal(Date.now());
  protected readonly last = computed(() => this.vehicle().ll);
  /** A vehicle that falls silent doesn't go on running. */
  private readonly status = computed(() => listStatus(this.last(), this.now()));
  protected readonly look = computed(() => STATUS_LOOKS[this.status()]);
  /** The speed is from a time ago. */
  protected readonly isOld = computed(() => ['stopped', 'no-data'].includes(this.status()));
  /** Devices that are wired to the engine. */
  protected readonly isTeltonika = computed(() => this.last()?.protocol === 'teltonika');
  protected readonly hasVoltage = computed(
    () => this.isTeltonika() || this.last()?.protocol === 'orlix',
  );
  protected readonly address = addressOf(this.last);
  protected readonly reading = reading;

  constructor() {
    const timer = setInterval(() => this.now.set(Date.now()), 10_000);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }
}
