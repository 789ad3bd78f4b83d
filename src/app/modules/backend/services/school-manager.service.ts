/*
 * Reads schools and students and sends new or changed students to the server. Ids go into address
 * templates through fill, then the inherited senders make the request and hand back an observable.
 * Registering goes to the IAM base address, the rest to BASE_URL.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import { environment } from '../../../../environments/environment';
import type {
  Id,
  PaginationRequest,
  PaginationResponse,
  School,
  Student,
  UserRegistration,
} from '../../../entity';
import { BaseHttpService } from './base-http.service';
import { fill } from './fill';

/** Schools and their students. A student belongs to a parent, who is a user. */
@Injectable({ providedIn: 'root' })
export class SchoolManagerService extends BaseHttpService {
  private readonly FETCH_ALL_SCHOOLS = `${this.BASE_URL}school/all`;
  private readonly FETCH_SCHOOL_USER_BY_SCHOOL_ID = `${this.BASE_URL}school/{id}/users`;
  /**
   * Has to stand above the two templates that build on it, because class fields get their values
   * from top to bottom.
   */
  private readonly SERVICE_ROOT_STUDENT = `${this.BASE_URL}student`;
  private readonly FETCH_STUDENTS = `${this.SERVICE_ROOT_STUDENT}?p={p}&ps={ps}&st={st}`;
  /**
   * The slot takes the id of the parent, not of a student.
   */
  private readonly FETCH_ONE = `${this.SERVICE_ROOT_STUDENT}/{userId}`;
  private readonly ADD_USER_NO_PASSWORD = `${environment.iamBaseUrl}user/register/nopassword`;

  fetchSchools(): Observable<School[]> {
    return this.sendForList('GET', this.FETCH_ALL_SCHOOLS);
  }

  fetchAllSchool(): Observable<School[]> {
    return this.fetchSchools();
  }

  fetchSchoolUsers(schoolId: Id): Observable<Student[]> {
    return this.sendForList('GET', fill(this.FETCH_SCHOOL_USER_BY_SCHOOL_ID, { id: schoolId }));
  }

  fetchStudent(request: PaginationRequest): Observable<PaginationResponse<Student>> {
    // The template goes in with its slots still open; fetchPage gets the request to fill them.
    return this.fetchPage(this.FETCH_STUDENTS, request);
  }

  /** All students of one parent, whatever page is asked for. */
  fetchOneStudent(
    userId: Id,
    _request?: PaginationRequest,
  ): Observable<PaginationResponse<Student>> {
    return this.sendForPage('GET', fill(this.FETCH_ONE, { userId }));
  }

  /** Registers the parent together with the student. */
  saveStudent(parent: UserRegistration): Observable<unknown> {
    return this.send('POST', this.ADD_USER_NO_PASSWORD, parent);
  }

  editStudent(student: Student): Observable<unknown> {
    return this.send('POST', this.SERVICE_ROOT_STUDENT, student);
  }
}
