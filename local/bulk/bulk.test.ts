/*
 * Tests spreadsheet uploads and the handing over of vehicles through the server's own routes, with
 * injected requests in place of a network port. The server and the first sign-in are shared by all
 * tests, while the tables are reset before each one. Uploads are answered before their rows are
 * done, so the tests poll the history until the expected counts or state appear. Spreadsheets are
 * built from the templates that the server itself hands out.
 */
import type { FastifyInstance } from 'fastify';
import { readSheet } from 'read-excel-file/node';
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import writeXlsxFile from 'write-excel-file/node';
import type {
  BulkTemplate,
  DeviceUploadRecord,
  PaginationResponse,
  UserUploadBatch,
  UserUploadRecord,
  VehicleRecord,
} from '../../src/app/entity';
import { resetTables } from '../core/table';
import { createServer } from '../server';
import { users } from '../users';

let app: FastifyInstance;
let owner = '';

beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  app = await createServer();
  // One sign-in serves all tests, so its token has to outlive the resets of the tables.
  owner = await signIn('meera');
});
beforeEach(() => resetTables());
afterAll(() => app.close());

/**
 * The default token is read at each call, so it is the one set in beforeAll. The type of the data
 * is merely asserted, and a refusal comes back like any other answer.
 */
async function call<T>(method: 'GET' | 'POST', url: string, body?: object, token = owner) {
  const answer = await app.inject({ method, url, body, headers: { 'auth-token': token } });
  return answer.json() as { code: number; data: T; errorMessages?: string[] };
}

async function signIn(userId: string): Promise<string> {
  const login = { userId, password: 'fleet-demo', loginUsing: 'username' };
  return (await call<string>('POST', '/iam/prod/session/login', login)).data;
}

/** Fills in the template as a person would. Numbers are typed as numbers. */
async function filled(templateName: string, rows: (string | number)[][]): Promise<string> {
  const url = `/api/prod/devices/downloadtemplate?templateName=${templateName}`;
  const { map } = (await call<BulkTemplate>('GET', url)).data;
  // The headings come from the served template, so a renamed or moved column shows up in these
  // tests.
  const [headers] = await readSheet((await app.inject(map.url)).rawPayload);
  const sheet = [
    headers!.map((value) => ({ value: `${value}` })),
    ...rows.map((row) => row.map((value) => ({ value }))),
  ];
  // Uploads carry the file as a data address. Here it names no media type, so the server has to do
  // without one.
  return `data:;base64,${(await writeXlsxFile(sheet).toBuffer()).toString('base64')}`;
}

it('takes the good devices of a spreadsheet and hands the bad ones back with their reasons', async () => {
  // The first row is good despite capitals and numbers in place of text; its IMEI has 15 digits,
  // few enough for an exact number. The second repeats that IMEI as text, and the third has a
  // space in it.
  const b64Data = await filled('device_template.xlsx', [
    ['Van 7', 860012345678901, 'Bus', 'GT06', 'airtel', 8991012345, 9876543210, ''],
    ['Van 8', '860012345678901', 'bus', 'gt06', 'idea', '1', '9876543211', ''],
    ['Van 9', '12 34', 'bus', 'gt06', 'idea', '1', '9876543211', ''],
  ]);
  expect(
    (await call('POST', '/api/prod/devices/upload', { b64Data, uploadFileName: 'my vans.xlsx' }))
      .code,
  ).toBe(200);

  const history = () =>
    call<PaginationResponse<DeviceUploadRecord>>(
      'GET',
      '/api/prod/users/uploadhistory?p=0&ps=10&s=historyId%20desc',
    );
  // The 200 above just says that the file was accepted. An assertion that fails here is tried
  // again until the rows are done or the time is up.
  await vi.waitFor(async () =>
    expect((await history()).data.records).toMatchObject([
      { fileName: 'my vans.xlsx', totalCount: 3, successCount: 1, failCount: 2 },
    ]),
  );
  const found = await call<PaginationResponse<object>>('GET', '/api/prod/devices?p=0&ps=10&st=Van');
  // toMatchObject also compares the length of arrays, so this shows that the failed rows left no
  // device behind. The type is now in small letters and the mobile number has its prefix.
  expect(found.data.records).toMatchObject([
    {
      name: 'Van 7',
      imei: '860012345678901',
      mobileNumber: '+91-9876543210',
      equipmentType: 'bus',
    },
  ]);

  const address = (await history()).data.records[0]!.errorFilePath;
  const errors = await readSheet((await app.inject(address)).rawPayload);
  // Leaves out the headings and takes the name from the first cell and the reason from the last,
  // whatever the number of columns between them.
  expect(errors.slice(1).map((row) => [row[0], row.at(-1)])).toEqual([
    ['Van 8', 'There is a device with the IMEI 860012345678901 already'],
    ['Van 9', 'The IMEI has 1 to 18 digits'],
  ]);
  // The path without its query doesn't lead to the file.
  expect((await app.inject(address.split('?')[0]!)).statusCode).toBe(404);
});

it.each([
  ['devices/upload', 'users/uploadhistory', 'api', 'device_template.xlsx'],
  ['user/bulk/upload', 'user/bulk', 'iam', 'bulk_user_template.xlsx'],
])('after %s, %s begins with the newest file', async (upload, history, service, template) => {
  const b64Data = await filled(template, [['A']]);
  for (const fileName of ['old.xlsx', 'new.xlsx']) {
    const names = { fileName, uploadFileName: fileName };
    // The two uploads name their fields differently. The body holds both sets of names, so one
    // test serves both.
    const body = { ...names, b64Data, base64Data: b64Data, groupId: '13' };
    await call('POST', `/${service}/prod/${upload}`, body);
  }
  const { data } = await call<{ records?: object[] }>('GET', `/${service}/prod/${history}`);
  // The device history is paged and has records; the user history is a bare array.
  expect(data.records ?? data).toMatchObject([{ fileName: 'new.xlsx' }, { fileName: 'old.xlsx' }]);
});

it.each([
  { file: 'a text', b64Data: `data:text/plain;base64,${btoa('hello')}`, reason: /no Excel file/ },
  { file: 'an empty template', b64Data: undefined, reason: /no filled rows/ },
])('refuses $file at once', async ({ b64Data, reason }) => {
  const body = {
    b64Data: b64Data ?? (await filled('device_template.xlsx', [])),
    uploadFileName: 'a.xlsx',
  };
  const answer = await call('POST', '/api/prod/devices/upload', body);
  // The reason is in the answer to the upload itself, so there is nothing to wait for.
  expect(answer.errorMessages).toEqual([expect.stringMatching(reason)]);
});

it('registers the users of a spreadsheet, parents with their children', async () => {
  // The first parent is good, the second names an unknown school code, and the third row has a
  // word where the e-mail address belongs.
  const base64Data = await filled('bulk_user_template.xlsx', [
    [
      'Lalita Rao',
      9876500001,
      '',
      '',
      'Gita Rao',
      '3 B',
      9001,
      7,
      '0099000001',
      'saranya',
      '4 Neem Marg',
    ],
    [
      'Om Rao',
      9876500002,
      '',
      '',
      'Hari Rao',
      '3 B',
      9002,
      8,
      '0099000002',
      'elsewhere',
      '4 Neem Marg',
    ],
    ['Mohan Das', 9876500003, 'mohan', 'mohan', '', '', '', '', '', '', ''],
  ]);
  await call('POST', '/iam/prod/user/bulk/upload', {
    fileName: 'u.xlsx',
    base64Data,
    groupId: '13',
  });
  const batches = () => call<UserUploadBatch[]>('GET', '/iam/prod/user/bulk');
  // While there is no batch yet, data[0] throws, and waitFor takes that as a reason to try again.
  await vi.waitFor(async () => expect((await batches()).data[0]!.processStatus).toBe('Completed'));
  const [{ bulkId, ...counts }] = (await batches()).data as [UserUploadBatch];
  expect(counts).toMatchObject({ totalRecords: 3, totalSuccess: 1, totalFailed: 2 });
  const failed = await call<UserUploadRecord[]>('GET', `/iam/prod/user/bulk/${bulkId}/failed`);
  expect(failed.data.map(({ comment }) => comment)).toEqual([
    'There is no school with the code elsewhere',
    'mohan is no e-mail address',
  ]);
  // The admission number was typed as a number and is asked for as text. That the parent's mobile
  // comes back shows that parent and child were linked.
  const child = { schoolId: 'SARANYA', admissionNumber: '9001' };
  expect((await call('POST', '/api/prod/student/verify', child)).data).toEqual({
    mobile: '+91-9876500001',
  });
});

it('hands vehicles over, lends them and takes them back, as both users see it', async () => {
  const arjun = { id: '2', token: await signIn('arjun') };
  const kabir = { id: '4', token: await signIn('kabir') };
  // Asks for 100 vehicles at once, so that the comparisons see the fleet on one page.
  const fleet = async ({ token }: { token: string }) => {
    const { data } = await call<PaginationResponse<VehicleRecord>>(
      'GET',
      '/api/prod/vehicles?ps=100',
      undefined,
      token,
    );
    return data.records.map(({ vehicleId }) => `${vehicleId}`);
  };
  const hand = (how: string, body: object) => call('POST', `/api/prod/vehicles/${how}`, body);
  const [before, kabirs] = [await fleet(arjun), await fleet(kabir)];
  const vehicleIds = before.slice(0, 2);

  await hand('shift', { fromUserId: arjun.id, toUserId: kabir.id, vehicleIds });
  expect(await fleet(arjun)).toEqual(before.slice(2));
  // Sorted on both sides, since the place of the new vehicles among the old ones doesn't matter
  // here.
  expect((await fleet(kabir)).sort()).toEqual([...kabirs, ...vehicleIds].sort());

  await hand('share', { fromUserId: kabir.id, toUserIds: [arjun.id], vehicleIds });
  expect(await fleet(arjun)).toEqual(before);
  // The second user owns these vehicles since the shift, and what is owned can't be given back as
  // if it were lent.
  const owned = await hand('unshare', { fromUserId: kabir.id, vehicleIds });
  expect(owned.code).toBe(400);
  await hand('unshare', { fromUserId: arjun.id, vehicleIds });
  expect(await fleet(arjun)).toEqual(before.slice(2));

  // One that the user doesn't have stops all of them.
  const stolen = { fromUserId: arjun.id, toUserId: '1', vehicleIds: [before[2], vehicleIds[0]] };
  expect((await hand('shift', stolen)).code).toBe(400);
  expect(await fleet(arjun)).toEqual(before.slice(2));

  // Whoever stands above both still has what one of them hands to the other.
  const all = await fleet({ token: owner });
  const manager = users.add({ ...users.find(arjun.id)!, userName: 'manager' });
  // The driver is placed below the manager, so the vehicles go to somebody deeper in the tree than
  // the giver. The owner's list must stay the same, its order included.
  const { userId } = users.add({ ...manager, userName: 'driver', parentId: manager.userId });
  const given = { fromUserId: arjun.id, toUserId: userId, vehicleIds: before.slice(2, 4) };
  expect((await hand('shift', given)).code).toBe(200);
  expect(await fleet({ token: owner })).toEqual(all);
});
