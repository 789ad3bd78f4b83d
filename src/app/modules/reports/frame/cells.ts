import type { EpochMs, NumberText } from '../../../entity';
import { toNumber } from '../../../utils';
import { timeText } from '../../ui-components';

export const DAY = 'MMM,dd yyyy';
export const TIME = 'hh:mm:ss a';
export const TIME_AND_DAY = `${TIME} ${DAY}`;

/** A place by its address, else by its coordinates. */
export function placeText(
  address: string | undefined,
  latitude: NumberText | undefined,
  longitude: NumberText | undefined,
): string {
  if (address) return address;
  const isKnown = [latitude, longitude].every((degrees) => Number.isFinite(toNumber(degrees)));
  return isKnown ? `${latitude}, ${longitude}` : '----';
}

/** A duration in whole hours and minutes. */
export function hoursText(ms: number | null | undefined): string {
  const minutes = Math.floor((Number(ms) || 0) / 60_000);
  return `${Math.floor(minutes / 60)} hr(s)${minutes % 60} min(s)`;
}

/** The same with days. */
export function daysText(ms: number | null | undefined): string {
  const days = Math.floor((Number(ms) || 0) / DAY_MS);
  return `${days} day(s)${hoursText((Number(ms) || 0) % DAY_MS)}`;
}

const DAY_MS = 86_400_000;

/** A time of day such as "9:05 AM". A time of 0 says that there is none. */
export function clockText(time: EpochMs | null | undefined, none = 'NA'): string {
  return time === 0 ? none : timeText(time, 'h:mm a');
}

/** From one time to another in hours, minutes and seconds: "1:5:9". */
export function spanText(start: EpochMs | undefined, end: EpochMs | undefined): string {
  const seconds = Math.floor((Number(end) - Number(start)) / 1000);
  if (!start || !end || !(seconds >= 0)) return 'NA';
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].join(':');
}
