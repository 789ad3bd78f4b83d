/*
 * Sends a GET to the base address through the inherited sender and hands on the reply untyped.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Id } from '../../../entity';
import { BaseHttpService } from './base-http.service';

@Injectable({ providedIn: 'root' })
export class StudentManagerService extends BaseHttpService {
  fetchStudents(_schoolId: Id): Observable<unknown> {
    return this.send('GET', this.BASE_URL);
  }
}
