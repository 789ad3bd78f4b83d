import type { Px } from '../../types';
import { add } from '../dom';
import { ARROWS, onDrag } from '../drag';
import { toLatLng, type PlainPos } from '../geo';
import { GRIP, isPartOf } from '../press-nearest';
import type { Stage } from '../stage';
import { Room } from './room';

/** A point of a shape that can be taken and moved. It is known by its place in the shape's list. */
export interface Handle {
  /** For those who can't see it. */
  readonly name: string;
  readonly at: PlainPos;
  /** A point that the shape gets only when it is moved; then this is its place in the list. */
  readonly becomes?: number;
  move(to: PlainPos): void;
  /** The user let go of it. */
  end(): void;
  /** It was moved by mistake. */
  back(): void;
  remove?(): void;
}

/** A handle on show. */
interface Knob {
  place: number;
  px: Px;
  readonly button: HTMLButtonElement;
}

const STEP_PX = 4;
const LONG_STEP_PX = 20;
/** Handles nearer to each other than this can't be told apart: the user zooms in. */
const APART_PX = 14;
const NEW_APART_PX = 26;

/** The handles of one shape on the map, as buttons. */
export class Handles {
  private readonly group: HTMLElement;
  private readonly knobs = new Map<number, Knob>();
  /** Thousands for a corridor, so nothing is asked of them but what is needed. */
  private list: readonly Handle[] = [];

  constructor(
    private readonly stage: Stage,
    name: string,
    shape: object,
    private readonly handles: () => readonly Handle[],
  ) {
    this.group = add(stage.handles, 'div', 'map-handles');
    this.group.role = 'group';
    this.group.ariaLabel = name;
    isPartOf(shape, this.group);
    stage.addOverlay(this);
  }

  remove(): void {
    this.stage.removeOverlay(this);
    this.group.remove();
  }

  slide(transform: string): void {
    this.group.style.transform = transform;
  }

  draw(): void {
    this.list = this.handles();
    const shown = this.withRoom();
    for (const { place, button } of this.knobs.values()) {
      if (shown.has(place)) continue;
      button.remove();
      this.knobs.delete(place);
    }
    let before: HTMLElement | undefined;
    for (const [place, px] of [...shown].sort(([a], [b]) => a - b)) {
      let knob = this.knobs.get(place);
      if (!knob) {
        knob = this.create(place);
        // The tab key goes around the shape.
        if (before) before.after(knob.button);
        else this.group.prepend(knob.button);
      }
      if (knob.px.x !== px.x || knob.px.y !== px.y) {
        knob.px = px;
        knob.button.style.left = `${px.x}px`;
        knob.button.style.top = `${px.y}px`;
      }
      before = knob.button;
    }
  }

  /** The handles near the view, with their pixels, as far as they don't lie on each other. */
  private withRoom(): Map<number, Px> {
    const shown = new Map<number, Px>();
    const room = new Room(NEW_APART_PX);
    const held = new Set<number>();
    for (const { place, button } of this.knobs.values()) {
      if (button.matches(':focus, :active')) held.add(place);
    }
    // Corners first: where there is no room for all, they are the ones that stay.
    for (const isNew of [false, true]) {
      const apart = isNew ? NEW_APART_PX : APART_PX;
      this.list.forEach((handle, place) => {
        if ((handle.becomes !== undefined) !== isNew) return;
        const px = this.stage.toPx(toLatLng(handle.at));
        const fits = this.stage.visible.contains([px.x, px.y]) && room.isFree(px, apart);
        if (!fits && !held.has(place)) return;
        shown.set(place, px);
        room.take(px);
      });
    }
    return shown;
  }

  private create(place: number): Knob {
    const { name, becomes } = this.list[place];
    const button = document.createElement('button');
    button.className = 'map-handle';
    button.type = 'button';
    button.classList.toggle('map-handle-new', becomes !== undefined);
    button.ariaLabel = name;
    button.setAttribute(GRIP, '');
    const knob: Knob = { place, px: { x: NaN, y: NaN }, button };
    this.knobs.set(place, knob);
    onDrag(
      button,
      () => this.stage,
      (from) => {
        const { px: start, place } = knob;
        const handle = this.list[place];
        return {
          move: ({ x, y }) => this.move(knob, { x: start.x + x - from.x, y: start.y + y - from.y }),
          end: () => this.list[knob.place]?.end(),
          back: () => {
            if (knob.place !== place) this.become(knob, place);
            handle.back();
            button.ariaLabel = handle.name;
          },
        };
      },
    );
    button.addEventListener('keydown', (event) => this.press(knob, event));
    button.addEventListener('dblclick', (event) => event.stopPropagation());
    button.addEventListener('click', (event) => event.stopPropagation());
    return knob;
  }

  private move(knob: Knob, to: Px): void {
    const handle = this.list[knob.place];
    if (!handle) return;
    if (handle.becomes !== undefined) this.become(knob, handle.becomes);
    const place = this.stage.toLatLng(to);
    handle.move({ lat: place.lat(), lng: place.lng() });
    knob.button.ariaLabel = this.list[knob.place].name;
  }

  /** The button under the pointer, or with the focus, goes on as the new corner, or as before. */
  private become(knob: Knob, place: number): void {
    this.knobs.get(place)?.button.remove();
    this.knobs.delete(knob.place);
    this.knobs.set(place, knob);
    knob.place = place;
    knob.button.classList.toggle('map-handle-new');
  }

  private press(knob: Knob, event: KeyboardEvent): void {
    const handle = this.list[knob.place];
    const arrow = ARROWS[event.key];
    const makesCorner =
      handle?.becomes !== undefined && (event.key === 'Enter' || event.key === ' ');
    if (arrow || makesCorner) {
      const { x, y } = knob.px;
      const [dx, dy] = arrow ?? [0, 0];
      const step = event.shiftKey ? LONG_STEP_PX : STEP_PX;
      this.move(knob, { x: x + dx * step, y: y + dy * step });
      this.list[knob.place]?.end();
    } else if ((event.key === 'Delete' || event.key === 'Backspace') && handle?.remove) {
      handle.remove();
    } else {
      return;
    }
    event.preventDefault();
    event.stopPropagation();
  }
}
