import { formatDate } from '@angular/common';

const MONTHS = 'jan feb mar apr may jun jul aug sep oct nov dec'.split(' ');

/** How a date field shows its date, and how a user may type it. */
export function dateText(date: Date | null, withTime: boolean): string {
  return date ? formatDate(date, withTime ? 'MMM d, y, HH:mm' : 'MMM d, y', 'en-US') : '';
}

/**
 * Reads a typed date: "24/12/2026", "24.12.26", "Dec 24, 2026", "24 dec 2026", "2026-12-24", each
 * also with "14:30". Digits alone are day, month, year. Null when it is none; a day that the month
 * doesn't have is none.
 */
export function readDate(text: string): Date | null {
  const [, day, hours = '0', minutes = '0'] =
    /^(.*?)(?:[\s,T]+(\d{1,2}):(\d{2}))?$/.exec(text.trim()) ?? [];
  const parts = /^\d{8}$/.test(day)
    ? [day.slice(0, 2), day.slice(2, 4), day.slice(4)]
    : (day.toLowerCase().match(/[a-z]+|\d+/g) ?? []);
  if (parts.length !== 3) return null;

  const word = parts.find((part) => /[a-z]/.test(part));
  const [first, second, third] = parts.filter((part) => part !== word);
  const isYearFirst = first.length === 4;
  const [month, dayOfMonth] = word
    ? [word.length < 3 ? -1 : MONTHS.indexOf(word.slice(0, 3)), isYearFirst ? second : first]
    : [Number(second) - 1, isYearFirst ? third : first];
  const year = isYearFirst ? first : (third ?? second);
  if (year.length !== 4 && year.length !== 2) return null;
  return realDate(
    Number(year) + (year.length === 2 ? 2000 : 0),
    month,
    Number(dayOfMonth),
    Number(hours),
    Number(minutes),
  );
}

/** Reads a typed time of day, "14:30", "1430", "9.05" or "9", as "14:30". Null when it is none. */
export function readTime(text: string): string | null {
  const [, hours, minutes = '00'] = /^([01]?\d|2[0-3])(?:[:.]?([0-5]\d))?$/.exec(text.trim()) ?? [];
  return hours ? `${hours.padStart(2, '0')}:${minutes}` : null;
}

function realDate(year: number, month: number, day: number, hours: number, minutes: number) {
  const date = new Date(year, month, day, hours, minutes);
  const isReal =
    year > 999 &&
    date.getMonth() === month &&
    date.getDate() === day &&
    // On a day with a change of the clocks some times don't exist: the next one that does stands in.
    hours < 24 &&
    minutes < 60;
  return isReal ? date : null;
}
