import type { LatLng, On, Pos } from '../types';
import { maps } from '../platform';
import { PlacedElement } from './placed-element';

export interface MarkerOptions {
  map?: On;
  position?: Pos;
  /** Address of an image whose bottom centre stands on the position; without one, a pin. */
  icon?: string;
  label?: { text: string; color?: string; fontWeight?: string; fontSize?: string };
  /** From the position to where an info window points, in pixels. */
  anchorPoint?: { x: number; y: number };
  title?: string;
}

/** An image on a place. It takes no clicks. */
export class Marker extends PlacedElement {
  readonly anchorPoint: { x: number; y: number };
  private position?: LatLng;
  private visible = true;

  constructor({ map, position, icon, label, anchorPoint, title }: MarkerOptions = {}) {
    super(document.createElement('div'));
    this.anchorPoint = anchorPoint ?? { x: 0, y: -40 };
    this.element.className = 'map-marker';
    // A letter has room in the pin, a text stands above it.
    const isLetter = label?.text.length === 1;
    this.element.append(icon ? image(icon) : pin(!isLetter));
    if (label?.text) {
      const text = document.createElement('span');
      text.textContent = label.text;
      text.classList.toggle('map-marker-text', !isLetter);
      const { color = '', fontWeight = '', fontSize = '' } = label;
      Object.assign(text.style, { color, fontWeight, fontSize });
      this.element.append(text);
    }
    const name = title || label?.text;
    if (name) this.element.ariaLabel = name;
    if (title) this.element.title = title;
    this.element.role = name ? 'img' : 'presentation';
    if (position) this.setPosition(position);
    if (map) this.setMap(map);
  }

  getPosition(): LatLng | undefined {
    return this.position;
  }

  setPosition(position: Pos): void {
    const { lat, lng } = position;
    this.position =
      typeof lat === 'function' ? (position as LatLng) : new (maps().LatLng)(lat, lng as number);
    this.draw();
  }

  setVisible(on: boolean): void {
    this.visible = on;
    this.draw();
  }

  override draw(): void {
    const { position, element } = this;
    const place = position && Number.isFinite(position.lat()) && Number.isFinite(position.lng());
    const display = this.visible && place ? '' : 'none';
    if (element.style.display !== display) element.style.display = display;
    if (place) this.place(position);
  }
}

function image(address: string): HTMLImageElement {
  const picture = new Image();
  picture.src = address;
  picture.alt = '';
  picture.draggable = false;
  return picture;
}

/** A drop with a light middle, or with room for a letter, its tip on the place. */
function pin(dot: boolean): SVGElement {
  const drawing = new DOMParser().parseFromString(
    `<svg xmlns="http://www.w3.org/2000/svg" width="28" height="38" viewBox="0 0 28 38">
      <ellipse cx="14" cy="36" rx="5" ry="1.6" fill="#102028" opacity=".25"/>
      <path d="M14 36C12 28 2 23 2 13.5a12 12 0 0 1 24 0C26 23 16 28 14 36z"
        fill="#d93a36" stroke="#fff" stroke-width="1.5"/>
      <circle cx="14" cy="13.5" r="${dot ? 4.5 : 0}" fill="#fff"/>
    </svg>`,
    'image/svg+xml',
  );
  return document.importNode(drawing.documentElement, true) as unknown as SVGElement;
}
