/*
 * Reads, adds and changes users, and reads the companies, groups and upload results that go with
 * them. Users and companies are kept under BASE_URL, while registration, groups and bulk uploads
 * go to the IAM base address. A bulk upload is followed up in steps: the history lists the
 * batches, and a batch's id then opens its successes or its failures.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import { environment } from '../../../../environments/environment';
import type {
  Company,
  Id,
  SubUser,
  TariffUpdate,
  UserFileUpload,
  UserGroup,
  UserRegistration,
  UserUploadBatch,
  UserUploadRecord,
} from '../../../entity';
import { BaseHttpService } from './base-http.service';
import { fill } from './fill';

/** The users below the signed-in one. */
@Injectable({ providedIn: 'root' })
export class UserManagementService extends BaseHttpService {
  private readonly MY_USERS = `${this.BASE_URL}users`;
  private readonly FETCH_ONE = `${this.BASE_URL}users/{userId}`;
  /**
   * The same address as the list of users; only the verb tells them apart. It has no slot for an
   * id, so the update itself must say which user is meant.
   */
  private readonly UPDATE_ONE = `${this.BASE_URL}users`;
  private readonly SEND_USER_TOKEN = `${this.BASE_URL}users/token`;
  private readonly MY_COMPANIES = `${this.BASE_URL}company`;
  private readonly ADD_USER = `${environment.iamBaseUrl}user/register/application`;
  private readonly ADD_USER_NO_PASSWORD = `${environment.iamBaseUrl}user/register/nopassword`;
  private readonly FETCH_SUB_GROUPS = `${environment.iamBaseUrl}group/sub`;
  private readonly UPLOAD_REGISTER = `${environment.iamBaseUrl}user/bulk/upload`;
  private readonly FETCH_UPLOAD_HISTORY = `${environment.iamBaseUrl}user/bulk`;
  private readonly FETCH_SUCCESS_UPLOAD_HISTORY = `${environment.iamBaseUrl}user/bulk/{bulkId}/success`;
  private readonly FETCH_FAILED_UPLOAD_HISTORY = `${environment.iamBaseUrl}user/bulk/{bulkId}/failed`;

  getMyUsers(): Observable<SubUser[]> {
    return this.sendForList('GET', this.MY_USERS);
  }

  getOneUser(userId: Id): Observable<SubUser> {
    return this.send('GET', fill(this.FETCH_ONE, { userId }));
  }

  updateOneUser(update: TariffUpdate): Observable<unknown> {
    return this.send('PUT', this.UPDATE_ONE, update);
  }

  /** Tells the server where to push this user's messages. */
  sendUserTokenToServer(token: string): Observable<unknown> {
    // The token is wrapped in an object, so the server gets a JSON body with one field and not a
    // bare string.
    return this.send('POST', this.SEND_USER_TOKEN, { token }, 'read');
  }

  getMyCompanies(): Observable<Company[]> {
    return this.sendForList('GET', this.MY_COMPANIES);
  }

  addUser(user: UserRegistration): Observable<unknown> {
    return this.send('POST', this.ADD_USER, user);
  }

  addUserWithoutPassword(user: UserRegistration): Observable<unknown> {
    return this.send('POST', this.ADD_USER_NO_PASSWORD, user);
  }

  /** The groups that a new user may belong to. */
  fetchSubGroups(): Observable<UserGroup[]> {
    return this.sendForList('GET', this.FETCH_SUB_GROUPS);
  }

  /** Registers the users of a spreadsheet. */
  bulkUpload({ uploadFileName, b64Data, groupId }: UserFileUpload): Observable<unknown> {
    // The server's names for the file differ from the form's: uploadFileName is sent as fileName
    // and b64Data as base64Data. Renaming a key here changes the request, not just the code.
    const body = { fileName: uploadFileName, base64Data: b64Data, groupId };
    return this.send('POST', this.UPLOAD_REGISTER, body, 'upload');
  }

  fetchUploadHistory(): Observable<UserUploadBatch[]> {
    return this.sendForList('GET', this.FETCH_UPLOAD_HISTORY);
  }

  fetchSuccessUploadHistory(bulkId: Id): Observable<UserUploadRecord[]> {
    return this.sendForList('GET', fill(this.FETCH_SUCCESS_UPLOAD_HISTORY, { bulkId }));
  }

  fetchFailedUploadHistory(bulkId: Id): Observable<UserUploadRecord[]> {
    return this.sendForList('GET', fill(this.FETCH_FAILED_UPLOAD_HISTORY, { bulkId }));
  }
}
