/*
 * Creates users below an existing one and tells which groups and companies that user may choose
 * from. `registerUser` does the work for both kinds of registration: it reads the body, gathers
 * the problems, settles the company and adds the row. The lists offered by `groupsOf` and
 * `companiesOf` also check the choice that comes back, so what is not offered is refused.
 */
import type { RoleKey } from '../src/app/entity';
import { Refusal, refuse } from './core/answers';
import { anyText, optional, read, record, text } from './core/fields';
import { messages } from './core/messages';
import type { Domain } from './core/services';
import { CLIENT_ROLES, DISPATCHER_ROLES, OWNER_ROLES, PARENT_ROLES, SCHOOL_ROLES } from './roles';
import { registerStudent } from './school/students';
import { subUsersOf, users, type UserRow } from './users';

/**
 * A plus, one to four digits, a hyphen and exactly ten digits, as in +91-9810001001.
 */
const MOBILE = /^\+\d{1,4}-\d{10}$/;
/**
 * `identity.ts` has the same pattern for later changes; keep the two alike, or a password accepted
 * here could be refused there.
 */
const PASSWORD = /^\S{8,24}$/;

interface Group {
  groupId: number;
  groupName: string;
  roles: readonly RoleKey[];
}

const GROUPS: Group[] = [
  { groupId: 11, groupName: 'Fleet manager', roles: OWNER_ROLES },
  { groupId: 12, groupName: 'Dispatcher', roles: DISPATCHER_ROLES },
  { groupId: 13, groupName: 'Parent', roles: PARENT_ROLES },
  { groupId: 14, groupName: 'Client', roles: CLIENT_ROLES },
  { groupId: 15, groupName: 'School', roles: SCHOOL_ROLES },
];

/** Nobody gives away what he may not do himself; a parent's tracking is the lesser form of it. */
function groupsOf({ roles }: UserRow): Group[] {
  const gives = (role: RoleKey) => roles.includes(role) || role === 'VEHICLE_TRACKING_STATUS';
  // A single role that the user can't give takes the whole group off the list.
  return GROUPS.filter((group) => group.roles.every(gives));
}

function companiesOf(user: UserRow): { companyId: number; companyName: string }[] {
  // Keyed by id, so a company shared by several users is listed once. The user's own comes first,
  // since a Map keeps the place of the first entry, though the name is that of the last row with
  // this id.
  const known = new Map(
    [user, ...subUsersOf(user)].map(({ companyId, companyName }) => [companyId, companyName]),
  );
  return [...known].map(([companyId, companyName]) => ({ companyId, companyName }));
}

function companyOf(user: UserRow, wanted: Record<string, unknown>) {
  const { companyId, companyName } = read(wanted, {
    companyId: anyText,
    companyName: anyText,
  });
  // A typed name wins over a chosen id and opens a new company, numbered one above the highest in
  // use: after 3, 7 and 5 comes 8.
  if (companyName.trim()) {
    const last = Math.max(...users.all().map((other) => other.companyId));
    return { companyId: last + 1, companyName };
  }
  const known = companiesOf(user).find((company) => `${company.companyId}` === companyId);
  return known ?? refuse('No such company');
}

/** Adds a user below `parent`. Without a password a first one goes out as a message. */
export function registerUser(parent: UserRow, body: unknown, withPassword: boolean): UserRow {
  const user = read(body, {
    mobile: text,
    userName: text,
    groupId: text,
    email: anyText,
    applicationData: record,
  });
  const data = read(user.applicationData, {
    company: record,
    profile: record,
    tariff: anyText,
    student: optional(record),
  });
  // May be undefined. That is reported among the problems below, which is why `group!` holds once
  // they are passed.
  const group = groupsOf(parent).find(({ groupId }) => `${groupId}` === user.groupId);
  const { password, confirmPassword } = read(body, {
    password: optional(text),
    confirmPassword: optional(text),
  });
  // Compares without regard to case. An empty value never counts as taken, because the mail
  // address may be left out by many users.
  const taken = (key: 'mobile' | 'userName' | 'email', value: string) =>
    value !== '' && users.all().some((other) => other[key].toLowerCase() === value.toLowerCase());

  // Each entry is a message or something falsy. They are gathered first and thrown together, so
  // that one answer names everything to correct, and no row has been added by then.
  const problems = [
    !MOBILE.test(user.mobile) && 'The mobile number is not valid',
    taken('mobile', user.mobile) && `There is a user with the mobile number ${user.mobile} already`,
    taken('userName', user.userName) && `The user name ${user.userName} is taken`,
    taken('email', user.email) && `There is a user with the address ${user.email} already`,
    !group && 'No such group',
    withPassword &&
      !PASSWORD.test(password ?? '') &&
      'A password has 8 to 24 characters and no blank',
    withPassword && password !== confirmPassword && 'The two passwords differ',
  ].filter((problem): problem is string => !!problem);
  if (problems.length) {
    throw new Refusal(problems);
  }
  // The fields are worked out in order before `add` runs. An unknown company or a missing first
  // name therefore stops the registration before a one-time password is sent. That password
  // becomes the first one of the user, and `mustChangePassword` then makes the password login ask
  // for another.
  return users.add({
    ...companyOf(parent, data.company),
    parentId: parent.userId,
    userName: user.userName,
    mobile: user.mobile,
    email: user.email,
    firstName: read(data.profile, { firstName: text }).firstName,
    tariff: Number(data.tariff) || 0,
    roles: group!.roles,
    // Parents sign in with a one-time password.
    password: data.student ? '' : (withPassword && password) || messages.sendOtp(user.mobile).otp,
    mustChangePassword: !withPassword,
  });
}

export const registrationOperations: Domain = ({ api, iam }) => {
  api.get('company', ({ user }) => companiesOf(user));

  iam.get('group/sub', ({ user }) => groupsOf(user));

  iam.post('user/register/application', 'ADMIN', ({ user, body }) => {
    registerUser(user, body, true);
  });
  iam.post('user/register/nopassword', 'ADMIN', ({ user, body }) => {
    registerWithoutPassword(user, body);
  });
};

/** With a student in the body, its parent. */
export function registerWithoutPassword(registrar: UserRow, body: unknown): void {
  const { applicationData } = read(body, { applicationData: record });
  // Handed over as a function, so that no user is added before `registerStudent` calls it.
  const register = () => registerUser(registrar, body, false);
  if (applicationData['student']) {
    registerStudent(registrar, body, register);
  } else {
    register();
  }
}
