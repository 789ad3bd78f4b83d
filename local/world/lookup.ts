/** Finds places by what people type. Only letters and digits count. */
import { addressOf, builtStreets, houseAt, quarterAt, TOWN } from './address';
import { lines, describe } from './buses';
import { distance, toPoint, toXY, type XY } from './geometry';
import { sites } from './places';
import { quarters, villages } from './plan';
import type { Place, Point } from './types';

/**
 * What can be found, before it becomes a Place: `xy` is in metres from the centre, and `placeOf`
 * turns it into degrees.
 */
interface Entry {
  id: string;
  name: string;
  address: string;
  kind: string;
  xy: XY;
  /** How early it is suggested. */
  rank: number;
}

/**
 * Spaces and punctuation go, so "Neem Lane, 2" and "neemlane2" are the same text.
 */
const plain = (text: string) => text.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, '');
const words = (text: string) => text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];

/**
 * The order counts: where entries share a text, the earlier one keeps it in `byText`, and equal
 * scores in `suggest` stay in this order.
 */
const entries: Entry[] = [
  ...sites.map(({ id, name, kind, yard }) => ({
    id,
    name,
    kind,
    xy: yard,
    address: addressOf(yard),
    rank: 0,
  })),
  ...lines.flatMap((line) =>
    line.stops.map((stop, i) => ({
      id: stop.id,
      name: stop.name,
      kind: 'stop',
      xy: stop.yard,
      address: describe(line, i).address,
      rank: 3,
    })),
  ),
  ...[...quarters, ...villages].map(({ name, at }) => ({
    id: `area-${plain(name)}`,
    name,
    kind: 'area',
    xy: at,
    address: quarterAt(at).replace(/^[^,]*, /, ''),
    rank: 1,
  })),
  ...builtStreets.map(({ id, name }) => {
    const { xy } = houseAt(id);
    return { id: `street-${id}`, name, kind: 'street', xy, address: quarterAt(xy), rank: 2 };
  }),
];
const byId = new Map(entries.map((entry) => [entry.id, entry]));
/**
 * Runs parallel to `entries`: `suggest` looks up both by the same index.
 */
const haystacks = entries.map(({ name, address }) => ({
  name: plain(name),
  whole: plain(name + address),
}));
const byText = new Map<string, XY>();
for (const { name, address, xy } of entries)
  for (const text of [name, address, name + address, name + address + TOWN])
    if (!byText.has(plain(text))) byText.set(plain(text), xy);

const placeOf = ({ id, name, address, kind, xy }: Entry): Place => ({
  id,
  name,
  address,
  kind,
  ...toPoint(xy),
});

/** The named places of the town. */
export const places: Place[] = entries.filter(({ rank }) => rank === 0).map(placeOf);

/** A house in a street, found by "12 Neem Lane" and whatever follows. */
function house(text: string): Entry | null {
  // Without a match both parts are undefined and the short-text check ends the search. "12A Neem
  // Lane" does not match, because the number must end at a word boundary.
  const [, digits, rest] = /^\s*(\d{1,4})\b[\s,]*(.*)$/.exec(text) ?? [];
  const typed = plain(rest ?? '');
  if (typed.length < 4) return null;
  // Of the names that the text begins with, the longest wins: "12 Neem Lane 2" fits both "Neem
  // Lane" and "Neem Lane 2", and the second is meant.
  const street = builtStreets
    .filter(({ name }) => typed.startsWith(plain(name)))
    .reduce<(typeof builtStreets)[number] | null>(
      (longest, one) => (longest && longest.name.length >= one.name.length ? longest : one),
      null,
    );
  if (!street) return null;
  const { xy } = houseAt(street.id, Number(digits));
  const name = `${Number(digits)}, ${street.name}`;
  // Houses are not among the entries. The id carries the number and the street, from which `place`
  // makes the house again.
  const id = `house-${Number(digits)}-${street.id}`;
  return { id, name, address: quarterAt(xy), kind: 'house', xy, rank: 0 };
}

export function place(id: string): Place | null {
  const known = byId.get(id);
  if (known) return placeOf(known);
  const [, number, street] = /^house-(\d+)-(\d+)$/.exec(id) ?? [];
  // For an id of another form `street` is undefined, its number is NaN, and NaN equals no id, so
  // the answer is null.
  const found = builtStreets.find((one) => one.id === Number(street));
  const entry = found && house(`${number} ${found.name}`);
  return entry ? placeOf(entry) : null;
}

export function suggest(text: string, near?: Point): { id: string; text: string }[] {
  const typed = words(text).map(plain);
  const whole = typed.join('');
  if (!whole) return [];
  const middle = near ? toXY(near.latitude, near.longitude) : ([0, 0] as const);
  const found = entries.flatMap((entry, i) => {
    const { name, whole: all } = haystacks[i];
    // Either the text as a whole occurs, or each word does in any order, so "lane neem" finds Neem
    // Lane too.
    if (!all.includes(whole) && !typed.every((word) => all.includes(word))) return [];
    // The lowest score comes first. A street whose name starts with the text, 10 km away, has 0 +
    // 2 + 2 = 4; a site with the text inside its name, 2.5 km away, has 4 + 0 + 0.5 = 4.5 and
    // follows it. Beyond 15 km distance adds no more.
    const fit = name.startsWith(whole) ? 0 : name.includes(whole) ? 4 : 8;
    return { entry, score: fit + entry.rank + Math.min(3, distance(entry.xy, middle) / 5000) };
  });
  found.sort((a, b) => a.score - b.score);
  const exact = house(text);
  return [...(exact ? [exact] : []), ...found.map(({ entry }) => entry)]
    .slice(0, 8)
    .map(({ id, name, address }) => ({ id, text: `${name}, ${address}` }));
}

/** Where a place name, a street, an address or "lat,lng" is. */
export function locate(text: string): XY | null {
  const [, latitude, longitude] =
    /^\s*\(?\s*(-?\d+(?:\.\d+)?)\s*,\s*(-?\d+(?:\.\d+)?)\s*\)?\s*$/.exec(text) ?? [];
  // Two numbers are settled here: out of range they give null and are not searched for as a name.
  if (longitude !== undefined)
    return Math.abs(+latitude) <= 90 && Math.abs(+longitude) <= 180
      ? toXY(+latitude, +longitude)
      : null;
  const typed = plain(text);
  const known = byText.get(typed) ?? house(text)?.xy;
  if (known) return known;
  // As a person would: the best guess, if the text says enough.
  const [guess] = typed.length > 3 ? suggest(text) : [];
  // The guess is never a house, since `house(text)` would already have answered above.
  return guess ? (byId.get(guess.id)?.xy ?? null) : null;
}
