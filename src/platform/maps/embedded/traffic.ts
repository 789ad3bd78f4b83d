/*
 * Fetches roads with their traffic level for the ground around the view and draws them as coloured
 * lines. `setMap` starts the fetching: at once, whenever the map comes to rest, and once a minute.
 * `refresh()` keeps the answer in `roads`, already projected, so that `draw()` can follow the view
 * without asking again.
 */
import type { FeatureCollection, LineString } from 'geojson';
import type { Listener, On } from '../types';
import { widthOf } from './base-map/paint';
import { svgElement } from './dom';
import type { WebServices } from './services';
import { Drawn } from './shapes/drawn';
import { linePath, pixelLine, worldLine } from './shapes/outline';

const REFRESH_MS = 60_000;
const COLORS = { free: '#34a263', slow: '#f09a1a', jam: '#d4352f' };

type Level = keyof typeof COLORS;
type Roads = FeatureCollection<LineString, { level: Level }>;

/** Roads coloured by how fast vehicles get along on them. */
export class TrafficLayer extends Drawn {
  private readonly lines = new Map<Level, SVGPathElement>();
  private roads: { level: Level; world: Float64Array }[] = [];
  private idle?: Listener;
  private timer?: ReturnType<typeof setInterval>;
  private asked = 0;

  constructor(private readonly services: WebServices) {
    super();
    this.element.dataset['layer'] = 'traffic';
    // Below all other lines and shapes.
    this.element.dataset['z'] = '-1';
    // The names of the roads show through.
    this.element.setAttribute('opacity', '0.6');
    for (const [level, color] of Object.entries(COLORS)) {
      const line = svgElement('path');
      line.setAttribute('fill', 'none');
      line.setAttribute('stroke', color);
      line.setAttribute('stroke-linecap', 'round');
      line.setAttribute('stroke-linejoin', 'round');
      line.dataset['level'] = level;
      // One path for each level holds all its roads. Later ones are painted over earlier ones, so
      // a jam lies on top of free roads.
      this.lines.set(level as Level, line);
      this.element.append(line);
    }
  }

  override setMap(on: On): void {
    // The old listener and timer go first, whether a map follows or not; otherwise each change of
    // map would add another round of requests.
    this.idle?.remove();
    clearInterval(this.timer);
    super.setMap(on);
    if (!on) return;
    this.idle = on.addListener('idle', () => void this.refresh());
    this.timer = setInterval(() => void this.refresh(), REFRESH_MS);
    void this.refresh();
  }

  draw(): void {
    const { stage } = this.map!;
    const width = Math.max(2, widthOf('arterial', this.map!.getZoom()));
    for (const [level, line] of this.lines) {
      const paths = this.roads
        .filter((road) => road.level === level)
        .map(({ world }) => linePath(pixelLine(world, stage), stage.visible));
      line.setAttribute('d', paths.join(''));
      line.setAttribute('stroke-width', String(width));
    }
  }

  private async refresh(): Promise<void> {
    // Nothing is asked while the page is hidden; the timer runs on and looks again a minute later.
    const view = this.map?.getBounds();
    if (!view || document.hidden) return;
    if (!this.element.isConnected) {
      // The map has left the page, and nobody took the layer off it.
      clearInterval(this.timer);
      return;
    }
    const [a, b] = [view.getSouthWest(), view.getNorthEast()];
    // Half a view is added on each side: longitudes 10 to 12 are asked for as 9 to 13.
    const [high, wide] = [b.lat() - a.lat(), b.lng() - a.lng()];
    // With some ground around the view: a small move then shows no bare roads.
    const bbox = [a.lng() - wide / 2, a.lat() - high / 2, b.lng() + wide / 2, b.lat() + high / 2];
    // Moves and the timer can start a request while another is under way. An answer counts only if
    // no later one was asked for, so a slow old answer can't replace a newer one.
    const asked = ++this.asked;
    try {
      const answer = await this.services.get<Roads>('traffic', [['bbox', bbox.join()]]);
      if (asked !== this.asked) return;
      // GeoJSON puts the longitude first.
      this.roads = answer.features.map(({ geometry, properties }) => ({
        level: properties.level,
        world: worldLine(geometry.coordinates.map(([lng, lat]) => ({ lat, lng }))),
      }));
      this.redraw();
    } catch {
      // No news: what was known stays until the next look.
    }
  }
}
