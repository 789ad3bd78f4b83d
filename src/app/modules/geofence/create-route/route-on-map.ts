import { inject, signal } from '@angular/core';

import { type GeoMap, maps } from '../../../../platform/maps';
import type { GeofenceRecord, Id } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { CorridorOnMap } from '../corridor-on-map';
import { GeofenceParserService } from '../geofence-parser.service';
import { ROUTE_VIEW } from '../route-view';
import type { RouteDraft } from './route-draft';
import { readRouteFences, routeFences } from './route-fences';
import { StopCircles } from './stop-circles';
import { type Stop, roadThrough } from './stops';

/** The stops of the panel on their map: the road through them, and the fences around both. */
export class RouteOnMap {
  private readonly parser = inject(GeofenceParserService);
  private readonly toasts = inject(NotificationUtilService);

  readonly map = signal<GeoMap | undefined>(undefined);
  readonly corridor = new CorridorOnMap();
  readonly circles = new StopCircles();

  constructor(private readonly draft: RouteDraft) {}

  open(area: HTMLElement): void {
    const map = new (maps().Map)(area, ROUTE_VIEW);
    this.map.set(map);
    this.corridor.map = map;
  }

  /** Shows what is stored, and draws no fence that isn't. */
  show(routeId: Id, fences: readonly GeofenceRecord[]): void {
    const stops = this.draft.place();
    const { circles, corridor } = readRouteFences(routeId, stops, fences, (fence) => {
      const name = fence.name || fence.description;
      this.toasts.uiError({ summary: 'Error', detail: `The fence "${name}" could not be read.` });
    });
    this.circles.clear();
    for (const [number, circle] of circles) this.circles.draw(this.map()!, number, circle);
    this.findRoad();
    this.corridor.clearPolygon();
    this.corridor.stored.set(corridor);
    if (this.corridor.path().length > 1) this.corridor.createGeo();
  }

  choose(number: number, stop: Stop): void {
    this.draft.choose(number, stop);
    // A first stop alone leads nowhere yet.
    if (number || this.draft.place().length > 1) this.findRoad();
    else this.corridor.clearRoad();
    this.drawCircle(number, stop);
    this.dropCorridor();
  }

  /** The stop of a box that has gone. */
  removeStop(number: number): void {
    this.findRoad();
    this.circles.remove(number);
    this.dropCorridor();
  }

  /**
   * Draws the fences that are missing; false while there is no road for them. A corridor that stands
   * already stays as it is, changes included.
   */
  drawFences(): boolean {
    if (!this.corridor.polygon()) {
      if (this.corridor.path().length < 2) {
        if (!this.corridor.hasRoad()) this.findRoad();
        return false;
      }
      this.corridor.createGeo();
    }
    for (const { number, stop } of this.draft.boxes()) {
      if (stop && !this.circles.at(number)) this.drawCircle(number, stop);
    }
    this.draft.step.set('fence');
    return true;
  }

  clearCorridor(): void {
    this.corridor.clearPolygon();
    this.draft.step.set('stops');
  }

  fences(routeId: Id): GeofenceRecord[] {
    const stops = this.draft.boxes().flatMap(({ number, stop }) => {
      const circle = this.circles.at(number);
      return stop && circle ? [{ stop, circle: this.parser.googleToCircle(circle) }] : [];
    });
    const corridor = this.parser.googleToPolygon(this.corridor.polygon()!);
    return routeFences(routeId, stops, corridor);
  }

  /** Once the stops have changed it is out of date. */
  private dropCorridor(): void {
    this.corridor.stored.set(undefined);
    this.clearCorridor();
  }

  /** The box's old circle goes. */
  private drawCircle(number: number, stop: Stop): void {
    this.circles.draw(this.map()!, number, stop);
  }

  private findRoad(): void {
    const stops = this.draft.place();
    if (stops.length) this.corridor.findRoad(roadThrough(stops));
    else this.corridor.clearRoad();
  }

  /** Becomes another one with whatever the user changes of the stops and their fences. */
  asText(): string {
    const stops = this.draft.boxes().map(({ number, text, stop }) => {
      const circle = this.circles.at(number);
      return [text, stop, circle && this.parser.googleToCircle(circle)];
    });
    const corridor = this.corridor.polygon();
    return JSON.stringify([stops, corridor && this.parser.googleToPolygon(corridor)]);
  }
}
