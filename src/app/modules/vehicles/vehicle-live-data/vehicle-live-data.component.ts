/*
 * Holds no position of its own: the parent passes one in, the age flag is derived from it, and
 * this class asks for an address only when resolveAddress runs.
 */
import { DatePipe, DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import type { Id, LastLocation } from '../../../entity';
import { KontsToKmphPipe } from '../../ui-components/pipes/konts-to-kmph.pipe';
import { addressLookup, addressOf } from '../address-lookup';
import { isSpeedOld, reading } from '../readings';

/** The readings of a vehicle's last position, and on request its address. */
@Component({
  selector: 'vk-vehicle-live-data',
  imports: [DatePipe, DecimalPipe, KontsToKmphPipe],
  templateUrl: './vehicle-live-data.component.html',
  styleUrl: './vehicle-live-data.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleLiveDataComponent {
  readonly ll = input.required<LastLocation>();
  readonly deviceId = input<Id | null>();
  /** Its name. */
  readonly vehicle = input.required<string | undefined>();

  protected readonly lookup = addressLookup();
  protected readonly addressOf = addressOf;
  protected readonly reading = reading;
  /**
   * Runs again when another position object comes in. Changing fields inside the same object would
   * go unnoticed, since the signal compares by identity.
   */
  protected readonly isOld = computed(() => isSpeedOld(this.ll()));

  /**
   * Takes the position as it is at the moment of the call.
   */
  protected resolveAddress(): void {
    this.lookup.ask(this.ll());
  }
}
