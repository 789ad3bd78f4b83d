import { type Box, isWithin } from './box';
import type { Palette } from './palette';
import type { Taken } from './taken';

export interface TextStyle {
  tone: keyof Palette;
  size: number;
  weight: number;
  italic?: boolean;
  /** Extra pixels between letters. */
  spacing?: number;
  /** A point beside which the name stands, in place of on it. */
  dot?: boolean;
  /** Pixels above its line, for a line too thin to write on. */
  above?: number;
}

/** A name to be placed, in pixels of the whole map at one zoom. */
export interface Name {
  text: string;
  style: TextStyle;
  /** x and y in turn: a place, or a line to write along. */
  xy: ArrayLike<number>;
}

/** A piece of text around its middle. */
export interface Run {
  text: string;
  x: number;
  y: number;
  angle: number;
}

export interface Label {
  style: TextStyle;
  runs: Run[];
  boxes: Box[];
  dot?: { x: number; y: number };
}

export type Measure = (text: string, style: TextStyle) => number;

/** Pixels between two labels of one road. */
const REPEAT = 420;
const LONG_NAME = 13;
const GAP = 3;

/** Names of places, the more important ones first. A name without room is left out. */
export function placeNames(names: Name[], measure: Measure, taken: Taken): Label[] {
  return names.flatMap((name) => {
    const label = spotsFor(name, measure).find(({ boxes }) => taken.isFree(boxes));
    if (!label) return [];
    taken.take(label.boxes);
    return [label];
  });
}

function spotsFor({ text, style, xy }: Name, measure: Measure): Label[] {
  const lines = inLines(text);
  const width = Math.max(...lines.map((line) => measure(line, style)));
  const height = lines.length * style.size * 1.15;
  const [x, y] = [Math.round(xy[0]), Math.round(xy[1])];
  const at = (dx: number, dy: number): Label => ({
    style,
    runs: lines.map((line, i) => ({
      text: line,
      x: x + dx,
      y: y + dy + (i - (lines.length - 1) / 2) * style.size * 1.15,
      angle: 0,
    })),
    boxes: [
      {
        x0: x + dx - width / 2 - GAP,
        y0: y + dy - height / 2 - GAP,
        x1: x + dx + width / 2 + GAP,
        y1: y + dy + height / 2 + GAP,
      },
    ],
    dot: style.dot ? { x, y } : undefined,
  });
  if (!style.dot) return [at(0, 0)];
  const beside = width / 2 + 7;
  const above = height / 2 + 6;
  return [at(beside, 0), at(-beside, 0), at(0, -above), at(0, above)].map((label) => ({
    ...label,
    boxes: [...label.boxes, { x0: x - 4, y0: y - 4, x1: x + 4, y1: y + 4 }],
  }));
}

/** A long name takes two lines, broken where they come out most alike. */
export function inLines(text: string): string[] {
  if (text.length < LONG_NAME) return [text];
  const breaks = [...text.matchAll(/ /g)].map((blank) => blank.index);
  if (!breaks.length) return [text];
  const middle = text.length / 2;
  const at = breaks.reduce((a, b) => (Math.abs(b - middle) < Math.abs(a - middle) ? b : a));
  return [text.slice(0, at), text.slice(at + 1)];
}

/** Names along their lines, within a frame, each repeated where its line is long. */
export function placeAlong(names: Name[], frame: Box, measure: Measure, taken: Taken): Label[] {
  const labels: Label[] = [];
  const written = new Map<string, Run[]>();
  for (const name of names) {
    const near = written.get(name.text) ?? [];
    written.set(name.text, near);
    const line = new Line(name.xy);
    const width = measure(name.text, name.style);
    for (const middle of outwards(line.length, width / 2 + 4)) {
      const { x, y } = line.at(middle);
      // A road that goes on next door may be named there just beyond the edge.
      const edge = line.length > REPEAT ? REPEAT / 4 : 0;
      if (x < frame.x0 + edge || x > frame.x1 - edge) continue;
      if (y < frame.y0 + edge || y > frame.y1 - edge) continue;
      if (near.some((run) => Math.hypot(run.x - x, run.y - y) < REPEAT)) continue;
      const label = lifted(write(name, line, middle, width, measure));
      if (!label || !label.boxes.every((box) => isWithin(box, frame))) continue;
      if (!taken.isFree(label.boxes)) continue;
      taken.take(label.boxes);
      labels.push(label);
      near.push({ text: '', x, y, angle: 0 });
    }
  }
  return labels;
}

/** Distances along a line from its middle outwards, `margin` away from its ends. */
function* outwards(length: number, margin: number): Generator<number> {
  const middle = length / 2;
  for (let away = 0; middle - away >= margin; away += 12) {
    yield middle + away;
    if (away) yield middle - away;
  }
}

const MOST_BEND = 0.35;

function write(
  { text, style }: Name,
  line: Line,
  middle: number,
  width: number,
  measure: Measure,
): Label | undefined {
  const [start, end] = [line.at(middle - width / 2), line.at(middle + width / 2)];
  const [dx, dy] = [end.x - start.x, end.y - start.y];
  const chord = Math.hypot(dx, dy);
  if (chord < 0.93 * width) return undefined;
  // Read from left to right, and straight roads upwards.
  const back = Math.abs(dx) < 0.01 * chord ? dy > 0 : dx < 0;
  const along = (distance: number) =>
    line.at(back ? middle + width / 2 - distance : middle - width / 2 + distance);

  const steps = Math.max(2, Math.ceil(width / style.size));
  const points = Array.from({ length: steps + 1 }, (_, i) => along((i * width) / steps));
  const angles = points.slice(1).map((p, i) => Math.atan2(p.y - points[i].y, p.x - points[i].x));
  if (angles.some((angle, i) => i && Math.abs(turn(angle - angles[i - 1])) > MOST_BEND)) {
    return undefined;
  }
  const half = style.size * 0.62 + 1;
  const boxes = points.map(({ x, y }) => ({
    x0: x - half,
    y0: y - half,
    x1: x + half,
    y1: y + half,
  }));
  const bow = Math.max(
    ...points.map(({ x, y }) => Math.abs((x - start.x) * dy - (y - start.y) * dx) / chord),
  );
  if (bow < 1.2) {
    const angle = Math.atan2(back ? -dy : dy, back ? -dx : dx);
    const [x, y] = [(start.x + end.x) / 2, (start.y + end.y) / 2];
    return { style, boxes, runs: [{ text, x, y, angle }] };
  }
  // Letter by letter, each where it would stand in the whole word.
  const letters = [...text];
  let before = 0;
  const runs = letters.flatMap((letter, i) => {
    const after = measure(letters.slice(0, i + 1).join(''), style);
    const [from, at, to] = [before, (before + after) / 2, after].map(along);
    before = after;
    const angle = Math.atan2(to.y - from.y, to.x - from.x);
    return letter === ' ' ? [] : [{ text: letter, x: at.x, y: at.y, angle }];
  });
  return { style, boxes, runs };
}

function lifted(label: Label | undefined): Label | undefined {
  const above = label?.style.above;
  if (!label || !above) return label;
  const { angle } = label.runs[label.runs.length >> 1];
  const [dx, dy] = [above * Math.sin(angle), -above * Math.cos(angle)];
  return {
    ...label,
    runs: label.runs.map((run) => ({ ...run, x: run.x + dx, y: run.y + dy })),
    boxes: label.boxes.map(({ x0, y0, x1, y1 }) => ({
      x0: x0 + dx,
      y0: y0 + dy,
      x1: x1 + dx,
      y1: y1 + dy,
    })),
  };
}

const turn = (angle: number) => Math.atan2(Math.sin(angle), Math.cos(angle));

class Line {
  /** Distance from the start to each point. */
  private readonly distances: number[] = [0];

  constructor(private readonly xy: ArrayLike<number>) {
    for (let i = 2; i < xy.length; i += 2) {
      const step = Math.hypot(xy[i] - xy[i - 2], xy[i + 1] - xy[i - 1]);
      this.distances.push(this.distances[i / 2 - 1] + step);
    }
  }

  get length(): number {
    return this.distances[this.distances.length - 1];
  }

  at(distance: number): { x: number; y: number } {
    let [low, high] = [0, this.distances.length - 1];
    while (high - low > 1) {
      const middle = (low + high) >> 1;
      if (this.distances[middle] <= distance) low = middle;
      else high = middle;
    }
    const span = this.distances[high] - this.distances[low] || 1;
    const t = Math.max(0, Math.min(1, (distance - this.distances[low]) / span));
    const [a, b] = [2 * low, 2 * high];
    return {
      x: this.xy[a] + t * (this.xy[b] - this.xy[a]),
      y: this.xy[a + 1] + t * (this.xy[b + 1] - this.xy[a + 1]),
    };
  }
}
