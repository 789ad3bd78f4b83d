/*
 * Turns outlines, built-in lists of cities and seas, and street data into names with a position
 * and a text style for one zoom. Positions start on the mercator square, where the world is 1
 * wide, and are multiplied into world pixels, so both exported functions must use the same scale
 * as the tiles. One function gathers names that stand on a spot, dropping repeats between grounds
 * and names that do not fit; the other returns names with the whole course of their road or river.
 * The order of each result carries the rank of the names, and nothing is kept between calls.
 */
import { type Box, touches } from './box';
import type { Name, TextStyle } from './labels';
import { mercatorX, mercatorY } from '../mercator';
import type { Outlines } from './outlines';
import { CITIES, SEAS } from './places';
import { TILE, widthOf } from './paint';
import type { Ground, Thing } from './roads';

/** From here on the streets show the way, and far cities no longer do. */
const CITIES_UNTIL = 11;

/**
 * Keys are the kinds of points in the street data. Both ends of the range count: a town is still
 * named at zoom 14.
 */
const POINTS: Record<string, { from: number; until: number; style: (zoom: number) => TextStyle }> =
  {
    town: {
      from: 6,
      until: 14,
      // Size grows with each zoom from 12 at zoom 6 and stops at 19 from zoom 13. The dot goes at
      // zoom 11, where the far cities go too.
      style: (zoom) => ({
        tone: 'townName',
        size: Math.min(19, 6 + zoom),
        weight: 650,
        dot: zoom < 11,
      }),
    },
    quarter: {
      from: 12,
      until: 17,
      style: (zoom) => ({
        tone: 'quarterName',
        size: zoom < 14 ? 11 : 12.5,
        weight: 600,
        spacing: 0.8,
      }),
    },
    place: {
      from: 15,
      until: 20,
      style: () => ({ tone: 'placeName', size: 11, weight: 550, dot: true }),
    },
  };

/**
 * The order of the keys is the order of the names returned, so rivers come before local streets.
 * There is no upper zoom here.
 */
const LINES: Record<string, { from: number; style: (zoom: number) => TextStyle }> = {
  highway: {
    from: 11,
    style: (zoom) => ({ tone: 'highwayName', size: zoom < 14 ? 10.5 : 12, weight: 600 }),
  },
  arterial: {
    from: 13,
    style: (zoom) => ({ tone: 'arterialName', size: zoom < 15 ? 10.5 : 12, weight: 550 }),
  },
  water: {
    from: 11,
    // While a river is thin its name stands beside it, half the river's width plus 8 pixels away:
    // 2.5 / 2 + 8 = 9.25 at zoom 11. From zoom 14 the offset is 0, which also makes the painter
    // choose the water halo.
    style: (zoom) => ({
      tone: 'waterName',
      size: zoom < 14 ? 11 : 13,
      weight: 500,
      italic: true,
      spacing: 1,
      above: zoom < 14 ? widthOf('water', zoom) / 2 + 8 : 0,
    }),
  },
  local: {
    from: 15,
    style: (zoom) => ({ tone: 'localName', size: zoom < 17 ? 10.5 : 12, weight: 500 }),
  },
};

/** Names that stand on a place, the more important ones first. */
export function placesAt(zoom: number, outlines: Outlines | undefined, grounds: Ground[]): Name[] {
  const scale = TILE * 2 ** zoom;
  const at = (x: number, y: number) => [x * scale, y * scale];

  // Sorting works in place, so the list is copied first to leave the shared outlines in their
  // order.
  const countries = [...(outlines?.countries ?? [])]
    .sort((a, b) => b.area - a.area)
    .flatMap(({ name, x, y, width }): Name[] => {
      const room = width * scale;
      const style = countryStyle(room);
      // A letter is taken as 0.62 of the font size, and letters past the thirteenth do not count.
      // At size 10.5, 13 letters need about 85 pixels, so the country must be about 74 pixels
      // wide. Above 2600 pixels it gets no name.
      const tooWide = Math.min(name.length, 13) * style.size * 0.62 > room * 1.15;
      if (tooWide || room > 2600) return [];
      return [{ text: name, xy: at(x, y), style }];
    });

  // A sea is named for four zooms: one that starts at 3 shows from 3 to 6, growing from 11 to 14
  // pixels.
  const seas = SEAS.filter(([from]) => zoom >= from && zoom < from + 4).map(
    ([from, text, lat, lng]): Name => ({
      text,
      xy: at(mercatorX(lng), mercatorY(lat)),
      style: {
        tone: 'waterName',
        size: 11 + Math.min(3, zoom - from),
        weight: 500,
        italic: true,
        spacing: 1,
      },
    }),
  );

  // The filter makes a new array, so sorting leaves the shared list alone. Cities that appear at
  // lower zooms come first.
  const cities = CITIES.filter(([from]) => zoom >= from && zoom < CITIES_UNTIL)
    .sort((a, b) => a[0] - b[0])
    .map(([from, text, lat, lng]): Name => ({
      text,
      xy: at(mercatorX(lng), mercatorY(lat)),
      style: {
        tone: 'townName',
        size: 11 + Math.min(4, Math.max(0, zoom - from)),
        weight: from < 6 ? 600 : 500,
        dot: true,
      },
    }));

  // Several grounds may hold the same point. Name and x together make the key, so copies fall into
  // one while namesakes at another x stay apart.
  const points = new Map<string, Thing>();
  for (const point of grounds.flatMap((ground) => ground.points)) {
    points.set(`${point.name} ${point.xy[0]}`, point);
  }
  const areas = new Map<string, Thing>();
  for (const area of grounds.flatMap((ground) => ground.areas)) {
    if (area.name) areas.set(`${area.name} ${area.box.x0}`, area);
  }
  // Sorting by name keeps differently named things in the same order whichever ground came first.
  const ofKind = (kind: string) =>
    [...points.values()].filter((point) => point.kind === kind).sort(byName);

  const local = Object.entries(POINTS).flatMap(([kind, { from, until, style }]) =>
    zoom < from || zoom > until
      ? []
      : ofKind(kind).map(({ name, xy }): Name => ({
          text: name,
          xy: at(xy[0], xy[1]),
          style: style(zoom),
        })),
  );
  const named = [...areas.values()].sort(byName).flatMap((area) => areaName(area, scale));
  // A park may be on the list of places too.
  const twice = new Set(named.map(({ text }) => text));
  // Towns lead even when an area has the same name. Other points give way to such an area, but
  // only if its name is really written at this zoom; an area too small for its name does not
  // silence them.
  return [
    ...local.filter(({ style }) => style.tone === 'townName'),
    ...countries,
    ...cities,
    ...seas,
    ...named,
    ...local.filter(({ style, text }) => style.tone !== 'townName' && !twice.has(text)),
  ];
}

const byName = (a: Thing, b: Thing) => (a.name < b.name ? -1 : 1);

function countryStyle(room: number): TextStyle {
  const size = room < 120 ? 10.5 : room < 300 ? 12 : room < 700 ? 14 : 16;
  return { tone: 'countryName', size, weight: 600, spacing: room < 120 ? 0.2 : 1.2 };
}

/** A park or a lake, once it is larger than its name. */
function areaName({ kind, name, box }: Thing, scale: number): Name[] {
  // About 5.5 pixels a letter are needed: ten letters ask for a box 55 pixels wide. Kinds other
  // than parks and water get no name here.
  const room = (box.x1 - box.x0) * scale;
  const green = kind === 'park';
  if (!(green || kind === 'water') || room < name.length * 5.5 || room > 1500) return [];
  return [
    {
      text: name,
      xy: [((box.x0 + box.x1) / 2) * scale, ((box.y0 + box.y1) / 2) * scale],
      style: { tone: green ? 'parkName' : 'waterName', size: 11, weight: 550, italic: !green },
    },
  ];
}

/** Names to write along roads and rivers within a frame in pixels, the larger roads first. */
export function lineNamesAt(zoom: number, ground: Ground, frame: Box): Name[] {
  const scale = TILE * 2 ** zoom;
  // The frame is brought to the mercator square once, rather than each line to pixels, because the
  // boxes of the lines are stored there. Lines that touch it are later returned whole, not cut.
  const [x0, y0, x1, y1] = [frame.x0, frame.y0, frame.x1, frame.y1].map((px) => px / scale);
  const near = ground.lines.filter((line) => line.name && touches(line.box, { x0, y0, x1, y1 }));
  return Object.entries(LINES).flatMap(([kind, { from, style }]) =>
    zoom < from
      ? []
      : near
          .filter((line) => line.kind === kind)
          .map((line) => ({
            text: line.name,
            xy: Array.from(line.xy, (value) => value * scale),
            style: style(zoom),
          })),
  );
}
