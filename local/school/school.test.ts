/*
 * Runs the whole server in memory at a fixed moment and checks over its HTTP interface that
 * reports, boards, swipes, students and shared buses agree. A single server and the owner's token
 * serve all the tests, and nothing is reset between them. The order therefore counts: a bus taken
 * off its route stays off, and the last test moves the children that the one before it registered.
 * Requests go through `call`, which hands back the parsed answer, so a refusal shows in its code
 * or messages and not as an exception.
 */
import type { FastifyInstance } from 'fastify';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type {
  AttendanceReportRow,
  BusReportRow,
  PaginationResponse,
  RouteRecord,
  RouteStopTimes,
  StoppageTimeRow,
  Student,
  VehicleRecord,
} from '../../src/app/entity';
import { messages } from '../core/messages';
import { createServer } from '../server';
import { schools } from './roster';

/** A Wednesday, after school. */
const NOW = new Date(2026, 11, 16, 17).getTime();
/**
 * Months count from zero, so 11 is December. Both moments are in local time, as are the day limits
 * that `runsOf` sets with `setHours`.
 */
const MIDNIGHT = new Date(2026, 11, 16).getTime();
/**
 * The user id that the roster gives to the parent of the child with the admission number 1042.
 */
const RAVI = 6;
let app: FastifyInstance;
/**
 * Set once the login in `beforeAll` is answered. `call` reads it as a default argument at each
 * call, so later requests carry the token without naming it.
 */
let owner = '';

// Only `Date` is faked. Real timers keep running, so that awaited server work can't hang on a
// clock that nobody moves. The time is set before the server starts, as the student table counts
// enrollment dates back from the present.
beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.useFakeTimers({ toFake: ['Date'], now: NOW });
  app = await createServer();
  const login = { userId: 'meera', password: 'fleet-demo', loginUsing: 'username' };
  owner = (await call<string>('POST', '/iam/prod/session/login', login)).data;
});
afterAll(async () => {
  vi.useRealTimers();
  await app.close();
});

/**
 * Sends a request without a network port. The type parameter is a mere promise about the answer:
 * nothing checks it, and `data` may be absent at run time, hence the `?.` in several callers.
 */
async function call<T>(
  method: 'GET' | 'POST' | 'DELETE',
  url: string,
  body?: object,
  token = owner,
) {
  const answer = await app.inject({ method, url, body, headers: { 'auth-token': token } });
  return answer.json() as { code: number; data: T; errorMessages?: string[] };
}

/**
 * The size is large enough to bring the whole report in one page, so that counts and comparisons
 * cover all of it.
 */
const page = { page: 0, pageSize: 10000, searchParameter: {}, searchText: '', sort: {} };

/**
 * Asks for the day's swipes up to one second before `NOW`. The filter is spread last, so it
 * replaces the blank fields of the same name; an answer without data becomes an empty list.
 */
async function swipes(filter: object = {}) {
  const window = { dt_start: '2026-12-16 0:0:0', dt_end: '2026-12-16 16:59:59' };
  const body = {
    iDisplayStart: 0,
    iDisplayLength: 10000,
    ibus_no: '',
    c_details: '',
    iroute_name: '',
  };
  const url = '/api/prod/reports/studentattendancereport';
  const { data } = await call<PaginationResponse<AttendanceReportRow>>('POST', url, {
    ...body,
    ...window,
    ...filter,
  });
  return data?.records ?? [];
}

// Follows each morning run through three sources: the report gives its limits and its number of
// riders, the board its times at the stops, the swipes its children.
it('tells one school day on the board, in the bus report and by the swipes', async () => {
  const day = { ...page, toDate: null, fromDate: NOW };
  const report = await call<PaginationResponse<BusReportRow>>(
    'POST',
    '/api/prod/reports/dailybusreport',
    day,
  );
  expect(report.data.records).toHaveLength(14);

  for (const run of report.data.records.filter(({ shift }) => shift === 'Morning')) {
    // Takes the first digit of the name, so "Route 5" gives 5. This holds only while route ids
    // have one digit.
    const routeId = Number(/\d/.exec(run.name!));
    const asked = { routeIds: [routeId], fromDate: MIDNIGHT, shift: 'morning' };
    const board = await call<PaginationResponse<RouteStopTimes>>(
      'POST',
      '/api/prod/route/stoppage',
      asked,
    );
    // The board lists stops in timetable order, so the first and last entries can be held against
    // the start and the arrival of the run.
    const stops = board.data.records[0]!.stoppageTimeModelList;
    expect([stops[0]!.time, stops.at(-1)!.time]).toEqual([
      run.firstStoppageStartTime,
      run.companyArrivalTime,
    ]);

    // Swipes cover the whole day. Cutting them at the arrival leaves those of the morning ride,
    // which alone match this run's count of users.
    const boarded = (await swipes({ iroute_name: run.name })).filter(
      ({ date }) => new Date(`${date}`).getTime() < run.companyArrivalTime,
    );
    expect(boarded).toHaveLength(run.userCount!);
    for (const { address, date } of boarded) {
      // Seconds between the bus reaching the stop and the swipe there: a bus at 7:10:00 and a
      // swipe at 7:10:20 give 20. A swipe at an address that the board lacks would throw here and
      // fail the test.
      const waited =
        new Date(`${date}`).getTime() - stops.find((stop) => stop.address === address)!.time;
      expect(waited / 1000).toSatisfy((seconds: number) => seconds >= 0 && seconds <= 35);
    }
  }
});

it('still tells of the runs of a bus that serves its route no more', async () => {
  const day = { ...page, toDate: null, fromDate: NOW };
  const runs = async () => {
    const path = '/api/prod/reports/dailybusreport';
    return (await call<PaginationResponse<BusReportRow>>('POST', path, day)).data.records;
  };
  // Has to be read before the bus is taken off route 1, since the two lists are compared whole.
  const before = await runs();
  const change = { unMapRouteIds: [1], mapRouteIds: [] };
  await call('POST', '/api/prod/vehicles/101/route/mapping', change);
  expect(await runs()).toEqual(before);
});

it('has no runs yet on a day that is far ahead', async () => {
  // The first day of the year 9999, long after the faked present. The answer must carry its own
  // code and not pass as a normal report.
  const day = { ...page, toDate: null, fromDate: Date.UTC(9999, 0) };
  expect((await call('POST', '/api/prod/reports/busreport', day)).code).toBe(405);
});

it('lets a parent follow the bus at whose stop the child boards, and no other', async () => {
  const child = { schoolId: schools[0]!.code, admissionNumber: '1042' };
  const { mobile } = (await call<{ mobile: string }>('POST', '/api/prod/student/verify', child))
    .data;
  // Called directly on the server's own module, as the test runs in the same process and can read
  // the code that a parent would receive by message.
  const { otp } = messages.sendOtp(mobile);
  const parent = await call<string>('POST', '/iam/prod/session/login/otp', { mobile, otp });
  // Passes the parent's token in place of the owner's, so the list shows what the parent may see.
  // No data counts as no buses.
  const buses = async () => {
    const { data } = await call<PaginationResponse<VehicleRecord>>(
      'GET',
      '/api/prod/vehicles',
      undefined,
      parent.data,
    );
    return data?.records.map(({ vehicleDisplayName }) => vehicleDisplayName) ?? [];
  };
  // The roster puts the child with this admission number at the first stop of route 3.
  expect(await buses()).toEqual(['School Bus 3']);

  // The ids are strings here, while other tests send numbers; the mapping has to accept both.
  const move = { vehicleId: '104', routeId: '4', stoppageName: '', stoppageId: '402' };
  const path = '/api/prod/route/mapping/user';
  await call('POST', path, { ...move, mapUserIds: [RAVI], unmapUserIds: [] });
  // The old bus must be gone as well as the new one present: the mapping updates the sharing of
  // both.
  expect(await buses()).toEqual(['School Bus 4']);
  const users = await call<Student[]>('GET', '/api/prod/route/4/402/users?schoolId=1');
  expect(users.data.map(({ userId }) => userId)).toContain(RAVI);

  await call('POST', path, { ...move, mapUserIds: [], unmapUserIds: [RAVI] });
  expect(await buses()).toEqual([]);
});

it('leaves each stop its time and its students, whatever happens to the others', async () => {
  // Puts one picture of route 5 together from several answers. They are joined by position, so
  // timetable, stops and ids must come in the same order.
  const read = async () => {
    const { data: schedules } = await call<StoppageTimeRow[][]>('GET', '/api/prod/route/all');
    const rows = schedules.find(([{ routeId }]) => routeId === 5)!;
    const { data: route } = await call<RouteRecord[]>('GET', '/api/prod/route/5');
    // This one tells their ids.
    const { data: mapped } = await call<RouteRecord[]>('GET', '/api/prod/vehicles/105/route');
    const stops = route[0]!.stoppagePoints!.map(async (stop, i) => {
      const { stoppageId } = mapped[0]!.stoppagePoints![i]!;
      const path = `/api/prod/route/5/${stoppageId}/users?schoolId=1`;
      const students = ((await call<Student[]>('GET', path)).data ?? []).map(
        ({ userId }) => userId,
      );
      // The id is not added to the result: it serves only to ask for the students. What is
      // compared is the stop with its time and its students.
      return { ...stop, time: rows[i]!.stoppageTime, students };
    });
    return Promise.all(stops);
  };
  type Stops = Awaited<ReturnType<typeof read>>;
  // Applied one after another, each to what the last one left. A route of five stops goes to 6, 4,
  // 4, 4 and 3. The last removal comes when all stops are called "Gate", so a name can't tell
  // which one went.
  const changes: Record<string, (stops: Stops) => Stops> = {
    'a new one at the place of the first': ([first, ...more]) => [
      { ...first!, name: 'New', time: null, students: [] },
      first!,
      ...more,
    ],
    'the first two removed': ([, , ...more]) => more,
    'turned around': (stops) => [...stops].reverse(),
    'all with one name': (stops) => stops.map((stop) => ({ ...stop, name: 'Gate' })),
    'one of them removed': ([first, , ...more]) => [first!, ...more],
  };
  for (const [change, changed] of Object.entries(changes)) {
    // Read afresh before each save, so the expectation starts from the state that the server
    // really holds.
    const expected = changed(await read());
    const route = { routeId: 5, routeName: 'Route 5', stoppagePoints: expected };
    await call('POST', '/api/prod/route/addroute', route);
    expect(await read(), change).toEqual(expected);
  }
});

it('registers a student with the parent, another child with the same parent, and no card twice', async () => {
  // Fields given in `student` replace the defaults, so each call names only what differs. The
  // mobile stays the same throughout.
  const register = async (student: object, firstName = 'Lalita Rao') =>
    call('POST', '/iam/prod/user/register/nopassword', {
      mobile: '+91-9876500001',
      userName: '+91-9876500001',
      groupId: '13',
      email: '',
      applicationData: {
        company: { companyId: '3' },
        profile: { firstName },
        tariff: '0',
        student: {
          studentName: 'Gita Rao',
          studentRollNumber: '7',
          admissionNumber: '9001',
          studentClass: '3 B',
          studentAddress: '4 Neem Marg',
          schoolId: '1',
          hidCardId: '0099000001',
          enrollmentDate: NOW,
          ...student,
        },
      },
    });
  expect((await register({})).code).toBe(200);
  // The admission number is changed too, because it is checked before the card and would otherwise
  // cause the refusal.
  expect((await register({ admissionNumber: '9002' })).errorMessages).toEqual([
    'The card 0099000001 belongs to another student',
  ]);
  const brother = { studentName: 'Hari Rao', admissionNumber: '9002', hidCardId: '0099000002' };
  // A number typed wrongly must not give the child to somebody else.
  expect((await register(brother, 'Somebody Else')).code).toBe(400);
  // The same child and mobile as in the refused request, now with the right parent's name: the
  // existing account is found and no second one is made.
  expect((await register(brother)).code).toBe(200);
  // She goes to another school.
  const sister = { studentName: 'Ila Rao', admissionNumber: '9003', hidCardId: '0099000003' };
  // The school is replaced as well, so the parent now has children in both, which the next test
  // builds on.
  expect((await register({ ...sister, schoolId: '2' })).code).toBe(200);

  const found = await call<PaginationResponse<Student>>(
    'GET',
    '/api/prod/student?p=0&ps=10&st=lalita',
  );
  // The search word occurs only in the parent's name, and the newest student comes first.
  expect(found.data.records.map(({ studentName }) => studentName)).toEqual([
    'Ila Rao',
    'Hari Rao',
    'Gita Rao',
  ]);
  // The refused attempt with this card must have left no trace: both swipes are Gita's.
  const today = await swipes({ c_details: '0099000001' });
  expect(today.map(({ studentName }) => studentName)).toEqual(['Gita Rao', 'Gita Rao']);
});

it('moves the children whose school the bus passes, and takes it from parents with its route', async () => {
  // Finds the parent whom the previous test registered, so this test can't run alone.
  const found = await call<PaginationResponse<Student>>('GET', '/api/prod/student?st=lalita');
  const userId = Number(found.data.records[0]!.userId);
  const board = async (vehicleId: number, routeId: number, stoppageId: number) => {
    const move = { vehicleId, routeId, stoppageId, mapUserIds: [userId], unmapUserIds: [] };
    await call('POST', '/api/prod/route/mapping/user', move);
  };
  const boarding = async (path: string) => {
    const { data } = await call<Student[]>('GET', `/api/prod/route/${path}`);
    return data?.filter((one) => one.userId === userId).map(({ studentName }) => studentName) ?? [];
  };
  const buses = async () => {
    const { data } = await call<VehicleRecord[]>('POST', '/api/prod/vehicles/user', { userId });
    return data?.map(({ vehicleDisplayName }) => vehicleDisplayName) ?? [];
  };
  // The parent is named both times, yet different children move. Route 7 takes only Ila, and the
  // move to route 4 takes the other two and leaves her where she is.
  await board(107, 7, 701);
  await board(104, 4, 402);
  expect(await boarding('7/701/users?schoolId=2')).toEqual(['Ila Rao']);
  expect(await boarding('4/402/users?schoolId=1')).toEqual(['Hari Rao', 'Gita Rao']);
  expect(await boarding('4/402/users?schoolId=2')).toEqual([]);
  expect(await buses()).toEqual(['School Bus 4', 'School Bus 7']);

  // The bus must vanish from the parent's list by the loss of the route alone, with no child
  // unmapped first.
  await call('DELETE', '/api/prod/route/4');
  expect(await buses()).toEqual(['School Bus 7']);
});
