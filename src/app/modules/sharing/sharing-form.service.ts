/*
 * Describes the share form as two required dates and has `FormBuilderService` build a reactive
 * form from that description.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import { type Form, FormBuilderService, type FormOf } from '../../core/formbuilder';

export interface SharingPeriod {
  from: Date;
  to: Date;
}

/**
 * The keys must match `SharingPeriod`, as `ShareVehicleComponent` reads `from` and `to` from the
 * form's value.
 */
const SHARING_FORM: Form<SharingPeriod> = {
  elements: [
    { key: 'from', active: true, required: true },
    { key: 'to', active: true, required: true },
  ],
};

@Injectable({ providedIn: 'root' })
export class SharingFormService {
  private readonly forms = inject(FormBuilderService);

  getSharingForm(): Observable<FormOf<SharingPeriod>> {
    return this.forms.getReactiveForm(SHARING_FORM);
  }
}
