import { Injectable } from '@angular/core';

import { RecordMessages } from '../../utils';

/** Tells the list of fences that one was added. */
@Injectable({ providedIn: 'root' })
export class FenceNews extends RecordMessages<never> {}

/** Tells the list of routes that one was added. */
@Injectable({ providedIn: 'root' })
export class RouteNews extends RecordMessages<never> {}
