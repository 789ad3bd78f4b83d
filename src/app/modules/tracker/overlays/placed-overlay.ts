import { type LatLng, PlacedElement, addStyles } from '../../../../platform/maps';
import css from './overlays.css' with { loader: 'text' };

/** Further than this from the origin of the map's pane, browsers place elements inexactly. */
const REACH_PX = 4000;

/** Elements of our own on a point of a map, with a bubble that holds a label. */
export abstract class PlacedOverlay extends PlacedElement {
  protected readonly anchor = this.element;
  protected readonly content = document.createElement('div');
  private written = '';

  /** `label` is markup: escape what comes from a record. */
  constructor(
    protected position: LatLng,
    protected label: string,
  ) {
    super(document.createElement('div'));
  }

  override onAdd(): void {
    addStyles(css);
    this.writeLabel();
    super.onAdd();
  }

  /** Not before it shows: of a large fleet most vehicles are gathered in badges. */
  protected writeLabel(): void {
    if (this.written === this.label) return;
    this.written = this.label;
    this.content.innerHTML = this.label;
  }

  override draw(): void {
    const point = this.place(this.position);
    if (!point) return;
    const { style } = this.anchor;
    // A position that is no number is never near.
    const isNear = Math.abs(point.x) < REACH_PX && Math.abs(point.y) < REACH_PX;
    const display = isNear ? '' : 'none';
    if (style.display !== display) style.display = display;
  }
}

export function block(className: string, ...children: Element[]): HTMLElement {
  const element = document.createElement('div');
  element.className = className;
  element.append(...children);
  return element;
}

/** Makes a text from a record safe in a label. */
export const escapeMarkup = (text: string) =>
  text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);
