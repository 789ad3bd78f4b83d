/** Days and clock times of the town. It lives in the time zone of the machine it runs on. */
export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** A number for each calendar day. */
export function dayOf(time: number): number {
  const date = new Date(time);
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY;
}

const midnights = new Map<number, number>();

/** When a day begins; days with a change of the clocks are shorter or longer. */
export function midnight(day: number): number {
  let time = midnights.get(day);
  if (time === undefined) {
    time = new Date(1970, 0, 1 + day).getTime();
    midnights.set(day, time);
  }
  return time;
}

/** 0 is Sunday. */
export const weekday = (day: number) => (((day + 4) % 7) + 7) % 7;

export const isSchoolDay = (day: number) => weekday(day) !== 0;
