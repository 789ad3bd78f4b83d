import L from 'leaflet';

import { isPlace, type PlainPos } from '../geo';
import { mercatorX, mercatorY } from '../mercator';
import type { Stage } from '../stage';

/** x and y in turn on the mercator square. Points that are no numbers are left out. */
export function worldLine(points: readonly PlainPos[]): Float64Array {
  const places = points.filter(isPlace);
  const line = new Float64Array(places.length * 2);
  places.forEach(({ lat, lng }, i) => {
    const x = mercatorX(lng);
    // Across the date line the line goes on into the next world, not around the whole earth.
    line[2 * i] = i ? x - Math.round(x - line[2 * i - 2]) : x;
    line[2 * i + 1] = mercatorY(lat);
  });
  return line;
}

/** The line in the stage's pixels, without points that nobody could tell apart. */
export function pixelLine(line: Float64Array, stage: Stage): L.Point[] {
  const { scale, left, top } = stage;
  const world = stage.worldAt(line[0] * scale - left);
  const points: L.Point[] = [];
  for (let i = 0; i < line.length; i += 2) {
    points.push(L.point((line[i] - world) * scale - left, line[i + 1] * scale - top));
  }
  return L.LineUtil.simplify(points, 0.25);
}

const text = ({ x, y }: L.Point) => `${Math.round(x * 10) / 10} ${Math.round(y * 10) / 10}`;

export function linePath(points: L.Point[], visible: L.Bounds): string {
  let path = '';
  let end: L.Point | undefined;
  for (let i = 1; i < points.length; i++) {
    const part = L.LineUtil.clipSegment(points[i - 1], points[i], visible);
    if (!part) continue;
    path += part[0].equals(end ?? L.point(NaN, NaN)) ? `L${text(part[1])}` : start(part);
    end = part[1];
  }
  return path;
}

const start = ([from, to]: L.Point[]) => `M${text(from)}L${text(to)}`;

export function areaPath(points: L.Point[], visible: L.Bounds): string {
  const inside = L.PolyUtil.clipPolygon(points, visible);
  return inside.length ? `M${inside.map(text).join('L')}Z` : '';
}

/**
 * Arrowheads along a line: one at its end and one every `repeat` pixels back from there, as far as
 * they are visible. Counted from the end, they stay where they are when the line grows in front.
 */
export function arrowHeads(
  points: L.Point[],
  { repeat, size, closed, visible }: ArrowStyle,
): { path: string; count: number } {
  let path = '';
  let count = 0;
  let walked = 0;
  for (let i = points.length - 1; i > 0; i--) {
    const [from, to] = [points[i - 1], points[i]];
    const length = to.distanceTo(from);
    const part = length && L.LineUtil.clipSegment(to, from, visible);
    if (part) {
      const back = from.subtract(to).divideBy(length);
      const last = walked + to.distanceTo(part[1]);
      let at = Math.ceil((walked + to.distanceTo(part[0])) / repeat) * repeat;
      for (; at < last; at += repeat) {
        const tip = to.add(back.multiplyBy(at - walked));
        path += arrowHead(tip, behind(points, i, tip, size), closed);
        count++;
      }
    }
    walked += length;
  }
  return { path, count };
}

export interface ArrowStyle {
  repeat: number;
  size: number;
  closed: boolean;
  visible: L.Bounds;
}

/** The line's point `distance` before `tip`: in a bend the arrow lies along the bend. */
function behind(points: L.Point[], i: number, tip: L.Point, distance: number): L.Point {
  while (i > 1 && tip.distanceTo(points[i - 1]) < distance) i--;
  const away = points[i - 1].subtract(tip);
  return tip.add(away.multiplyBy(distance / (away.distanceTo([0, 0]) || 1)));
}

function arrowHead(tip: L.Point, base: L.Point, closed: boolean): string {
  const back = base.subtract(tip);
  const side = L.point(-back.y, back.x).multiplyBy(0.45);
  return `M${text(base.add(side))}L${text(tip)}L${text(base.subtract(side))}${closed ? 'Z' : ''}`;
}
