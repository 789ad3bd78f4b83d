import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';

import type { VehicleRecord } from '../../../entity';
import { FormField, asPlainField } from '../form-field';
import type { Latest } from '../latest/latest';
import { LoadStateComponent } from '../load-state/load-state.component';

/**
 * One of the user's vehicles. The control holds its device's id as text, or another key of its
 * record. A vehicle that lacks the key is listed, but can't be chosen.
 *
 *     readonly vehicles = vehicleList();
 *     <vk-vehicle-select formControlName="uniqueId" [of]="vehicles" />
 */
@Component({
  selector: 'vk-vehicle-select',
  imports: [LoadStateComponent],
  providers: [asPlainField(() => VehicleSelectComponent)],
  template: `
    <select
      #list
      class="form-select"
      [id]="id()"
      [disabled]="isDisabled()"
      (change)="choose(list.value)"
      (blur)="touched()"
    >
      @if (none(); as text) {
        <option value="">{{ text }}</option>
      } @else if (!isListed()) {
        <option value="" hidden></option>
      }
      @for (choice of choices(); track $index) {
        <option
          [attr.value]="choice.key || null"
          [disabled]="!choice.key"
          [selected]="!!choice.key && choice.key === value()"
        >
          {{ choice.name }}
        </option>
      }
    </select>
    <vk-load-state
      inline
      empty="There are no vehicles yet."
      failed="The vehicles could not be loaded."
      [of]="of()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleSelectComponent extends FormField<string> {
  readonly of = input.required<Latest<void, VehicleRecord[]>>();
  readonly key = input<'deviceId' | 'vehicleId' | 'vehicleNumber'>('deviceId');
  /** Where no vehicle is a choice too, what that is called. The control then holds an empty text. */
  readonly none = input<string>();

  protected readonly value = signal('');
  protected readonly choices = computed(() =>
    (this.of().value() ?? []).map((vehicle) => ({
      key: String(vehicle[this.key()] || ''),
      name: `${vehicle.vehicleDisplayName ?? ''}\u00a0${vehicle.vehicleNumber ?? ''}`,
    })),
  );
  protected readonly isListed = computed(
    () => !!this.value() && this.choices().some(({ key }) => key === this.value()),
  );

  writeValue(value: unknown): void {
    this.value.set(String(value ?? ''));
  }

  protected choose(key: string): void {
    this.value.set(key);
    this.emit(key);
  }
}
