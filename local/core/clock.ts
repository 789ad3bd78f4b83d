let offsetMs = 0;

/** The server's time. Tests may move it. */
export const clock = {
  now: () => Date.now() + offsetMs,
  shift: (ms: number) => {
    offsetMs = ms;
  },
  /** Whether answers are dated. A page can't read it from servers of other origins. */
  isTold: true,
};

export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** The first instant of the month, or of one before or after it. */
export function monthStart(time: number, months = 0): number {
  const date = new Date(time);
  return new Date(date.getFullYear(), date.getMonth() + months).getTime();
}
