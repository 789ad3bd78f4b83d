/*
 * Keeps the drivers and lets a user list, read, add, change and delete their own. Requests for one
 * driver pass through ownDriver, and what is written passes through detailsOf, which checks the
 * RFID card before the table changes.
 */
import type { Driver } from '../src/app/entity';
import { refuse } from './core/answers';
import { read, text } from './core/fields';
import type { Domain } from './core/services';
import { page, Table } from './core/table';
import type { UserRow } from './users';
import { drivers as seeds } from './world';

interface DriverRow extends Driver {
  driverId: number;
  name: string;
  userId: number;
}

export const drivers = new Table<DriverRow, 'driverId'>('driverId', () =>
  seeds.map(({ id, name, mobile, rfid }) => ({
    driverId: id,
    name,
    mobile: `+91-${mobile}`,
    rfid,
    status: 'A',
    userId: 1,
  })),
);

const DETAILS = { name: text, rfid: text, mobileNumber: text };

export const driverOperations: Domain = ({ api }) => {
  api.get('drivers', ({ user, query }) => {
    const own = drivers.all().filter(({ userId }) => userId === user.userId);
    return page(query, own, ({ name, mobile, rfid }) => [name, mobile, rfid]);
  });

  api.get('drivers/:id', ({ user, params }) => [ownDriver(user, params['id'])]);

  api.post('drivers', 'ADD_DRIVER', ({ user, body }) => {
    drivers.add({ ...detailsOf(body), status: 'A', userId: user.userId });
  });

  api.put('drivers/:id', 'ADD_DRIVER', ({ user, params, body }) => {
    const driver = ownDriver(user, params['id']);
    Object.assign(driver, detailsOf(body, driver.driverId));
  });

  api.delete('drivers/:id', 'ADD_DRIVER', ({ user, params }) => {
    drivers.remove(ownDriver(user, params['id']).driverId);
  });
};

/**
 * Turns the request's mobileNumber into the row's mobile. The card is looked for among the drivers
 * of all users, and the driver being edited is left out so that they can keep their own.
 */
function detailsOf(body: unknown, except?: number) {
  const { name, rfid, mobileNumber: mobile } = read(body, DETAILS);
  const holder = drivers.all().find((other) => other.rfid === rfid && other.driverId !== except);
  if (holder) refuse(`${holder.name} has the RFID card ${rfid} already`);
  return { name, rfid, mobile };
}

function ownDriver(user: UserRow, id: unknown): DriverRow {
  const driver = drivers.find(id);
  // An unknown id and another user's driver get the same answer, so it doesn't tell which ids
  // exist.
  return driver?.userId === user.userId ? driver : refuse('No such driver');
}
