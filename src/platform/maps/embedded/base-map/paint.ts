/*
 * Paints one square tile on a canvas from shapes on the mercator square and labels in world
 * pixels. The order of painting decides what covers what: ground, land, areas, rivers, borders,
 * rails, road edges, roads, and names last. A brush holds the canvas and the tile and moves
 * everything to the tile's own corner. Its steps share the canvas state, so a step that changes
 * dashes or line ends must set them back. A missing colour or a width of zero leaves a thing out.
 */
import type { Label, TextStyle } from './labels';
import { type Box, tileBox, touches } from './box';
import type { Outlines, Piece } from './outlines';
import type { Palette } from './palette';
import type { Ground, Thing } from './roads';

/**
 * Names are scaled by this number too, so changing it moves tiles and names together.
 */
export const TILE = 256;

export interface Tile {
  z: number;
  x: number;
  y: number;
}

export interface Picture {
  outlines?: Outlines;
  ground?: Ground;
  labels: Label[];
}

/** Line widths in pixels at some zooms; between them they grow evenly. */
const WIDTHS: Record<string, [zoom: number, width: number][]> = {
  highway: [[6, 0.8], [9, 1.6], [11, 2.6], [13, 4.5], [15, 8], [17, 15], [20, 60]], // prettier-ignore
  arterial: [[9, 0.5], [11, 1.4], [13, 3.2], [15, 7], [17, 13], [20, 50]], // prettier-ignore
  local: [[12, 0.5], [13, 1.1], [14, 2], [15, 4], [17, 10], [20, 40]], // prettier-ignore
  water: [[8, 1], [11, 2.5], [13, 6], [15, 16], [17, 50], [20, 300]], // prettier-ignore
  rail: [[11, 0.8], [14, 1.6], [17, 3.5], [20, 8]], // prettier-ignore
};
/**
 * Painted in this order, so highways lie on top where roads cross.
 */
const ROADS = ['local', 'arterial', 'highway'] as const;
const AREAS = ['built', 'industry', 'campus', 'park', 'water'] as const;

/**
 * Widths grow by a constant factor between two stops: a highway at zoom 12 is 2.6 * (4.5 / 2.6) **
 * 0.5, about 3.4 pixels. Below the first stop, or for an unknown kind, the width is 0; past the
 * last stop it stays the same.
 */
export function widthOf(kind: string, zoom: number): number {
  const stops = WIDTHS[kind];
  if (!stops || zoom < stops[0][0]) return 0;
  // A zoom equal to a stop counts as the start of the next stretch. As zooms below the first stop
  // have returned already, a stop found here has one before it.
  const next = stops.findIndex(([at]) => at > zoom);
  if (next < 0) return stops[stops.length - 1][1];
  const [[z0, w0], [z1, w1]] = [stops[next - 1], stops[next]];
  return w0 * (w1 / w0) ** ((zoom - z0) / (z1 - z0));
}

export function paintTile(
  context: CanvasRenderingContext2D,
  tile: Tile,
  picture: Picture,
  palette: Palette,
  family: string,
): void {
  const brush = new Brush(context, tile);
  const { outlines, ground } = picture;
  context.lineJoin = context.lineCap = 'round';

  // With outlines the tile starts as sea and land is laid on it. Without them no coast is known,
  // so the tile starts as land.
  brush.ground(outlines ? palette.water : palette.land);
  if (outlines) {
    const land = outlines.landIn(tile.z, tile.x, tile.y);
    brush.fill(land, palette.land);
  }
  for (const kind of AREAS) {
    brush.fill(ground?.areas.filter((area) => area.kind === kind) ?? [], palette[kind]);
  }
  // Lines are sorted out by box here because stroking, unlike filling, does not test boxes itself.
  const lines = (kind: string) =>
    ground?.lines.filter((line) => line.kind === kind && touches(line.box, brush.box)) ?? [];
  brush.stroke(lines('water'), palette.water, widthOf('water', tile.z));
  if (outlines) {
    const borders = outlines.bordersIn(brush.box);
    brush.stroke(borders, palette.border, tile.z < 4 ? 0.7 : tile.z < 7 ? 1 : 1.4);
  }
  paintRail(brush, lines('rail'), palette, tile.z);

  const roads = ROADS.map((kind) => ({ kind, lines: lines(kind), width: widthOf(kind, tile.z) }));
  // All edges first: crossing roads then flow into each other.
  for (const { kind, lines, width } of roads) {
    // The edge is added to the whole width, so half of it shows on each side: a highway 4.5 pixels
    // wide gets 5.9 beneath it, 0.7 a side.
    const edge = width < 2 ? 0.6 : width < 6 ? 1.4 : 2;
    if (width) brush.stroke(lines, palette[`${kind}Edge`], width + edge);
  }
  for (const { kind, lines, width } of roads) if (width) brush.stroke(lines, palette[kind], width);

  brush.write(picture.labels, palette, family);
}

function paintRail(brush: Brush, lines: Thing[], palette: Palette, zoom: number): void {
  const width = widthOf('rail', zoom);
  brush.stroke(lines, palette.rail, width);
  if (zoom < 14) return;
  // Dashes in the land colour leave the rail colour as a rim of 0.7 pixels. Flat ends keep the
  // dashes 8 pixels long; round ones would reach into the gaps. Both settings go back afterwards,
  // since roads are stroked next.
  brush.context.setLineDash([8, 8]);
  brush.context.lineCap = 'butt';
  brush.stroke(lines, palette.land, width - 1.4);
  brush.context.lineCap = 'round';
  brush.context.setLineDash([]);
}

/** Draws in one tile what is given on the mercator square. */
class Brush {
  /** The tile with room for wide lines that run beside it. */
  readonly box: Box;
  private readonly scale: number;

  constructor(
    readonly context: CanvasRenderingContext2D,
    private readonly tile: Tile,
  ) {
    this.box = tileBox(tile.z, tile.x, tile.y, 0.2);
    this.scale = TILE * 2 ** tile.z;
  }

  ground(color: string | undefined): void {
    // Cleared even when a colour follows, because without one the tile must stay transparent.
    this.context.clearRect(0, 0, TILE, TILE);
    if (!color) return;
    this.context.fillStyle = color;
    this.context.fillRect(0, 0, TILE, TILE);
  }

  fill(shapes: Piece[], color: string | undefined): void {
    if (!color || !shapes.length) return;
    // All shapes share one path, and the even-odd rule makes a ring within another a hole. Shapes
    // of one call that overlap would cut each other out as well.
    this.context.beginPath();
    for (const shape of shapes) {
      if (!touches(shape.box, this.box)) continue;
      this.trace(shape.xy);
      this.context.closePath();
    }
    this.context.fillStyle = color;
    this.context.fill('evenodd');
  }

  stroke(lines: Piece[], color: string | undefined, width: number): void {
    // A canvas ignores a line width of zero and keeps the former one, so such lines must stop
    // here.
    if (!color || width <= 0 || !lines.length) return;
    this.context.beginPath();
    for (const { xy } of lines) this.trace(xy);
    this.context.strokeStyle = color;
    this.context.lineWidth = width;
    this.context.stroke();
  }

  private trace(xy: ArrayLike<number>): void {
    const left = this.tile.x * TILE;
    const top = this.tile.y * TILE;
    const last = xy.length - 2;
    // This holds the last point drawn, not the last one read, so small steps add up: with steps of
    // 0.3 pixels along x the third is drawn. The end is kept so that lines still meet.
    let [px, py] = [Infinity, Infinity];
    for (let i = 0; i <= last; i += 2) {
      const x = xy[i] * this.scale - left;
      const y = xy[i + 1] * this.scale - top;
      if (i === 0) this.context.moveTo(x, y);
      // Points closer than the eye can tell are left out, but for the last.
      else if (i < last && Math.abs(x - px) + Math.abs(y - py) < 0.7) continue;
      else this.context.lineTo(x, y);
      [px, py] = [x, y];
    }
  }

  write(labels: Label[], palette: Palette, family: string): void {
    const { context } = this;
    const left = this.tile.x * TILE;
    const top = this.tile.y * TILE;
    context.textAlign = 'center';
    context.textBaseline = 'middle';
    for (const { style, runs, dot } of labels) {
      const color = palette[style.tone];
      // A name set beside a thin river stands on land and takes the land's halo.
      const onWater = style.tone === 'waterName' && !style.above;
      const halo = onWater ? palette.waterHalo : palette.halo;
      if (!color) continue;
      if (dot) this.dot(dot.x - left, dot.y - top, color, halo);
      useFont(context, style, family);
      context.fillStyle = color;
      context.strokeStyle = halo ?? 'transparent';
      context.lineWidth = 3;
      // All halos of a label come before its letters; otherwise the halo of one run could cover
      // the letters of its neighbour.
      for (const draw of ['strokeText', 'fillText'] as const) {
        for (const { text, x, y, angle } of runs) {
          // Moves and turns add up on a canvas, so each run starts from the saved state. Moving
          // before turning makes the run rotate about its own middle.
          context.save();
          context.translate(x - left, y - top);
          if (angle) context.rotate(angle);
          context[draw](text, 0, 0);
          context.restore();
        }
      }
    }
  }

  private dot(x: number, y: number, color: string, halo: string | undefined): void {
    const { context } = this;
    context.beginPath();
    context.arc(x, y, 2.5, 0, 2 * Math.PI);
    context.fillStyle = halo ?? 'transparent';
    context.strokeStyle = color;
    context.lineWidth = 1.5;
    context.fill();
    context.stroke();
  }
}

/**
 * Spacing is set even when it is 0, or the spacing of the label before would remain.
 */
export function useFont(context: CanvasRenderingContext2D, style: TextStyle, family: string): void {
  context.font = `${style.italic ? 'italic ' : ''}${style.weight} ${style.size}px ${family}`;
  // Missing in older browsers, where the letters then stand closer.
  if ('letterSpacing' in context) context.letterSpacing = `${style.spacing ?? 0}px`;
}
