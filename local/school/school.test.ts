import type { FastifyInstance } from 'fastify';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type {
  AttendanceReportRow,
  BusReportRow,
  PaginationResponse,
  RouteStopTimes,
  Student,
  VehicleRecord,
} from '../../src/app/entity';
import { messages } from '../core/messages';
import { createServer } from '../server';
import { schools } from './roster';

/** A Wednesday, after school. */
const NOW = new Date(2026, 11, 16, 17).getTime();
const MIDNIGHT = new Date(2026, 11, 16).getTime();
const RAVI = 6;
let app: FastifyInstance;
let owner = '';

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

async function call<T>(method: 'GET' | 'POST', url: string, body?: object, token = owner) {
  const answer = await app.inject({ method, url, body, headers: { 'auth-token': token } });
  return answer.json() as { code: number; data: T; errorMessages?: string[] };
}

const page = { page: 0, pageSize: 10000, searchParameter: {}, searchText: '', sort: {} };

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

it('tells one school day on the board, in the bus report and by the swipes', async () => {
  const day = { ...page, toDate: null, fromDate: NOW };
  const report = await call<PaginationResponse<BusReportRow>>(
    'POST',
    '/api/prod/reports/dailybusreport',
    day,
  );
  expect(report.data.records).toHaveLength(14);

  for (const run of report.data.records.filter(({ shift }) => shift === 'Morning')) {
    const routeId = Number(/\d/.exec(run.name!));
    const asked = { routeIds: [routeId], fromDate: MIDNIGHT, shift: 'morning' };
    const board = await call<PaginationResponse<RouteStopTimes>>(
      'POST',
      '/api/prod/route/stoppage',
      asked,
    );
    const stops = board.data.records[0]!.stoppageTimeModelList;
    expect([stops[0]!.time, stops.at(-1)!.time]).toEqual([
      run.firstStoppageStartTime,
      run.companyArrivalTime,
    ]);

    const boarded = (await swipes({ iroute_name: run.name })).filter(
      ({ date }) => new Date(`${date}`).getTime() < run.companyArrivalTime,
    );
    expect(boarded).toHaveLength(run.userCount!);
    for (const { address, date } of boarded) {
      const waited =
        new Date(`${date}`).getTime() - stops.find((stop) => stop.address === address)!.time;
      expect(waited / 1000).toSatisfy((seconds: number) => seconds >= 0 && seconds <= 35);
    }
  }
});

it('has no runs yet on a day that is far ahead', async () => {
  const day = { ...page, toDate: null, fromDate: Date.UTC(9999, 0) };
  expect((await call('POST', '/api/prod/reports/busreport', day)).code).toBe(405);
});

it('lets a parent follow the bus at whose stop the child boards, and no other', async () => {
  const child = { schoolId: schools[0]!.code, admissionNumber: '1042' };
  const { mobile } = (await call<{ mobile: string }>('POST', '/api/prod/student/verify', child))
    .data;
  const { otp } = messages.sendOtp(mobile);
  const parent = await call<string>('POST', '/iam/prod/session/login/otp', { mobile, otp });
  const buses = async () => {
    const { data } = await call<PaginationResponse<VehicleRecord>>(
      'GET',
      '/api/prod/vehicles',
      undefined,
      parent.data,
    );
    return data?.records.map(({ vehicleDisplayName }) => vehicleDisplayName) ?? [];
  };
  expect(await buses()).toEqual(['School Bus 3']);

  const move = { vehicleId: '104', routeId: '4', stoppageName: '', stoppageId: '402' };
  const path = '/api/prod/route/mapping/user';
  await call('POST', path, { ...move, mapUserIds: [RAVI], unmapUserIds: [] });
  expect(await buses()).toEqual(['School Bus 4']);
  const users = await call<Student[]>('GET', '/api/prod/route/4/402/users?schoolId=1');
  expect(users.data.map(({ userId }) => userId)).toContain(RAVI);

  await call('POST', path, { ...move, mapUserIds: [], unmapUserIds: [RAVI] });
  expect(await buses()).toEqual([]);
});

it('registers a student with the parent, another child with the same parent, and no card twice', async () => {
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
  expect((await register({ admissionNumber: '9002' })).errorMessages).toEqual([
    'The card 0099000001 belongs to another student',
  ]);
  const brother = { studentName: 'Hari Rao', admissionNumber: '9002', hidCardId: '0099000002' };
  // A number typed wrongly must not give the child to somebody else.
  expect((await register(brother, 'Somebody Else')).code).toBe(400);
  expect((await register(brother)).code).toBe(200);

  const found = await call<PaginationResponse<Student>>(
    'GET',
    '/api/prod/student?p=0&ps=10&st=lalita',
  );
  expect(found.data.records.map(({ studentName }) => studentName)).toEqual([
    'Hari Rao',
    'Gita Rao',
  ]);
  const today = await swipes({ c_details: '0099000001' });
  expect(today.map(({ studentName }) => studentName)).toEqual(['Gita Rao', 'Gita Rao']);
});
