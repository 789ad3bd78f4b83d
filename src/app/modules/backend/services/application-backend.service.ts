import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, filter, map, of, tap, throwError } from 'rxjs';

import { environment } from '../../../../environments/environment';
import type {
  Email,
  Id,
  Login,
  MobileOtp,
  MqttCredentials,
  PasswordReset,
  RoleKey,
  RouteEntry,
  SchoolLogin,
  ServiceResponse,
  TenantBootstrap,
  UserProfile,
} from '../../../entity';
import { SESSION_KEY, isToken } from '../../../utils';
import { BaseHttpService } from './base-http.service';
import { type PlainAnswer, extractData, parse, requireRecord, requireSuccess } from './envelope';
import { catchPlainError, catchSignInError } from './failures';
import { fill } from './fill';
import { asKind } from './patience';
import { PlainHttpClient } from './plain-http-client';
import { requireAnswer } from './require-answer';

/** Sign-in, tenant and session: everything around being, or becoming, a signed-in user. */
@Injectable({ providedIn: 'root' })
export class ApplicationBackendService extends BaseHttpService {
  private readonly plainHttp = inject(PlainHttpClient);

  private readonly IAM_URL = environment.iamBaseUrl;
  private readonly LOGIN = `${this.IAM_URL}session/login`;
  private readonly LOGOUT = `${this.IAM_URL}session/logout`;
  private readonly ACT_AS = `${this.IAM_URL}session/actas`;
  private readonly VERIFY_OTP_IAM = `${this.IAM_URL}session/login/otp`;
  private readonly CHANGE_PASSOWRD = `${this.IAM_URL}password/reset`;
  private readonly SEND_OTP_ON_EMAIL = `${this.IAM_URL}sendotp/email`;
  private readonly VERIFY_EMAIL = `${this.IAM_URL}verify/email`;
  private readonly VERIFY_OTP_MAIL = `${this.IAM_URL}verify/mobile`;
  private readonly FETCH_TENANT_INFO = `${this.IAM_URL}tenant/application/profile`;
  private readonly FETCH_TENANT_POLICY = `${this.IAM_URL}tenant/application/policies`;
  private readonly USER_ROLES = `${this.IAM_URL}group`;
  private readonly VERIFY_STUDENT = `${this.BASE_URL}student/verify`;
  private readonly USER_PROFILE = `${this.BASE_URL}users/profile?preSignedUrl=false`;
  private readonly ZOR_MQTT_AUTH = `${this.BASE_URL}users/keys`;
  private readonly FETCH_ROUTES = 'assets/stub/config/routes.json';
  private readonly FETCH_MAP_STYLES = 'assets/stub/config/map-styles.json';
  private readonly TENANT_INDEX = 'assets/tenant/{key}/html/login.html';

  fetchTenant(): Observable<PlainAnswer<TenantBootstrap>> {
    return this.read(this.FETCH_TENANT_INFO, phoneHeaders());
  }

  /** What the tenant switches on: see `TenantPolicy`. */
  fetchTenantPolicies(): Observable<PlainAnswer<string[]>> {
    return this.read(this.FETCH_TENANT_POLICY, phoneHeaders());
  }

  /** The view table. */
  fetchApplicationRoutes(): Observable<PlainAnswer<RouteEntry[]>> {
    return this.read(this.FETCH_ROUTES);
  }

  fetchMapStyles(): Observable<PlainAnswer<object[]>> {
    return this.read(this.FETCH_MAP_STYLES);
  }

  /** The tenant's own piece of the sign-in page. A tenant without one ends without a value. */
  fetchTenantIndex(tenantKey: string): Observable<string> {
    return this.plainHttp
      .get(fill(this.TENANT_INDEX, { key: tenantKey }), { responseType: 'text' })
      .pipe(catchError(() => EMPTY));
  }

  /** Yields the session token. Only a non-empty text is one. */
  loginUser(login: Login): Observable<PlainAnswer<string>> {
    return this.signIn(this.LOGIN, login);
  }

  /** Yields the number that the one-time password goes to. */
  loginUserForSchool(login: SchoolLogin): Observable<PlainAnswer<{ mobile?: string }>> {
    return this.signIn(this.VERIFY_STUDENT, login);
  }

  /** Signs in with a one-time password. Yields the session token, as `loginUser` does. */
  verifyOtp(otp: MobileOtp): Observable<PlainAnswer<string>> {
    return this.signIn(this.VERIFY_OTP_IAM, otp);
  }

  changePassword(change: PasswordReset): Observable<unknown> {
    return this.confirm(this.CHANGE_PASSOWRD, change, phoneHeaders());
  }

  sendOTPOnEmail(email: Email): Observable<unknown> {
    return this.confirm(this.SEND_OTP_ON_EMAIL, email);
  }

  verifyEmail(token: string): Observable<unknown> {
    return this.confirm(this.VERIFY_EMAIL, { token });
  }

  /** Confirms a mobile number. To sign in with a one-time password is `verifyOtp`. */
  verifyOTP(otp: MobileOtp): Observable<unknown> {
    return this.confirm(this.VERIFY_OTP_MAIL, otp);
  }

  fetchUserProfile(): Observable<UserProfile> {
    return this.send<UserProfile | null>('GET', this.USER_PROFILE).pipe(
      tap((data) => requireRecord(data)),
      requireAnswer,
    );
  }

  /**
   * Whose session a token stands for, whatever this window shows; nobody's if it is refused. Some
   * users have no profile, and nothing tells who they are.
   */
  fetchUserOf(token: string): Observable<UserProfile | undefined> {
    const headers = { [SESSION_KEY]: token };
    return this.plainHttp.get<ServiceResponse<UserProfile>>(this.USER_PROFILE, { headers }).pipe(
      map((reply) => parse(reply)),
      catchError((failure) => {
        const status = Number(failure.status ?? failure.name);
        if (status === 405) return of({ userid: '' });
        return [401, 403].includes(status) ? of(undefined) : throwError(() => failure);
      }),
    );
  }

  /** What the user's group may do. The list may hold further keys. */
  fetchUserRoles(): Observable<RoleKey[]> {
    return this.sendForList<RoleKey>('GET', this.USER_ROLES).pipe(requireAnswer);
  }

  logout(): Observable<unknown> {
    return this.send('GET', this.LOGOUT);
  }

  /** Yields a session token of the given sub-user; nothing where the server has none. */
  getActAsToken(user: { userId: Id }): Observable<string> {
    return this.send('POST', this.ACT_AS, user, 'read').pipe(filter(isToken));
  }

  authorizeMQTT(topic: { Topic: string }): Observable<MqttCredentials> {
    return this.send('POST', this.ZOR_MQTT_AUTH, topic, 'read');
  }

  private read<T>(url: string, headers = {}): Observable<PlainAnswer<T>> {
    return this.plainHttp.get<ServiceResponse<T>>(url, { headers }).pipe(
      map((reply) => extractData(reply)),
      catchError(catchPlainError),
    );
  }

  private signIn<T>(url: string, body: object): Observable<PlainAnswer<T>> {
    return this.plainHttp.post<ServiceResponse<T>>(url, body, { headers: phoneHeaders() }).pipe(
      map((reply) => extractData(reply)),
      catchError(catchSignInError),
    );
  }

  /** For calls that answer nothing but whether they worked. */
  private confirm(url: string, body: object, headers = {}): Observable<unknown> {
    const context = asKind('command');
    return this.plainHttp.post<ServiceResponse>(url, body, { headers, context }).pipe(
      map((reply) => requireSuccess(reply)),
      catchError(catchSignInError),
    );
  }
}

function phoneHeaders(): Record<string, string> {
  return environment.build === 'app'
    ? { Accept: 'application/json', appId: environment.appId }
    : {};
}
