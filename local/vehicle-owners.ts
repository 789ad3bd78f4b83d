/*
 * Reads and changes who holds a vehicle, which is its one owner together with the users listed in
 * sharedWith. The three operations that change something first resolve the users through self and
 * collect the vehicles through handed, and only then write to the ownership objects in place. A
 * refusal on the last vehicle of a request therefore leaves the earlier ones as they were. Keep
 * new checks ahead of the loops for the same reason.
 */
import { nothing, refuse } from './core/answers';
import { clock } from './core/clock';
import { anyText, listOf, number, read } from './core/fields';
import type { Domain } from './core/services';
import { vehicleRecord, vehicles, type VehicleRow } from './fleet';
import { subUser, type UserRow } from './users';

/** Vehicles between users: lent to others, and handed over for good. */
export const vehicleOwnerOperations: Domain = ({ api }) => {
  api.post('vehicles/user', 'anybody', ({ user, body }) => {
    const { userId } = self(user, read(body, { userId: number }).userId);
    const held = vehicles.all().filter((vehicle) => holds(userId, vehicle));
    return held.length ? held.map(vehicleRecord) : nothing();
  });

  api.post('vehicles/share', 'SHARE_VEHICLE', ({ user, body }) => {
    const { toUserIds, ...from } = read(body, { ...HANDED, toUserIds: listOf(number) });
    const targets = toUserIds.map((id) => self(user, id).userId);
    for (const { ownership } of handed(user, from)) {
      // An owner never stands in his own sharing list, and the Set drops repeats. With owner 5,
      // sharedWith [7] and targets [5, 7, 8] the list becomes [7, 8].
      const added = targets.filter((id) => id !== ownership.ownerId);
      ownership.sharedWith = [...new Set([...ownership.sharedWith, ...added])];
    }
  });

  api.post('vehicles/shift', 'VEHICLE_SHIFT', ({ user, body }) => {
    const { toUserId, ...from } = read(body, { ...HANDED, toUserId: number });
    const target = self(user, toUserId).userId;
    for (const { ownership } of handed(user, from)) {
      // The target is taken out as well as the giver, so that he is not listed twice below or
      // listed beside being the owner. Shifting from 2 to 3 with sharedWith [2, 3] leaves [] here
      // and [3] in the end.
      const others = ownership.sharedWith.filter((id) => id !== from.fromUserId && id !== target);
      if (ownership.ownerId === from.fromUserId) {
        Object.assign(ownership, { ownerId: target, allottedAt: clock.now(), sharedWith: others });
      } else {
        // What was only lent to a user is lent to the next one.
        ownership.sharedWith = target === ownership.ownerId ? others : [...others, target];
      }
    }
  });

  api.post('vehicles/unshare', 'UNSHARE_VEHICLE', ({ user, body }) => {
    if (!read(body, { fromUserId: anyText }).fromUserId) {
      refuse('Please choose a user first');
    }
    const from = read(body, HANDED);
    const returned = handed(user, from);
    // handed accepts owners as well as borrowers, so ownership needs its own check here. One owned
    // vehicle stops the whole request.
    const own = returned.find(({ ownership }) => ownership.ownerId === from.fromUserId);
    if (own) {
      refuse(`${own.vehicleDisplayName} belongs to this user and is not shared with him`);
    }
    for (const { ownership } of returned) {
      ownership.sharedWith = ownership.sharedWith.filter((id) => id !== from.fromUserId);
    }
  });
};

const HANDED = { fromUserId: number, vehicleIds: listOf(number) };

const self = (user: UserRow, id: number) => (id === user.userId ? user : subUser(user, id));

const holds = (userId: number, { ownership }: VehicleRow) =>
  ownership.ownerId === userId || ownership.sharedWith.includes(userId);

/** All of the vehicles or, when one of them can't be handed on, none. */
function handed(
  user: UserRow,
  { fromUserId, vehicleIds }: { fromUserId: number; vehicleIds: number[] },
): VehicleRow[] {
  const { userId, firstName } = self(user, fromUserId);
  return vehicleIds.map((id) => {
    const vehicle = vehicles.find(id) ?? refuse('No such vehicle');
    return holds(userId, vehicle)
      ? vehicle
      : refuse(`${firstName} does not have ${vehicle.vehicleDisplayName}`);
  });
}
