import type { EpochMs, StopArrivalTimes } from '../../entity';
import type { StopArrival } from '../ui-components';

const MINUTE = 60_000;
/** A bus that comes up to this much early is on time. */
const EARLY = 5 * MINUTE;

/** When a bus is due: a time of day such as "07:05" on the day that begins at `midnight`. */
export function getStoppageTime(timeOfDay: string, midnight: EpochMs): EpochMs {
  const [hours, minutes] = timeOfDay.split(':').map(Number);
  return midnight + (hours! * 60 + minutes!) * MINUTE;
}

/** What became of a stop. The clock plays no part: a stop never becomes late by itself. */
export function arrivalStatus(due: EpochMs, arrived: EpochMs): string {
  if (!arrived || !Number.isFinite(due)) return 'inactive';
  if (arrived > due) return 'after';
  return due - arrived <= EARLY ? 'warning' : 'before';
}

export function stopArrival(
  { address, stoppageTime, time }: StopArrivalTimes,
  routeName: string,
  midnight: EpochMs,
): StopArrival {
  const arrived = time || 0;
  const arrival = arrived ? new Date(arrived).toLocaleString() : 'NA';
  return {
    routeName,
    status: arrivalStatus(getStoppageTime(String(stoppageTime ?? ''), midnight), arrived),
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
