const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const UNITS: [name: string, lengthMs: number][] = [
  ['year', 365 * DAY],
  ['month', 30 * DAY],
  ['day', DAY],
  ['hour', 60 * MINUTE],
  ['minute', MINUTE],
];

/** How long ago, in the largest unit that fits; null for less than a minute, or no past time. */
export function timeAgo(ageMs: number): string | null {
  const unit = UNITS.find(([, lengthMs]) => ageMs >= lengthMs);
  return unit ? `${Math.round(ageMs / unit[1])} ${unit[0]}(s) ago` : null;
}
