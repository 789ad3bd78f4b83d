import type { Px } from '../../types';
import { add } from '../dom';
import { ARROWS, onDrag } from '../drag';
import { toLatLng, type PlainPos } from '../geo';
import type { Stage } from '../stage';

/** A point of a shape that can be taken and moved. */
export interface Handle {
  /** Names it among the shape's handles, and for those who can't see it. */
  name: string;
  at: PlainPos;
  /** A point that the shape gets only when it is moved; then it goes by the other name. */
  becomes?: string;
  move(to: PlainPos): void;
  /** The user let go of it. */
  end(): void;
  remove?(): void;
}

const STEP_PX = 4;
const LONG_STEP_PX = 20;
/** Handles nearer to each other than this can't be told apart: the user zooms in. */
const APART_PX = 14;
const NEW_APART_PX = 26;

/** The handles of one shape on the map, as buttons. */
export class Handles {
  private readonly group: HTMLElement;
  private readonly buttons = new Map<string, HTMLButtonElement>();
  private list = new Map<string, Handle>();

  constructor(
    private readonly stage: Stage,
    name: string,
    private readonly handles: () => Handle[],
  ) {
    this.group = add(stage.handles, 'div', 'map-handles');
    this.group.role = 'group';
    this.group.ariaLabel = name;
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
    this.list = new Map(this.handles().map((handle) => [handle.name, handle]));
    const shown = this.withRoom();
    for (const [name, button] of this.buttons) {
      if (shown.has(name)) continue;
      button.remove();
      this.buttons.delete(name);
    }
    let before: HTMLElement | undefined;
    for (const handle of this.list.values()) {
      const px = shown.get(handle.name);
      if (!px) continue;
      let button = this.buttons.get(handle.name);
      if (!button) {
        button = this.create(handle);
        // The tab key goes around the shape.
        if (before) before.after(button);
        else this.group.prepend(button);
      }
      button.style.left = `${px.x}px`;
      button.style.top = `${px.y}px`;
      before = button;
    }
  }

  /** The handles near the view, with their places, as far as they don't lie on each other. */
  private withRoom(): Map<string, Px> {
    const shown = new Map<string, Px>();
    const places: Px[] = [];
    const apart = ({ x, y }: Px, px: number) =>
      places.every((other) => Math.abs(other.x - x) >= px || Math.abs(other.y - y) >= px);
    // Corners first: where there is no room for all, they are the ones that stay.
    const corners = [...this.list.values()].filter((handle) => !handle.becomes);
    for (const { name, at, becomes } of new Set([...corners, ...this.list.values()])) {
      const px = this.stage.toPx(toLatLng(at));
      const held = this.buttons.get(name)?.matches(':focus, :active');
      const fits = this.stage.visible.contains([px.x, px.y]);
      if (!held && !(fits && apart(px, becomes ? NEW_APART_PX : APART_PX))) continue;
      shown.set(name, px);
      places.push(px);
    }
    return shown;
  }

  private create({ name, becomes }: Handle): HTMLButtonElement {
    const button = document.createElement('button');
    button.className = 'map-handle';
    button.type = 'button';
    button.classList.toggle('map-handle-new', !!becomes);
    button.ariaLabel = name;
    this.buttons.set(name, button);
    onDrag(
      button,
      () => this.stage,
      (from) => {
        const start = this.place(button);
        return {
          move: ({ x, y }) =>
            this.move(button, { x: start.x + x - from.x, y: start.y + y - from.y }),
          end: () => this.handleOf(button)?.end(),
        };
      },
    );
    button.addEventListener('keydown', (event) => this.press(button, event));
    button.addEventListener('dblclick', (event) => event.stopPropagation());
    button.addEventListener('click', (event) => event.stopPropagation());
    return button;
  }

  private handleOf(button: HTMLButtonElement): Handle | undefined {
    return this.list.get(button.ariaLabel!);
  }

  private place(button: HTMLButtonElement): Px {
    return { x: parseFloat(button.style.left), y: parseFloat(button.style.top) };
  }

  private move(button: HTMLButtonElement, to: Px): void {
    const handle = this.handleOf(button);
    if (!handle) return;
    if (handle.becomes) this.rename(button, handle.becomes);
    const place = this.stage.toLatLng(to);
    handle.move({ lat: place.lat(), lng: place.lng() });
  }

  /** The button under the pointer, or with the focus, goes on as the new corner. */
  private rename(button: HTMLButtonElement, name: string): void {
    this.buttons.get(name)?.remove();
    this.buttons.delete(button.ariaLabel!);
    this.buttons.set(name, button);
    button.ariaLabel = name;
    button.classList.remove('map-handle-new');
  }

  private press(button: HTMLButtonElement, event: KeyboardEvent): void {
    const handle = this.handleOf(button);
    const arrow = ARROWS[event.key];
    const makesCorner = handle?.becomes && (event.key === 'Enter' || event.key === ' ');
    if (arrow || makesCorner) {
      const { x, y } = this.place(button);
      const [dx, dy] = arrow ?? [0, 0];
      const step = event.shiftKey ? LONG_STEP_PX : STEP_PX;
      this.move(button, { x: x + dx * step, y: y + dy * step });
      this.handleOf(button)?.end();
    } else if ((event.key === 'Delete' || event.key === 'Backspace') && handle?.remove) {
      handle.remove();
    } else {
      return;
    }
    event.preventDefault();
    event.stopPropagation();
  }
}
