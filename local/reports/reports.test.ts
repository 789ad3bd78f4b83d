/*
 * Asks a running server for its reports and holds the answers against each other: trips against
 * replay and stops, daily sums against trips, alerts against notifications, status rows against
 * the counts of the cards, and an invoice against its bill. One server and one login serve all
 * tests. The clock is frozen before the server starts, so that two answers compared with each
 * other tell of the same moment.
 */
import type { FastifyInstance } from 'fastify';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type {
  AlertNotificationRecord,
  AlertReportRow,
  BillingReportRow,
  DailySummaryRow,
  LiveStatusCounts,
  PaginationResponse,
  StopReportRow,
  TripReportRow,
  TripTrace,
  VehicleStatusRow,
} from '../../src/app/entity';
import { createServer } from '../server';
import { vehicles } from '../world';

const DAY = 24 * 60 * 60_000;
/** The fleet drives on while a test asks, so its clock stands still. */
const now = new Date(2026, 11, 16, 17).getTime();
let app: FastifyInstance;
let token: string;

beforeAll(async () => {
  // Only Date is faked. Timers such as setTimeout go on running, so that waiting for the server
  // still ends.
  vi.useFakeTimers({ toFake: ['Date'], now });
  vi.spyOn(console, 'log').mockReturnValue();
  app = await createServer();
  const login = { userId: 'meera', password: 'fleet-demo', loginUsing: 'username' };
  const answer = await app.inject({ method: 'POST', url: '/iam/prod/session/login', body: login });
  token = answer.json().data;
});
afterAll(async () => {
  vi.useRealTimers();
  await app.close();
});

/**
 * Fails the test on an unexpected code inside the answer, and names the path in the message. What
 * comes back is the data alone.
 */
async function call<T>(method: 'GET' | 'POST', path: string, body?: object): Promise<T> {
  const headers = { 'auth-token': token };
  const answer = await app.inject({ method, url: `/api/prod/${path}`, headers, body });
  // 405: there is nothing to list.
  expect([200, 405], path).toContain(answer.json().code);
  return answer.json().data;
}

/**
 * The default window runs from 17:00 three days ago to the end of today. An answer without data
 * becomes an empty list, so tests can count rows without asking for null.
 */
async function report<T>(name: string, searchParameter = {}, from = now - 3 * DAY): Promise<T[]> {
  // As the screens ask: until the end of a day that is not over yet.
  const window = { fromDate: from, toDate: new Date(now).setHours(23, 59, 59, 999) };
  const body = { page: 0, pageSize: 10000, searchParameter, searchText: '', sort: {}, ...window };
  return (await call<PaginationResponse<T> | null>('POST', `reports/${name}`, body))?.records ?? [];
}

it('tells trips and stops as the replay shows them', async () => {
  const { deviceId: uniqueId } = vehicles.find(({ name }) => name === 'Parcel Van 1')!;
  const trips = await report<TripReportRow>('dayreportroadapi', { uniqueId: `${uniqueId}` });
  const stops = await report<StopReportRow>('stopsreport', { uniqueId: `${uniqueId}` });
  expect(trips.length).toBeGreaterThan(10);

  // The last trip is left out, so nothing here demands a stop that begins at its end.
  for (const trip of trips.slice(0, -1)) {
    const { tripStartTime: startTime, tripEndTime: endTime } = trip;
    const path = `devices/${uniqueId}/trips/nearestdetails`;
    const { data } = await call<TripTrace>('POST', path, { startTime, endTime: `${endTime}` });
    const km = data.reduce((sum, { dist }) => sum + Number(dist), 0);
    // One digit lets the two differ by less than 0.05 km, which leaves room for the rounding of
    // the single distances.
    expect(km).toBeCloseTo(trip.formattedDistance!, 1);

    const last = data.at(-1)!;
    const where = [Number(last.latitude), Number(last.longitude)];
    expect([trip.tripEndLat, trip.tripEndLong]).toEqual(where);
    // Stop and trip are paired by time: the end of the trip is the start of the stop.
    const stop = stops.find(({ trip_end_time }) => trip_end_time === endTime)!;
    expect([stop.trip_end_lat, stop.trip_end_long, stop.endAddress]).toEqual([
      ...where,
      trip.endAddress,
    ]);
  }
});

it('sums up the trips of a day, and lists the alerts that were notified', async () => {
  const days = await report<DailySummaryRow>('dailysummaryreport');
  // Takes the vehicle with the longest single day, so that the sums compared below aren't those of
  // one that stood still.
  const { uniqueId } = days.sort((a, b) => b.distanceinkms - a.distanceinkms)[0]!;
  const trips = await report<TripReportRow>('dayreportroadapi', { uniqueId });
  expect(
    days.reduce((km, day) => (day.uniqueId === uniqueId ? km + day.distanceinkms : km), 0),
  ).toBeCloseTo(trips.reduce((km, trip) => km + trip.formattedDistance!, 0));

  const notices = await call<PaginationResponse<AlertNotificationRecord> | null>(
    'GET',
    'alerts/notifications?p=0&ps=1000&st=',
  );
  const today = new Date(now).setHours(0, 0, 0, 0);
  const told: string[] = [];
  // The alerts report is asked for one device at a time, so vehicles without one are passed over.
  for (const { deviceId } of vehicles.filter((vehicle) => vehicle.deviceId)) {
    const alerts = await report<AlertReportRow>('alertsreport', { uniqueId: deviceId }, today);
    told.push(...alerts.map(({ message }) => message));
  }
  // Reports end at the present moment, so notices that start now or later are left out of the
  // comparison.
  const noticed = notices?.records.filter(({ startTime }) => startTime < now) ?? [];
  // Both lists are sorted, as the alerts come grouped by vehicle.
  expect(told.sort()).toEqual(noticed.map(({ message }) => message).sort());
});

it('gives no day more hours than it has: not over midnight, nor where a device fell silent', async () => {
  // From 17:00 thirty days ago to the end of today is 30 days and almost 7 hours, which is still
  // within what a report covers.
  const days = await report<DailySummaryRow>('dailysummaryreport', {}, now - 30 * DAY);
  expect(days.length).toBeGreaterThan(1000);
  const tooLong = days.filter(({ totaltime, stoptime }) => totaltime + stoptime > DAY);
  // Comparing names instead of a count makes a failure tell which vehicles are wrong.
  expect(tooLong.map(({ name }) => name)).toEqual([]);
});

// Pairs the name of a count with the status that the report filters by. A count of 0 fits too, as
// the helper then gives an empty list.
it.each([
  { card: 'start', status: 'Running' },
  { card: 'idle', status: 'Idle' },
  { card: 'stop', status: 'Stop' },
  { card: 'no_status', status: 'No Data' },
  { card: 'never_data', status: 'Never Data' },
] as const)('lists as many vehicles as the card "$card" counts', async ({ card, status }) => {
  const counts = await call<LiveStatusCounts>('GET', 'vehicles/status');
  const rows = await report<VehicleStatusRow>('vehiclestatusreport', { status });
  expect(rows).toHaveLength(counts[card]);
});

it('opens the invoice of a month, whose sums are those of the report, to nobody who guesses', async () => {
  const today = new Date(now);
  // Midnight UTC on the first of the month before. In January the month becomes -1, which Date.UTC
  // takes as December of the previous year.
  const lastMonth = Date.UTC(today.getFullYear(), today.getMonth() - 1);
  const [bill] = await report<BillingReportRow>('billingreport', {}, lastMonth);
  const address = bill!.Url!;
  // The invoice is fetched without the login token; its address alone must open it.
  const { body } = await app.inject(address);
  expect(body.match(/<tr>\s*<td>/g)).toHaveLength(bill!.vehicleCount!);
  const total = Number(bill!.perDeviceRate) * bill!.vehicleCount!;
  expect(bill!.totalAmount).toBe(total);
  expect(body).toContain(`₹ ${total.toLocaleString('en-US')}.00`);

  // Keeps the query and changes just the ending before it, which must not open another invoice.
  expect((await app.inject(address.replace('-1?', '-2?'))).statusCode).toBe(404);
});
