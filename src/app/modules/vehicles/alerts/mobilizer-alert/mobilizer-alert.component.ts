/*
 * Lets the user stop a vehicle's engine or allow it to run, after a confirmation. The buttons
 * follow from the last command, kept as JSON text in a two-way model, so the parent learns of each
 * change. A press builds the command and opens the dialog; its `run` submits the request, and
 * success stores the command as the new state. An outcome that nobody knows clears the state,
 * which makes both buttons usable again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { tap } from 'rxjs';

import type { ServiceError, VehicleRecord } from '../../../../entity';
import { DeviceManagerService, VehicleManagerService } from '../../../backend/services';
import { ConfirmDialogService, submission } from '../../../ui-components';

/** Stops the engine of a vehicle from afar, and lets it run again. */
@Component({
  selector: 'vk-mobilizer-alert',
  template: `
    @if (isLoading()) {
      <div class="text-center" role="status">
        <span class="spinner-border spinner-border-sm" aria-hidden="true"></span>
        <span class="visually-hidden">Sending…</span>
      </div>
    } @else {
      <div class="setting">
        <span>Engine</span>
        @if (engineStart() === null) {
          <span class="text-secondary">Its state is not known.</span>
        }
        <button
          type="button"
          class="btn btn-sm btn-primary"
          aria-label="Engine ON"
          [attr.aria-pressed]="engineStart() === true"
          [disabled]="engineStart() === true"
          (click)="updateEngine(true)"
        >
          ON
        </button>
        <button
          type="button"
          class="btn btn-sm btn-danger"
          aria-label="Engine OFF"
          [attr.aria-pressed]="engineStart() === false"
          [disabled]="engineStart() === false"
          (click)="updateEngine(false)"
        >
          OFF
        </button>
      </div>
    }
  `,
  styleUrl: '../setting-rows.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MobilizerAlertComponent {
  private readonly client = inject(DeviceManagerService);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly sending = submission();

  readonly vehicle = input.required<VehicleRecord>();
  /** The command that holds, as the device's record has it; null when the record is missing. */
  readonly mobilizer = model.required<string | null>();

  /** Whether the engine may run; null when nobody knows. */
  protected readonly engineStart = computed(() => mayRun(this.mobilizer()));
  protected readonly isLoading = this.sending.isSubmitting;

  protected updateEngine(engineResume: boolean): void {
    // The two flags are opposites. `mayRun` later reads only `engineResume`.
    const command = { engineResume, engineStop: !engineResume };
    const stopOrStart = this.vehicles.onDevice(this.vehicle(), ({ deviceId }) =>
      this.client.updateEngine(String(deviceId), { command }),
    );
    const request = stopOrStart.pipe(
      tap({
        error: ({ isOutcomeUnknown }: ServiceError) => {
          // Other errors mean that the command wasn't taken, so the former state stays.
          if (isOutcomeUnknown) this.mobilizer.set(null);
        },
      }),
    );
    this.dialogs.confirm({
      content: 'You are going to change the vehicle engine state.',
      style: 'danger',
      // Stored in the form that `mayRun` parses: after OFF it is
      // {"engineResume":false,"engineStop":true}, which gives false and disables the OFF button.
      run: () => this.sending.submit(request, () => this.mobilizer.set(JSON.stringify(command))),
    });
  }
}

/**
 * An empty text counts as running, as no command holds the engine back. Text that can't be parsed
 * or isn't a record gives null, which must stay distinct from false: null disables neither button.
 */
function mayRun(mobilizer: string | null): boolean | null {
  if (mobilizer === '') return true;
  try {
    // A missing record becomes an empty text here, which `JSON.parse` rejects, so it ends in the
    // catch as unknown.
    const command = JSON.parse(mobilizer ?? '');
    // The text "null" parses without an error, and `typeof` calls both null and arrays objects, so
    // each needs its own check.
    const isRecord = command && typeof command === 'object' && !Array.isArray(command);
    return isRecord ? !!command.engineResume : null;
  } catch {
    return null;
  }
}
