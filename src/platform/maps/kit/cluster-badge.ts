import { maps } from '../platform';
import type { LatLng } from '../types';
import type { Named } from './names';
import { PlacedElement } from './placed-element';
import { onTap } from './tap';

/** Vehicles parked side by side part here. */
export const SINGLE_FROM = 17;
const MOST_NAMES = 20;
const DOUBLE_CLICK_MS = 500;

export interface Member {
  at: LatLng;
  overlay: Partial<Named>;
}

/** Sizes in pixels, from these numbers of members on. */
const SIZES = [
  { from: 2, size: 38 },
  { from: 10, size: 44 },
  { from: 50, size: 52 },
  { from: 200, size: 60 },
  { from: 1000, size: 70 },
];

/** The number of overlays gathered in one place. A click on it zooms in until they part. */
export class ClusterBadge extends PlacedElement {
  readonly center: LatLng;
  readonly size: number;

  constructor(
    private readonly members: Member[],
    imagePath: string | undefined,
  ) {
    const element = document.createElement('button');
    super(element);
    // The first one's place, not the middle of all: badges keep their distance, as the groups do.
    this.center = members[0].at;
    const { length } = members;

    const step = SIZES.filter(({ from }) => from <= length).length;
    this.size = SIZES[step - 1].size;
    element.type = 'button';
    element.className = 'map-cluster';
    element.dataset['cluster'] = element.textContent = String(length);
    element.ariaLabel = `${length} vehicles`;
    for (const event of ['pointerenter', 'focus']) {
      element.addEventListener(event, () => (element.title ||= namesOf(members) || 'Zoom in'));
    }
    element.style.setProperty('--size', `${this.size}px`);
    if (imagePath) {
      element.classList.add('map-cluster-picture');
      element.style.backgroundImage = `url(${JSON.stringify(`${imagePath}${step}.png`)})`;
    }
    onTap(element, () => this.zoomIn());
  }

  override draw(): void {
    this.place(this.center);
  }

  private zoomIn(): void {
    const map = this.getMap()!;
    // The badge is about to go, and the focus with it.
    this.keyTarget?.focus({ preventScroll: true });
    // The second click of a double one falls on what lies there by then, and would zoom past them.
    const only = { capture: true, signal: AbortSignal.timeout(DOUBLE_CLICK_MS) };
    for (const name of ['click', 'dblclick'] as const) {
      map.getDiv().addEventListener(name, (e) => e.detail > 1 && e.stopPropagation(), only);
    }
    const box = new (maps().LatLngBounds)();
    for (const { at } of this.members) box.extend(at);
    const [a, b] = [box.getSouthWest(), box.getNorthEast()];
    if (Math.max(b.lat() - a.lat(), b.lng() - a.lng()) > 1e-4) {
      map.fitBounds(box);
      return;
    }
    // All in one place: there is no box to fit, but they part further in.
    map.setCenter(this.center);
    map.setZoom(SINGLE_FROM);
  }
}

/** One below the other; of many the first ones. */
function namesOf(members: Member[]): string {
  const names = members.flatMap(({ overlay }) => overlay.name ?? []);
  const more = names.length - MOST_NAMES;
  return [...names.slice(0, MOST_NAMES), ...(more > 0 ? [`and ${more} more`] : [])].join('\n');
}
