import { computed, signal } from '@angular/core';

import {
  type DirectionsRequest,
  DirectionsRenderer,
  type On,
  type Polygon,
  maps,
} from '../../../platform/maps';
import type { PlainPos } from '../../../platform/maps/embedded/geo';
import { corridorAround } from './corridor';

const LOOKS = {
  fillColor: '#a0d7e2',
  fillOpacity: 0.7,
  strokeWeight: 1,
  clickable: true,
  editable: true,
  draggable: true,
  zIndex: 1,
};

/** A road on a map, and the corridor that is drawn around it. */
export class CorridorOnMap {
  map: On = null;

  /** A stored outline, which counts as long as its road does. */
  readonly stored = signal<readonly PlainPos[] | undefined>(undefined);
  private readonly aroundRoad = signal<readonly PlainPos[]>([]);
  /** The outline to draw. Without a road it is empty. */
  readonly path = computed(() => this.stored() ?? this.aroundRoad());
  /** What is drawn. The user may have changed it. */
  readonly polygon = signal<Polygon | undefined>(undefined);

  /** None after a failed request. */
  private road?: DirectionsRenderer;

  /** `draggable`: the user may pull the road elsewhere. */
  constructor(private readonly options: { draggable?: boolean } = {}) {}

  /** Shows another road, once there is an answer; only the last request counts. */
  findRoad(
    places: Omit<DirectionsRequest, 'travelMode' | 'avoidTolls'>,
    panel?: HTMLElement,
  ): void {
    this.clearRoad();
    const road = new DirectionsRenderer({ ...this.options, map: this.map, panel });
    this.road = road;
    // Also after the user has pulled the road elsewhere, unless another one has come meanwhile.
    road.addListener('directions_changed', () => {
      if (road === this.road) this.aroundRoad.set(corridorAround(pathOf(road)));
    });
    const request = { ...places, travelMode: 'DRIVING', avoidTolls: true } as const;
    new (maps().DirectionsService)().route(request, (directions, status) => {
      if (road !== this.road) return;
      if (directions && status === 'OK') {
        road.setDirections(directions);
        return;
      }
      this.clearRoad();
      alert(`Could not display directions due to: ${status}`);
    });
  }

  hasRoad(): boolean {
    return !!this.road;
  }

  /** Answers that are under way show nothing any more. */
  clearRoad(): void {
    this.road?.setMap(null);
    this.road?.setPanel(null);
    this.road = undefined;
    this.aroundRoad.set([]);
  }

  createGeo(): void {
    this.clearPolygon();
    this.polygon.set(new (maps().Polygon)({ ...LOOKS, map: this.map, paths: [...this.path()] }));
  }

  clearPolygon(): void {
    this.polygon()?.setMap(null);
    this.polygon.set(undefined);
  }
}

function pathOf(road: DirectionsRenderer): PlainPos[] {
  const path = road.getDirections()?.routes[0]?.overview_path ?? [];
  return path.map((at) => ({ lat: at.lat(), lng: at.lng() }));
}
