/**
 * The invented town of Varelipur and the fleet that drives in it. Everything follows from the
 * vehicle and the time alone, so a map, a list and a report always tell the same story.
 *
 * The town: `plan` is drawn by hand, `streets` fills its quarters, `roads` makes a net of it.
 * The fleet: `fleet` says who works when, `rounds` where they go, `run` how a drive goes,
 * `timeline` what became of it on a day, `reports` what the devices told.
 */
import { addressOf } from './address';
import { toXY } from './geometry';

export { busRoutes, busRuns } from './bus-runs';
export { directions } from './directions';
export { drivers, newcomers, vehicles } from './fleet';
export { pick, random } from './geometry';
export { roads, traffic } from './ground';
export { place, places, suggest } from './lookup';
export { at, dayJourneys, fixes, journeys, stops } from './reports';
export * from './types';

/** The full address of a point; every point has one. */
export const placeName = (latitude: number, longitude: number) =>
  addressOf(toXY(latitude, longitude));
