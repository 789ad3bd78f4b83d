/*
 * Draws the first route of a directions answer as a line with pins at its ends, lists the steps in
 * a panel and lets the user pull the route over other roads. An answer goes through `show`, which
 * stores it, redraws, rewrites the list and fires the event, while a change of map just redraws. A
 * pull on the handles leads to `reroute`, which asks the service again and hands a good answer to
 * the same `show`. The counter `asked` decides whether a reply still counts when it arrives.
 */
import { maps } from '../platform';
import { Events } from '../embedded/events';
import type { Directions, DirectionsRequest, GeoMap, LatLng, On, Polyline } from '../types';
import { Marker } from './marker';
import { RouteHandles } from './route-handles';

export interface DirectionsRendererOptions {
  map?: On;
  /** The user may pull the route over another road. */
  draggable?: boolean;
  /** Leave out the pins "A" and "B" at its ends. */
  suppressMarkers?: boolean;
  /** Where the steps are listed. */
  panel?: HTMLElement | null;
}

/** Shows an answer of the directions service. Event: `directions_changed`. */
export class DirectionsRenderer extends Events {
  private map: On;
  private panel: HTMLElement | null;
  private list?: HTMLElement;
  private directions?: Directions;
  /**
   * False from `setDirections` until the next draw that has a map and a path. So the view is
   * fitted once for directions set from outside and stays put while the user pulls the route.
   */
  private fitted = true;
  private lines: Polyline[] = [];
  private ends: Marker[] = [];
  private readonly handles: RouteHandles;
  /** Places the user has pulled the route over, in its direction. */
  private pulled: LatLng[] = [];
  private asked = 0;

  constructor(private readonly options: DirectionsRendererOptions = {}) {
    super();
    this.map = options.map ?? null;
    this.panel = options.panel ?? null;
    this.handles = new RouteHandles(!!options.draggable, (places) => this.reroute(places));
  }

  getDirections(): Directions | undefined {
    return this.directions;
  }

  setDirections(directions: Directions): void {
    // Makes a reply that is still under way stale, so that it can't replace these directions.
    this.asked++;
    this.pulled = [];
    this.fitted = false;
    this.show(directions);
  }

  setMap(map: On): void {
    if (map === this.map) return;
    this.map = map;
    this.draw();
  }

  /** Lists the steps in another element, or anew in the same one. */
  setPanel(panel: HTMLElement | null): void {
    this.list?.remove();
    this.panel = panel;
    this.writeSteps();
  }

  private show(directions: Directions): void {
    this.directions = directions;
    this.draw();
    this.writeSteps();
    this.fire('directions_changed');
  }

  private get path(): LatLng[] {
    return this.directions?.routes[0]?.overview_path ?? [];
  }

  private draw(): void {
    // Everything comes off first and is built anew; without a map or a path it ends there.
    for (const thing of [...this.lines, ...this.ends, this.handles]) thing.setMap(null);
    this.lines = [];
    this.ends = [];
    const { map, path } = this;
    if (!map || !path.length) return;
    this.lines = [
      { strokeColor: '#ffffff', strokeWeight: 9, strokeOpacity: 0.9 },
      { strokeColor: '#3b7ddd', strokeWeight: 5, strokeOpacity: 1 },
    ].map((look) => new (maps().Polyline)({ ...look, map, path, geodesic: true }));
    if (!this.options.suppressMarkers) {
      // A path of a single point gets pin A alone.
      const ends = path.length > 1 ? [path[0], path[path.length - 1]] : path;
      this.ends = ends.map((position, i) => {
        const label = { text: 'AB'[i], color: '#fff', fontWeight: '700' };
        return new Marker({ map, position, label, title: i ? 'End' : 'Start' });
      });
    }
    this.handles.show(map, path, this.pulled);
    if (!this.fitted) this.fit(map);
  }

  private fit(map: GeoMap): void {
    this.fitted = true;
    const box = new (maps().LatLngBounds)();
    for (const point of this.path) box.extend(point);
    map.fitBounds(box);
  }

  /** Asks again, through the places that the route was pulled over. */
  private reroute(pulled: LatLng[]): void {
    // The request is read from the answer itself, though the type doesn't declare it; without one
    // there is nothing to repeat.
    const { request } = this.directions as Directions & { request?: DirectionsRequest };
    if (!request) return;
    const asked = ++this.asked;
    const waypoints = pulled.map((at) => ({
      location: `${at.lat()},${at.lng()}`,
      stopover: false,
    }));
    // The pulled places carry a `stopover` key, and places with that key are left out here: those
    // of an earlier pull could otherwise be sent twice.
    const first = (request.waypoints ?? []).filter((place) => !('stopover' in place));
    const through = { ...request, waypoints: [...first, ...waypoints] };
    new (maps().DirectionsService)().route(through, (directions, status) => {
      if (asked !== this.asked) return;
      if (directions && status === 'OK') {
        // Stored on success alone and before `show`, whose `draw` passes it to the handles. After
        // a failure the handles get the former places again.
        this.pulled = pulled;
        this.show(directions);
      } else {
        // No road there, or nobody to ask: the route springs back.
        this.draw();
      }
    });
  }

  private writeSteps(): void {
    this.list?.remove();
    if (!this.panel || !this.directions) return;
    this.list = document.createElement('ol');
    this.list.className = 'map-steps';
    this.list.ariaLabel = 'Directions';
    // Without a route the list is empty, but still goes into the panel.
    const steps = this.directions.routes[0]?.legs.flatMap((leg) => leg.steps) ?? [];
    this.list.append(
      ...steps.map(({ instructions, distance }) => {
        const item = document.createElement('li');
        const text = document.createElement('span');
        text.textContent = textOf(instructions);
        const length = document.createElement('small');
        length.textContent = distance?.text ?? '';
        item.append(text, length);
        return item;
      }),
    );
    this.panel.append(this.list);
  }
}

/** Instructions are markup; only their words are shown. */
function textOf(markup: string): string {
  // Text content joins neighbouring blocks without a gap. The added space keeps the last word
  // before a div or br from running into the first one after it.
  const apart = markup.replace(/<(div|br)/g, ' <$1');
  return new DOMParser().parseFromString(apart, 'text/html').body.textContent ?? '';
}
