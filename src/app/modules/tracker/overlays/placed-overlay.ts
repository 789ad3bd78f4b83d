import { type LatLng, MapOverlay, addStyles } from '../../../../platform/maps';
import css from './overlays.css' with { loader: 'text' };

/** Further than this from the origin of the map's pane, browsers place elements inexactly. */
const REACH_PX = 4000;

/** Elements of our own on a point of a map, with a bubble that holds a label. */
export abstract class PlacedOverlay extends MapOverlay {
  protected readonly anchor = document.createElement('div');
  protected readonly content = document.createElement('div');

  /** `label` is markup: escape what comes from a record. */
  constructor(
    protected position: LatLng,
    protected label: string,
  ) {
    super();
    this.content.innerHTML = label;
  }

  override onAdd(): void {
    addStyles(css);
    this.getPanes().floatPane.append(this.anchor);
  }

  override onRemove(): void {
    this.anchor.remove();
  }

  /** Runs a hundred times a second while a vehicle glides: it reads nothing from the page. */
  override draw(): void {
    const projection = this.getProjection();
    if (!projection) return;
    const { style, dataset } = this.anchor;
    const { x, y } = projection.fromLatLngToDivPixel(this.position);
    // A position that is no number is never near.
    const isNear = Math.abs(x) < REACH_PX && Math.abs(y) < REACH_PX;
    if (isNear) {
      style.left = `${x}px`;
      style.top = `${y}px`;
      dataset['at'] = `${this.position.lat()},${this.position.lng()}`;
    }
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
