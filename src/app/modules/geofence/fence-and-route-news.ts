import { Injectable } from '@angular/core';

import { RecordMessages } from '../../utils';

/** Tells the list of fences that one may have been saved. */
@Injectable({ providedIn: 'root' })
export class FenceNews extends RecordMessages<never> {
  readonly edited = this.tellOfChange;
  readonly getEditStatus = this.changed;
}

/** Tells the list of routes that one may have been saved. */
@Injectable({ providedIn: 'root' })
export class RouteNews extends RecordMessages<never> {
  readonly edited = this.tellOfChange;
  readonly getEditStatus = this.changed;
}
