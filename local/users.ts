/*
 * Holds the accounts and the operations on them. The accounts form a tree through `parentId`, and
 * what one may manage follows from its place there: `subUsersOf` collects everybody below it, and
 * `subUser` picks one of them or refuses. The operations write their changes straight onto the
 * row, after the input has been checked.
 */
import type { RoleKey, SubUser } from '../src/app/entity';
import { nothing, refuse } from './core/answers';
import { anyText, number, optional, read, record, text } from './core/fields';
import type { Domain } from './core/services';
import { Table } from './core/table';
import { CLIENT_ROLES, DISPATCHER_ROLES, OWNER_ROLES, PARENT_ROLES, SCHOOL_ROLES } from './roles';
import { families } from './school/roster';

export interface UserRow {
  userId: number;
  /** Whose sub-user this is. */
  parentId?: number;
  /**
   * For parents this is their mobile number.
   */
  userName: string;
  mobile: string;
  email: string;
  password: string;
  /** The first sign-in asks for a new password. */
  mustChangePassword?: boolean;
  firstName: string;
  companyId: number;
  companyName: string;
  tariff: number;
  roles: readonly RoleKey[];
  image?: string;
}

/** Whom a fleet owner asks for help. */
const SUPPORT = { firstName: 'Marigold Support', mobile: '+91-9810000100' };

const FLEET = { companyId: 1, companyName: 'Marigold Fleet', tariff: 0 };
/**
 * Under Meera, who is user 1. The rows below spread this first and then override what differs, so
 * the order within them matters.
 */
const SUB_USER = { ...FLEET, parentId: 1, password: 'fleet-demo', roles: DISPATCHER_ROLES };

/**
 * Stands apart from the table because the parents' rows take their company and `parentId` from it.
 */
const SCHOOL = {
  ...SUB_USER,
  userId: 5,
  userName: 'farah',
  mobile: '+91-9810056789',
  email: 'farah@saranya.example',
  firstName: 'Farah',
  companyId: 3,
  companyName: 'Saranya Public School',
  tariff: 275,
  roles: SCHOOL_ROLES,
};

/**
 * Three levels: Meera at the top, then Arjun, Nisha, Kabir and Farah, and the parents below Farah.
 */
export const users = new Table<UserRow, 'userId'>('userId', () => [
  {
    ...FLEET,
    userId: 1,
    userName: 'meera',
    mobile: '+91-9810012345',
    email: 'meera@marigold.example',
    password: 'fleet-demo',
    firstName: 'Meera',
    tariff: 140,
    roles: OWNER_ROLES,
  },
  {
    ...SUB_USER,
    userId: 2,
    userName: 'arjun',
    mobile: '+91-9810023456',
    email: 'arjun@marigold.example',
    firstName: 'Arjun',
    tariff: 349.5,
  },
  {
    ...SUB_USER,
    userId: 3,
    userName: 'nisha',
    mobile: '+91-9810034567',
    email: 'nisha@marigold.example',
    password: 'first-day',
    mustChangePassword: true,
    firstName: 'Nisha',
    tariff: 299,
  },
  {
    ...SUB_USER,
    userId: 4,
    userName: 'kabir',
    mobile: '+91-9810045678',
    email: 'kabir@lotuscouriers.example',
    firstName: 'Kabir',
    companyId: 2,
    companyName: 'Lotus Couriers',
    tariff: 410,
    roles: CLIENT_ROLES,
  },
  SCHOOL,
  ...families.map(({ userId, parentName, mobile, email }) => ({
    ...SUB_USER,
    userId,
    userName: mobile,
    mobile,
    email,
    // Parents get a one-time password.
    password: '',
    firstName: parentName,
    parentId: SCHOOL.userId,
    companyId: SCHOOL.companyId,
    companyName: SCHOOL.companyName,
    tariff: 0,
    roles: PARENT_ROLES,
  })),
]);

/** Everybody below an account, at any depth. */
export function subUsersOf({ userId }: UserRow): UserRow[] {
  // Climbs from parent to parent until it meets the account or runs out. For a child's parent
  // under user 5 it passes 5 and reaches 1, so Meera has them below her, but Arjun does not. The
  // `parentId` values must not form a ring, or the climb would not end.
  const isBelow = ({ parentId }: UserRow): boolean => {
    const parent = users.find(parentId);
    return !!parent && (parent.userId === userId || isBelow(parent));
  };
  return users.all().filter(isBelow);
}

/** An account and everybody below it. */
export const familyOf = (user: UserRow): Set<number> =>
  new Set([user, ...subUsersOf(user)].map(({ userId }) => userId));

/** The sub-user with this id, if the account may manage it. */
export function subUser(user: UserRow, id: unknown): UserRow {
  // The id may be text from a path. One that is no number matches nobody, and the account's own id
  // is refused like a stranger's, as nobody is below himself.
  return subUsersOf(user).find(({ userId }) => userId === Number(id)) ?? refuse('No such user');
}

/**
 * The form for the client: user and company ids become text, while password and roles stay behind.
 */
function listed(user: UserRow): SubUser {
  const { userId, mobile, email, companyId, companyName, tariff, parentId, firstName } = user;
  return {
    userId: `${userId}`,
    mobile,
    email,
    companyId: `${companyId}`,
    companyName,
    tariff,
    parentId,
    profile: { firstName },
  };
}

export const userOperations: Domain = ({ api }) => {
  api.get('users', ({ user }) => {
    // Just the direct sub-users, whereas `users/:id` reaches any depth. Meera's list has Farah in
    // it, but not the parents.
    const subUsers = users.all().filter(({ parentId }) => parentId === user.userId);
    return subUsers.length ? subUsers.map(listed) : nothing();
  });

  api.get('users/:id', ({ user, params }) => listed(subUser(user, params['id'])));

  api.put('users', 'ADMIN', ({ user, body }) => {
    const { userId, tariff } = read(body, { userId: text, tariff: number });
    // The user is looked up before the tariff is judged, and a refusal comes before the
    // assignment, so the old tariff stays. Zero is allowed.
    subUser(user, userId).tariff = tariff >= 0 ? tariff : refuse('A tariff is not negative');
  });

  // Fastify prefers a fixed path to one with a parameter, so `profile` is not taken for an id.
  api.get('users/profile', ({ user }) => {
    // An account at the top has no parent and is given the support contact instead.
    const parent = users.find(user.parentId);
    return {
      userid: user.userId,
      email: user.email,
      mobile: user.mobile,
      companyId: user.companyId,
      companyName: user.companyName,
      imageencoded: user.image ?? '',
      profile: { firstname: user.firstName },
      parentProfile: { firstname: parent?.firstName ?? SUPPORT.firstName },
      parentMobileNumber: parent?.mobile ?? SUPPORT.mobile,
    };
  });

  api.put('users/profile', 'FETCH_USER_PROFILE', ({ user, body }) => {
    const change = read(body, { profile: record, b64ImageData: anyText, deleteimageflag: anyText });
    // The name is read in full before anything is assigned, so a faulty body changes nothing.
    user.firstName = read(change.profile, { firstname: text }).firstname;
    // The flag is the text `true`, and it wins over a picture sent along. Without either, the old
    // picture stays.
    user.image = change.deleteimageflag === 'true' ? '' : change.b64ImageData || user.image;
  });

  // Checks the form of the body and keeps nothing of it.
  api.post('users/token', 'anybody', ({ body }) => {
    read(body, { token: optional(text) });
  });
};
