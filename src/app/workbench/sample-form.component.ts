import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { concatMap, delay, map, of, tap, timer } from 'rxjs';

import { type Form, FormBuilderService } from '../core/formbuilder';
import {
  BusyButtonComponent,
  DateFieldComponent,
  FieldComponent,
  LoadStateComponent,
  PhoneFieldComponent,
  flapForm,
  latest,
} from '../modules/ui-components';
import { NotificationUtilService } from '../utils';

interface Driver {
  name: string;
  shift: string;
  vehicleId: string;
  mobileNumber: string;
  joined: Date;
}

const DRIVER_FORM: Form<Driver> = {
  elements: [
    { key: 'name', active: true, required: true, regex: "[A-Za-z0-9 '.-]{0,49}[A-Za-z0-9]" },
    { key: 'shift', active: true, required: true },
    { key: 'vehicleId', active: true, required: true },
    { key: 'mobileNumber', active: true, required: true },
    { key: 'joined', active: true, required: true },
  ],
};

const STORED: Driver = {
  name: 'Anil Kapoor',
  shift: 'night',
  vehicleId: '4',
  mobileNumber: '+91-9810012345',
  joined: new Date(2024, 5, 3),
};

/** How all add and edit forms are made. One that adds has nothing to read first. */
@Component({
  selector: 'vk-sample-form',
  imports: [
    BusyButtonComponent,
    DateFieldComponent,
    FieldComponent,
    LoadStateComponent,
    PhoneFieldComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './sample-form.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SampleFormComponent {
  private readonly toasts = inject(NotificationUtilService);
  private readonly flap = flapForm();

  protected readonly driver = inject(FormBuilderService).build(DRIVER_FORM);
  protected readonly isSubmitting = this.flap.isSubmitting;
  // In the place of the requests of a REST client. Services answer a list of one, or of none.
  protected readonly stored = latest(() =>
    of([STORED]).pipe(
      delay(800),
      concatMap((found) => found.slice(0, 1)),
      tap((record) => this.driver.reset(record)),
    ),
  );

  private tries = 0;
  protected readonly vehicles = latest(() =>
    timer(1200).pipe(
      map(() => {
        // The first try fails, to show its line.
        if (!this.tries++) throw { summary: '403' };
        return [
          { vehicleId: 4, vehicleDisplayName: 'School bus 4' },
          { vehicleId: 11, vehicleDisplayName: 'Car 11' },
        ];
      }),
    ),
  );

  constructor() {
    this.stored.ask();
    this.vehicles.ask();
  }

  protected updateDriver(): void {
    if (this.driver.invalid) return;
    this.flap.submit(timer(1500), () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Driver updated successfully' }),
    );
  }
}
