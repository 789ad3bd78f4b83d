/*
 * Runs the whole server once on a loopback port and speaks to it as a browser or listener would,
 * over HTTP and, for the broker, over MQTT. The tests share this server with its clock and data,
 * so it is reset before each of them; a test may therefore shift the clock or order an answer.
 * Many tests first call `signIn`, take the token out of `data` and hand it to `call` with each
 * further request. The table of broker addresses needs no connection, as it asks `signerOf`
 * directly.
 */
import type { FastifyInstance } from 'fastify';
import mqtt from 'mqtt';
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { controlOf } from '../e2e/control';
import type { VehicleRecord } from '../src/app/entity';
import { signatureOf, signerOf } from './broker-address';
import { createServer } from './server';

const STOP = { engineStop: true, engineResume: false };
/**
 * Goes along only when there is a body: Fastify refuses a request that declares JSON and then
 * sends nothing.
 */
const JSON_TYPE = { 'content-type': 'application/json' };
let app: FastifyInstance;
let base: string;
let server: ReturnType<typeof controlOf>;

// Port 0 lets the system choose a free port, so `base` is known only after `listen`, and
// `controlOf` has to come last. Without `testMode` the control address that it steers would not be
// there.
beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  app = await createServer({ testMode: true });
  base = await app.listen({ port: 0, host: '127.0.0.1' });
  server = controlOf(base);
});
afterAll(() => app.close());
beforeEach(() => server.reset());

/**
 * Puts the HTTP status beside the fields of the JSON answer, so that a test can tell `status` from
 * the `code` inside. Every answer fetched through here must have a JSON body, or the parsing
 * rejects.
 */
async function call(method: string, path: string, body?: unknown, token = '') {
  const response = await fetch(base + path, {
    method,
    headers: { 'auth-token': token, ...(body === undefined ? {} : JSON_TYPE) },
    body: JSON.stringify(body),
  });
  return { status: response.status, ...(await response.json()) };
}

/**
 * Gives the whole answer and not just the token, because the refusals are tested through it too.
 */
async function signIn(userId: string, password = 'fleet-demo', loginUsing = 'username') {
  const login = { userId, password, loginUsing, staySigned: true };
  return call('POST', '/iam/prod/session/login', login);
}

describe('sign-in', () => {
  // All three rows lead to the same account, by name, email and mobile number. The capital in the
  // first shows that case does not matter in the name.
  it.each([
    { userId: 'Meera', loginUsing: 'username' },
    { userId: 'meera@marigold.example', loginUsing: 'email' },
    { userId: '+91-9810012345', loginUsing: '' },
  ])('takes $userId, until the session is closed', async ({ userId, loginUsing }) => {
    const { data: token } = await signIn(userId, 'fleet-demo', loginUsing);
    expect((await call('GET', '/iam/prod/group', undefined, token)).data).toContain('ADD_VEHICLE');

    await call('GET', '/iam/prod/session/logout', undefined, token);
    // A closed session shows in the HTTP status itself, unlike a refused sign-in, which arrives
    // with status 200.
    expect((await call('GET', '/iam/prod/group', undefined, token)).status).toBe(403);
  });

  it('refuses a wrong password with a text and without a token', async () => {
    const answer = await signIn('meera', 'guess');
    expect(answer).toMatchObject({ status: 200, code: 400, data: null });
    expect(answer.errorMessages).toHaveLength(1);
  });

  it('asks a new user for a password of his own, which must follow the rule', async () => {
    // Nisha's row starts with this password and with `mustChangePassword`, so even the right
    // password gives a code of its own instead of a token.
    expect((await signIn('nisha', 'first-day')).code).toBe(406);
    const reset = async (oldPassword: string, password: string) => {
      const change = { userId: 'nisha', oldPassword, password, confirmPassword: password };
      const sent = { ...change, resetUsing: 'username' };
      return (await call('POST', '/iam/prod/password/reset', sent)).code;
    };
    // The order counts: the two refused attempts must leave the old password in force, or the
    // third, which gives it again, would fail.
    expect(await reset('wrong', 'long-enough')).toBe(400);
    expect(await reset('first-day', 'a blank in it')).toBe(400);
    expect(await reset('first-day', 'long-enough')).toBe(200);
    expect((await signIn('nisha', 'long-enough')).data).toEqual(expect.any(String));
  });

  it('lets a parent in with the one-time password, once', async () => {
    const child = { schoolId: 'saranya', admissionNumber: '1042', staySigned: true };
    // The school and admission number only yield the mobile number. The one-time password itself
    // is read from the message that was sent there.
    const { mobile } = (await call('POST', '/api/prod/student/verify', child)).data;
    const { otp } = await server.lastMessage(mobile);
    const enter = () => call('POST', '/iam/prod/session/login/otp', { mobile, otp });
    expect((await enter()).data).toEqual(expect.any(String));
    // The same number and password a second time: the first entry has used them up.
    expect((await enter()).code).toBe(400);
  });
});

it('shows only what an account owns, changes what it has a right to, and lets it act only as its own sub-users', async () => {
  const owner = (await signIn('meera')).data;
  const sub = (await signIn('arjun')).data;
  const list = (token: string) =>
    call('GET', '/api/prod/vehicles?p=0&ps=100&st=', undefined, token);
  const all = (await list(owner)).data;
  const some = (await list(sub)).data;
  // Arjun is a sub-user of Meera and must see less than she does, or there would be no foreign
  // vehicle to try below.
  expect(some.totalRecords).toBeLessThan(all.totalRecords);

  const ids = some.records.map(({ vehicleId }: { vehicleId: number }) => vehicleId);
  // It needs a device as well, since two of the refused requests name that device.
  const foreign = all.records.find(
    (row: { vehicleId: number; deviceId: number }) => row.deviceId && !ids.includes(row.vehicleId),
  );
  const [own] = some.records;
  // Requests on `own` fail for want of a right, those on `foreign` because the vehicle is not his,
  // and the last because user 1 stands above him, not below.
  const refused = [
    ['GET', `/api/prod/vehicles/${foreign.vehicleId}`],
    ['DELETE', `/api/prod/devices/${own.deviceId}`],
    ['POST', `/api/prod/devices/${own.deviceId}/mobilizer`, { command: STOP }],
    ['GET', `/api/prod/devices/${foreign.deviceId}/alert`],
    ['POST', '/api/prod/users/keys', { Topic: `topic/gps/lastLocation/${foreign.deviceId}` }],
    ['POST', '/iam/prod/session/actas', { userId: 1 }],
  ] as const;
  for (const [method, path, body] of refused) {
    // The path is given as the message, so a failure in the loop tells which request it was.
    expect(await call(method, path, body, sub), path).toMatchObject({ code: 400, data: null });
  }

  // User 2 is Arjun, so the list seen this way must be as long as the one he got by signing in
  // himself.
  const actAs = (await call('POST', '/iam/prod/session/actas', { userId: '2' }, owner)).data;
  expect((await list(actAs)).data.totalRecords).toBe(some.totalRecords);
  await call('GET', '/iam/prod/session/logout', undefined, actAs);
  // Leaving the borrowed session must not end the owner's own.
  expect((await list(owner)).status).toBe(200);
});

it('follows a shared vehicle by its link, for as long as it is shared', async () => {
  const owner = (await signIn('meera')).data;
  const [{ deviceId }] = (await call('GET', '/api/prod/vehicles', undefined, owner)).data.records;
  // Open since a second ago and for one minute more. The shift of 120 seconds below therefore
  // lands a minute past the end.
  const period = { startDate: Date.now() - 1000, endDate: Date.now() + 60_000 };
  const link = (await call('POST', `/api/prod/devices/${deviceId}/share`, period, owner)).data;
  const track = () =>
    fetch(`${base}/api/prod/vehicles/track`, {
      headers: { 'sharing-auth-token': link.split('/shared/device/')[1] },
    });
  expect((await (await track()).json()).data).toHaveProperty('latitude');
  await server.shiftClock(120_000);
  expect((await track()).ok).toBe(false);
});

it('tells of a new vehicle from the moment it has its device', async () => {
  // Hour 36 of today is noon tomorrow, so this is the distance to it: at 18:00 it comes to 18
  // hours. It is never negative, whatever the time of the run.
  const noon = new Date().setHours(36, 0, 0, 0) - Date.now();
  await server.shiftClock(noon);
  const token = (await signIn('meera')).data;
  const send = async (path: string, body: unknown) =>
    (await call('POST', `/api/prod/${path}`, body, token)).data;
  // The answer spells the field `vehicelId`; it is renamed here.
  const { vehicelId: vehicleId } = await send('vehicles', {
    vehicleDisplayName: 'Bus 46',
    vehicleNumber: 'VP 07 NEW 1',
    vehicleType: 'bus',
  });
  await send('vehicles/devices', { vehicleId, deviceId: 1902, mappingStartDate: Date.now() });
  // Of the single kinds only speed and ignition are switched on, so driving alone has to bring the
  // alerts.
  await send('devices/1902/alert', {
    notificationType: 'ALL',
    notifyDeviceDisconnect: false,
    notifyGeofence: false,
    notifySos: false,
    notifySpeed: true,
    notifyIgnition: true,
    notifyLocation: false,
    notifyEta: false,
    speedLimit: 50,
  });
  const alerts = async () => {
    const found = await call('GET', '/api/prod/alerts/notifications?st=Bus 46', undefined, token);
    // With nothing found there may be no `data`, which counts as zero.
    return found.data?.totalRecords ?? 0;
  };
  // Zero first, so that what is counted eight hours later must have come after the device was
  // mapped.
  expect(await alerts()).toBe(0);
  await server.shiftClock(noon + 8 * 3_600_000);
  expect(await alerts()).toBeGreaterThan(0);
});

it('answers as a test orders, then normally again, and tells what it received', async () => {
  // The order names only the beginning of the path, yet it holds for the longer one requested
  // below. After one use it is spent.
  await server.answer({ path: '/iam/prod/tenant', times: 1, code: 500, errorMessages: ['Down'] });
  const policies = () => call('GET', '/iam/prod/tenant/application/policies?x=1');
  expect(await policies()).toMatchObject({ code: 500, errorMessages: ['Down'] });
  expect((await policies()).data).toEqual(['INAPP_NOTIFICATION']);
  // Both requests are on record, also the one that got the ordered answer.
  expect(await server.requests('GET', '/iam/prod/tenant')).toMatchObject([
    { query: { x: '1' } },
    { query: { x: '1' } },
  ]);
});

describe('broker', () => {
  // The slash, plus and equals signs are there to show that encoding works: `to/ken==` stands in
  // the address as `to%2Fken%3D%3D`.
  const known = {
    accessKey: 'AK7',
    secretKey: 's3cr/et+key',
    sessionToken: 'to/ken==',
    exp: Date.UTC(2026, 0, 2, 4),
  };
  const when = Date.UTC(2026, 0, 2, 3, 4, 5);
  // Kept as finished text, so that `signerOf` is measured against a fixed signature and not
  // against whatever `signatureOf` makes at the moment.
  const address =
    '/mqtt?X-Zor-Algorithm=ZOR4-HMAC-SHA256&X-Zor-Credential=AK7%2F20260102%2Fap-south-1%2Fiot-broker%2Fzor4_request' +
    '&X-Zor-Date=20260102T030405Z&X-Zor-SignedHeaders=host' +
    '&X-Zor-Signature=4c1c4aabc63d5d9bc51ee0f21b067927a5403981cb00678718dcd73c2ce4f83a&X-Zor-Security-Token=to%2Fken%3D%3D';

  // Each bad row spoils one thing and takes the rest from the good case. The last is only a minute
  // old, well within the five minutes, so that nothing but the expiry, one second earlier, can
  // refuse it.
  it.each([
    { name: 'a good address', good: true },
    { name: 'one for another host', host: 'other.example' },
    { name: 'a changed signature', path: address.replace('4c1c', '4c1d') },
    { name: 'another session token', path: address.replace('to%2Fken', 'no%2Fken') },
    { name: 'one that is over five minutes old', now: when + 301_000 },
    { name: 'expired credentials', now: when + 60_000, exp: when + 59_000 },
  ])('judges $name', ({ good, host, path, now, exp }) => {
    const credential = { ...known, exp: exp ?? known.exp };
    const find = (key: string) => (key === known.accessKey ? credential : undefined);
    const signer = signerOf(host ?? 'broker.example', path ?? address, find, now ?? when);
    expect(signer).toBe(good ? credential : undefined);
  });

  it('brings positions of own devices to a listener, tells him when monitoring ran out', async () => {
    // When taxis drive: one that stands says nothing for hours.
    const noon = new Date().setHours(36, 0, 0, 0);
    await server.shiftClock(noon - Date.now());
    const token = (await signIn('arjun')).data;
    const { records } = (await call('GET', '/api/prod/vehicles', undefined, token)).data;
    // A vehicle without a last position gives NaN here, which is not above 5, and is passed over.
    const { deviceId } = records.find(({ ll }: VehicleRecord) => Number(ll?.speedKPH) > 5);
    const own = `topic/gps/lastLocation/${deviceId}`;
    const foreign = 'topic/gps/lastLocation/1030';
    await monitor(token, deviceId);
    const keys = await call('POST', '/api/prod/users/keys', { Topic: own }, token);

    // Signed for the shifted time: by the machine's clock the address would be at least twelve
    // hours old to the server, far over the five minutes allowed.
    const client = await mqtt.connectAsync(sign(keys.data.records[0], noon), {
      reconnectPeriod: 0,
    });
    const messages: string[] = [];
    client.on('message', (_topic, payload) => messages.push(`${payload}`));
    // The refused topic makes the client report the whole answer as an error.
    const answer = await client.subscribeAsync([own, foreign]).catch((error) => error);
    // In MQTT 0 grants the topic at the lowest quality of service, and 128 refuses it. One refused
    // topic does not cost the listener the other.
    expect(answer.packet.granted).toEqual([0, 128]);
    // Until the first message arrives the parsing throws, and `waitFor` simply tries again.
    await vi.waitFor(() => expect(JSON.parse(messages[0]!)).toHaveProperty('latitude'), 20_000);

    await server.broker({ endMonitoring: true });
    // This message is plain text, not JSON like the positions.
    await vi.waitFor(() => expect(messages.at(-1)).toBe('expired'), 20_000);
    client.end(true);
  });

  it('refuses a listener without good credentials', async () => {
    const sound = { accessKey: 'AK', secretKey: 'x', sessionToken: 'y' };
    // The address is signed correctly, but with keys that the server did not hand out. The `false`
    // makes the client give up at the first closed connection instead of trying again.
    await expect(mqtt.connectAsync(sign(sound), { reconnectPeriod: 0 }, false)).rejects.toThrow(
      "Couldn't connect to server",
    );
  });

  function monitor(token: string, uniqueId: number) {
    const request = { page: 1, pageSize: 100, searchText: '', sort: {} };
    const body = { ...request, searchParameter: { uniqueId } };
    return call('POST', '/api/prod/devices/location/monitor', body, token);
  }

  // Builds the address in the order that the broker test's fixed one has: the signature covers the
  // query up to the signed headers, then signature and session token are appended.
  function sign(
    keys: { accessKey: string; secretKey: string; sessionToken: string },
    now = Date.now(),
  ): string {
    // Turns `2026-01-02T03:04:05.000Z` into `20260102T030405Z`; the first eight characters are the
    // day in the scope.
    const date = new Date(now).toISOString().replace(/[-:]|\.\d+/g, '');
    const scope = `${date.slice(0, 8)}/local-1/iot-broker/zor4_request`;
    const host = base.replace('http://', '');
    const query = [
      'X-Zor-Algorithm=ZOR4-HMAC-SHA256',
      `X-Zor-Credential=${encodeURIComponent(`${keys.accessKey}/${scope}`)}`,
      `X-Zor-Date=${date}`,
      'X-Zor-SignedHeaders=host',
    ].join('&');
    const signature = signatureOf(host, query, keys.secretKey);
    const sessionToken = encodeURIComponent(keys.sessionToken);
    return `ws://${host}/mqtt?${query}&X-Zor-Signature=${signature}&X-Zor-Security-Token=${sessionToken}`;
  }
});
