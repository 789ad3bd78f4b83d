import { formatDate } from '@angular/common';

/** How a date field shows its date, and how a user may type it. */
export function dateText(date: Date | null, withTime: boolean): string {
  return date ? formatDate(date, withTime ? 'MMM d, y, HH:mm' : 'MMM d, y', 'en-US') : '';
}

/**
 * Reads a typed date: "Dec 23, 2026", "23 dec 2026", "2026-12-23", each also with "14:30". Null
 * when it is none; a day that the month doesn't have is none.
 */
export function readDate(text: string): Date | null {
  const [, rest, hours = '0', minutes = '0'] =
    /^(.*?)(?:[\s,T]+(\d{1,2}):(\d{2}))?$/.exec(text.trim()) ?? [];
  const iso = /^(\d{4})-(\d{1,2})-(\d{1,2})$/.exec(rest);
  const words = rest.toLowerCase().match(/[a-z]+|\d+/g) ?? [];
  const month = words.find((word) => /[a-z]/.test(word));
  const [first, second] = words.filter((word) => /\d/.test(word)).map(Number);
  if (iso) return dayOf(+iso[1], +iso[2] - 1, +iso[3], +hours, +minutes);
  if (!month || words.length !== 3 || month.length < 3) return null;
  const day = first > 31 ? second : first;
  const year = first > 31 ? first : second;
  return dayOf(year, MONTHS.indexOf(month.slice(0, 3)), day, +hours, +minutes);
}

const MONTHS = 'jan feb mar apr may jun jul aug sep oct nov dec'.split(' ');

function dayOf(year: number, month: number, day: number, hours: number, minutes: number) {
  const date = new Date(year, month, day, hours, minutes);
  const isReal =
    year > 999 &&
    year < 10_000 &&
    date.getMonth() === month &&
    date.getDate() === day &&
    date.getHours() === hours &&
    date.getMinutes() === minutes;
  return isReal ? date : null;
}
