import L from 'leaflet';
import { isCodeMissing } from '../../../missing-code';
import { inLines, type Label, type Name, placeAlong, placeNames, type TextStyle } from './labels';
import { touches } from './box';
import { lineNamesAt, placesAt } from './names';
import type { Outlines } from './outlines';
import { paintTile, type Picture, TILE, type Tile, useFont } from './paint';
import { type Palette, paletteOf } from './palette';
import type { Ground, Roads } from './roads';
import { Taken } from './taken';

export interface Look {
  /** Colour rules. */
  styles?: object[];
  mapTypeId?: 'roadmap' | 'terrain';
}

/** Names along roads are placed for squares of this many tiles, and stay inside them. */
const SQUARE = 4;
/** From here on fine outlines are worth their size, where there are any. */
const FINE_FROM = 8;
/** How long a new tile waits for its roads before it shows without them. */
const PATIENCE_MS = 300;
/** Work done at a stretch; a frame has 16. */
const STRETCH_MS = 8;

interface Sheet extends Tile {
  canvas: HTMLCanvasElement;
  /** Set until the tile is first painted. */
  done?: L.DoneCallback;
  painted?: Picture & { palette: Palette };
}

export interface Sources {
  coarse: () => Promise<Outlines>;
  fine?: () => Promise<Outlines>;
  roads: Roads;
}

/** The base map, painted in the page. */
export class PaintedLayer extends L.GridLayer {
  private readonly sheets = new Map<HTMLElement, Sheet>();
  private readonly waiting = new Set<Sheet>();
  private readonly squares = new Map<string, Label[]>();
  private readonly places = new Map<number, { labels: Label[]; taken: Taken }>();
  private readonly widths = new Map<string, number>();
  private readonly pen = document.createElement('canvas').getContext('2d')!;
  private coarse?: Outlines;
  private fine?: Outlines;
  private fineAsked = false;
  private palette: Palette;
  private family = 'sans-serif';
  private timer?: ReturnType<typeof setTimeout>;
  private unfollow?: () => void;
  private credit = '';

  constructor(
    private readonly sources: Sources,
    look: Look,
    attribution: string,
  ) {
    super({ tileSize: TILE, attribution, updateWhenIdle: false, keepBuffer: 1 });
    this.palette = paletteOf(look.styles, look.mapTypeId === 'terrain');
    this.on('tileunload', ({ tile }) => {
      const sheet = this.sheets.get(tile);
      if (sheet) this.waiting.delete(sheet);
      this.sheets.delete(tile);
    });
  }

  /** Changes the colours in place. */
  setLook(look: Look): void {
    this.palette = paletteOf(look.styles, look.mapTypeId === 'terrain');
    this.showGround();
    this.repaint();
  }

  /** Only a map that can be seen hears of new roads: a hidden one may leave the page unnoticed. */
  setSeen(on: boolean): void {
    if (on === !!this.unfollow) return;
    this.unfollow?.();
    this.unfollow = on ? this.sources.roads.follow(() => this.news()) : undefined;
    if (!on) return;
    // WebKit shows nothing of a canvas that was hidden until something is painted on it.
    for (const sheet of this.sheets.values()) sheet.painted = undefined;
    this.news();
  }

  override onAdd(map: L.Map): this {
    this.family = getComputedStyle(document.body).fontFamily || this.family;
    void this.sources.coarse().then(
      (outlines) => {
        this.coarse = outlines;
        this.news();
      },
      // Without its code there will be no ground at all: whoever shows the map is told.
      (error: unknown) => (isCodeMissing(error) ? reportError(error) : console.warn(error)),
    );
    // Names are measured and drawn in the page's own type once it is there.
    void document.fonts?.load(`600 12px ${this.family}`).then((loaded) => {
      if (!loaded.length) return;
      this.widths.clear();
      this.news();
    });
    super.onAdd(map);
    this.showGround();
    return this;
  }

  override onRemove(map: L.Map): this {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.waiting.clear();
    return super.onRemove(map);
  }

  protected override createTile({ x, y, z }: L.Coords, done: L.DoneCallback): HTMLElement {
    const canvas = document.createElement('canvas');
    const density = Math.max(1, window.devicePixelRatio || 1);
    canvas.width = canvas.height = Math.round(TILE * density);
    const sheet: Sheet = { x, y, z, canvas, done };
    this.sheets.set(canvas, sheet);
    this.sources.roads.groundOf(z, x, y);
    if (this.coarse && !this.sources.roads.isComing(z, x, y)) this.queue(sheet);
    else setTimeout(() => this.sheets.has(canvas) && sheet.done && this.queue(sheet), PATIENCE_MS);
    return canvas;
  }

  /** Something arrived: names are placed anew, and tiles that look different are painted again. */
  private news(): void {
    this.squares.clear();
    this.places.clear();
    this.repaint();
    const { attribution } = this.sources.roads;
    const line = this._map?.attributionControl;
    if (!line || attribution === this.credit) return;
    line.removeAttribution(this.credit).addAttribution(attribution);
    this.credit = attribution;
  }

  private repaint(): void {
    // In the order in which the tiles were made: the middle of the map first.
    this.waiting.clear();
    for (const sheet of this.sheets.values()) this.queue(sheet);
  }

  private queue(sheet: Sheet): void {
    this.waiting.add(sheet);
    this.timer ??= setTimeout(() => this.work());
  }

  /** Paints for a few milliseconds, then lets the page breathe. */
  private work(): void {
    this.timer = undefined;
    const end = performance.now() + STRETCH_MS;
    const steps = this.steps();
    while (!steps.next().done) {
      if (performance.now() < end) continue;
      this.timer = setTimeout(() => this.work());
      return;
    }
  }

  /** All that waits, in short steps. What a step finds out is kept: the next stretch begins anew. */
  private *steps(): Generator<void> {
    for (const sheet of this.waiting) {
      if (this.coarse) yield* cutting(this.coarse, sheet);
      const outlines = this.outlinesFor(sheet);
      if (outlines && outlines !== this.coarse) yield* cutting(outlines, sheet);
      if (!this.places.has(sheet.z)) {
        for (const { text, style } of this.namesAt(sheet.z)) {
          for (const line of inLines(text)) this.measure(line, style);
          yield;
        }
      }
      this.waiting.delete(sheet);
      this.paint(sheet);
      yield;
    }
  }

  private paint(sheet: Sheet): void {
    const { canvas, z, x, y, painted } = sheet;
    const ground = this.sources.roads.groundOf(z, x, y);
    const picture = {
      outlines: this.outlinesFor(sheet),
      ground,
      labels: this.labelsOn(sheet, ground),
      palette: this.palette,
    };
    if (!painted || !isSame(painted, picture)) {
      const context = canvas.getContext('2d', { alpha: false })!;
      const density = canvas.width / TILE;
      context.setTransform(density, 0, 0, density, 0, 0);
      paintTile(context, sheet, picture, this.palette, this.family);
      sheet.painted = picture;
    }
    sheet.done?.(undefined, canvas);
    sheet.done = undefined;
  }

  private outlinesFor({ z, x, y }: Tile): Outlines | undefined {
    const { coarse } = this;
    if (!coarse || z < FINE_FROM || !this.sources.fine) return coarse;
    const wider = z - FINE_FROM;
    if (coarse.isPlain(FINE_FROM, x >> wider, y >> wider)) return coarse;
    if (!this.fineAsked) {
      this.fineAsked = true;
      void this.sources.fine().then(
        (outlines) => {
          this.fine = outlines;
          this.news();
        },
        (error: unknown) => console.warn(error),
      );
    }
    return this.fine ?? coarse;
  }

  private labelsOn({ z, x, y }: Tile, ground: Ground | undefined): Label[] {
    const tile = { x0: x * TILE, y0: y * TILE, x1: (x + 1) * TILE, y1: (y + 1) * TILE };
    const { labels, taken } = this.placesAt(z);
    const [sx, sy] = [Math.floor(x / SQUARE), Math.floor(y / SQUARE)];
    const key = `${z}/${sx}/${sy}`;
    let along = this.squares.get(key);
    if (!along) {
      const side = SQUARE * TILE;
      const frame = { x0: sx * side, y0: sy * side, x1: (sx + 1) * side, y1: (sy + 1) * side };
      const names = ground ? lineNamesAt(z, ground, frame) : [];
      along = placeAlong(names, frame, this.measure, taken);
      this.squares.set(key, along);
    }
    return [...along, ...labels].filter(({ boxes }) => boxes.some((box) => touches(box, tile)));
  }

  private placesAt(zoom: number) {
    let places = this.places.get(zoom);
    if (!places) {
      const taken = new Taken();
      places = { labels: placeNames(this.namesAt(zoom), this.measure, taken), taken };
      this.places.set(zoom, places);
    }
    return places;
  }

  private namesAt(zoom: number): Name[] {
    return placesAt(zoom, this.coarse, this.sources.roads.groundsFor(zoom));
  }

  private readonly measure = (text: string, style: TextStyle): number => {
    const key = `${style.weight} ${style.size} ${style.spacing} ${style.italic} ${text}`;
    let width = this.widths.get(key);
    if (width === undefined) {
      useFont(this.pen, style, this.family);
      width = this.pen.measureText(text).width;
      this.widths.set(key, width);
    }
    return width;
  };

  /** What shows before the first tile does. */
  private showGround(): void {
    const container = this._map?.getContainer();
    if (container) container.style.background = this.palette.land ?? '';
  }
}

/** Cuts the continents down to a tile, zoom by zoom: at first there is much to cut. */
function* cutting(outlines: Outlines, { z, x, y }: Tile): Generator<void> {
  for (let wider = z - 1; wider >= 0; wider--) {
    outlines.landIn(z - wider, x >> wider, y >> wider);
    yield;
  }
}

function isSame(a: Picture & { palette: Palette }, b: Picture & { palette: Palette }): boolean {
  const written = ({ labels }: Picture) =>
    labels.map(({ runs: [run] }) => `${run.text} ${run.x} ${run.y}`).join();
  return (
    a.outlines === b.outlines &&
    a.ground === b.ground &&
    a.palette === b.palette &&
    written(a) === written(b)
  );
}
