/*
 * Keeps the students, their parents and the stops where they board, and lets accounts list, edit,
 * register and map them. The table starts from the roster's families. Requests reach students
 * through `studentsOf`, which limits them to the family of the asking account, and new or edited
 * details pass through `validDetails`. A student's stop also decides which buses the parent sees:
 * whoever changes a stop or removes a route must afterwards have `shareBus` work out the sharing
 * anew.
 */
import type { Student } from '../../src/app/entity';
import { nothing, refuse } from '../core/answers';
import { clock, DAY } from '../core/clock';
import { instant, listOf, number, read, record, text } from '../core/fields';
import type { Domain } from '../core/services';
import { page, Table } from '../core/table';
import { ownVehicle, vehicles } from '../fleet';
import { ownRoute, routes } from '../routes';
import { familyOf, subUsersOf, users, type UserRow } from '../users';
import { busRoutes } from '../world';
import { families, schools } from './roster';

/**
 * One row for each child, so several rows may have the same `userId`. Requests that name a parent
 * can therefore concern more than one student.
 */
export interface StudentRow {
  studentId: number;
  /** The parent's account. */
  userId: number;
  studentName: string;
  studentRollNumber: string;
  admissionNumber: string;
  studentClass: string;
  studentAddress: string;
  schoolId: number;
  hidCardId: string;
  enrollmentDate: number;
  /** Where the student boards, once the office has said so. */
  stop?: { vehicleId: number; routeId: number; stoppageId: number };
}

/**
 * Ids count through all families in roster order: if the first family has two children, the second
 * family starts with 3. A child without a known stop gets no `stop` at all, and so no bus.
 */
export const students = new Table<StudentRow, 'studentId'>('studentId', () =>
  families
    .flatMap(({ userId, children }) => children.map((child) => ({ userId, ...child })))
    .map((child, index) => ({
      studentId: index + 1,
      userId: child.userId,
      studentName: child.name,
      studentRollNumber: child.rollNumber,
      admissionNumber: child.admissionNumber,
      studentClass: child.className,
      studentAddress: child.address,
      schoolId: child.schoolId,
      hidCardId: child.cardId,
      enrollmentDate: clock.now() - child.daysEnrolled * DAY,
      stop: child.stopId
        ? {
            vehicleId: busRoutes.find(({ id }) => id === child.routeId)!.vehicleId,
            routeId: child.routeId,
            stoppageId: child.stopId,
          }
        : undefined,
    })),
);

/**
 * What a request supplies, for registering and editing alike. The student's id and parent are not
 * among them; they are settled by the callers.
 */
const DETAILS = {
  studentName: text,
  studentRollNumber: text,
  admissionNumber: text,
  studentClass: text,
  studentAddress: text,
  schoolId: number,
  hidCardId: text,
  enrollmentDate: instant,
};

export const studentOperations: Domain = ({ api }) => {
  api.get('student', ({ user, query }) => {
    // The listed strings are what a search looks through, so a student can also be found by the
    // parent's name or number.
    return page(query, studentsOf(user).map(studentRecord), (student) => [
      student.studentName,
      student.parentName,
      student.admissionNumber,
      student.studentClass,
      student.parentContactNumber,
      student.hidCardId,
    ]);
  });

  api.get('student/:userId', ({ user, params }) => {
    const found = studentsOf(user).filter(({ userId }) => userId === Number(params['userId']));
    // The page is made as large as the result, so that all children of the parent come at once.
    return page({ ps: `${found.length}` }, found.map(studentRecord));
  });

  api.post('student', 'STUDENT', ({ user, body }) => {
    const { studentId } = read(body, { studentId: number });
    const student =
      studentsOf(user).find((candidate) => candidate.studentId === studentId) ??
      refuse('No such student');
    // The details are checked in full before anything is assigned, so a refused edit leaves the
    // row as it was. The id is passed along so that the student's own card and admission number
    // don't count as taken.
    Object.assign(student, validDetails(body, studentId));
  });

  api.get('school/all', () => schools);

  api.get('school/:id/users', ({ user, params }) =>
    listed(studentsOf(user).filter(({ schoolId }) => schoolId === Number(params['id']))),
  );

  // A missing or malformed number becomes NaN, which equals nothing, so the answer is then the one
  // for an empty list.
  api.get('route/:id/:stoppageId/users', ({ user, params, query }) =>
    listed(
      studentsOf(user).filter(
        ({ schoolId, stop }) =>
          schoolId === Number(query['schoolId']) &&
          stop?.routeId === Number(params['id']) &&
          stop.stoppageId === Number(params['stoppageId']),
      ),
    ),
  );

  /** Parents follow the bus at whose stop their children board, and no other. */
  api.post('route/mapping/user', 'SHARE_ROUTE', ({ user, body }) => {
    const change = read(body, {
      vehicleId: number,
      routeId: number,
      stoppageId: number,
      mapUserIds: listOf(number),
      unmapUserIds: listOf(number),
    });
    const { vehicleId } = ownVehicle(user, change.vehicleId);
    const { routeId, stops } = ownRoute(user, change.routeId);
    const { stoppageId } =
      stops.find((stop) => stop.stoppageId === change.stoppageId) ?? refuse('No such stop');
    // Compares only the beginning, so a stop called "Bal Niketan School Gate 2" counts for that
    // school too. The `!` relies on each student having a listed school, which the roster and
    // `validDetails` see to.
    const goesToSchool = (student: StudentRow) =>
      stops.some(({ name }) => name.startsWith(schoolOf(student)!.schoolName));
    const isHere = ({ stop }: StudentRow) => stop?.stoppageId === stoppageId;
    // Children already at the stop are left out, here and in the choice below. If a parent's only
    // child bound for this school boards here already, the remaining children count as having none
    // among them that the bus takes to school.
    const coming = studentsOf(user).filter(
      (student) => change.mapUserIds.includes(student.userId) && !isHere(student),
    );
    // Only the parent is named: the children that the bus takes to their school are meant, if any.
    const mapped = coming.filter(
      (student) =>
        goesToSchool(student) ||
        !coming.some((other) => other.userId === student.userId && goesToSchool(other)),
    );
    // Picks only children at this very stop, so a parent's children elsewhere keep theirs. As
    // `mapped` holds only children who are not here, no student is in both lists.
    const unmapped = studentsOf(user).filter(
      (student) => change.unmapUserIds.includes(student.userId) && isHere(student),
    );
    for (const student of [...mapped, ...unmapped]) {
      // The old bus must be noted before the stop is replaced, and the sharing worked out after
      // it, because `shareBus` reads the table. If one child moves from bus 3 to bus 4 and a
      // sibling stays on 3, the parent keeps both.
      const left = student.stop?.vehicleId;
      student.stop = mapped.includes(student) ? { vehicleId, routeId, stoppageId } : undefined;
      shareBus(student.userId, left);
      shareBus(student.userId, student.stop?.vehicleId);
    }
  });
};

/** Students whose parents stand below an account, or are its own children. */
export function studentsOf(user: UserRow): StudentRow[] {
  // Comes before any row is read, so every operation that lists or changes students through this
  // function asks for the role.
  if (!user.roles.includes('STUDENT')) {
    refuse('You may not see students');
  }
  const family = familyOf(user);
  return students.all().filter(({ userId }) => family.has(userId));
}

/**
 * Registers a student with the parent. A parent who has a child here already gets another; anybody
 * else is registered by `register`.
 */
export function registerStudent(user: UserRow, body: unknown, register: () => UserRow): void {
  const { mobile, applicationData } = read(body, { mobile: text, applicationData: record });
  const { student, profile } = read(applicationData, { student: record, profile: record });
  // Checked before the parent is looked up or registered, so a refused student leaves no new
  // account behind.
  const details = validDetails(student);
  const { firstName } = read(profile, { firstName: text });
  // Mobile and name must both match, the name regardless of case, and the account must already
  // have a student. The same mobile with another name finds nobody and goes on to `register`.
  const known = subUsersOf(user).find(
    (parent) =>
      parent.mobile === mobile &&
      parent.firstName.toLowerCase() === firstName.trim().toLowerCase() &&
      students.all().some(({ userId }) => userId === parent.userId),
  );
  // `register` runs only if no parent was found. Should it fail, no student is added, as its
  // result is needed first.
  students.add({ ...details, userId: (known ?? register()).userId });
}

/**
 * Without an id, as when registering, all students count as others. With one, that student is left
 * out of the comparison.
 */
function validDetails(body: unknown, studentId?: number): Omit<StudentRow, 'studentId' | 'userId'> {
  const details = read(body, DETAILS);
  const others = students.all().filter((other) => other.studentId !== studentId);
  if (!schools.some(({ schoolId }) => schoolId === details.schoolId)) {
    refuse('No such school');
  }
  // Unique within a school only: 1042 may exist once in each. A card, in contrast, may occur once
  // in all schools together.
  if (
    others.some(
      ({ schoolId, admissionNumber }) =>
        schoolId === details.schoolId && admissionNumber === details.admissionNumber,
    )
  ) {
    refuse(`The school has a student with the admission number ${details.admissionNumber} already`);
  }
  if (others.some(({ hidCardId }) => hidCardId === details.hidCardId)) {
    refuse(`The card ${details.hidCardId} belongs to another student`);
  }
  return details;
}

/** A parent sees a bus for as long as a child boards it. */
function shareBus(userId: number, vehicleId: number | undefined): void {
  const ownership = vehicles.find(vehicleId)?.ownership;
  if (ownership) {
    // The parent is taken out first and put back only if a child rides, so no id is doubled. From
    // [6, 1001], user 6 gives [1001, 6] with a riding child and [1001] without.
    const others = ownership.sharedWith.filter((other) => other !== userId);
    // A child counts only while the route still exists. A stop on a removed route stays in the row
    // but no longer gives the parent the bus.
    const rides = students
      .all()
      .some(
        ({ userId: parentId, stop }) =>
          parentId === userId && stop?.vehicleId === vehicleId && routes.find(stop?.routeId),
      );
    ownership.sharedWith = rides ? [...others, userId] : others;
  }
}

/** Takes its bus from the parents of a route that is gone. */
export function leaveRoute(routeId: number): void {
  // Must run after the route has left its table; before that, `shareBus` would still count its
  // riders and the parents would keep the bus. A parent with a child on the same bus by another
  // existing route keeps it.
  for (const { userId, stop } of students.all()) {
    if (stop?.routeId === routeId) shareBus(userId, stop.vehicleId);
  }
}

const schoolOf = (student: StudentRow) =>
  schools.find(({ schoolId }) => schoolId === student.schoolId);

/**
 * An empty list is answered with `nothing()` and not with an empty array, so callers must expect
 * no list.
 */
const listed = (rows: StudentRow[]) => (rows.length ? rows.map(studentRecord) : nothing());

/**
 * Parent and school are looked up on each call, so a changed name or mobile shows at once. If the
 * account is not found, the parent's fields are undefined and the student is still listed.
 */
function studentRecord(student: StudentRow): Student {
  const parent = users.find(student.userId);
  return {
    ...student,
    parentName: parent?.firstName,
    parentContactNumber: parent?.mobile,
    parentEmail: parent?.email,
    schoolName: schoolOf(student)?.schoolName,
  };
}

/** Who signs in with the school's code and a child's admission number. */
export function parentOf(schoolCode: string, admissionNumber: string): UserRow | undefined {
  // The case of the code doesn't matter, while the admission number must match exactly. An unknown
  // code leaves `school` undefined, which no student's school id equals, so no child is found.
  const school = schools.find(({ code }) => code.toLowerCase() === schoolCode.toLowerCase());
  const child = students
    .all()
    .find(
      (student) =>
        student.schoolId === school?.schoolId && student.admissionNumber === admissionNumber,
    );
  return users.find(child?.userId);
}
