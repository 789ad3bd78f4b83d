/*
 * Builds a driver's form from a table of fields, reads one record into it and submits it against a
 * timer. The constructor asks for the record and for the vehicle list as two separate requests, so
 * the list can fail and be asked again without touching the form. `flap` holds the state of the
 * submit, and the template gets just its `isSubmitting`.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { delay, map, of, timer } from 'rxjs';

import { type Form, FormBuilderService } from '../core/formbuilder';
import type { VehicleRecord } from '../entity';
import {
  BusyButtonComponent,
  DateFieldComponent,
  FieldComponent,
  NoRecordComponent,
  PhoneFieldComponent,
  VehicleSelectComponent,
  flapForm,
  latest,
  storedRecord,
} from '../modules/ui-components';
import { NotificationUtilService } from '../utils';

interface Driver {
  name: string;
  shift: string;
  /**
   * A string, unlike the number in the vehicle records: '104' here, 104 there.
   */
  deviceId: string;
  mobileNumber: string;
  joined: Date;
}

/**
 * The pattern of `name` spans 1 to 50 characters: up to 49 of the wider set, then a letter or
 * digit at the end.
 */
const DRIVER_FORM: Form<Driver> = {
  elements: [
    { key: 'name', active: true, required: true, regex: "[A-Za-z0-9 '.-]{0,49}[A-Za-z0-9]" },
    { key: 'shift', active: true, required: true },
    { key: 'deviceId', active: true, required: true },
    { key: 'mobileNumber', active: true, required: true },
    { key: 'joined', active: true, required: true },
  ],
};

/**
 * Months of `Date` count from 0, so `joined` is 3 June 2024.
 */
const STORED: Driver = {
  name: 'Anil Kapoor',
  shift: 'night',
  deviceId: '104',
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
    NoRecordComponent,
    PhoneFieldComponent,
    ReactiveFormsModule,
    VehicleSelectComponent,
  ],
  templateUrl: './sample-form.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SampleFormComponent {
  private readonly toasts = inject(NotificationUtilService);
  private readonly flap = flapForm();

  protected readonly driver = inject(FormBuilderService).build(DRIVER_FORM);
  protected readonly isSubmitting = this.flap.isSubmitting;
  // In the place of the requests of a REST client.
  protected readonly stored = storedRecord({
    form: this.driver,
    // The answer is a list with one record in it, and it's the same for every id.
    read: (_driverId: number) => of([STORED]).pipe(delay(800)),
    values: (driver) => driver,
  });

  /**
   * Kept outside the request function, as a local counter would begin at 0 on each run. The first
   * run reads 0 and throws; later ones read 1 or more and get the list.
   */
  private tries = 0;
  /** In a real screen: `vehicleList()`. */
  protected readonly vehicles = latest(() =>
    timer(1200).pipe(
      map((): VehicleRecord[] => {
        // The first try fails, to show its line.
        if (!this.tries++) throw { summary: '403' };
        return [
          { deviceId: 104, vehicleDisplayName: 'School bus 4', vehicleNumber: 'HR 26 AB 1234' },
          { vehicleDisplayName: 'Without a device', vehicleNumber: 'HR 26 AB 1240' },
          { deviceId: 111, vehicleDisplayName: 'Car 11', vehicleNumber: 'HR 26 AB 1241' },
        ];
      }),
    ),
  );

  constructor() {
    this.stored.ask(7);
    this.vehicles.ask();
  }

  protected updateDriver(): void {
    // An invalid form stops here, before `flap` hears of a submit.
    if (this.driver.invalid) return;
    this.flap.submit(timer(1500), () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Driver updated successfully' }),
    );
  }
}
