import type { GeoPoint, NumberText } from '../../entity';
import { type LatLng, maps } from '../../../platform/maps';
import { isPlace, toLatLng } from './places';

/** What can be moved: a `VehiclePopup`, or a plain marker, which takes the position alone. */
export interface Moveable {
  getPosition(): LatLng | undefined;
  setPosition(position: LatLng, course?: NumberText, carName?: string): void;
}

export interface Glide {
  to: { lat: number; lng: number };
  course?: NumberText;
  steps: number;
  delayMs: number;
  /** Not called when another glide of the same marker takes over. */
  done: () => void;
}

const STEPS = 100;
const STEP_MS = 10;

const underWay = new WeakMap<Moveable, ReturnType<typeof setTimeout>>();

/** The marker stays where it is. */
export const stopGlide = (marker: Moveable) => clearTimeout(underWay.get(marker));

/**
 * Turns the marker where it stands, then glides it to the target in about a second. `done` runs at
 * the end, or at once when there is nothing to move; never when the next move takes over.
 */
export function moveMarker(
  marker: Moveable,
  target: GeoPoint,
  course: NumberText,
  done: () => void,
  carName?: string,
): void {
  const from = marker.getPosition();
  if (from) marker.setPosition(from, course, carName);
  glide(marker, { to: toLatLng(target), course, steps: STEPS, delayMs: STEP_MS, done });
}

/** Moves a marker step by step. A glide of it that is still under way ends where it stands. */
export function glide(marker: Moveable, { to, course, steps, delayMs, done }: Glide): void {
  stopGlide(marker);
  const start = marker.getPosition();
  const from = { lat: start?.lat() ?? NaN, lng: start?.lng() ?? NaN };
  // From nowhere it jumps.
  if (!isPlace(from) && isPlace(to))
    marker.setPosition(new (maps().LatLng)(to.lat, to.lng), course);
  const step = { lat: stepOf(from.lat, to.lat, steps), lng: stepOf(from.lng, to.lng, steps) };
  if (!isPlace(step) || (!step.lat && !step.lng)) {
    done();
    return;
  }

  const startMs = Date.now();
  const move = (taken: number) => {
    // Where timers run late, the steps get longer: a glide takes twice its time at most.
    const due = Math.floor((Date.now() - startMs) / (2 * delayMs));
    // Nobody sees it, and timers of a hidden page run once a second: moves would pile up.
    const isUnseen = document.hidden || prefersStill();
    const now = isUnseen ? steps : Math.min(steps, Math.max(taken, due));
    const [lat, lng] = [from.lat + now * step.lat, from.lng + now * step.lng];
    marker.setPosition(new (maps().LatLng)(lat, lng), course);
    if (now < steps) {
      underWay.set(
        marker,
        setTimeout(() => move(now + 1), delayMs),
      );
    } else {
      underWay.delete(marker);
      done();
    }
  };
  move(1);
}

const stepOf = (from: number, to: number, steps: number) => +((to - from) / steps).toFixed(10);

export const prefersStill = () => matchMedia('(prefers-reduced-motion: reduce)').matches;
