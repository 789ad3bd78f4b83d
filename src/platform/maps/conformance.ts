/*
 * Runs a fixed list of named checks against a maps platform and reports how each one ended. One
 * map is built and awaited, then the checks use it in turn, so each starts from the centre and
 * zoom that the last one left. A check fails by throwing: the small assertion helpers throw an
 * error that says what was expected, and the runner turns it into a finding. Checks that wait for
 * the platform pause for a fixed moment or wait for its callback, within a time limit.
 */
import type { GeoMap, LatLngBounds, MapsPlatform, OverlayView, Pos } from './types';

export interface Finding {
  check: string;
  /** What was found instead; none if all is well. */
  fault?: string;
}

const HOME = { lat: 28.42, lng: 77.04 };
/** Nothing that a platform is asked here takes this long. */
const PATIENCE_MS = 10_000;
const WORDS = ['OK', 'NOT_FOUND', 'ZERO_RESULTS', 'UNKNOWN_ERROR'];

/**
 * Tries on a platform what the screens rely on. It runs on the embedded platform in the browser
 * tests, and on a deployment's own platform on the page `#/maps-check`.
 */
export async function checkConformance(g: MapsPlatform, host: HTMLElement): Promise<Finding[]> {
  const map = new g.Map(host, { center: HOME, zoom: 12, disableDefaultUI: true });
  // This stands outside the `try` below: a map that does not become idle in time rejects the whole
  // call and gives no findings.
  await inTime(heard(map, 'idle'));
  const findings: Finding[] = [];
  for (const [check, run] of Object.entries(CHECKS)) {
    try {
      // Awaited one by one, since the checks move the same map. The check is called inside the
      // `try`, so an error thrown at once is caught just like a rejected promise.
      await inTime(run(g, map));
      findings.push({ check });
    } catch (error) {
      findings.push({ check, fault: error instanceof Error ? error.message : String(error) });
    }
  }
  return findings;
}

const CHECKS: Record<string, (g: MapsPlatform, map: GeoMap) => Promise<void> | void> = {
  'A centre is set at once and keeps the zoom'(_, map) {
    // The zoom is set first, so that the last line can show that moving the centre left it at 15.
    map.setZoom(15);
    map.setCenter({ lat: 28.5, lng: 77.1 });
    near(map.getCenter().lat(), 28.5);
    near(map.getCenter().lng(), 77.1);
    same(map.getZoom(), 15);
  },

  async 'A fitted box is in view, and so is its margin'(g, map) {
    const box = boxOf(g, { lat: 28.3, lng: 76.9 }, { lat: 28.6, lng: 77.2 });
    map.fitBounds(box, 50);
    await settled();
    const view = map.getBounds();
    // The margin of 50 pixels is what makes these comparisons strict: a view that ended at the
    // box's own edges would fail.
    holds(view && view.getNorthEast().lat() > 28.6 && view.getSouthWest().lng() < 76.9, 'in view');
    // Tests the box itself, not the map: halfway between 28.3 and 28.6.
    near(box.getCenter().lat(), 28.45);
  },

  async 'A wide margin at one side moves the box to the other one'(g, map) {
    const box = boxOf(g, { lat: 28.3, lng: 76.9 }, { lat: 28.6, lng: 77.2 });
    map.fitBounds(box, { top: 0, right: 0, bottom: 0, left: 200 });
    await settled();
    // The box's middle is at 77.05. With 200 pixels kept free at the left the box shifts right, so
    // the map's centre must lie west of that.
    holds(map.getCenter().lng() < 77.05, 'moved');
  },

  'A position may hold what is no number'(g) {
    same(new g.LatLng(NaN, 77).lat(), NaN);
  },

  async 'An overlay is added, drawn and removed'(g, map) {
    const calls: string[] = [];
    const overlay: OverlayView = new g.OverlayView();
    overlay.onAdd = () => calls.push(overlay.getPanes().floatPane.isConnected ? 'add' : 'no pane');
    // A platform may draw any number of times; draws in a row count as one.
    overlay.draw = () => calls.at(-1) !== 'draw' && calls.push('draw');
    overlay.onRemove = () => calls.push('remove');
    // Removing an overlay that was never added must not call `onRemove`, or the list at the end
    // would differ.
    overlay.setMap(null);
    overlay.setMap(map);
    await settled();
    // Asked for only after the wait, when the overlay has been added.
    const place = overlay.getProjection()!;
    const { x, y } = place.fromLatLngToDivPixel(new g.LatLng(HOME.lat, HOME.lng));
    const beside = place.fromLatLngToDivPixel(new g.LatLng(HOME.lat, HOME.lng + 0.01));
    // The world is 256 pixels wide at zoom 0 and doubles with each zoom: at zoom 12, 0.01 degrees
    // are about 29.1 pixels. One pixel of tolerance leaves room for rounding.
    near(beside.x - x, (0.01 / 360) * 256 * 2 ** map.getZoom(), 1);
    near(beside.y, y, 0.01);
    overlay.setMap(null);
    // The second removal must not call `onRemove` again.
    overlay.setMap(null);
    await settled();
    same(calls.join(), 'add,draw,remove');
  },

  'A line grows at its front, and its points can move'(g, map) {
    const line = new g.Polyline({
      map,
      path: [HOME],
      geodesic: true,
      strokeColor: '#025094',
      strokeOpacity: 1,
      strokeWeight: 2.4,
      icons: [
        { icon: { path: g.SymbolPath.FORWARD_CLOSED_ARROW }, offset: '100%', repeat: '100px' },
      ],
    });
    // The new point goes before HOME, which moves to index 1 and is replaced there by the next
    // line; so there are two points, not three.
    line.getPath().insertAt(0, new g.LatLng(28.43, 77.05));
    line.getPath().setAt(1, new g.LatLng(28.44, 77.05));
    same(line.getPath().getLength(), 2);
    near(line.getPath().getAt(0).lat(), 28.43);
    near(line.getPath().getAt(1).lat(), 28.44);
    line.setMap(null);
  },

  'Shapes tell what they are'(g, map) {
    const look = { map, clickable: true, editable: true, draggable: true };
    const circle = new g.Circle({ ...look, center: HOME, radius: 500 });
    same(circle.getRadius(), 500);
    near(circle.getCenter().lng(), HOME.lng);
    const bounds = { north: 28.43, south: 28.41, east: 77.06, west: 77.03 };
    const rectangle = new g.Rectangle({ ...look, bounds });
    near(rectangle.getBounds().getNorthEast().lat(), 28.43);
    near(rectangle.getBounds().getSouthWest().lng(), 77.03);
    const corners = [HOME, { lat: 28.43, lng: 77.05 }, { lat: 28.41, lng: 77.06 }];
    const polygon = new g.Polygon({ ...look, paths: corners });
    same(polygon.getPath().getLength(), 3);
    for (const shape of [circle, rectangle, polygon]) {
      shape.setEditable(false);
      shape.setVisible(false);
      same(shape.getVisible(), false);
      // Taken off the map so that no shape is left for the checks that follow.
      shape.setMap(null);
    }
  },

  async 'Buttons go where they are put'(g, map) {
    for (const position of Object.values(g.ControlPosition)) {
      const button = document.createElement('button');
      button.textContent = 'Check';
      map.controls[position].push(button);
      // A button need not be in the page at once after it is pushed.
      await settled();
      holds(button.isConnected, `a button at position ${position}`);
      button.remove();
    }
  },

  'Traffic and sizes': (g, map) => {
    // Nothing is compared here: the check passes if none of these calls throws.
    const traffic = new g.TrafficLayer();
    traffic.setMap(map);
    g.event.trigger(map, 'resize');
    traffic.setMap(null);
  },

  async 'Directions end in a status'(g) {
    const status = await new Promise<string>((done) =>
      new g.DirectionsService().route(
        {
          origin: HOME,
          destination: { lat: 28.43, lng: 77.05 },
          travelMode: 'DRIVING',
          avoidTolls: true,
        },
        (_, word) => done(word),
      ),
    );
    // A refusal counts as an answer too; only a word outside the list fails, or no callback within
    // the time limit.
    holds(WORDS.includes(status), `a known status, not ${status}`);
  },

  async 'Places are found'(g) {
    const [first] = await g.places.suggest('road');
    // An empty list leaves `first` undefined and fails here, before its id is read.
    holds(first, 'a place called "road"');
    const { geometry } = await g.places.details(first.id);
    // Without a geometry this tests `undefined`, which is not finite, so the check fails with its
    // own message.
    holds(Number.isFinite(geometry?.location.lat()), 'its position');
  },
};

function boxOf(g: MapsPlatform, ...corners: Pos[]): LatLngBounds {
  const box = new g.LatLngBounds();
  for (const corner of corners) box.extend(corner);
  return box;
}

const settled = () => new Promise((done) => setTimeout(done, 300));

function inTime(check: Promise<void> | void): Promise<void> {
  // Whichever comes first settles the promise. The timer is not cleared, but its late rejection
  // has no effect by then.
  return new Promise((done, failed) => {
    setTimeout(() => failed(new Error('No answer')), PATIENCE_MS);
    Promise.resolve(check).then(done, failed);
  });
}

function heard(map: GeoMap, name: string): Promise<void> {
  return new Promise((done) => {
    const listener = map.addListener(name, () => {
      listener.remove();
      done();
    });
  });
}

function holds(value: unknown, expected: string): asserts value {
  if (!value) throw new Error(`Expected ${expected}`);
}

function same(value: unknown, expected: unknown): void {
  // `Object.is` holds NaN equal to NaN, which `===` does not; the check for a position without a
  // number needs that.
  holds(Object.is(value, expected), `${expected}, not ${value}`);
}

function near(value: number, expected: number, by = 1e-6): void {
  // NaN is near nothing, as every comparison with it is false.
  holds(Math.abs(value - expected) <= by, `${expected}, not ${value}`);
}
