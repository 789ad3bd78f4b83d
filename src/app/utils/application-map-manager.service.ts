import { Injectable } from '@angular/core';
import { type Observable, Subject } from 'rxjs';

import type { GeoPoint, LivePosition, MapCenter, MapMarkerDTO, TripRow } from '../entity';
import { Held } from './held';

/** What the shared maps show, handed from the screens that decide it to the maps that draw it. */
@Injectable({ providedIn: 'root' })
export class ApplicationMapManagerService {
  private readonly markers = new Held<MapMarkerDTO[]>([]);
  private readonly path = new Held<GeoPoint[]>([]);
  private readonly center = new Held<MapCenter>();
  private readonly currentLocation = new Held<LivePosition>();
  private readonly findYourCarLocation = new Held<GeoPoint>();
  private readonly trips = new Subject<TripRow[]>();

  addMarker(marker: MapMarkerDTO): void {
    this.addMarkers([marker]);
  }

  /** A marker takes the place of the one with its id. */
  addMarkers(markers: MapMarkerDTO[]): void {
    const all = [...this.markers.value()!];
    const places = new Map(all.flatMap(({ id }, place) => (id ? [[String(id), place]] : [])));
    for (const marker of markers) {
      const key = String(marker.id || '');
      const place = places.get(key) ?? all.length;
      if (key) places.set(key, place);
      all[place] = marker;
    }
    this.markers.set(all);
  }

  clearMarkers(): void {
    this.markers.set([]);
  }

  getMapMarkers(): Observable<MapMarkerDTO[]> {
    return this.markers.values;
  }

  setPath(path: GeoPoint[]): void {
    this.path.set(path);
  }

  getPath(): Observable<GeoPoint[]> {
    return this.path.values;
  }

  setCenter(center: MapCenter): void {
    this.center.set(center);
  }

  getCenter(): Observable<MapCenter> {
    return this.center.values;
  }

  setCurrentLocation(position: LivePosition): void {
    this.currentLocation.set(position);
  }

  clearCurrentLocation(): void {
    this.currentLocation.forget();
  }

  getCurrentLocation(): Observable<LivePosition> {
    return this.currentLocation.values;
  }

  /** Where the phone is, for the way to the car. */
  setFindYourCarLocation(position: GeoPoint): void {
    this.findYourCarLocation.set(position);
  }

  getFindYourCarLocation(): Observable<GeoPoint> {
    return this.findYourCarLocation.values;
  }

  /** An empty list: there is no trip to show. */
  setTrip(trip: TripRow[]): void {
    this.trips.next(trip);
  }

  /** Trips are news: who comes late gets none. */
  getTrip(): Observable<TripRow[]> {
    return this.trips;
  }
}
