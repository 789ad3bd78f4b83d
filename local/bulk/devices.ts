/*
 * Serves the Excel templates, adds devices from an uploaded sheet and reports how each upload
 * went. A posted sheet becomes rows, and each row passes `checked` before `addDevice`. The work
 * isn't awaited by the request: its callbacks keep updating the record in `uploads`, from which
 * the history and the sheet of refused rows are built on demand. The history therefore shows
 * counts that still grow while a long sheet is worked off.
 */
import type { DeviceUploadRecord } from '../../src/app/entity';
import { refuse } from '../core/answers';
import { clock } from '../core/clock';
import { read, text } from '../core/fields';
import type { Domain } from '../core/services';
import { isSigned, signed } from '../core/signed-address';
import { page, Table } from '../core/table';
import { addDevice } from '../devices';
import {
  EXCEL,
  refusedRows,
  rowsOf,
  sameText,
  template,
  type SheetColumn,
  type SheetRow,
} from './spreadsheet';
import { userColumns } from './users';
import { workOff } from './work-off';

const EQUIPMENT = ['mobile', 'device', 'bus', 'truck'];
const PROTOCOLS = ['gt06', 'teltonika', 'dunmerevts'];

/**
 * `rowsOf` finds columns by header, so their order here shapes only the sheets that are written.
 * `isOptional` lets the whole column be absent, while `checked` decides about the values.
 */
const columns: SheetColumn[] = [
  { key: 'name', header: 'Name', hint: 'How the device is called, 50 characters at most' },
  { key: 'imei', header: 'IMEI', hint: 'Digits, 18 at most. No two devices have the same' },
  { key: 'equipmentType', header: 'Equipment type', hint: `One of: ${EQUIPMENT.join(', ')}` },
  {
    key: 'model',
    header: 'Protocol',
    hint: `One of: ${PROTOCOLS.join(', ')}. A mobile has none`,
    isOptional: true,
  },
  { key: 'vendorName', header: 'SIM vendor', hint: 'Such as airtel, idea or bsnl' },
  { key: 'simNumber', header: 'SIM number', hint: 'Digits, 20 at most' },
  { key: 'mobileNumber', header: 'Mobile number', hint: 'Ten digits' },
  { key: 'description', header: 'Description', hint: 'Any text', isOptional: true },
];

/**
 * The two omitted fields are derived from `refused` when the history is read, so they can't
 * disagree with the rows kept here.
 */
interface DeviceUpload extends Omit<DeviceUploadRecord, 'errorFilePath' | 'failCount'> {
  historyId: number;
  userId: number;
  refused: { row: SheetRow; reason: string }[];
}

const uploads = new Table<DeviceUpload, 'historyId'>('historyId', () => []);

export const deviceUploadOperations: Domain = ({ api, app }) => {
  api.get('devices/downloadtemplate', ({ query, headers }) => {
    const name = query['templateName'] ?? '';
    return TEMPLATES.has(name)
      ? { map: { url: `http://${headers['host']}/api/prod/templates/${name}` } }
      : refuse('No such template');
  });

  // Registered on `app` because a workbook can't travel in the JSON envelope. Only the keys of
  // `TEMPLATES` are answered, any other name is a 404.
  app.get('/api/prod/templates/:name', async (request, reply) => {
    const wanted = TEMPLATES.get((request.params as { name: string }).name);
    return wanted ? reply.type(EXCEL).send(await template(wanted)) : reply.callNotFound();
  });

  api.post('devices/upload', 'BULK_UPLOAD', async ({ user, body }) => {
    const { b64Data, uploadFileName: fileName } = read(body, {
      b64Data: text,
      uploadFileName: text,
    });
    // Comes before `uploads.add`, so that a file which can't be read is refused without leaving an
    // entry in the history.
    const rows = await rowsOf(columns, b64Data);
    const upload = uploads.add({
      userId: user.userId,
      fileName,
      totalCount: rows.length,
      successCount: 0,
      refused: [],
      uploadDate: clock.now(),
    });
    // Not awaited, yet `workOff` runs synchronously until its first pause after row 25. A sheet of
    // 20 rows is finished before the answer leaves, one of 60 goes on after it.
    void workOff(
      rows,
      (row) => addDevice(user, checked(row)),
      (row, reason) => {
        // `row` is the uploaded one, not the result of `checked`, so the error sheet gives users
        // their own text back.
        if (reason) upload.refused.push({ row, reason });
        else upload.successCount++;
      },
    );
  });

  api.get('users/uploadhistory', ({ user, query, headers }) => {
    const own = uploads.all().filter(({ userId }) => userId === user.userId);
    const found = page({ p: query['p'], ps: query['ps'] }, own);
    // Takes `userId` and the refused rows out of each record. The link is signed because its route
    // sees no signed-in user, and it stays empty when nothing was refused.
    return {
      ...found,
      records: found.records.map(({ userId: _, refused, ...upload }): DeviceUploadRecord => ({
        ...upload,
        failCount: refused.length,
        errorFilePath: refused.length
          ? `http://${headers['host']}${signed(`/api/prod/uploads/${upload.historyId}/errors.xlsx`)}`
          : '',
      })),
    };
  });

  app.get('/api/prod/uploads/:id/errors.xlsx', async (request, reply) => {
    const upload = uploads.find((request.params as { id: string }).id);
    return upload && isSigned(request.url)
      ? reply.type(EXCEL).send(await refusedRows(columns, upload.refused))
      : reply.callNotFound();
  });
};

/**
 * May stand below the handlers because they read it only when a request arrives, after the module
 * has loaded.
 */
const TEMPLATES = new Map([
  ['device_template.xlsx', columns],
  ['bulk_user_template.xlsx', userColumns],
]);

/**
 * Returns the row in the form that `addDevice` gets, or throws a refusal that `workOff` records as
 * the reason.
 */
function checked(row: SheetRow): SheetRow {
  const { name = '', imei = '', simNumber = '', mobileNumber = '' } = row;
  // Yields the spelling of the list, whatever the case in the sheet: " Bus " becomes "bus".
  const equipmentType = EQUIPMENT.find((known) => sameText(known, row['equipmentType']!));
  const model = PROTOCOLS.find((known) => sameText(known, row['model']!));
  // Each test gives '' when it passes, so `||` stops at the first problem and a row is refused for
  // one reason at a time.
  const problem =
    (!name || name.length > 50 ? 'The name has 1 to 50 characters' : '') ||
    (!/^\d{1,18}$/.test(imei) ? 'The IMEI has 1 to 18 digits' : '') ||
    (!equipmentType ? `The equipment type is one of: ${EQUIPMENT.join(', ')}` : '') ||
    (!model && equipmentType !== 'mobile'
      ? `The protocol is one of: ${PROTOCOLS.join(', ')}`
      : '') ||
    (!/^\d{1,20}$/.test(simNumber) ? 'The SIM number has 1 to 20 digits' : '') ||
    (!/^(\+91-)?\d{10}$/.test(mobileNumber) ? 'The mobile number has ten digits' : '');
  // The last ten characters drop a prefix that may be there: "9000000000" and "+91-9000000000"
  // both end as "+91-9000000000".
  return problem
    ? refuse(problem)
    : {
        ...row,
        equipmentType: equipmentType!,
        model: model ?? '',
        vendorName: row['vendorName']!.toLowerCase(),
        mobileNumber: `+91-${mobileNumber.slice(-10)}`,
      };
}
