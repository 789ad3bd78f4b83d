import { Injectable } from '@angular/core';
import { type Observable, Subject } from 'rxjs';

import type { GeoPoint, LivePosition, MapCenter, MapMarkerDTO, TripRow } from '../entity';

/**
 * What the shared maps show, handed from the screens that decide it to the maps that draw it.
 *
 * The streams keep no value. A getter publishes the stored one once more, right after the caller's
 * turn and to all readers, so they must bear repeats.
 */
@Injectable({ providedIn: 'root' })
export class ApplicationMapManagerService {
  private markers: MapMarkerDTO[] = [];
  private path: GeoPoint[] = [];
  private center?: MapCenter;
  private currentLocation?: LivePosition;
  private findYourCarLocation?: GeoPoint;

  private readonly markersSubject = new Subject<MapMarkerDTO[]>();
  private readonly pathSubject = new Subject<GeoPoint[]>();
  private readonly centerSubject = new Subject<MapCenter | undefined>();
  private readonly currentLocationSubject = new Subject<LivePosition>();
  private readonly findYourCarSubject = new Subject<GeoPoint>();
  private readonly tripSubject = new Subject<TripRow[]>();

  addMarker(marker: MapMarkerDTO): void {
    this.addMarkers([marker]);
  }

  addMarkers(markers: MapMarkerDTO[]): void {
    for (const marker of markers) this.merge(marker);
    this.markersSubject.next(this.markers);
  }

  clearMarkers(): void {
    this.markers = [];
    this.markersSubject.next(this.markers);
  }

  getMapMarkers(): Observable<MapMarkerDTO[]> {
    setTimeout(() => this.markersSubject.next(this.markers));
    return this.markersSubject;
  }

  setPath(path: GeoPoint[]): void {
    this.path = path;
    this.pathSubject.next(path);
  }

  getPath(): Observable<GeoPoint[]> {
    setTimeout(() => this.pathSubject.next(this.path));
    return this.pathSubject;
  }

  setCenter(center: MapCenter): void {
    this.center = center;
    this.centerSubject.next(center);
  }

  /** The centre; undefined while none was set. */
  getCenter(): Observable<MapCenter | undefined> {
    setTimeout(() => this.centerSubject.next(this.center));
    return this.centerSubject;
  }

  setCurrentLocation(position: LivePosition): void {
    this.currentLocation = position;
    this.currentLocationSubject.next(position);
  }

  getCurrentLocation(): Observable<LivePosition> {
    if (this.currentLocation) {
      setTimeout(() => this.currentLocationSubject.next(this.currentLocation!));
    }
    return this.currentLocationSubject;
  }

  /** Where the phone is, for the way to the car. */
  setFindYourCarLocation(position: GeoPoint): void {
    this.findYourCarLocation = position;
    this.findYourCarSubject.next(position);
  }

  getFindYourCarLocation(): Observable<GeoPoint> {
    if (this.findYourCarLocation) {
      setTimeout(() => this.findYourCarSubject.next(this.findYourCarLocation!));
    }
    return this.findYourCarSubject;
  }

  /** An empty list: there is no trip to show. */
  setTrip(trip: TripRow[]): void {
    this.tripSubject.next(trip);
  }

  /** Trips are never published again. */
  getTrip(): Observable<TripRow[]> {
    return this.tripSubject;
  }

  private merge(marker: MapMarkerDTO): void {
    const known = marker.id
      ? this.markers.findIndex(({ id }) => id && String(id) === String(marker.id))
      : -1;
    if (known < 0) this.markers.push(marker);
    else this.markers[known] = marker;
  }
}
