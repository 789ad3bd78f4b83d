import type { GeoMap } from '../../../platform/maps';
import type { GeoPoint } from '../../entity';
import { prefersStill } from './glide';
import { isPlace, toLatLng } from './places';
import { autoZoom } from './vehicle-map';

/** Whoever drags a map often takes several strokes. */
const PAUSE_MS = 1000;
const RETURN_MS = 500;

/**
 * Moves a map's view along with something. Under the user's hand the map stays as it is; a moment
 * after the hand has let go the view catches up.
 */
export class FollowingView {
  private middle = { lat: 0, lng: 0 };
  /** What the hand kept away: to have the middle in the middle, or to show some points. */
  private missed?: 'middle' | readonly GeoPoint[];
  /** From the middle to where the hand left the view, while it glides back. */
  private away?: { lat: number; lng: number; sinceMs: number };

  /** The user has chosen the view since it last showed all the points. */
  isChosen = false;
  private fingers = 0;
  private pause?: ReturnType<typeof setTimeout>;

  constructor(private readonly map: GeoMap) {
    const area = map.getDiv();
    area.addEventListener('pointerdown', (down) => this.press(down), true);
    for (const name of ['wheel', 'keydown']) {
      area.addEventListener(name, () => this.letGo(), { capture: true, passive: true });
    }
  }

  /** Brings a place into the middle. */
  center(point: GeoPoint): void {
    const middle = toLatLng(point);
    if (!isPlace(middle)) return;
    this.middle = middle;
    if (this.isHeld) this.missed = 'middle';
    else this.draw();
  }

  /** Shows all the points. */
  fit(points: readonly GeoPoint[]): void {
    if (this.isHeld) {
      this.missed = points;
    } else {
      this.away = undefined;
      this.isChosen = false;
      autoZoom(this.map, points);
    }
  }

  /** What was followed so far no longer moves the view. */
  rest(): void {
    this.missed = undefined;
    this.away = undefined;
  }

  private get isHeld(): boolean {
    return this.fingers > 0 || this.pause !== undefined;
  }

  private draw(): void {
    const { away } = this;
    const passed = away ? (performance.now() - away.sinceMs) / RETURN_MS : 1;
    if (passed >= 1) this.away = undefined;
    const left = Math.max(0, 1 - passed) ** 3;
    const { lat, lng } = this.middle;
    this.map.setCenter({
      lat: lat + left * (away?.lat ?? 0),
      lng: lng + left * (away?.lng ?? 0),
    });
  }

  private press(down: PointerEvent): void {
    if (down.button) return;
    this.fingers++;
    this.stopReturn();
    // It may let go anywhere on the page.
    const over = new AbortController();
    const lift = ({ pointerId }: PointerEvent) => {
      if (pointerId !== down.pointerId) return;
      over.abort();
      this.fingers--;
      this.letGo();
    };
    for (const name of ['pointerup', 'pointercancel'] as const) {
      addEventListener(name, lift, { signal: over.signal, capture: true });
    }
  }

  private letGo(): void {
    this.stopReturn();
    clearTimeout(this.pause);
    this.pause = setTimeout(() => {
      this.pause = undefined;
      if (!this.fingers) this.catchUp();
    }, PAUSE_MS);
  }

  private catchUp(): void {
    const { missed } = this;
    this.missed = undefined;
    if (missed === 'middle') {
      this.away = this.wayBack();
      this.glideBack();
    } else if (missed) {
      this.fit(missed);
    }
  }

  private glideBack(): void {
    this.draw();
    if (this.away) requestAnimationFrame(() => this.away && this.glideBack());
  }

  private stopReturn(): void {
    this.isChosen = true;
    if (this.away) this.missed = 'middle';
    this.away = undefined;
  }

  /** None from out of sight: a flight over half a country shows nothing. */
  private wayBack(): typeof this.away {
    const center = this.map.getCenter();
    const corner = this.map.getBounds()?.getNorthEast() ?? center;
    const [lat, lng] = [center.lat() - this.middle.lat, center.lng() - this.middle.lng];
    const isSeen =
      Math.abs(lat) < corner.lat() - center.lat() && Math.abs(lng) < corner.lng() - center.lng();
    return isSeen && !prefersStill() ? { lat, lng, sinceMs: performance.now() } : undefined;
  }
}
