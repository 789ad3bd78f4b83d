/*
 * Follows calls of real services through the whole REST layer and checks what the caller finally
 * gets, whatever the server does. A test starts a call with `outcome`, which subscribes and so
 * sends the request, then plays the server with `answer`, `refuse` or `reply`, and at last reads
 * what was seen. The tables cover answers with and without the session token, lists and pages,
 * requests that nobody answers, and the end of a session after HTTP 403. Order counts throughout:
 * the call must be under way before the server can reply.
 */
import { HttpEventType } from '@angular/common/http';
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';

import { answer, provideRestTesting, refuse } from '../../../../testing';
import { SignedInSession } from '../../../utils';
import {
  ApplicationBackendService,
  DashboardManagerService,
  DeviceManagerService,
  GoogleService,
  ReportsManagerService,
  RouteManagerService,
  SchoolManagerService,
  VehicleManagerService,
} from '.';

/** What a caller gets, told in a word and its value. */
function outcome(call: Observable<unknown>): () => unknown[] {
  // Everything lands in one flat list, so a value followed by completion reads 'value', 1, 'end'.
  const seen: unknown[] = [];
  call.subscribe({
    next: (value) => seen.push('value', value),
    // A `ServiceError` is known by its summary. Failures that come raw have none and are told by
    // name and message instead.
    error: ({ summary, detail, name, message }) =>
      seen.push('failure', ...(summary ? [summary, detail] : [name, message])),
    complete: () => seen.push('end'),
  });
  // Handing out a function lets a test look more than once, for instance before and after a time
  // limit.
  return () => seen;
}

function reply(status: number, body: string | object | null): void {
  // Takes whatever request is open and fails unless there is exactly one, so calls have to be
  // answered one at a time.
  const request = TestBed.inject(HttpTestingController).expectOne(() => true);
  request.flush(body, { status, statusText: 'Broken' });
}

const TIMED_OUT = [
  'failure',
  'Session Timed Out',
  'You have been logged out of the system due to inactivity. Please login again',
];

// Stored tokens outlive a test, so they are cleared before the services of the next one are made.
beforeEach(() => {
  localStorage.clear();
  TestBed.configureTestingModule({ providers: provideRestTesting() });
});

describe('an answer to a call with the session token', () => {
  // The code in the body decides, not the HTTP status. No code at all passes as success, and
  // messages beside code 200 are ignored. Code 405, as number or text, ends the call without a
  // value. Code 403 in the body is a plain failure and, unlike HTTP 403, ends no session.
  it.each([
    [{ code: 200, data: { start: 1 } }, 'value', { start: 1 }, 'end'],
    [{ code: 201 }, 'value', undefined, 'end'],
    [{ data: 'T' }, 'value', 'T', 'end'],
    [{ code: 200, data: 1, errorMessages: ['A', 'B'] }, 'value', 1, 'end'],
    [{ code: 405, message: 'Nothing today' }, 'end'],
    [{ code: '405' }, 'end'],
    [{ code: 400, errorMessages: ['A', 'B'] }, 'failure', 'Error', 'A,B'],
    [{ code: 400, errorMessages: 'A' as never }, 'failure', 'Error', 'A'],
    [{ code: 401 }, 'failure', 'Error', 'Your session has been terminated'],
    [{ code: 403 }, 'failure', 'Error', 'Server Error'],
    [{ code: 406, data: 1 }, 'failure', 'Error', 'Server Error'],
    [{ code: 500, errorMessages: [] }, 'failure', 'Error', 'Server Error'],
    [null, 'failure', 'Error', 'The server sent an empty answer'],
  ])('%j gives %j %j %j', (reply, ...expected) => {
    const seen = outcome(TestBed.inject(VehicleManagerService).fetchDeviceMapping(1));
    answer(reply!);
    expect(seen()).toEqual(expected);
  });

  // Here "no data" is not turned into a quiet end: code 405 arrives as an error whose name is the
  // code. Its message is the server's text or, without one, a fixed text.
  it.each([
    [{ code: 405, message: 'Nothing today' }, '405', 'Nothing today'],
    [{ code: 405 }, '405', 'No data found'],
    [{ code: 400, errorMessages: ['A', 'B'] }, '400', 'A,B'],
  ])('%j reaches a caller who wants failures as they come', (reply, ...expected) => {
    const seen = outcome(TestBed.inject(DeviceManagerService).updateDevice({ deviceId: 1 }));
    answer(reply);
    expect(seen()).toEqual(['failure', ...expected]);
  });
});

describe('an answer in the place of a list', () => {
  const school = { schoolId: 1, schoolName: 'Lakeview' };

  // Nothing there counts as an empty list, and a null between records is dropped. A text in the
  // place of a list is a failure, so that an HTML page is not shown as "no records".
  it.each([
    [[school, null], 'value', [school], 'end'],
    [null, 'value', [], 'end'],
    [{}, 'value', [], 'end'],
    ['<html>', 'failure', 'Error', 'The server sent an answer that can not be read'],
  ])('%j gives %j %j %j', (data, ...expected) => {
    const seen = outcome(TestBed.inject(SchoolManagerService).fetchSchools());
    answer({ code: 200, data });
    expect(seen()).toEqual(expected);
  });

  // The total is the server's, not a count of the rows: '12' becomes the number 12 although one
  // record is left after the null is dropped.
  it.each([
    [null, [], 0],
    [{ page: 0, records: null, totalRecords: 0 }, [], 0],
    [{ page: 0, records: [null, { vehicleId: 7 }], totalRecords: '12' }, [{ vehicleId: 7 }], 12],
  ])('%j is a page of %j', (data, records, totalRecords) => {
    const page = { page: 0, pageSize: 10, searchText: '', sort: {}, searchParameter: {} };
    const seen = outcome(TestBed.inject(VehicleManagerService).fetchVehicleList(page));
    answer({ code: 200, data });
    expect(seen()).toEqual(['value', { page: 0, records, totalRecords }, 'end']);
  });

  // A bare list is refused, even an empty one, because it has no page number and no total.
  it.each([[[]], [[{ vehicleId: 7 }]]])('%j is no page', (data) => {
    const page = { page: 0, pageSize: 10, searchText: '', sort: {}, searchParameter: {} };
    const seen = outcome(TestBed.inject(VehicleManagerService).fetchVehicleList(page));
    answer({ code: 200, data });
    expect(seen()).toContain('failure');
  });

  // An empty list is an object to JavaScript as well, so it needs a row of its own beside a text
  // and a number.
  it.each([[[]], ['<html>'], [7]])('%j is neither a profile nor figures', (data) => {
    for (const call of [
      TestBed.inject(ApplicationBackendService).fetchUserProfile(),
      TestBed.inject(DashboardManagerService).fetchLiveStatus(),
    ]) {
      const seen = outcome(call);
      answer({ code: 200, data });
      expect(seen()).toContain('failure');
    }
  });
});

// Whatever is no usable token ends the call without a value and without a failure, so a caller has
// to be ready for no token at all.
it.each([
  ['T', 'value', 'T', 'end'],
  ['', 'end'],
  [null, 'end'],
  [{}, 'end'],
])('takes %j for a token: %j', (data, ...expected) => {
  const seen = outcome(TestBed.inject(ApplicationBackendService).getActAsToken({ userId: 1 }));
  answer({ code: 200, data });
  expect(seen()).toEqual(expected);
});

it('skips records that are gone wherever a list stands, and keeps the places of plain values', () => {
  const seen = outcome(TestBed.inject(RouteManagerService).fetchroute());
  // Traced through: the outer null goes, `[null, stop]` becomes a list of one, and `[null]`
  // becomes an empty list that keeps its place. In `path` the null between 28 and 5 stays, since
  // dropping it would move the 5; in `seen` the leading null goes.
  const stop = { routeId: 1, path: [[28, null, 5]], seen: [null, 7] };
  answer({ code: 200, data: [null, [null, stop], [null]] });
  expect(seen()).toEqual([
    'value',
    [[{ routeId: 1, path: [[28, null, 5]], seen: [7] }], []],
    'end',
  ]);
});

// Stricter than for a token: an answer without a link is a failure here and not a quiet end.
it.each([
  ['http://fleet.test/#/shared/device/L', 'value', 'http://fleet.test/#/shared/device/L', 'end'],
  [null, 'failure', 'Error', 'The server sent an answer that can not be read'],
  [{}, 'failure', 'Error', 'The server sent an answer that can not be read'],
])('takes %j for a link: %j', (data, ...expected) => {
  const period = { startDate: 1, endDate: 2 };
  const seen = outcome(TestBed.inject(DeviceManagerService).getSharingLink(9, period));
  answer({ code: 200, data });
  expect(seen()).toEqual(expected);
});

describe('an answer to a plain call', () => {
  // Plain calls read the body by other rules. Messages make a failure even beside code 200, and
  // they are joined with a comma and a space. Without messages, 405 and 500 give an empty object,
  // as does the data 0, while '406' arrives as the number 406.
  it.each([
    [{ code: 200, data: 'T' }, 'value', 'T', 'end'],
    [{ code: 200, data: 0 }, 'value', {}, 'end'],
    [{ code: 405, data: null }, 'value', {}, 'end'],
    [{ code: 500, errorMessages: [] }, 'value', {}, 'end'],
    [{ code: '406', errorMessages: ['Expired'] }, 'value', 406, 'end'],
    [{ code: 200, errorMessages: ['A', 'B'] }, 'failure', 'Error', 'A, B'],
    [{ code: 200, errorMessages: [''] }, 'failure', 'Error', 'Server Error'],
  ])('%j gives %j %j %j', (reply, ...expected) => {
    const seen = outcome(TestBed.inject(ApplicationBackendService).fetchTenant());
    answer(reply);
    expect(seen()).toEqual(expected);
  });

  // For this call 406 without a message is no failure, but with a message it is. The codes 400 and
  // 404 fail even without one, each with its own text.
  it.each([
    [{ code: 406 }, 'value', undefined, 'end'],
    [{ code: 406, errorMessages: ['Wrong password'] }, 'failure', 'Error', 'Wrong password'],
    [{ code: 400 }, 'failure', 'Error', 'Bad Request'],
    [{ code: 404 }, 'failure', 'Error', 'Server Error'],
  ])('%j to a plain yes-or-no call gives %j %j %j', (reply, ...expected) => {
    const seen = outcome(TestBed.inject(ApplicationBackendService).verifyEmail('T'));
    answer(reply);
    expect(seen()).toEqual(expected);
  });
});

// Both clients have to find the same words. The server's own messages win, and HTTP 200 with an
// unreadable body is still a failure.
it.each([
  [500, null, 'Some Internal Error'],
  [400, { code: 400, errorMessages: ['Too long', 'Too late'] }, 'Too long, Too late'],
  [200, '<html>', 'The server sent an answer that can not be read'],
])('words HTTP %i with %j for people', (status, body, told) => {
  for (const call of [
    TestBed.inject(DashboardManagerService).fetchLiveStatus(),
    TestBed.inject(ApplicationBackendService).fetchTenant(),
  ]) {
    const seen = outcome(call);
    reply(status, body);
    expect(seen()).toEqual(['failure', 'Error', told]);
  }
});

// Not even the end is passed on, so a screen of the old session can't react. The second call shows
// that the service goes on working for the next session.
it.each([
  ['an answer', () => answer({ code: 200, data: 1 })],
  ['"nothing there"', () => answer({ code: 405 })],
  ['a failure', () => refuse(500)],
])('hands %s to nobody once the session is over that asked', (_, reply) => {
  const ask = () => outcome(TestBed.inject(DashboardManagerService).fetchLiveStatus());
  const last = ask();
  TestBed.inject(SignedInSession).end();
  reply();
  expect(last()).toEqual([]);
  const next = ask();
  reply();
  expect(next()).not.toEqual([]);
});

it('takes no answer that the browser has kept, maybe of another user', () => {
  const identity = TestBed.inject(ApplicationBackendService);
  for (const call of [identity.fetchUserProfile(), identity.fetchTenantPolicies()]) {
    outcome(call);
    // Both the client with the token and the plain one are asked, since each has its own way to
    // `readServerTime`, which sets this.
    expect(answer({ code: 200, data: [] }).cache).toBe('no-store');
  }
});

describe('a request without an answer', () => {
  // The first pair is for requests that may simply be repeated, the second for those that may have
  // changed something already.
  const TRY_AGAIN = ['No answer from the server', 'Please check your connection and try again.'];
  const UNKNOWN = [
    'No answer from the server',
    'It is unknown whether this was done. Please check before you try it again.',
  ];
  const client = () => TestBed.inject(DeviceManagerService);
  const read = () => TestBed.inject(DashboardManagerService).fetchLiveStatus();
  const report = () => TestBed.inject(ReportsManagerService).fetchDeviceStatusReport({ imei: '1' });
  const command = () => client().saveDevice({});
  // Hands failures on raw, yet a missing answer still comes with a summary, because it is made
  // before the service sees it.
  const rawCommand = () => client().updateDevice({ deviceId: 1 });
  const upload = () => client().bulkUpload({ b64Data: 'x', uploadFileName: 'x.csv' });
  const plainRead = () => TestBed.inject(ApplicationBackendService).fetchTenant();
  const plainCommand = () => TestBed.inject(ApplicationBackendService).verifyEmail('T');

  afterEach(() => vi.useRealTimers());

  // One row for each kind of request and for both clients. Reports and uploads get 180 seconds and
  // the others 30; only commands and uploads leave the outcome unknown.
  it.each([
    { name: 'read', call: read, seconds: 30, told: TRY_AGAIN },
    { name: 'report', call: report, seconds: 180, told: TRY_AGAIN },
    { name: 'command', call: command, seconds: 30, told: UNKNOWN },
    { name: 'raw command', call: rawCommand, seconds: 30, told: UNKNOWN },
    { name: 'upload', call: upload, seconds: 180, told: UNKNOWN },
    { name: 'plain read', call: plainRead, seconds: 30, told: TRY_AGAIN },
    { name: 'plain command', call: plainCommand, seconds: 30, told: UNKNOWN },
  ])('ends: a $name after $seconds s', ({ call, seconds, told }) => {
    // The clock has to be replaced before the call, because the time limit starts with the
    // subscription.
    vi.useFakeTimers();
    const seen = outcome(call());
    // One millisecond before the limit nothing may have happened: 29,999 for a read, 179,999 for a
    // report.
    vi.advanceTimersByTime(seconds * 1000 - 1);
    expect(seen()).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(seen()).toEqual(['failure', ...told]);
  });

  it('may take longer while a file is on its way', () => {
    vi.useFakeTimers();
    const seen = outcome(upload());
    const request = TestBed.inject(HttpTestingController).expectOne(() => true);
    // Two waits of 100 seconds make 200, more than the 180 allowed, but each piece starts the
    // limit anew.
    for (const loaded of [1, 2]) {
      vi.advanceTimersByTime(100_000);
      request.event({ type: HttpEventType.UploadProgress, loaded });
    }
    expect(seen()).toEqual([]);
  });

  // Status 0 means that no answer came. A command sent while online may still have arrived, and so
  // may one that a gateway gave up on with 504. Offline it never left, so it may be tried again.
  it.each([
    { call: read, status: 0, isOnline: true, told: TRY_AGAIN },
    { call: command, status: 0, isOnline: true, told: UNKNOWN },
    { call: command, status: 504, isOnline: true, told: UNKNOWN },
    { call: command, status: 0, isOnline: false, told: TRY_AGAIN },
  ])('is told by what may have arrived: $status, online $isOnline', (row) => {
    // Has to be set before the call, since `withPatience` reads it when the request starts.
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(row.isOnline);
    const seen = outcome(row.call());
    refuse(row.status);
    expect(seen()).toEqual(['failure', ...row.told]);
  });

  // A command counts as answered only if the body is an envelope or the status is a refusal from
  // 400 to 499. Thus HTTP 502 with a foreign message leaves the outcome unknown, while 502 with a
  // code and messages passes on the server's words.
  it.each([
    [200, '<html>', ...UNKNOWN],
    [200, null, ...UNKNOWN],
    [500, '<html>', ...UNKNOWN],
    [502, { message: 'Internal server error' }, ...UNKNOWN],
    [502, { code: 502, errorMessages: ['Closed on Sundays'] }, 'Error', 'Closed on Sundays'],
    [400, '<html>', 'Error', 'Some Internal Error'],
  ])('is what a command got with HTTP %i and %j: %s, %s', (status, body, ...told) => {
    const seen = outcome(command());
    reply(status, body);
    expect(seen()).toEqual(['failure', ...told]);
  });
});

describe('HTTP 403', () => {
  // One mock serves the whole group, so its calls are cleared before each test.
  const reload = vi.fn();
  const openAt = (hash: string) => {
    // Stands in for the window's address, so that a restart can be observed without leaving the
    // test page.
    vi.stubGlobal('location', { hash, href: `http://fleet.test/?a=1${hash}`, reload });
    // Writes the new address where `expectStartAt` reads it.
    const replaceState = (_: null, __: '', address: string) => (location.href = address);
    vi.stubGlobal('history', { replaceState });
  };
  // The query `?a=1` has to survive; only the part from the hash on may change.
  const expectStartAt = (address: string) => {
    expect(reload).toHaveBeenCalledOnce();
    expect(location.href).toBe(`http://fleet.test/?a=1${address}`);
  };
  // Sends all calls at once and returns a function that refuses one of them. With several open,
  // the address picks which. The result covers every call, also those not refused yet.
  const refuseAll = (...calls: Observable<unknown>[]) => {
    const seen = calls.map(outcome);
    return (address?: string) => {
      refuse(403, 'Forbidden', address);
      return seen.map((see) => see());
    };
  };

  // Two sessions lie side by side, the main one and that of act-as window 2, so each test can show
  // which was ended.
  beforeEach(() => {
    reload.mockClear();
    localStorage.setItem('auth-token', 'T');
    localStorage.setItem('acting_2', 'S');
  });
  afterEach(() => vi.unstubAllGlobals());

  // The main token goes and the token of the act-as session stays.
  it('starts a main window anew', () => {
    openAt('#/app/vehicles');
    const seen = refuseAll(TestBed.inject(DashboardManagerService).fetchLiveStatus())();
    expect(seen).toEqual([TIMED_OUT]);
    expectStartAt('');
    expect({ ...localStorage }).toEqual({ acting_2: 'S' });
  });

  // The 2 in the hash ties this window to `acting_2`, so only that token goes. The second refusal
  // still tells its caller, but must not reload again.
  it('ends an act-as session alone, also when two refusals arrive', () => {
    openAt('#/2/app/dashboard');
    const identity = TestBed.inject(ApplicationBackendService);
    const next = refuseAll(identity.fetchUserProfile(), identity.fetchUserRoles());
    next('users/profile');
    expect(next('group')).toEqual([TIMED_OUT, TIMED_OUT]);
    expectStartAt('#/nosession');
    expect({ ...localStorage }).toEqual({ 'auth-token': 'T' });
  });

  // The refusal concerns 'T', which is no longer the stored token. The caller learns of the
  // timeout, but the newer session goes on without a reload.
  it('leaves a token that was stored after the refused request left', () => {
    openAt('#/app/vehicles');
    const next = refuseAll(TestBed.inject(DashboardManagerService).fetchLiveStatus());
    localStorage.setItem('auth-token', 'new');
    expect(next()).toEqual([TIMED_OUT]);
    expect(reload).not.toHaveBeenCalled();
    expect(localStorage.getItem('auth-token')).toBe('new');
  });

  it('is an ordinary failure for start-up, files and maps, and for raw calls', () => {
    openAt('#/app/vehicles');
    const identity = TestBed.inject(ApplicationBackendService);
    const point = { latitude: 1, longitude: 2 };
    // Each call is sent and refused before the next, so only one request is open at a time.
    for (const call of [
      identity.fetchTenant(),
      identity.fetchTenantPolicies(),
      identity.fetchApplicationRoutes(),
      TestBed.inject(VehicleManagerService).fetchVehicleModelList(),
      TestBed.inject(GoogleService).reverseGeocode(point),
      TestBed.inject(DeviceManagerService).fetchGeofenceDetails(1),
    ]) {
      // Only the kind of outcome is compared, as raw calls and plain calls word their failures
      // differently.
      expect(refuseAll(call)()[0][0]).toBe('failure');
    }
    expect(reload).not.toHaveBeenCalled();
    expect(localStorage.getItem('auth-token')).toBe('T');
  });

  // No token went out with the login, yet the stored one is removed and the window starts anew.
  // This is where `catchSignInError` differs from the other plain calls.
  it('on a sign-in goes back to the start', () => {
    openAt('#/identity/login');
    const login = { userId: 'a', password: 'b', loginUsing: '', staySigned: true } as const;
    refuseAll(TestBed.inject(ApplicationBackendService).loginUser(login))();
    expectStartAt('');
    expect(localStorage.getItem('auth-token')).toBeNull();
  });
});
