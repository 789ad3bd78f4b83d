/*
 * Answers route requests between named places in the shape of a maps service, with a path to draw
 * and legs to read out. The places are located, set on the nearest streets and joined pair by
 * pair; legOf then turns the pieces of road between two of them into named stretches with
 * distance, time and an instruction. It is all or nothing: one place not found or one pair without
 * a way gives a status and no routes.
 */
import { addressOf } from './address';
import { distance, heading, simple, toPoint, turn, type XY } from './geometry';
import { locate } from './lookup';
import type { Spot, Way } from './network';
import { LIMITS, streetOf, streets } from './roads';
import type { DirectionsAnswer, DirectionsLeg, LatLng, Measure, TravelMode } from './types';

/**
 * Walking speed in metres per second, from 4.8 km/h.
 */
const WALKING = 4.8 / 3.6;

/** `from`, `via` and `to` are places, addresses or "lat,lng". The order of `via` is kept. */
export function directions(
  from: string,
  via: string[],
  to: string,
  mode: TravelMode = 'DRIVING',
): DirectionsAnswer {
  const points = [from, ...via, to].map(locate);
  if (points.some((point) => !point)) return { status: 'NOT_FOUND', routes: [] };
  const spots = points.map((point) => streets.nearest(point!, 2500));
  const path: LatLng[] = [];
  const legs: DirectionsLeg[] = [];
  for (let i = 1; i < spots.length; i++) {
    const [a, b] = [spots[i - 1], spots[i]];
    const way = a && b && streets.way(a, b);
    if (!way) return { status: 'ZERO_RESULTS', routes: [] };
    legs.push(legOf(way, a, b, mode));
    const line = way.pieces.flatMap((piece) => piece.line);
    for (const xy of simple(line, 1)) {
      const point = latLng(xy);
      const last = path[path.length - 1];
      // A leg starts where the one before it ended, so a point equal to the last is left out. On
      // an empty path the first comparison is already true, which keeps last.lng from being read.
      if (last?.lat !== point.lat || last.lng !== point.lng) path.push(point);
    }
  }
  return { status: 'OK', routes: [{ overview_path: path, legs }] };
}

function latLng(xy: XY): LatLng {
  const { latitude, longitude } = toPoint(xy);
  return { lat: latitude, lng: longitude };
}

interface Stretch {
  name: string;
  line: XY[];
  metres: number;
  seconds: number;
}

function legOf(way: Way, from: Spot, to: Spot, mode: TravelMode): DirectionsLeg {
  const stretches: Stretch[] = [];
  for (const { edge, line } of way.pieces) {
    const { name, class: kind } = streetOf(edge);
    const metres = line.reduce((sum, p, i) => (i ? sum + distance(line[i - 1], p) : 0), 0);
    // Slivers would give needless steps and shaky headings. A line of a metre or more also has at
    // least two points, which instruction relies on when it reads the first and last segments.
    if (metres < 1) continue;
    // Drivers average three quarters of the limit: at 50 km/h that is 37.5 km/h, or about 10.4
    // metres per second, so 100 metres take 9.6 seconds.
    const seconds = metres / (mode === 'WALKING' ? WALKING : (LIMITS[kind] * 0.75) / 3.6);
    const last = stretches[stretches.length - 1];
    // Consecutive pieces of the same street become one step, so crossings passed straight on the
    // same road are not announced. The first point of the added piece is dropped because the
    // stretch ends there already.
    if (last?.name === name) {
      last.line.push(...line.slice(1));
      last.metres += metres;
      last.seconds += seconds;
    } else stretches.push({ name, line: [...line], metres, seconds });
  }
  // Sums the unrounded stretches, so a leg's value can differ slightly from the sum of its rounded
  // steps.
  const total = (key: 'metres' | 'seconds') => stretches.reduce((sum, one) => sum + one[key], 0);
  return {
    start_address: addressOf(from.xy),
    end_address: addressOf(to.xy),
    start_location: latLng(from.xy),
    end_location: latLng(to.xy),
    distance: metresText(total('metres')),
    duration: secondsText(total('seconds')),
    steps: stretches.map((stretch, i) => ({
      instructions: instruction(stretch, stretches[i - 1]),
      distance: metresText(stretch.metres),
      duration: secondsText(stretch.seconds),
      start_location: latLng(stretch.line[0]),
      end_location: latLng(stretch.line[stretch.line.length - 1]),
    })),
  };
}

const WINDS = [
  'north',
  'northeast',
  'east',
  'southeast',
  'south',
  'southwest',
  'west',
  'northwest',
];

function instruction({ name, line }: Stretch, before: Stretch | undefined): string {
  const course = heading(line[0], line[1]);
  // Eight winds of 45 degrees each, centred on their course. A course of 350 rounds to 8, which
  // the remainder brings back to north.
  if (!before) return `Head ${WINDS[Math.round(course / 45) % 8]} on ${name}`;
  const came = before.line;
  // Compares the last segment of the old street with the first of the new one, so curves further
  // along either street don't count. A positive bend is to the right.
  const bend = turn(heading(came[came.length - 2], came[came.length - 1]), course);
  const side = bend > 0 ? 'right' : 'left';
  const sharp = Math.abs(bend);
  if (sharp < 25) return `Continue onto ${name}`;
  if (sharp > 165) return `Make a U-turn onto ${name}`;
  if (sharp < 50) return `Keep ${side} onto ${name}`;
  return `Turn ${side} onto ${name}`;
}

function metresText(metres: number): Measure {
  const text =
    metres < 950
      ? `${Math.max(10, Math.round(metres / 10) * 10)} m`
      : `${(metres / 1000).toFixed(1)} km`;
  return { text, value: Math.round(metres) };
}

function secondsText(seconds: number): Measure {
  // The text never says less than a minute, while the value keeps the rounded seconds: 3700
  // seconds read "1 h 2 min".
  const minutes = Math.max(1, Math.round(seconds / 60));
  const hours = Math.floor(minutes / 60);
  const text = hours ? `${hours} h ${minutes % 60} min` : `${minutes} min`;
  return { text, value: Math.round(seconds) };
}
