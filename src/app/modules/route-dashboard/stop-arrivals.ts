import type { EpochMs, StopArrivalTimes } from '../../entity';
import type { StopArrival } from '../ui-components';

const MINUTE = 60_000;
/** A bus that comes up to this much early is on time. */
const EARLY = 5 * MINUTE;
const HALF_DAY = 12 * 60 * MINUTE;

/** When a bus is due: a time of day such as "07:05" on the day of `midnight`, or some days later. */
export function getStoppageTime(timeOfDay: string, midnight: EpochMs, daysLater = 0): EpochMs {
  const [hours, minutes] = timeOfDay.split(':').map(Number);
  return new Date(midnight).setHours(hours! + daysLater * 24, minutes!, 0, 0);
}

/** What became of a stop. The clock plays no part: a stop never becomes late by itself. */
export function arrivalStatus(due: EpochMs, arrived: EpochMs): string {
  if (!arrived || !Number.isFinite(due)) return 'inactive';
  if (arrived > due) return 'after';
  return due - arrived <= EARLY ? 'warning' : 'before';
}

/**
 * The stops of a route in their order. A night shift goes on the next day: a time far before that of
 * the last stop is one after midnight. A little earlier, the stops are only listed the other way round.
 */
export function stopArrivals(
  stops: readonly StopArrivalTimes[],
  routeName: string,
  midnight: EpochMs,
): StopArrival[] {
  let daysLater = 0;
  let before = midnight;
  return stops.map((stop) => {
    const dueOn = (days: number) =>
      getStoppageTime(String(stop.stoppageTime ?? ''), midnight, days);
    if (before - dueOn(daysLater) > HALF_DAY) daysLater++;
    const due = dueOn(daysLater);
    if (Number.isFinite(due)) before = due;
    return stopArrival(stop, routeName, due);
  });
}

function stopArrival(
  { address, stoppageTime, time }: StopArrivalTimes,
  routeName: string,
  due: EpochMs,
): StopArrival {
  const arrived = time || 0;
  const arrival = arrived ? new Date(arrived).toLocaleString() : 'NA';
  return {
    routeName,
    status: arrivalStatus(due, arrived),
    title: [
      `<b>Address:</b>${asMarkup(address)}`,
      `<b>ScheduledTime:</b>${asMarkup(stoppageTime)}`,
      `<b>ArrivalTime:</b>${asMarkup(arrival)}`,
    ].join('<br>'),
  };
}

/** Text from outside stays text, whatever signs it holds. */
function asMarkup(text: string | null | undefined): string {
  const element = document.createElement('span');
  element.textContent = text ?? '';
  return element.innerHTML;
}
