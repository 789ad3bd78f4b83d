/*
 * Describes the fields of the fence form once as a type and once as configuration, from which the
 * shared builder makes the form. The two have to be changed together.
 */
import { Injectable, inject } from '@angular/core';
import type { FormControl, FormGroup } from '@angular/forms';
import type { Observable } from 'rxjs';

import type { GeofenceRecord, GeofenceShape } from '../../entity';
import { type ControlConfig, VkFormBuilderService } from '../common';

export type GeofenceForm = FormGroup<{
  name: FormControl<string | null>;
  geofenceType: FormControl<GeofenceRecord['geofenceType'] | null>;
  description: FormControl<string | null>;
  /** Valid while there is one shape on the map. */
  polygon: FormGroup<{ shape: FormControl<GeofenceShape | null> }>;
}>;

/**
 * A name has 1 to 25 letters, digits or blanks and must not end with a blank: "Gate 7" fits, "Gate
 * " doesn't. A description has up to 250 characters on one line, as the dot matches no line break.
 */
const FIELDS: ControlConfig[] = [
  {
    KEY: 'name',
    TYPE: 'CONTROL',
    REQUIRED: true,
    PATTERN: /^([a-zA-Z0-9\s]{0,24})([a-zA-Z0-9])$/,
  },
  { KEY: 'geofenceType', TYPE: 'CONTROL', REQUIRED: true },
  { KEY: 'description', TYPE: 'CONTROL', PATTERN: '^(.{1,250})$' },
  { KEY: 'polygon', TYPE: 'GROUP', CONTROLS: [{ KEY: 'shape', TYPE: 'CONTROL' }] },
];

@Injectable({ providedIn: 'root' })
export class GeofenceFormService {
  private readonly builder = inject(VkFormBuilderService);

  /** A new form at each subscription, delivered at once. */
  getManageGeoLocationForm(): Observable<GeofenceForm> {
    // The cast is unchecked: a KEY that differs from GeofenceForm still compiles.
    return this.builder.getForm(FIELDS) as Observable<GeofenceForm>;
  }
}
