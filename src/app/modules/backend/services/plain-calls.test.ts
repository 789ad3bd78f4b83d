/*
 * Checks which request each call without the session token sends: its method, address, body and
 * headers. Each row pairs a call with the request it should cause, and `sends` turns the rows into
 * tests for one service. The same rows run for the web build and the phone build, where only the
 * expected headers differ. A last test looks at what comes back for a shared vehicle.
 */
import { TestBed } from '@angular/core/testing';

import { environment } from '../../../../environments/environment';
import { type Row, answer, provideRestTesting, refuse, sends } from '../../../../testing';
import {
  ApplicationBackendService,
  DashboardManagerService,
  GoogleService,
  SharingManagerService,
  VehicleManagerService,
} from '.';

const login = { userId: 'a', password: 'b', loginUsing: 'email', staySigned: true } as const;
const reset = {
  userId: 'a',
  password: 'b',
  confirmPassword: 'b',
  oldPassword: 'c',
  resetUsing: 'email',
} as const;
const schoolLogin = { schoolId: 's', admissionNumber: 'n', staySigned: true };
const otp = { mobile: '+91-9800000000', otp: '1234' };

/**
 * A row holds the call, the method and address, and the body if one is sent. These calls stand
 * apart because the phone build adds headers to them.
 */
const signIn: Row<ApplicationBackendService>[] = [
  [(c) => c.fetchTenant(), 'GET iam tenant/application/profile'],
  [(c) => c.fetchTenantPolicies(), 'GET iam tenant/application/policies'],
  [(c) => c.loginUser(login), 'POST iam session/login', login],
  [(c) => c.changePassword(reset), 'POST iam password/reset', reset],
  [(c) => c.loginUserForSchool(schoolLogin), 'POST api student/verify', schoolLogin],
  [(c) => c.verifyOtp(otp), 'POST iam session/login/otp', otp],
];
/**
 * These stay without extra headers in both builds. The tenant 'a/b' shows that a slash in a value
 * is encoded and opens no new folder.
 */
const otherPlain: Row<ApplicationBackendService>[] = [
  [(c) => c.fetchApplicationRoutes(), 'GET assets/stub/config/routes.json'],
  [(c) => c.fetchMapStyles(), 'GET assets/stub/config/map-styles.json'],
  [(c) => c.fetchTenantIndex('a/b'), 'GET assets/tenant/a%2Fb/html/login.html'],
  [(c) => c.sendOTPOnEmail({ emailId: 'e' }), 'POST iam sendotp/email', { emailId: 'e' }],
  [(c) => c.verifyEmail('t'), 'POST iam verify/email', { token: 't' }],
  [(c) => c.verifyOTP(otp), 'POST iam verify/mobile', otp],
];

describe('in the web build, without a token', () => {
  sends(ApplicationBackendService, [...signIn, ...otherPlain], {});
  const point = { latitude: 12.5, longitude: 77.25 };
  // The comma belongs to the template. Within a value it would have become %2C.
  const address = 'GET /maps/api/geocode/json?latlng=12.5,77.25&key=';
  sends(GoogleService, [[(c) => c.getAddress(point), address]], {});
  sends(VehicleManagerService, [[(c) => c.getAddress(point), address]], {});
  sends(SharingManagerService, [[(c) => c.getLastLocation('L'), 'GET api vehicles/track']], {
    'sharing-auth-token': 'L',
  });
});

describe('in the phone build', () => {
  // `environment` is one object shared by all tests here, so the build has to be set back after
  // each of them.
  beforeEach(() => (environment.build = 'app'));
  afterEach(() => (environment.build = 'web'));
  sends(ApplicationBackendService, signIn, { Accept: 'application/json', appId: 'MOB' });
  sends(ApplicationBackendService, otherPlain, {});
  sends(DashboardManagerService, [[(c) => c.fetchLiveStatus(), 'GET api vehicles/status']], {
    'auth-token': 'T',
    appId: 'MOB',
  });
});

it('takes the position of a shared vehicle as it comes, and its failures too', () => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  const seen: unknown[] = [];
  // Code 500 in the body still yields the data, and HTTP 403 arrives with its status instead of
  // texts for a user.
  for (const reply of [() => answer({ code: 500, data: { latitude: 1 } }), () => refuse(403)]) {
    TestBed.inject(SharingManagerService)
      .getLastLocation('L')
      .subscribe({ next: (value) => seen.push(value), error: ({ status }) => seen.push(status) });
    // The request has to be out before it can be answered, so this follows the subscription.
    reply();
  }
  expect(seen).toEqual([{ latitude: 1 }, 403]);
});
