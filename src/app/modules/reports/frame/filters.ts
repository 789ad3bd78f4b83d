import { FormControl, FormGroup, Validators } from '@angular/forms';

import { dateWindow } from '../../ui-components';

/** A choice that a report can't do without. */
export const requiredChoice = () =>
  new FormControl('', { nonNullable: true, validators: Validators.required });

/** The filter of the reports on one vehicle. */
export const vehicleFilter = () => new FormGroup({ uniqueId: requiredChoice(), ...dateWindow() });

export type VehicleFilter = ReturnType<ReturnType<typeof vehicleFilter>['getRawValue']>;
