/*
 * Registers users from an uploaded sheet and reports the outcome per batch. Each row is turned by
 * `registrationOf` into the data of a registration and handed to `registerWithoutPassword`. The
 * request doesn't wait for this, so the batch is stored first and its two lists fill up as rows
 * are finished. The other routes read those lists, and only for the user who uploaded the batch.
 */
import type { UserUploadBatch, UserUploadRecord } from '../../src/app/entity';
import { nothing, refuse } from '../core/answers';
import { clock } from '../core/clock';
import { read, text } from '../core/fields';
import type { Domain } from '../core/services';
import { Table } from '../core/table';
import { registerWithoutPassword } from '../registration';
import { schools } from '../school/roster';
import type { UserRow } from '../users';
import { rowsOf, sameText, type SheetColumn, type SheetRow } from './spreadsheet';
import { workOff } from './work-off';

const STUDENT = "Of a parent's child. Empty for all other users";

/**
 * The first two must stay first, as `NAME_AND_NUMBER` is cut from them by position. The keys are
 * also the names that `registrationOf` reads.
 */
export const userColumns: SheetColumn[] = [
  { key: 'firstName', header: 'Name', hint: 'The name of the user' },
  { key: 'mobile', header: 'Mobile number', hint: 'Ten digits. No two users have the same' },
  {
    key: 'userName',
    header: 'User name',
    hint: 'With which the user signs in. The mobile number without one',
    isOptional: true,
  },
  { key: 'email', header: 'E-mail', hint: 'An address', isOptional: true },
  { key: 'studentName', header: 'Student name', hint: STUDENT, isOptional: true },
  { key: 'studentClass', header: 'Class', hint: 'Such as 4 B', isOptional: true },
  { key: 'addmissionNumber', header: 'Admission number', hint: STUDENT, isOptional: true },
  { key: 'studentRollNumber', header: 'Roll number', hint: STUDENT, isOptional: true },
  {
    key: 'hidCardId',
    header: 'Card ID',
    hint: 'The number of the card for the bus',
    isOptional: true,
  },
  {
    key: 'schoolCode',
    header: 'School code',
    hint: `One of: ${schools.map(({ code }) => code).join(', ')}`,
    isOptional: true,
  },
  { key: 'studentAddress', header: 'Address', hint: 'Where the student lives', isOptional: true },
];

/** Whoever registers a student may leave these out, others may leave out all but the first two. */
const FREE = ['userName', 'email'];
const NAME_AND_NUMBER = userColumns.slice(0, 2);

/**
 * `total` is fixed at the start, while each finished row goes into exactly one of the two lists.
 * Their lengths tell how far the work has come.
 */
interface Batch {
  bulkId: number;
  userId: number;
  fileName: string;
  uploadDate: number;
  total: number;
  success: UserUploadRecord[];
  failed: UserUploadRecord[];
}

const batches = new Table<Batch, 'bulkId'>('bulkId', () => []);

export const userUploadOperations: Domain = ({ iam }) => {
  iam.post('user/bulk/upload', 'BULK_REGISTRATION', async ({ user, body }) => {
    const { fileName, base64Data, groupId } = read(body, {
      fileName: text,
      base64Data: text,
      groupId: text,
    });
    // Throws on an unreadable or empty file, before a batch exists that could never get its rows.
    const rows = await rowsOf(userColumns, base64Data);
    const batch = batches.add({
      userId: user.userId,
      fileName,
      uploadDate: clock.now(),
      total: rows.length,
      success: [],
      failed: [],
    });
    // Runs on without the request after the first 25 rows. What is left of a row after the three
    // account fields is reported as `applicationData`, flat, unlike the nested form that is
    // registered.
    void workOff(
      rows,
      (row) => registerWithoutPassword(user, registrationOf(user, groupId, row)),
      ({ mobile, userName, email, ...applicationData }, reason) =>
        (reason ? batch.failed : batch.success).push({
          userBean: { mobile, userName, email, applicationData },
          comment: reason ?? 'Registered',
        }),
    );
  });

  iam.get('user/bulk', ({ user }): UserUploadBatch[] => {
    const own = batches.all().filter(({ userId }) => userId === user.userId);
    return own.length ? own.map(batchRecord) : nothing();
  });

  // `kind` is both the end of the path and the name of the list in `Batch`, so renaming one means
  // renaming the other.
  for (const kind of ['success', 'failed'] as const) {
    iam.get(`user/bulk/:id/${kind}`, ({ user, params }) => {
      const batch = batches.find(params['id']);
      // An unknown id and a batch of somebody else get the same refusal, so the answer doesn't
      // tell whether the id exists.
      const records = batch?.userId === user.userId ? batch[kind] : refuse('No such upload');
      return records.length ? records : nothing();
    });
  }
};

function batchRecord({ userId: _, total, success, failed, ...batch }: Batch): UserUploadBatch {
  // Of 30 rows, 22 registered and 3 failed make 25, so the batch is still processing. It completes
  // when the sum reaches 30.
  const isDone = success.length + failed.length === total;
  return {
    ...batch,
    totalRecords: total,
    totalSuccess: success.length,
    totalFailed: failed.length,
    uploadStatus: 'Uploaded',
    processStatus: isDone ? 'Completed' : 'Processing',
  };
}

/** What the registration form would have sent for this row. */
function registrationOf({ companyId }: UserRow, groupId: string, row: SheetRow) {
  const { studentName, studentClass, addmissionNumber, studentRollNumber, hidCardId, email } = row;
  // A student name makes the row a student's: then all columns but user name and e-mail must be
  // filled, even those marked optional, which only lets other users omit them.
  const needed = studentName
    ? userColumns.filter(({ key }) => !FREE.includes(key))
    : NAME_AND_NUMBER;
  const missing = needed.filter(({ key }) => !row[key]).map(({ header }) => `"${header}"`);
  const school = schools.find(({ code }) => sameText(code, row['schoolCode']!));
  // The first problem wins. An unknown school code matters only for a student, and for others it
  // is ignored.
  const problem =
    (missing.length ? `Please fill in ${missing.join(', ')}` : '') ||
    (email && !/^\S+@\S+\.\S+$/.test(email) ? `${email} is no e-mail address` : '') ||
    (studentName && !school ? `There is no school with the code ${row['schoolCode']}` : '');
  if (problem) {
    refuse(problem);
  }
  // Exactly ten digits get the prefix: "9000000000" becomes "+91-9000000000". Any other text goes
  // on unchanged to the registration.
  const mobile = /^\d{10}$/.test(row['mobile']!) ? `+91-${row['mobile']}` : row['mobile'];
  // Without a user name the prefixed number serves as one. `student` is '' rather than an object
  // when the row names no student.
  return {
    mobile,
    userName: row['userName'] || mobile,
    groupId,
    email,
    applicationData: {
      company: { companyId: `${companyId}` },
      profile: { firstName: row['firstName'] },
      tariff: '0',
      student: studentName && {
        studentName,
        studentClass,
        studentRollNumber,
        hidCardId,
        admissionNumber: addmissionNumber,
        studentAddress: row['studentAddress'],
        schoolId: school?.schoolId,
        enrollmentDate: clock.now(),
      },
    },
  };
}
